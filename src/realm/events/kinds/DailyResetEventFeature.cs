/*
 * Runs events whose quest progress lasts for one day. At the change of day, each run's unclaimed
 * rewards are mailed and its quests cleared before the base class handles the new day. The same
 * list of quests, taken from the schedule's table row, serves every day, and claims go through the
 * base class.
 */
namespace Realm;

/// <summary>Events whose quests begin anew at each midnight.</summary>
internal sealed class DailyResetEventFeature()
    : QuestEventFeature<EventDailyResetQuestAttainData>(EScheduleContentsType.EventDailyResetQuest)
{
    protected override void Begin()
    {
        base.Begin();
        On<CS_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD>(
            (player, message) =>
                player.Send(new SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD { result = Claim(player, message.scheduleTId, message.questTId) })
        );
    }

    public override void NewDay(Player player)
    {
        foreach (var (schedule, run) in RunsOf(player))
        {
            // Mailing must come before the clearing, because `run.Quests` holds the progress that
            // shows which rewards were earned but not claimed.
            MailUnclaimed(player, schedule, run);
            run.Quests.Clear();
        }
        base.NewDay(player);
    }

    /// <summary>
    /// A schedule without a table row yields an empty list instead of null.
    /// </summary>
    protected override IEnumerable<Quest> QuestsOf(ScheduleData schedule, EventRun run) =>
        Realm
            .Tables.EventDailyResetQuest.GetDataNodeByIndex(schedule.contentsTemplateId)
            ?.QuestList.Select(static row => new Quest(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList))
        ?? [];

    protected override EventDailyResetQuestAttainData RecordOf(int questId, EventRun run) => new() { questTemplateId = questId };

    protected override void Tell(Player player, List<EventDailyResetQuestAttainData> records, bool isAll) =>
        player.Send(
            isAll
                ? new SC_INIT_EVENT_DAILY_RESET_QUEST_ATTAIN { initAttainData = records }
                : new SC_CHANGE_EVENT_DAILY_RESET_QUEST_ATTAIN { updateAttainData = records }
        );
}
