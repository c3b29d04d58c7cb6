using DataCenter;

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

/// <summary>
/// Now and then offers an alliance to a player without one, while the player is idle: a few times, and each alliance only once.
/// </summary>
public sealed class AllianceRecommender
{
    private const double SecondsBeforeOffer = 1;

    private readonly Lifetime _running = new();
    private readonly HashSet<long> _recommendedAllianceList = [];
    private EAllianceRecommendActiveReason _curReason;
    private int _allianceRecommendMaxCount;

    private static AllianceManager Alliance => AllianceManager.Instance;

    /// <summary>
    /// Starts to offer alliances to the player. While the offers run, a call with another reason, or for another level of the temple,
    /// doubles their number. A call while a tutorial controls the screen ends the offers. The forced tutorial starts them again at its end.
    /// </summary>
    public void Activate(EAllianceRecommendActiveReason reason)
    {
        if (!ContentsManager.Instance.TryCheckUnlock(EContentsType.Alliance))
            return;
        if (reason == _curReason && reason != EAllianceRecommendActiveReason.TempleLevelUp)
            return;
        if (Alliance.IsJoined || TutorialManager.ForcesScreen)
        {
            Stop();
            return;
        }
        var isRunning = _curReason != EAllianceRecommendActiveReason.DeActiveState;
        _curReason = reason;
        if (isRunning)
        {
            _allianceRecommendMaxCount = (int)Math.Min(int.MaxValue, 2L * _allianceRecommendMaxCount);
            return;
        }
        _allianceRecommendMaxCount = EAllianceSetting.AllianceRecommandMaxCount.GetNodeValue();
        _running.Run(Run);
    }

    public void Stop()
    {
        _curReason = EAllianceRecommendActiveReason.DeActiveState;
        _running.Clear();
    }

    private async Task Run(CancellationToken token)
    {
        await MakeOffers(token);
        _curReason = EAllianceRecommendActiveReason.DeActiveState;
    }

    private async Task MakeOffers(CancellationToken token)
    {
        for (var count = 0; count < _allianceRecommendMaxCount; count++)
        {
            do await Wait.RealSeconds(EAllianceSetting.AllianceRecommandTimer.GetNodeValue() / 1000.0, token);
            while (TutorialManager.ForcesScreen);
            // A refusal by an alliance does not use up an offer: the next alliance is offered as soon as no window is open.
            var quietSeconds = QuietMoment.UsualSeconds;
            var isAnswered = false;
            while (!isAnswered)
            {
                if (await Choose(quietSeconds, token) is not { } entry)
                    return;
                isAnswered = await Offer(entry).WaitAsync(token);
                quietSeconds = 0;
            }
        }
    }

    // Chooses an alliance, then waits for a moment in which the offer can be shown. Returns null when no alliance is left.
    private async Task<AllianceListingViewData?> Choose(double quietSeconds, CancellationToken token)
    {
        await UntilQuiet(0, token);
        var listing = await Alliance.RequestAllianceListingViewDatas().WaitAsync(token);
        var chosen = Pick(listing?.datas ?? []);
        await Wait.RealSeconds(SecondsBeforeOffer, token);
        await UntilQuiet(quietSeconds, token);
        return chosen;
    }

    // Waits until the player has been idle for `seconds`; with 0, only until no window is open and no fight is near.
    private static async Task UntilQuiet(double seconds, CancellationToken token)
    {
        var moment = new QuietMoment(seconds);
        while (!moment.HasCome())
            await Wait.NextFrame(token);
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
        // An alliance that has invited the player by mail comes first.
        var chosen = open.Find(HasInvited) ?? open[Chance.Below(open.Count)];
        _recommendedAllianceList.Add(chosen.allianceId);
        return chosen;
    }

    private static bool HasInvited(AllianceListingViewData alliance) =>
        MailManager
            .Instance.GetMailsOfCategory(EMailCategory.Alliance)
            .VisibleMails.OfType<AllianceInviteMailData>()
            .Any(mail => mail.InteractState == InteractedState.None && mail.SummaryData?.allianceInitial == alliance.allianceInitial);

    // Shows the offer. Returns false when the player wanted to join and was refused.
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
