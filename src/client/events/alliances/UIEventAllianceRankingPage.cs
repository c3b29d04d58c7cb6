using DataCenter;

namespace Verdanth;

/// <summary>The page of an event that ranks alliances: rank, points, and a gauge with reward boxes at equal distances.</summary>
public abstract class UIEventAllianceRankingPage : UIEventPageBase
{
    /// <summary>A box on the gauge: the points that open it and what it holds.</summary>
    protected sealed record Goal(int Index, long Point, IEnumerable<IStuff> Rewards);

    // For this many milliseconds after a reply, the server is not asked again.
    private const int RequestPauseMS = 100;

    [Required]
    private UIEventStanding _standing;
    private Slider? _sliderPoint;
    private List<UIEventAllianceRankingPageBox> _boxs = [];

    // Shown when the last goal is reached.
    private SceneObject? _objRewardClaim;

    protected abstract IReadOnlyList<Goal> GetGoals();

    protected abstract long GetPoint(SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA reply);

    protected abstract string GetPointLine(long point);

    protected virtual string ConvertPointBoxString(long point) => point.ToThousandSeperated();

    public override void OnReactivationPage() => ProcessNet().Forget();

    /// <summary>Returns how far the gauge is filled, from 0 to 1.</summary>
    public static double GetRatioAliianceReward(long point, IReadOnlyList<long> goals)
    {
        var previous = 0L;
        foreach (var (index, goal) in goals.Index())
        {
            if (point < goal)
                return (index + (goal > previous ? (double)Math.Max(0, point - previous) / (goal - previous) : 0)) / goals.Count;
            previous = goal;
        }
        return goals.Count > 0 ? 1 : 0;
    }

    protected override void Fill()
    {
        base.Fill();
        _standing.ShowPrizes(EventData.RankingRewardId, hasAmounts: true);
        RefreshData(RankingContextManager.Instance.GetLatestEventInfo<SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA>(EventScheduleTId));
        ProcessNet().Forget();
        KeepRequesting(ProcessNet);
    }

    // Requests the alliance's rank and points. The request is sent only after earlier ones of its kind are answered, since the page of
    // another event may have sent one.
    private async Task ProcessNet()
    {
        var rankings = RankingContextManager.Instance;
        var request = new CS_EVENT_ALLIANCE_RANKING_GET_MY_DATA { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        var packetId = MessageRegistry.Of(request).Id;
        var isKnown = rankings.GetLatestEventInfo<SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA>(EventScheduleTId) is not null;
        if (isKnown && !rankings.IsDelayTimePassed(packetId, RequestPauseMS))
            return;
        var reply = await NetworkManager.Instance.Send<SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA>(
            request,
            waitForPrevPacketResponse: true,
            isAutomatic: true
        );
        if (reply is not { result: EResultCS.Success })
            return;
        rankings.CommitDelayStartTime(packetId);
        rankings.SetLatestEventInfo(EventScheduleTId, reply);
        if (IsStillOpen)
            RefreshData(reply);
    }

    private void RefreshData(SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA? reply)
    {
        var goals = GetGoals();
        var point = reply is null ? 0 : GetPoint(reply);
        var received = reply?.pointRewardData?.indexData.FindAll(static one => one.isReceived) ?? [];
        _boxs.ShowEach(
            goals,
            (box, goal) => box.SetData(received.Exists(one => one.index == goal.Index), ConvertPointBoxString(goal.Point), goal.Rewards)
        );
        _sliderPoint.SetValueSafe(GetRatioAliianceReward(point, [.. goals.Select(static goal => goal.Point)]));
        _objRewardClaim.SetActiveSafe(goals.Count > 0 && point >= goals[^1].Point);
        var alone = StringTable.GetUIString("ChronicleProgressText_NoAllianceJoin");
        if (AllianceManager.Instance.IsJoined)
            _standing.ShowLines(GetRankLine(reply?.myAllianceRankData?.rank ?? 0), GetPointLine(point));
        else
            _standing.ShowLines(alone, alone);
    }

    private string? GetRankLine(int rank)
    {
        var lastPaid = RankingPrizes.BandsOf(EventData.RankingRewardId).LastOrDefault()?.LastRank ?? 0;
        return rank >= 1 && rank <= lastPaid
            ? StringUtil.FormatUI("ChronicleProgressText_AllianceGodPowerRanking", rank)
            : StringTable.GetUIString("EventPopup_Unranked");
    }
}
