/*
 * Feeds the table of simple quests into the base class, which starts, tracks and claims them and
 * mails what is left unclaimed.
 */
namespace Realm;

/// <summary>Events whose quests are done once.</summary>
internal sealed class SimpleEventFeature() : QuestEventFeature<EventSimpleQuestAttainData>(EScheduleContentsType.EventSimpleQuest)
{
    protected override void Begin()
    {
        // Needed for the news of quest progress: the base class subscribes to attainment changes
        // here.
        base.Begin();
        On<CS_EVENT_SIMPLE_QUEST_RECEIVE_REWARD>(
            (player, message) =>
                player.Send(new SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD { result = Claim(player, message.scheduleTId, message.questTId) })
        );
    }

    /// <summary>
    /// A schedule without a table row has no quests, so nothing is started and each claim gets
    /// `FailedQuestNotExist`.
    /// </summary>
    protected override IEnumerable<Quest> QuestsOf(ScheduleData schedule, EventRun run) =>
        Realm
            .Tables.EventSimpleQuest.GetDataNodeByIndex(schedule.contentsTemplateId)
            ?.QuestList.Select(static row => new Quest(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList))
        ?? [];

    protected override EventSimpleQuestAttainData RecordOf(int questId, EventRun run) => new() { questTemplteId = questId };

    protected override void Tell(Player player, List<EventSimpleQuestAttainData> records, bool isAll) =>
        player.Send(
            isAll
                ? new SC_INIT_EVENT_SIMPLE_QUEST_ATTAIN { initAttainData = records }
                : new SC_CHANGE_EVENT_SIMPLE_QUEST_ATTAIN { updateAttainData = records }
        );
}
