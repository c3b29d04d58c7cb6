/*
 * Lists the quests of one event and claims their rewards with the message that fits the event's
 * type. Fill subscribes to quest updates and draws the list once; later updates redraw it through
 * the base class, which calls GetQuests for the rows and RequestReward for a claim.
 */
namespace Verdanth;

/// <summary>The page of an event that is only a list of quests, done once or anew each day.</summary>
public sealed class UIEventSimpleQuest : UIEventQuestPage
{
    private SceneObject? _txtmReset;

    private bool IsResetEvent => EventData.Type == EEventType.EventDailyResetQuest;

    /// <summary>
    /// With false, the base class adds no closing action to a quest's shortcut, so only the
    /// shortcut itself may close the window.
    /// </summary>
    protected override bool ClosesForShortcut => false;

    protected override void Fill()
    {
        base.Fill();
        _txtmReset.SetActiveSafe(IsResetEvent);
        Quests.GetEventOnlyQuestsUpdateSubscriber().Listen(_disposables, UpdateQuests);
        UpdateQuests();
    }

    protected override IEnumerable<QuestAttainment>? GetQuests() => Quests.GetEventOnlyWholeQuests(EventScheduleTId);

    protected override async Task<bool> RequestReward(int questTId)
    {
        // Both kinds of event send the same three fields, but each has its own request and reply
        // type.
        if (IsResetEvent)
        {
            var daily = new CS_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD
            {
                serverId = EventData.ServerId,
                scheduleTId = EventScheduleTId,
                questTId = questTId,
            };
            return await NetworkManager.Instance.Send<SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD>(daily) is { result: EResultCS.Success };
        }
        var request = new CS_EVENT_SIMPLE_QUEST_RECEIVE_REWARD
        {
            serverId = EventData.ServerId,
            scheduleTId = EventScheduleTId,
            questTId = questTId,
        };
        return await NetworkManager.Instance.Send<SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD>(request) is { result: EResultCS.Success };
    }
}
