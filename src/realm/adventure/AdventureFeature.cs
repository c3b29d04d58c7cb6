/*
 * Keeps each player's adventure progress and answers the client's requests about it. A stage goes
 * through its requests in order: `Open` checks the choice and puts a `Stage` into `_stages`,
 * `LineUp` checks and places the troops, and the message that loading is complete starts it.
 * `Record` enters a result into `AdventureProgress`, whose star lists then decide which areas
 * `IsReached` opens and what `PayDaily` and `PayStars` give. In a star list, the entry at position
 * i belongs to area i + 1, so the lists must grow without gaps.
 */
using DataCenter;
using AreaRow = DataCenter.Adventure.AdventureAreaNode;
using ChapterRow = DataCenter.Adventure.DataNode;

namespace Realm;

/// <summary>How far a player has come in the adventure.</summary>
[Kept]
public sealed class AdventureProgress
{
    /// <summary>
    /// The best number of stars in each cleared area of a chapter, in the order of the areas. The key is the chapter's template id.
    /// </summary>
    public readonly Dictionary<int, List<int>> Stars = [];

    /// <summary>The numbers of stars whose rewards the player has claimed. The key is the chapter's template id.</summary>
    public readonly Dictionary<int, List<int>> Rewarded = [];
    /// <summary>
    /// Starts at a day long past, so that the first claim passes the comparison of days in
    /// `PayDaily`.
    /// </summary>
    public DateTime LastDailyReward = DateTime.UnixEpoch;
}

/// <summary>
/// The adventure's chapters and stages: which of them a player may fight, and what the stars bring. A stage that is under way isn't saved.
/// </summary>
internal sealed class AdventureFeature : Feature
{
    private const int MostStars = 3;
    private static readonly TimeSpan CountInterval = TimeSpan.FromSeconds(2);

    /// <summary>
    /// Holds at most one stage per player. `Open` closes the old one before it enters a new one,
    /// and `Close` takes it out.
    /// </summary>
    private readonly Dictionary<Player, Stage> _stages = [];

    private DataCenter.Adventure.Root Table => Realm.Tables.Adventure;

    /// <summary>
    /// Handlers that reply do so as their last step. `Requests.Handle` answers an exception with a
    /// refusal, so a reply sent earlier could be followed by a second one.
    /// </summary>
    protected override void Begin()
    {
        On<CS_ADVENTURE_START_CHECK>((player, message) => player.Send(Open(player, message)));
        On<CS_ADVENTURE_START>((player, message) => player.Send(new SC_ADVENTURE_START { result = LineUp(player, message) }));
        // A message with the index of a stage that has been replaced finds null here, and starts
        // nothing.
        On<CS_ADVENTURE_LOADCOMPLATE>((player, message) => Find(player, message.instanceDungeonIndex)?.Start());
        On<CS_ADVENTURE_END>(
            (player, _) =>
            {
                // Without a stage there is nothing to end, but the client still gets its reply.
                StageOf(player)?.End();
                player.Send(new SC_ADVENTURE_END());
            }
        );
        On<CS_ADVENTURE_DAILY_REWARD>((player, _) => player.Send(PayDaily(player)));
        On<CS_ADVENTURE_STARACHEIEVEMENT_REWARD>(
            (player, message) => player.Send(new SC_ADVENTURE_STARACHEIEVEMENT_REWARD { result = PayStars(player, message) })
        );
        Realm.Every(CountInterval, CountSoldiers);
        Command("AdventureClear", (Player player, int areas) => ClearFirst(player, areas));
    }

    /// <summary>
    /// With the options `Grown` and `IsTrueToLife`, a new player has won the stages that need a temple `LevelsBelow` or more levels below
    /// the player's, and has taken their rewards.
    /// </summary>
    public override void Grow(Player player)
    {
        const int LevelsBelow = 2;
        if (!Realm.Options.IsTrueToLife)
            return;
        var temple = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
        foreach (var chapter in Table.DataList)
        {
            // With a temple of level 10, areas that need level 8 or less count as won. `TakeWhile`
            // stops at the first area that needs more, even if a later one needs less, so the list
            // of stars has no gaps.
            var won = chapter.AdventureAreaList.TakeWhile(area => area.TempleLevelCondition <= temple - LevelsBelow);
            // Appends, and so expects the empty list of a new player. In a filled list, the new
            // entries would land at the positions of other areas.
            StarsOf(player, chapter).AddRange(won.Select(static _ => MostStars));
            var stars = StarsOf(player, chapter).Sum();
            var rewards = chapter.StarAchievementRewardList.Select(static reward => reward.StarCount);
            // Only marks the rewards as claimed and pays nothing. Four won areas make 12 stars,
            // which marks each reward that needs 12 or fewer.
            ListOf(player.Part<AdventureProgress>().Rewarded, chapter).AddRange(rewards.Where(count => count <= stars));
        }
    }

    public override void Login(Player player)
    {
        // A stage left from before this login must go first, as the client is only told the saved
        // progress.
        Close(player);
        Tell(player);
    }

    /// <summary>Whether every stage that the player's temple has opened is won with all its stars.</summary>
    public bool IsAllWon(Player player)
    {
        var temple = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
        var open = Table.DataList.Sum(chapter => chapter.AdventureAreaList.Count(area => area.TempleLevelCondition <= temple));
        var stars = player.Part<AdventureProgress>().Stars.Values.Sum(static chapter => chapter.Sum());
        // Compares totals: 7 open areas need 21 stars. Without the check for 0, a player with no
        // open area would count as having won them all, since 0 >= 0.
        return open > 0 && stars >= MostStars * open;
    }

    /// <summary>Returns the player's stage; null when the player isn't in one.</summary>
    public Stage? StageOf(Player player) => _stages.GetValueOrDefault(player);

    /// <summary>Ends the player's stage and removes its troops. It never took their soldiers out of the city, so none are lost.</summary>
    public void Close(Player player)
    {
        if (_stages.Remove(player, out var stage))
            stage.Clear();
    }

    /// <summary>
    /// Ends the player's stage after a broken connection, since the client has dropped all that stood on the stage's field.
    /// </summary>
    public override void Resumed(Player player)
    {
        // Players without a stage get no message.
        if (StageOf(player) is null)
            return;
        Close(player);
        player.Send(new SC_ADVENTURE_RECONNECT { instanceDungeonIndex = -1 });
    }

    /// <summary>Saves the best number of stars in an area, and gives the rewards for its first clearing.</summary>
    public void Record(Player player, ChapterRow chapter, AreaRow area, int stars)
    {
        // The area must be cleared already or be the next one in its chapter, because only one
        // entry is added. With 3 entries, area 4 gets the new position 3; area 5 would be out of
        // range. `IsReached` keeps this rule for stages, and `ClearFirst` by its order.
        var best = StarsOf(player, chapter);
        if (best.Count < area.AdventureAreaNumber)
        {
            best.Add(0);
            Realm.Wallet.Reward(player, area.FirstClearRewardList);
        }
        // Only the improvement counts. Going from 1 star to 3 raises the deed by 2; a later result
        // of 2 gives -1 and changes nothing.
        var gained = stars - best[area.AdventureAreaNumber - 1];
        if (gained <= 0)
            return;
        best[area.AdventureAreaNumber - 1] = stars;
        Realm.Raise(player, DeedKind.StageCleared, gained);
    }

    /// <summary>
    /// Returns the stored list itself, so what callers add to it becomes part of the progress.
    /// Asking for a chapter that has no list yet enters an empty one, even when the caller only
    /// reads.
    /// </summary>
    private static List<int> ListOf(Dictionary<int, List<int>> lists, ChapterRow chapter)
    {
        lists.TryAdd(chapter.TemplateId, []);
        return lists[chapter.TemplateId];
    }

    /// <summary>
    /// The list's `Count` is the number of cleared areas, and its sum is the chapter's stars.
    /// </summary>
    private static List<int> StarsOf(Player player, ChapterRow chapter) => ListOf(player.Part<AdventureProgress>().Stars, chapter);

    /// <summary>
    /// Comparing the index keeps a late message about an earlier stage from acting on the present
    /// one.
    /// </summary>
    private Stage? Find(Player player, long index) => StageOf(player) is { } stage && stage.Index == index ? stage : null;

    private void Tell(Player player)
    {
        var progress = player.Part<AdventureProgress>();
        // Stops at the first chapter without a cleared area, so chapters after it aren't sent.
        var begun = Table.DataList.TakeWhile(chapter => StarsOf(player, chapter).Count > 0);
        player.Send(new SC_ADVENTURE_DATA { lastDailyRewarded = progress.LastDailyReward, clearData = [.. begun.Select(Describe)] });

        AdventureChapterData Describe(ChapterRow chapter) =>
            new()
            {
                templateId = chapter.TemplateId,
                adventureAreas =
                [
                    .. StarsOf(player, chapter)
                        .Select(static (stars, i) => new AdventureAreaData { adventureAreaNumber = i + 1, starCount = stars }),
                ],
                achiveRewards = ListOf(progress.Rewarded, chapter)
                    .ConvertAll(static stars => new AdventureChapterStarAchiveReward { starCount = stars, rewarded = true }),
            };
    }

    // Tells players who prepare a stage how many soldiers they have now, since their troops on the map may lose some meanwhile.
    private void CountSoldiers()
    {
        foreach (var (player, stage) in _stages)
        {
            // Once the troops are lined up, the choice is made and the counts are of no more use
            // to it.
            if (stage.IsLinedUp)
                continue;
            var amounts = Realm.Feature<ArmyFeature>().CountAll(player);
            // Throws if a kind is listed twice, so `CountAll` has to give each kind once.
            var counted = amounts.ToDictionary(static kind => kind.templateId, static kind => kind.amount);
            // Both comparisons are needed. `Except` finds kinds that changed or vanished, but not
            // new ones: from {A: 5} to {A: 5, B: 2} it yields nothing, and only the differing
            // `Count` shows the change. While `Counted` is null, the amounts are sent in any case.
            if (stage.Counted is { } before && before.Count == counted.Count && !before.Except(counted).Any())
                continue;
            stage.Counted = counted;
            player.Send(new SC_STATISTIC_SOLDIER_AMOUNT { amounts = amounts });
        }
    }

    private SC_ADVENTURE_START_CHECK Open(Player player, CS_ADVENTURE_START_CHECK message)
    {
        var chapter = Table.GetDataNodeByIndex(message.chapterId);
        var area = chapter?.GetAdventureAreaNodeByIndex(message.adventureAreaNumber);
        // An unknown chapter or area is refused like one that isn't reached yet.
        if (chapter is null || area is null || !IsReached(player, chapter, area))
            return new SC_ADVENTURE_START_CHECK { result = EResultCS.FailedPrevAdventureAreaNotClear };
        if (Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple) < area.TempleLevelCondition)
            return new SC_ADVENTURE_START_CHECK { result = EResultCS.FailedPrevAdventureAreaNotClear };
        // Comes after all checks, so a refused request leaves the player's present stage as it is.
        Close(player);
        Realm.Feature<MapFeature>().Sight.Forget(player);
        var stage = new Stage(Realm, player, chapter, area);
        _stages[player] = stage;
        return new SC_ADVENTURE_START_CHECK
        {
            instanceDungeonIndex = stage.Index,
            userTroops = stage.OwnSlots,
            enemys = stage.EnemySlots,
        };
    }

    /// <summary>
    /// Area 3 needs two cleared areas before it, and cleared areas may be fought again. All areas
    /// of chapters with a lower number must be cleared too, with however many stars. The first area
    /// of the first chapter passes, as it needs 0 entries and has no earlier chapters.
    /// </summary>
    private bool IsReached(Player player, ChapterRow chapter, AreaRow area) =>
        StarsOf(player, chapter).Count >= area.AdventureAreaNumber - 1
        && Table
            .DataList.Where(earlier => earlier.ChapterNumber < chapter.ChapterNumber)
            .All(earlier => StarsOf(player, earlier).Count == earlier.AdventureAreaList.Length);

    private EResultCS LineUp(Player player, CS_ADVENTURE_START message)
    {
        // Refuses a second line-up too, so the troops of a stage can't be exchanged once they are
        // accepted.
        if (Find(player, message.instanceDungeonIndex) is not { IsLinedUp: false } stage)
            return EResultCS.FailedPrevAdventureAreaNotClear;
        var troops = message.troopData;
        troops.ForEach(static troop => troop.soldierList = MarchFeature.ByKind(troop.soldierList));
        // `Intersect` drops duplicates, so the count below matches only if each troop has a slot
        // of its own among the player's slots. Slots 1, 1 and 2 give 2 for three troops, and are
        // refused.
        var slots = troops.Select(static troop => troop.slot).Intersect(stage.OwnSlots.Select(static slot => slot.slotIndex));
        if (troops.Count == 0 || slots.Count() != troops.Count || troops.Count > Realm.Feature<MarchFeature>().MostMarchesOf(player))
            return EResultCS.FailedTroopMakeMaxTroopAmount;
        int[] commanders =
        [
            .. troops.Select(static troop => troop.commanderId),
            .. troops.Select(static troop => troop.subCommanderId).Where(static id => id != 0),
        ];
        // The same trick refuses commanders whom the player doesn't own and those named twice, be
        // it in two troops or as leader and second of one. It must come before `CheckLeaders`,
        // which looks them up by key and would throw for an unknown one.
        if (commanders.Intersect(player.Part<Army>().Commanders.Keys).Count() != commanders.Length)
            return EResultCS.FailedTroopMakeInvalidCommander;
        if (!HasSoldiers(player, troops))
            return EResultCS.FailedTroopMakeInsufficientSoldier;
        // Yields the first troop's failure. If there is none, `FirstOrDefault` gives the enum's
        // zero value, so this counts on `Success` being 0.
        var result = troops.Select(troop => CheckLeaders(player, troop)).FirstOrDefault(static one => one != EResultCS.Success);
        if (result == EResultCS.Success)
            stage.LineUp(troops);
        return result;
    }

    // Whether the player owns the soldiers of these troops. Soldiers on a march count too.
    private bool HasSoldiers(Player player, List<AdventureAreaTroopData> troops)
    {
        var owned = Realm.Feature<ArmyFeature>().CountAll(player);
        // Takes the soldiers of all troops together. Two troops with 60 of a kind each would pass
        // one by one when the player owns 100, though they need 120.
        var wanted = MarchFeature.ByKind(troops.SelectMany(static troop => troop.soldierList));
        // A troop without soldiers fails here, as it would want nothing and pass the comparison of
        // amounts.
        return troops.TrueForAll(static troop => troop.soldierList.Count > 0)
            && wanted.TrueForAll(kind =>
                kind.amount <= owned.Where(one => one.templateId == kind.templateId).Sum(static one => one.amount)
            );
    }

    private EResultCS CheckLeaders(Player player, AdventureAreaTroopData troop)
    {
        var commanders = player.Part<Army>().Commanders;
        var leader = CommanderStats.Of(Realm.Tables, commanders[troop.commanderId]);
        // An id of 0 stands for no second commander. The capacity is then worked out with null in
        // his place.
        var second = troop.subCommanderId == 0 ? null : CommanderStats.Of(Realm.Tables, commanders[troop.subCommanderId]);
        if (leader is null || second is not null && !leader.CanLeadSubCommander)
            return EResultCS.FailedTroopMakeSubCommanderImpossible;
        var fits = troop.soldierList.Sum(static kind => kind.amount) <= Realm.Feature<MarchFeature>().CapacityOf(player, leader, second);
        return fits ? EResultCS.Success : EResultCS.FailedTroopMakeMaxSoldierAmount;
    }

    private SC_ADVENTURE_DAILY_REWARD PayDaily(Player player)
    {
        var progress = player.Part<AdventureProgress>();
        var reward = Table.CommonNode.DailyRewardNode;
        // The reward is multiplied by a number that depends on the stars of all chapters. When
        // that is 0, the claim is refused and the day isn't used up.
        var times = reward.TimesFor(progress.Stars.Values.Sum(static areas => areas.Sum()));
        // Read once, so that the day compared, the time saved and the time sent are the same. Days
        // change at midnight UTC: a claim at 23:59 allows another at 00:01.
        var now = Realm.Now.UtcDateTime;
        // The client's `AdventureManager.IsDailyRewardTaken` compares the same days.
        if (times == 0 || progress.LastDailyReward.Date >= now.Date)
            return new SC_ADVENTURE_DAILY_REWARD
            {
                result = EResultCS.FailedAlreadyAdventureStarReward,
                lastDailyRewarded = progress.LastDailyReward,
            };
        // Saved before the payment, so a failure while paying can't lead to a second payment on
        // the same day.
        progress.LastDailyReward = now;
        Realm.Wallet.Reward(player, reward.RewardList, times);
        return new SC_ADVENTURE_DAILY_REWARD { lastDailyRewarded = now };
    }

    private EResultCS PayStars(Player player, CS_ADVENTURE_STARACHEIEVEMENT_REWARD message)
    {
        var chapter = Table.GetDataNodeByIndex(message.chapterId);
        // The client names a reward by its exact number of stars, which must be in the table. The
        // stars are only compared and never spent, so one star counts for several rewards.
        var reward = chapter?.StarAchievementRewardList.FirstOrDefault(one => one.StarCount == message.starCount);
        if (chapter is null || reward is null || StarsOf(player, chapter).Sum() < reward.StarCount)
            return EResultCS.FailedPrevAdventureAreaNotClear;
        var taken = ListOf(player.Part<AdventureProgress>().Rewarded, chapter);
        if (taken.Contains(reward.StarCount))
            return EResultCS.FailedAlreadyAdventureStarReward;
        // Marked before it is paid, for the same reason as the daily reward.
        taken.Add(reward.StarCount);
        Realm.Wallet.Reward(player, reward.RewardList);
        return EResultCS.Success;
    }

    private void ClearFirst(Player player, int count)
    {
        // Chapters and areas come in the table's order, so that each area is the next one when
        // `Record` gets it. Areas cleared before count towards `count` too; they rise to full
        // stars without another first reward.
        var areas = Table.DataList.SelectMany(static chapter => chapter.AdventureAreaList.Select(area => (chapter, area)));
        foreach (var (chapter, area) in areas.Take(count))
            Record(player, chapter, area, MostStars);
        // `Record` doesn't send the stars, so the client learns of them here, once for all areas.
        Tell(player);
    }
}
