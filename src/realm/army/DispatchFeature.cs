/*
 * Sends commanders on missions that take time, and pays out when the player claims them. No timer
 * runs: whether a mission is done is worked out from its start time whenever a request asks. The
 * player's `Missions` hold the state: `Start` adds an entry, `Cancel` takes an unfinished one out,
 * and `Reward` marks it as paid and frees its commanders. `Login` drops paid entries of earlier
 * days and sends the client the whole state, and it also serves sync requests and the change of
 * day.
 */
using DataCenter;
using MissionRow = DataCenter.Dispatch.DataNode;

namespace Realm;

/// <summary>The missions that a player's commanders are on, or have done today.</summary>
[Kept]
public sealed class Missions
{
    /// <summary>
    /// There is at most one entry for a mission, because `Check` refuses a second. Paid entries
    /// count for that as well while they stay in the list.
    /// </summary>
    public readonly List<DispatchData> Entries = [];
    /// <summary>
    /// Kept apart from the entries, because one begun on an earlier day may still be listed and a
    /// paid one may already be gone.
    /// </summary>
    public int BegunToday;
}

/// <summary>Commanders go on missions from the observation post. Each day one mission pays its fixed reward twice.</summary>
internal sealed class DispatchFeature : Feature
{
    /// <summary>
    /// Days are counted in UTC, both for the clean-up and for the choice of the bonus mission.
    /// </summary>
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_DISPATCH_SYNC_REQUEST>((player, _) => Login(player));
        On<CS_DISPATCH_START_REQUEST>(
            (player, message) => player.Send(new SC_DISPATCH_START_RESPONSE { result = Start(player, message), startTime = Now })
        );
        On<CS_DISPATCH_CANCEL_REQUEST>(
            (player, message) => player.Send(new SC_DISPATCH_CANCEL_RESPONSE { result = Cancel(player, message.dispatchTId) })
        );
        On<CS_DISPATCH_REWARD>((player, message) => player.Send(Reward(player, message.dispatchTId)));
        Command(
            "DispatchComplete",
            (Player player) =>
            {
                // Moves the start back by the mission's length and one minute more: a mission of
                // 60 minutes then began 61 minutes ago, and `IsDone` holds.
                foreach (var entry in player.Part<Missions>().Entries.Where(static entry => !entry.rewarded))
                    entry.startTime = Now.AddMinutes(-1 - (RowOf(entry.dispatchTId)?.DispatchTime ?? 0));
                Login(player);
            }
        );
    }

    public override void Login(Player player)
    {
        var missions = player.Part<Missions>();
        // A rewarded mission is done for the day on which it began, also when its reward was claimed on a later one.
        missions.Entries.RemoveAll(entry => entry.rewarded && entry.startTime < Now.Date);
        player.Send(
            new SC_DISPATCH_SYNC_RESPONSE
            {
                syncData = new DispatchSyncData
                {
                    dispatchData = missions.Entries,
                    currentBonusAreaIds = [BonusOf(player)],
                    todayDispatchCount = missions.BegunToday,
                    lastDispatchCountCheckTime = Now.Date,
                },
            }
        );
    }

    public override void NewDay(Player player)
    {
        // The count has to be reset before `Login` sends it.
        player.Part<Missions>().BegunToday = 0;
        Login(player);
    }

    private EResultCS Start(Player player, CS_DISPATCH_START_REQUEST message)
    {
        if (OpenTo(player).Find(row => row.TemplateId == message.dispatchTId) is not { } row)
            return EResultCS.FailedDispatchInvalidArea;
        // The price is taken only after all checks have passed, and the entry is added only after
        // the price is paid.
        var result = Check(player, row, message.commanderTIds);
        if (result == EResultCS.Success)
            result = Realm.Wallet.Pay(player, Realm.Wallet.Price([row.DispatchCostNode]));
        if (result != EResultCS.Success)
            return result;
        var missions = player.Part<Missions>();
        missions.BegunToday++;
        // The bonus is settled at the start. A mission begun on its bonus day pays twice even if
        // it is claimed on a later day.
        missions.Entries.Add(
            new DispatchData
            {
                dispatchTId = row.TemplateId,
                startTime = Now,
                commanderTIds = [.. message.commanderTIds],
                isBonus = BonusOf(player) == row.TemplateId,
            }
        );
        Realm.Raise(player, DeedKind.DispatchBegun, subject: row.Id);
        return EResultCS.Success;
    }

    private EResultCS Check(Player player, MissionRow row, List<int> commanderIds)
    {
        var missions = player.Part<Missions>();
        // Repeated ids and commanders whom the player doesn't have drop out here. The count check
        // below compares both this array and the raw list: for two commanders, [7, 7] fails
        // because only one is left, and [7, 8, 8] because three were sent.
        var commanders = commanderIds.Distinct().Select(player.Part<Army>().Commanders.GetValueOrDefault).OfType<CommanderData>().ToArray();
        if (
            Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple)
            < Realm.Tables.Dispatch.CommonNode.DispatchOpenTempleLevel
        )
            return EResultCS.FailedDispatchTempleLevel;
        if (Find(player, row.TemplateId) is not null)
            return EResultCS.FailedDispatchAlreadyStartArea;
        if (missions.BegunToday >= Realm.Stats.OfBuilding(player, EBuildingType.ObservationPost, "MaxDispatchCount"))
            return EResultCS.FailedDispatchCountOver;
        if (commanders.Length != row.CommanderCount || commanderIds.Count != row.CommanderCount)
            return EResultCS.FailedDispatchCommanderCount;
        // A mission that is done but not claimed still holds its commanders. A paid one doesn't,
        // because `Reward` empties its list.
        if (missions.Entries.Exists(entry => entry.commanderTIds.Intersect(commanderIds).Any()))
            return EResultCS.FailedDispatchCommanderAlreadyProgress;
        if (commanders.Any(one => one.grade < row.MinCommanderGrade))
            return EResultCS.FailedDispatchNotEnoughGradeCommander;
        if (commanders.Any(one => Realm.Tables.CommanderBasic.GetDataNodeByIndex(one.templateId)?.Rarity < row.MinCommanderRarity))
            return EResultCS.FailedDispatchInvalidRairty;
        return EResultCS.Success;
    }

    // Calls off a mission that is still under way. One that is done can only be rewarded.
    private EResultCS Cancel(Player player, int missionId)
    {
        if (Find(player, missionId) is not { rewarded: false } entry || IsDone(entry))
            return EResultCS.FailedDispatchInvalidArea;
        var missions = player.Part<Missions>();
        missions.Entries.Remove(entry);
        // The player gets the day's attempt back, but not the price. The floor matters for a
        // mission begun yesterday: today's count may be 0 already.
        missions.BegunToday = Math.Max(0, missions.BegunToday - 1);
        return EResultCS.Success;
    }

    private SC_DISPATCH_REWARD Reward(Player player, int missionId)
    {
        if (Find(player, missionId) is not { } entry || RowOf(missionId) is not { } row)
            return new SC_DISPATCH_REWARD { result = EResultCS.FailedDispatchInvalidArea };
        if (entry.rewarded)
            return new SC_DISPATCH_REWARD { result = EResultCS.FailedDispatchAlreadyRewarded };
        if (!IsDone(entry))
            return new SC_DISPATCH_REWARD { result = EResultCS.FailedDispatchCompleteNotYet };
        // Marked before anything is paid, so that another claim is turned down.
        entry.rewarded = true;
        entry.commanderTIds.Clear();
        // A rewarded mission stays in the list, so that it can't be done again on the same day. One that began more than 24 hours ago can
        // begin again at once: the client removes it, too.
        if (Now >= entry.startTime.AddDays(1))
            player.Part<Missions>().Entries.Remove(entry);

        var random = row.RewardDataNode.RandomRewardNode;
        // The bonus doubles the fixed reward only. The random ones are drawn `RewardCount` times
        // in either case, and the same one can come up again.
        var rewards = Realm.Wallet.Reward(player, [row.RewardDataNode.FixedRewardNode], times: entry.isBonus ? 2 : 1);
        rewards.AddRange(
            Realm.Wallet.Reward(player, Enumerable.Range(0, random.RewardCount).Select(_ => Draw(random.RewardList)).ToArray())
        );
        Realm.Raise(player, DeedKind.DispatchDone, subject: row.Id);
        return new SC_DISPATCH_REWARD { rewardList = rewards };
    }

    private IStuff Draw(DataCenter.Dispatch.RewardNode[] rewards)
    {
        // Draws by weight. With rates of 50, 30 and 20 the lot is from 0 to 99. A lot of 60
        // becomes 10 after the first reward and -20 after the second, so the second is drawn.
        var lot = Realm.Random.Next(rewards.Sum(static one => one.DropRate));
        foreach (var reward in rewards)
        {
            lot -= reward.DropRate;
            if (lot < 0)
                return reward;
        }
        // Reached when no rate brings the lot below 0, as when all rates are 0.
        return rewards[^1];
    }

    // Returns the template id of today's mission with a double reward; 0 while no mission is open to the player.
    private int BonusOf(Player player)
    {
        var open = OpenTo(player);
        // The day of the year goes round the open missions: on day 10 with four open, 10 % 4 = 2
        // picks the third. When another slot opens, the choice may change within the day.
        return open.Count == 0 ? 0 : open[Now.DayOfYear % open.Count].TemplateId;
    }

    private List<MissionRow> OpenTo(Player player)
    {
        var slots = Realm.Stats.OfBuilding(player, EBuildingType.ObservationPost, "DispatchSlot");
        return [.. Realm.Tables.Dispatch.DataList.Where(row => row.DispatchNumber <= slots)];
    }

    /// <summary>
    /// A mission without a row counts as lasting 0 minutes and so as done, though `Reward` still
    /// turns it down for want of the row.
    /// </summary>
    private bool IsDone(DispatchData entry) => Now >= entry.startTime.AddMinutes(RowOf(entry.dispatchTId)?.DispatchTime ?? 0);

    private MissionRow? RowOf(int missionId) => Realm.Tables.Dispatch.GetDataNodeByIndex(missionId);

    private static DispatchData? Find(Player player, int missionId) =>
        player.Part<Missions>().Entries.Find(entry => entry.dispatchTId == missionId);
}
