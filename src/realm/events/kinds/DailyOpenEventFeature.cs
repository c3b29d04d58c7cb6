/*
 * Runs events whose schedule reveals quests day by day, and whose chests open as the player claims
 * quests. Quests of all days are started together, while the list of open quests grows with the
 * days since the schedule's start. The quest base class is called first in the start-up, login
 * report and end steps, and the chest handling is added after it. `run.Steps` holds how many
 * chests are opened, and both the client's chest requests and the mail at the end work out from it
 * what is still due.
 */
using DataCenter.EventDailyOpenQuest;

namespace Realm;

/// <summary>Events that open further quests each day. All quests count from the first day on, and claimed quests open chests.</summary>
internal sealed class DailyOpenEventFeature() : QuestEventFeature<EventDailyOpenQuestAttainData>(EScheduleContentsType.EventDailyOpenQuest)
{
    protected override void Begin()
    {
        base.Begin();
        On<CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD>(
            (player, message) =>
                player.Send(new SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD { result = Claim(player, message.scheduleTId, message.questTId) })
        );
        On<CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD>((player, message) => player.Send(OpenChest(player, message.scheduleTId)));
    }

    protected override void Report(Player player)
    {
        base.Report(player);
        // The client gets the zero-based place of the last opened chest, so a run with no opened
        // chest reports -1 and one with two reports 1.
        var chests = RunsOf(player)
            .Select(static one => new EventDailyOpenQuestSectionRewardInfo
            {
                scheduleTId = one.Schedule.templateId,
                lastRewardedSectionIndex = one.Run.Steps - 1,
            });
        player.Send(new SC_INIT_EVENT_DAILY_QUEST_INFO { rewardInfoList = [.. chests] });
    }

    /// <summary>
    /// Passing `int.MaxValue` lets each day's quests through the filter, so progress on a later
    /// day's quest counts before that day comes.
    /// </summary>
    protected override void Advance(Player player, ScheduleData schedule, EventRun run) =>
        Start(player, run, QuestsUpTo(schedule, int.MaxValue));

    /// <summary>
    /// `Days` drops the part of a day, and the 1 makes the first day count as day 1. With 30 hours
    /// gone since the start, `Days` is 1 and the quests of days 1 and 2 are open.
    /// </summary>
    protected override IEnumerable<Quest> QuestsOf(ScheduleData schedule, EventRun run) =>
        QuestsUpTo(schedule, (Now - schedule.startDate).Days + 1);

    protected override EventDailyOpenQuestAttainData RecordOf(int questId, EventRun run) => new() { questTemplateId = questId };

    protected override void Tell(Player player, List<EventDailyOpenQuestAttainData> records, bool isAll) =>
        player.Send(
            isAll
                ? new SC_INIT_EVENT_DAILY_OPEN_QUEST_ATTAIN { initAttainData = records }
                : new SC_CHANGE_EVENT_DAILY_OPEN_QUEST_ATTAIN { updateAttainData = records }
        );

    private DataNode? RowOf(ScheduleData schedule) => Realm.Tables.EventDailyOpenQuest.GetDataNodeByIndex(schedule.contentsTemplateId);

    private IEnumerable<Quest> QuestsUpTo(ScheduleData schedule, int lastDay) =>
        from day in RowOf(schedule)?.DayGroupList ?? []
        where day.DayNumber <= lastDay
        from column in day.SubGroupList
        from row in column.QuestList
        select new Quest(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList);

    /// <summary>
    /// Chests that were earned but not opened are mailed here, since `OpenChest` needs a running
    /// event.
    /// </summary>
    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        base.End(player, schedule, run);
        Realm.Wallet.MailUnclaimed(player, ChestsDue(schedule, run).SelectMany(static chest => chest.StuffRewardList));
    }

    /// <summary>
    /// Chests are opened strictly by ascending `Index`, so skipping `Steps` of them leaves the
    /// unopened ones. Only claimed quests count, not those merely completed. With one chest opened,
    /// 7 quests claimed and chests at 3, 6 and 10, only the one at 6 is due.
    /// </summary>
    private IEnumerable<RewardSectionNode> ChestsDue(ScheduleData schedule, EventRun run)
    {
        var claimed = run.Quests.Values.Count(static quest => quest.IsClaimed);
        return (RowOf(schedule)?.RewardSectionList ?? [])
            .OrderBy(static one => one.Index)
            .Skip(run.Steps)
            .TakeWhile(chest => chest.ClearQuestCount <= claimed);
    }

    /// <summary>
    /// The request names no chest, so each call opens the next one due, and a player with two due
    /// must ask twice.
    /// </summary>
    private SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD OpenChest(Player player, int scheduleTId)
    {
        if (Find(player, scheduleTId) is not var (schedule, run))
            return new() { result = EResultCS.FailedNotRunningEvent };
        if (ChestsDue(schedule, run).FirstOrDefault() is not { } chest)
            return new() { result = EResultCS.FailedEventDailyOpenQuestSectionRewardNotExist };
        run.Steps++;
        Realm.Wallet.Reward(player, chest.StuffRewardList);
        return new() { lastRewardedSectionIndex = run.Steps - 1 };
    }
}
