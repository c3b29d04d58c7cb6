/*
 * Lets players' deeds drop items by chance while an event runs, and ranks the players by their
 * finds. Each deed is mapped to an action type, matched against the actions of the player's
 * running events, and rolled once for each fitting drop. A find raises two numbers in the run:
 * `Counts`, by action, which is held against the cap, and `Points`, which feeds the ranking. The
 * ranking is built afresh from the schedule whenever a client asks for it, and once more for each
 * player's prize at the end.
 */
using DataCenter;
using ActionRow = DataCenter.ProbabilityDropAction.DataNode;
using EntryRow = DataCenter.EventProbabilityDrop.ActionDataNode;
using EventRow = DataCenter.EventProbabilityDrop.DataNode;

namespace Realm;

/// <summary>Events in which deeds drop items, up to a limit. Each find is a point in the ranking.</summary>
internal sealed class DropEventFeature() : EventFeature(EScheduleContentsType.EventProbabilityDrop)
{
    private const double KeenPerDay = 10;

    private Scoreboards Boards => new(Realm);

    protected override void Begin()
    {
        On<CS_GET_PROBABILITY_DROP_ACTION_DATA>(
            (player, _) => player.Send(new SC_GET_PROBABILITY_DROP_ACTION_DATA { probabilityDropActionData = [.. Records(player)] })
        );
        On<CS_PROBABILITY_DROP_EVENT_GET_FULL_DATA>((player, message) => player.Send(Describe(player, message.scheduleTId)));
    }

    /// <summary>
    /// Only the counts of actions with a daily cap are removed. Other caps last for the whole run,
    /// and `Points` stays as it is, so a new day never costs a player his place in the ranking.
    /// </summary>
    public override void NewDay(Player player)
    {
        foreach (var (schedule, run) in RunsOf(player))
        foreach (var (entry, action) in ActionsOf(schedule))
            if (entry.CapReset == ECapResetType.Daily)
                run.Counts.Remove(action.TemplateId);
        base.NewDay(player);
    }

    /// <summary>
    /// An empty `ActionDetail` fits any subject, otherwise it must equal the deed's subject. One
    /// deed can bring several finds, as each fitting drop is rolled by itself.
    /// </summary>
    public override void Hear(Player player, Deed deed)
    {
        if (ActionOf(deed) is not { } type)
            return;
        foreach (var (schedule, run) in RunsOf(player))
        foreach (var (entry, action) in ActionsOf(schedule).Where(one => one.Action.ActionType == type))
        foreach (
            var drop in action
                .DropDataList.Where(one => one.ActionDetail.Length == 0 || one.ActionDetail == deed.Subject)
                .SelectMany(static one => one.DropRewardList)
        )
        {
            // The count is read again for each drop, as an earlier drop of the same deed may have
            // raised it. With a cap of 5 and 4 found, a first hit makes it 5 and the remaining
            // drops of that action are passed over.
            var found = run.Counts.GetValueOrDefault(action.TemplateId);
            // Both bounds are inclusive and apply to the amount of this single deed, not to a sum
            // over several.
            var isLargeEnough = deed.Amount >= drop.ActionCountLower && deed.Amount <= drop.ActionCountUpper;
            // `Next(100)` gives 0 to 99, so a `DropProb` of 30 hits on 0 to 29, 0 never hits and
            // 100 always does. The roll comes last, so no random number is drawn when the cap or
            // the amount already rules the drop out.
            if (found >= entry.CapExposeCount || !isLargeEnough || Realm.Random.Next(100) >= drop.DropProb)
                continue;
            run.Counts[action.TemplateId] = found + 1;
            run.Points[0] = run.Points.GetValueOrDefault(0) + 1;
            // The row can't be null here, because `ActionsOf` yields nothing for a schedule
            // without one.
            HandOver(player, RowOf(schedule)!, Realm.ToStuff(EStuffType.Item, drop.DropItemId, 1)!);
        }
    }

    // Puts common finds straight into the bag. Rare ones, which call a boss, come by mail.
    private void HandOver(Player player, EventRow row, StuffData find)
    {
        if (row.EventType != EEventProbabilityDropType.Boss)
        {
            Realm.Wallet.Give(player, [find]);
            return;
        }
        var summary = new EventProbabilityDropMailSchema { probabilityEventTemplateId = row.TemplateId, rewards = find };
        Realm.Mail.Send(player, EMailCategory.Reward, EMailContentsType.EventProbabilityDropReward, summary, rewards: [find]);
    }

    /// <summary>
    /// A prize is sent only if `WinOf` finds one for the player's rank. The mail carries the head
    /// of the ranking and the list of prizes along with the rewards.
    /// </summary>
    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        var board = Board(schedule);
        var rank = Scoreboards.RowOf(board, player.CharacterId).rank;
        if (Boards.WinOf(player, RowOf(schedule)?.RankingRewardId, rank) is not { } win)
            return;
        var summary = new EventProbabilityDropRankingMailSchema
        {
            scheduleTemplateId = schedule.contentsTemplateId,
            minRank = win.MinRank,
            rank = rank,
        };
        var detail = new EventProbabilityDropRankingDetailSchema
        {
            rankers =
            [
                .. board
                    .Take(Scoreboards.ShortLength)
                    .Select(static row => new EventProbabilityDropRankerSchema
                    {
                        rank = row.rank,
                        name = row.name,
                        allianceInitial = row.allianceInitial,
                        amount = row.value,
                    }),
            ],
            rewards = win.Prizes.ConvertAll(static prize => new EventProbabilityDropRankingRewardSchema
            {
                minRank = prize.MinRank,
                rewards = prize.Rewards,
            }),
        };
        Realm.Mail.Send(player, EMailCategory.Reward, EMailContentsType.EventProbabilityDropRankingReward, summary, detail, win.Rewards);
    }

    /// <summary>
    /// The arm for monster nests must stand before the general one for `Beaten`, which would match
    /// nests too. A beaten nest thus counts as `KillNest` only, and never also as `KillNPC`. Deeds
    /// of other kinds give null and drop nothing.
    /// </summary>
    private static EProbabilityDropActionType? ActionOf(Deed deed) =>
        deed switch
        {
            { Kind: DeedKind.Collected } => EProbabilityDropActionType.Harvest,
            { Kind: DeedKind.Gathered } => EProbabilityDropActionType.Gather,
            { Kind: DeedKind.Beaten, Subject: nameof(EFieldObjectType.MonsterNest) } => EProbabilityDropActionType.KillNest,
            { Kind: DeedKind.Beaten } => EProbabilityDropActionType.KillNPC,
            { Kind: DeedKind.Helped } => EProbabilityDropActionType.AllianceSupport,
            { Kind: DeedKind.Trained } => EProbabilityDropActionType.TroopTraining,
            _ => null,
        };

    private EventRow? RowOf(ScheduleData schedule) => Realm.Tables.EventProbabilityDrop.GetDataNodeByIndex(schedule.contentsTemplateId);

    /// <summary>
    /// Each `ActionId` must have a row in `ProbabilityDropAction`, since callers read the action
    /// without a null check.
    /// </summary>
    private IEnumerable<(EntryRow Entry, ActionRow Action)> ActionsOf(ScheduleData schedule) =>
        RowOf(schedule)?.ActionDataList.Select(entry => (entry, Realm.Tables.ProbabilityDropAction.GetDataNode(entry.ActionId)!)) ?? [];

    /// <summary>
    /// Only actions with a stored count are listed, so one without finds, or just reset by a new
    /// day, is missing instead of being shown as 0.
    /// </summary>
    private IEnumerable<ProbabilityDropActionData> Records(Player player) =>
        from one in RunsOf(player)
        from count in one.Run.Counts
        select new ProbabilityDropActionData
        {
            scheduleTId = one.Schedule.templateId,
            actionTId = count.Key,
            detailActionData = [new() { acheiveAmount = count.Value }],
        };

    private List<CharacterRankerData> Board(ScheduleData schedule) => Boards.Players(schedule, KeenPerDay);

    private SC_PROBABILITY_DROP_EVENT_GET_FULL_DATA Describe(Player player, int scheduleTId)
    {
        if (Find(player, scheduleTId) is not var (schedule, _))
            return new() { result = EResultCS.FailedNotRunningEvent };
        var board = Board(schedule);
        return new() { myRankData = Scoreboards.RowOf(board, player.CharacterId), highRankerData = [.. board.Take(Scoreboards.Length)] };
    }
}
