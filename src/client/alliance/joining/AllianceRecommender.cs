using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

public enum EAllianceRecommendActiveReason
{
    DeActiveState,
    Login,
    AllianceLeave,
    AllianceDisband,
    TempleLevelUp,
    TutorialDone,
}

/// <summary>Offers a player without an alliance an open one now and then, when the main screen is free: a few times, and none twice.</summary>
public sealed class AllianceRecommender
{
    private const double PauseSeconds = 1;

    private readonly Lifetime _running = new();
    private readonly HashSet<long> _recommendedAllianceList = [];
    private EAllianceRecommendActiveReason _curReason;
    private int _allianceRecommendMaxCount;

    /// <summary>While this answers true, no offer is made. For whoever holds the whole screen, as a tutorial does.</summary>
    public Func<bool> IsHeldBack { get; set; } = static () => false;

    private static AllianceManager Alliance => AllianceManager.Instance;

    // An offer would close what the player has just opened or selected.
    private bool IsScreenFree =>
        UISceneManager.Instance.CurrentUIScene is UIHUD
        && UIManager.Instance.GetLastOpenedPopup() is null
        && !UIManager.Instance.HasOpened<UILayerPopupBase>()
        && VillageManager.Instance.Tiler?.SelectedVillageObject is null
        && !CameraManager.Instance.CameraLocked
        && !IsHeldBack();

    /// <summary>A further reason while the offers run allows twice as many of them.</summary>
    public void Activate(EAllianceRecommendActiveReason reason)
    {
        if (Alliance.IsJoined || !ContentsManager.Instance.TryCheckUnlock(EContentsType.Alliance, showToast: false))
            return;
        if (reason == _curReason && reason != EAllianceRecommendActiveReason.TempleLevelUp)
            return;
        var isRunning = _curReason != EAllianceRecommendActiveReason.DeActiveState;
        _curReason = reason;
        if (isRunning)
        {
            _allianceRecommendMaxCount = (int)Math.Min(int.MaxValue, 2L * _allianceRecommendMaxCount);
            return;
        }
        _allianceRecommendMaxCount = EAllianceSetting.AllianceRecommandMaxCount.GetNodeValue();
        _running.Run(MakeOffers);
    }

    public void Stop()
    {
        _curReason = EAllianceRecommendActiveReason.DeActiveState;
        _running.Clear();
    }

    private async Task MakeOffers(CancellationToken token)
    {
        var hasFailed = false;
        for (var count = 0; count < _allianceRecommendMaxCount; count++)
        {
            if (!hasFailed)
                await Wait.RealSeconds(EAllianceSetting.AllianceRecommandTimer.GetNodeValue() / 1000.0, token);
            await Wait.Until(() => IsScreenFree, token);
            var listing = await Alliance.RequestAllianceListingViewDatas().WaitAsync(token);
            if (Pick(listing?.datas ?? []) is not { } entry)
                break;
            await Wait.RealSeconds(PauseSeconds, token);
            await Wait.Until(() => IsScreenFree, token);
            hasFailed = !await Offer(entry).WaitAsync(token);
        }
        _curReason = EAllianceRecommendActiveReason.DeActiveState;
    }

    private AllianceListingViewData? Pick(List<AllianceListingViewData> all)
    {
        var open = all.FindAll(one =>
            one.memberCount < one.maxMemberCount
            && one.joinType == EAllianceJoinType.Instant
            && !_recommendedAllianceList.Contains(one.allianceId)
        );
        if (open.Count == 0)
            return null;
        var chosen = open[Chance.Below(open.Count)];
        _recommendedAllianceList.Add(chosen.allianceId);
        return chosen;
    }

    /// <summary>False when the player wanted to join and was refused: the next offer then comes at once.</summary>
    private static async Task<bool> Offer(AllianceListingViewData entry)
    {
        var joining = Task.FromResult(true);
        await UIManager.UntilClosed(
            UIManager.Instance.OpenPopupAsync<UIAllianceRecommendPopup>(
                "UIAllianceRecommendPopup",
                popup =>
                {
                    popup.AllianceData = entry;
                    popup.SubscribeButtonEvents(_ => joining = Join(entry));
                }
            )
        );
        return await joining;
    }

    private static async Task<bool> Join(AllianceListingViewData entry)
    {
        var reply = await Alliance.RequestJoin(entry.allianceId, entry.joinType);
        if (reply?.result != EResultCS.Success)
            return false;
        await Alliance.OpenAllianceMainPopup();
        return true;
    }
}
