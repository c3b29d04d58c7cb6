/*
 * Runs the battle pass on the timetable's present season, with the player's progress in `Pass`: a
 * record of experience, claimed levels and the premium flag, and the states of the missions.
 * `Renew` runs at a player's creation and on each new day; it swaps the missions and, when the
 * season has changed, settles the old record before replacing it. During a season, claimed
 * missions, bought levels and the premium box add experience through `Gain`, and `ClaimLevels`
 * turns the levels reached into rewards. `Running` is the season for everyone, while `SeasonOf`
 * also asks for the temple level.
 */
using DataCenter;
using DataCenter.BattlePass;
using PackageRow = DataCenter.Package.DataNode;
using PassRow = DataCenter.BattlePass.DataNode;

namespace Realm;

/// <summary>
/// The battle pass: missions and gems give experience, and its levels give rewards. Each season starts again from nothing.
/// </summary>
internal sealed class PassFeature : Feature
{
    /// <summary>The rows of the present season.</summary>
    private sealed record Season(ScheduleData Schedule, PassRow Row, MissionGroupNode Missions, RewardGroupNode Rewards);

    private AttainmentFeature Attainments => Realm.Feature<AttainmentFeature>();

    /// <summary>
    /// Worked out anew at each access, and null when no season is scheduled or its row or round is
    /// missing from the tables. A player's record doesn't follow by itself: it belongs to the
    /// former season until `Renew` has run.
    /// </summary>
    private Season? Running =>
        Realm.Timetable.Running(EScheduleContentsType.BattlePass).FirstOrDefault() is { } schedule
        && Realm.Tables.BattlePass.GetDataNodeByIndex(schedule.contentsTemplateId) is { } row
        && row.GetRoundNode(schedule.round) is { } round
            ? new Season(schedule, row, round.RefNodeBy_MissionGroupId()!, round.RefNodeBy_RewardGroupId()!)
            : null;

    protected override void Begin()
    {
        On<CS_BATTLE_PASS_SYNC>((player, _) => Sync(player));
        On<CS_BATTLE_PASS_PURCHASE_EXP>((player, _) => player.Send(new SC_BATTLE_PASS_PURCHASE_EXP { result = BuyLevel(player) }));
        On<CS_BATTLE_PASS_RECEIVE_LEVEL_REWARD>((player, message) => player.Send(ClaimLevels(player, message.requestType)));
        On<CS_BATTLE_PASS_RECEIVE_MISSION_REWARD>(
            (player, message) =>
                player.Send(new SC_BATTLE_PASS_RECEIVE_MISSION_REWARD { result = ClaimMission(player, message.missionTemplateId) })
        );
        Realm.Feature<PackageFeature>().Opened += Unlock;
        Attainments.Changed += TellNews;
    }

    public override void Create(Player player) => Renew(player);

    /// <summary>
    /// `Renew` sends nothing, so a player who is online needs the later `Login` to see the new
    /// missions. Others get them when they log in.
    /// </summary>
    public override void NewDay(Player player)
    {
        Renew(player);
        if (player.IsOnline)
            Realm.After(EventFeature.ClientsMidnight, () => Login(player));
    }

    public override void Login(Player player)
    {
        // Only asks whether a season is running, so a player whose temple is too low is sent the
        // pass too.
        if (Running is null)
            return;
        player.Send(new SC_INIT_BATTLE_PASS { data = player.Part<Pass>().Record });
        TellMissions(player);
    }

    /// <summary>
    /// Returns Success when the player can open the box that unlocks the premium rewards. Each season takes one box; others are kept for
    /// later seasons.
    /// </summary>
    public EResultCS MayUnlock(Player player, long boxes)
    {
        if (SeasonOf(player) is null)
            return EResultCS.FailedBattlePassNotRunning;
        // More than one box at a time is refused with the same result as a second one, since only
        // one could have an effect.
        return player.Part<Pass>().Record.premiumRegister || boxes > 1 ? EResultCS.FailedBattlePassAleardyPremium : EResultCS.Success;
    }

    // Returns the present season; null when there is none, or the player's temple is too low for it.
    private Season? SeasonOf(Player player) =>
        Running is { } season && Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple) >= season.Row.StartTempleLevel
            ? season
            : null;

    // Gives the player the day's missions. In a new season, the whole pass starts again.
    private void Renew(Player player)
    {
        // Between seasons everything stays as it is. Unclaimed rewards of a finished season are
        // therefore mailed only when the next season is running.
        if (Running is not { } season)
            return;
        var pass = player.Part<Pass>();
        var isNew = pass.Record.scheduleTId != season.Schedule.templateId;
        // Has to come first. The added experience can raise the level up to which `MailRest` pays,
        // and the states it reads are removed below.
        CountFinished(player, season.Row, isSeasonOver: isNew);
        if (isNew)
        {
            MailRest(player, season.Row);
            pass.Record = new BattlePassData { scheduleTId = season.Schedule.templateId, round = season.Schedule.round };
            pass.Missions.Clear();
        }
        // The season's first 24 hours are day 1. After 30 hours, `Days` is 1 and the day is 2.
        var day = (Realm.Now.UtcDateTime - season.Schedule.startDate).Days + 1;
        foreach (var mission in season.Missions.MissionList)
        {
            // Removing the state lets `TryAdd` below start a daily mission afresh. A season
            // mission is not removed, so `TryAdd` finds its state and keeps the progress.
            if (mission.MissionType != EBattlePassMissionType.Season)
                pass.Missions.Remove(mission.TemplateId);
            // A `DailySpecial` mission is only added on the days in its list; on others the player
            // has no state for it.
            if (mission.MissionType != EBattlePassMissionType.DailySpecial || mission.DayList.Any(one => one.DayNumber == day))
                pass.Missions.TryAdd(mission.TemplateId, Attainments.Start(player, mission.TemplateId, mission.AttainmentId));
        }
    }

    // Adds the experience of missions that are done but not claimed, when their day or season is over.
    private void CountFinished(Player player, PassRow row, bool isSeasonOver)
    {
        if (SeasonOf(player) is null)
            return;
        var pass = player.Part<Pass>();
        // Uses the round in the player's record, which at a change of season is still the old one.
        // If that round isn't found, the list is empty and nothing is added.
        foreach (var mission in row.GetRoundNode(pass.Record.round)?.RefNodeBy_MissionGroupId()?.MissionList ?? [])
            if (
                (isSeasonOver || mission.MissionType != EBattlePassMissionType.Season)
                && pass.Missions.GetValueOrDefault(mission.TemplateId) is { } state
                && Attainments.IsUnclaimed(player, state, mission.AttainmentId, mission.GoalAmount)
            )
                pass.Record.exp += mission.RewardPassExp;
    }

    // Mails the rewards of the last season that weren't claimed. Without any experience there are none: the first level is free, and alone
    // doesn't count as earned.
    private void MailRest(Player player, PassRow row)
    {
        var record = player.Part<Pass>().Record;
        if (record.exp == 0 || row.GetRoundNode(record.round)?.RefNodeBy_RewardGroupId() is not { } rewards)
            return;
        // The two kinds of rewards are counted separately. At level 5, with free rewards claimed
        // up to 4 and premium ones up to 2, the mail has the free reward of level 5 and the
        // premium ones of 3, 4 and 5.
        IEnumerable<IStuff> free = LevelsAfter(record.lastFreeRewardedLevel, row, rewards, record).Select(static one => one.FreeRewardNode);
        var premium = record.premiumRegister
            ? LevelsAfter(record.lastPremiumRewardedLevel, row, rewards, record).Select(static one => one.PremiumRewardNode)
            : [];
        Realm.Wallet.MailUnclaimed(player, [.. free, .. premium]);
    }

    /// <summary>
    /// Leaves out `last` itself and includes the level reached: 3 claimed at level 6 gives 4, 5 and
    /// 6. `ClaimLevels` relies on the ascending order, both to take the lowest level and to note
    /// the highest.
    /// </summary>
    private static List<RewardNode> LevelsAfter(int last, PassRow row, RewardGroupNode rewards, BattlePassData record) =>
        [
            .. rewards
                .RewardList.Where(one => last < one.Level && one.Level <= PackageRules.PassLevelAt(row, record.exp))
                .OrderBy(static one => one.Level),
        ];

    // Sends the pass and then the missions' progress, since the client makes its missions anew from the first message.
    private void Sync(Player player)
    {
        var result = SeasonOf(player) is null ? EResultCS.FailedBattlePassNotRunning : EResultCS.Success;
        player.Send(new SC_BATTLE_PASS_SYNC { result = result, data = player.Part<Pass>().Record });
        TellMissions(player);
    }

    private void Unlock(Player player, PackageRow package)
    {
        // Packages of other kinds raise `Opened` too and are ignored here. The temple's level is
        // checked in `MayUnlock`, not here.
        if (package.PremiumRegisterNode?.RegisterType != EPremiumRegisterType.BattlePassPremium || Running is not { } season)
            return;
        // Set before `Gain`, whose message then carries both the flag and the experience.
        player.Part<Pass>().Record.premiumRegister = true;
        Gain(player, season.Row.PremiumRewardExp);
    }

    private EResultCS BuyLevel(Player player)
    {
        if (SeasonOf(player) is not { Row: var row })
            return EResultCS.FailedBattlePassNotRunning;
        // Price and experience are both worked out from this one value, read before the payment,
        // so they belong to the same level.
        var exp = player.Part<Pass>().Record.exp;
        if (PackageRules.PassLevelAt(row, exp) >= row.MaxBattlePassLevel)
            return EResultCS.FailedBattlePassAleardyMaxLevel;
        var result = Realm.Wallet.PayGems(player, row.PriceOfNextLevel(exp));
        if (result == EResultCS.Success)
            Gain(player, row.ExpToNextLevel(exp));
        return result;
    }

    private EResultCS ClaimMission(Player player, int templateId)
    {
        // The mission must be in the season's table and among the player's states. A
        // `DailySpecial` mission of another day is in the table only, and is refused.
        if (
            SeasonOf(player)?.Missions.GetMissionNode(templateId) is not { } row
            || !player.Part<Pass>().Missions.TryGetValue(templateId, out var state)
        )
            return EResultCS.FaieldBattlePassMissionInvalid;
        // The list of rewards is empty because a mission gives only experience, which `Gain` adds
        // below. The client gets the same result for any refusal by `Claim`.
        if (Attainments.Claim(player, state, row.AttainmentId, row.GoalAmount, []) != EResultCS.Success)
            return EResultCS.FaieldBattlePassMissionReward;
        TellNews(player);
        Gain(player, row.RewardPassExp);
        return EResultCS.Success;
    }

    /// <summary>
    /// Claims levels on the free track, the premium track or both, depending on the type. Without
    /// the premium flag, a request for both still gives the free rewards.
    /// </summary>
    private SC_BATTLE_PASS_RECEIVE_LEVEL_REWARD ClaimLevels(Player player, EBattlePassRewardRequestType type)
    {
        if (SeasonOf(player) is not { } season)
            return Refusal(EResultCS.FailedBattlePassNotRunning);
        var record = player.Part<Pass>().Record;
        var free = type != EBattlePassRewardRequestType.Premium ? Next(record.lastFreeRewardedLevel) : [];
        var premium = type != EBattlePassRewardRequestType.Free && record.premiumRegister ? Next(record.lastPremiumRewardedLevel) : [];
        if (free.Count + premium.Count == 0)
            return Refusal(EResultCS.FailedBattlePassLevelRewardCondition);
        // The lists are sorted, so their last entry is the highest level claimed. An empty list
        // leaves its track where it was. Both lists are already filled, so moving these marks
        // doesn't change what is rewarded below.
        record.lastFreeRewardedLevel = free.LastOrDefault()?.Level ?? record.lastFreeRewardedLevel;
        record.lastPremiumRewardedLevel = premium.LastOrDefault()?.Level ?? record.lastPremiumRewardedLevel;
        Realm.Wallet.Reward(player, [.. free.Select(row => row.FreeRewardNode), .. premium.Select(row => row.PremiumRewardNode)]);
        player.Send(new SC_UPDATE_BATTLE_PASS { data = record });
        return new()
        {
            freeRewardedLevels = free.ConvertAll(row => row.Level),
            premiumRewardedLevels = premium.ConvertAll(row => row.Level),
        };

        // With level 3 claimed and level 6 reached, `All` takes 4, 5 and 6, while a request for
        // one track takes only 4.
        List<RewardNode> Next(int last) =>
            [.. LevelsAfter(last, season.Row, season.Rewards, record).Take(type == EBattlePassRewardRequestType.All ? int.MaxValue : 1)];

        static SC_BATTLE_PASS_RECEIVE_LEVEL_REWARD Refusal(EResultCS reason) => new() { result = reason };
    }

    /// <summary>
    /// Sends the whole record after each gain, so changes made to it just before are told as well.
    /// </summary>
    private static void Gain(Player player, long exp)
    {
        var record = player.Part<Pass>().Record;
        record.exp += exp;
        player.Send(new SC_UPDATE_BATTLE_PASS { data = record });
    }

    private void TellMissions(Player player) =>
        player.Send(
            new SC_INIT_BATTLE_PASS_ATTAIN { initAttainData = player.Part<ToldQuests>().All(Records(player), one => one.missionTemplateId) }
        );

    private void TellNews(Player player)
    {
        if (player.Part<ToldQuests>().News(Records(player), one => one.missionTemplateId) is { Count: > 0 } news)
            player.Send(new SC_CHANGE_BATTLE_PASS_ATTAIN { updateAttainData = news });
    }

    /// <summary>
    /// Runs only while the caller goes through the result, so that is also when `NoteProgress` is
    /// called for each state. Missions without a state, such as special ones of another day, are
    /// left out, and without a season there are none.
    /// </summary>
    private IEnumerable<BattlePassAttainData> Records(Player player)
    {
        var pass = player.Part<Pass>();
        foreach (var row in Running?.Missions.MissionList ?? [])
            if (pass.Missions.TryGetValue(row.TemplateId, out var state))
                yield return new BattlePassAttainData
                {
                    scheduleTemplateId = pass.Record.scheduleTId,
                    missionTemplateId = row.TemplateId,
                    attainValue = Attainments.NoteProgress(player, state, row.AttainmentId, row.GoalAmount),
                    rewarded = state.IsClaimed,
                };
    }
}
