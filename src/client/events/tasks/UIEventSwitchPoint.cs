/*
 * Shows an event's quests beside a ranking by points, and claims the quests' rewards. The quests
 * are redrawn on a signal, while the player's rank has to be requested: when the page fills, when
 * it is shown again, and repeatedly while it is visible.
 */
namespace Verdanth;

/// <summary>The page of an event with quests and one ranking by points.</summary>
public sealed class UIEventSwitchPoint : UIEventQuestPage
{
    [Required]
    private UIEventStanding _standing;

    public override void OnReactivationPage() => RequestMyRank().Forget();

    protected override void Fill()
    {
        base.Fill();
        _standing.ShowPrizes(EventData.RankingRewardId);
        _standing.ShowRank(null);
        // Despite its name, this overload returns the signal for switch-point events.
        Quests.GetEventStageRankingQuestUpdateSubscriber().Listen(_disposables, UpdateQuests);
        UpdateQuests();
        RequestMyRank().Forget();
        KeepRequesting(RequestMyRank);
    }

    protected override IEnumerable<QuestAttainment>? GetQuests() => Quests.GetEventSwitchPointQuests(EventScheduleTId);

    protected override async Task<bool> RequestReward(int questTId)
    {
        var request = new CS_EVENT_SWITCH_POINT_RECEIVE_REWARD
        {
            serverId = EventData.ServerId,
            scheduleTId = EventScheduleTId,
            questTId = questTId,
        };
        return await NetworkManager.Instance.Send<SC_EVENT_SWITCH_POINT_RECEIVE_REWARD>(request) is { result: EResultCS.Success };
    }

    private async Task RequestMyRank()
    {
        var request = new CS_SWITCH_POINT_EVENT_GET_MY_DATA { scheduleTId = EventScheduleTId };
        var reply = await NetworkManager.Instance.Send<SC_SWITCH_POINT_EVENT_GET_MY_DATA>(request, isAutomatic: true);
        // The page may have closed while the request was under way, so this is checked after the
        // wait, before the widget is touched. A null reply leaves the last rank on show.
        if (reply is not null && IsStillOpen)
            _standing.ShowRank(reply.myRankData);
    }
}
