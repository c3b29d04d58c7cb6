/*
 * Shows one level of a fund and claims its rewards. SetData passes each track to SetReward, which
 * turns the phase's state into the look of the reward and into what a tap does. A tap on a waiting
 * reward hands TakeAll to the package manager, and TakeAll sends one request per waiting level
 * through OnClickRewardItem. The phases are fixed records from the building of the page, so the
 * list does not change while the claims run.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One level of a growth fund, with its two rewards.</summary>
public sealed class UIPackageItemGrowthFund : UIShopWidget
{
    [Required]
    private UITrackReward _freeReward;

    [Required]
    private UITrackReward _premiumReward;
    private Label? _levelText;
    private SceneObject? _levelConditionClear;

    /// <param name="all">All levels of the fund in order, since one tap claims all waiting free rewards, or all premium ones.</param>
    public void SetData(GrowthFundPhaseData phase, IReadOnlyList<GrowthFundPhaseData> all)
    {
        Owner.Name = phase.Quest.Id;
        _levelText.SetTextSafe($"{phase.Quest.UiLevel}");
        _levelConditionClear.SetActiveSafe(phase.IsQuestCleared);
        // Only the first reward of each track is shown; a track without one has its view hidden by
        // SetReward.
        var (free, premium) = (phase.Quest.FreeRewardList.FirstOrDefault(), phase.Quest.PremiumRewardList.FirstOrDefault());
        SetReward(_freeReward, phase, all, EGrowthFundQuestRewardType.Free, free, free?.CurrencyImage);
        SetReward(_premiumReward, phase, all, EGrowthFundQuestRewardType.Premium, premium, premium?.CurrencyImage);
    }

    private static void SetReward(
        UITrackReward view,
        GrowthFundPhaseData phase,
        IReadOnlyList<GrowthFundPhaseData> all,
        EGrowthFundQuestRewardType type,
        IStuff? reward,
        string? image
    )
    {
        view.SetActiveSafe(reward is not null);
        if (reward is null)
            return;
        var state = phase.StateOf(type);
        // A locked reward explains itself with a toast and a waiting one starts the claim.
        // Uncleared and taken rewards have no action.
        Action? tapped = state switch
        {
            EGrowthFundRewardState.Lock => static () => UIToastManager.Instance.ShowToast("ServerError_FailedGrowthFundUnlockInfo"),
            EGrowthFundRewardState.Obtainable => () => PackageManager.Instance.TakeGrowthFundRewards(() => TakeAll(view, all, type)),
            _ => null,
        };
        view.SetData(reward, tapped, image);
        view.SetState(
            isLocked: state == EGrowthFundRewardState.Lock,
            waits: state == EGrowthFundRewardState.Obtainable,
            isTaken: state == EGrowthFundRewardState.Obtained
        );
        view.Reddot.UpdateReddotBinding(
            new CanObtainGrowthFundPackageItemReddot(phase.PackageTId, phase.Quest.TemplateId, type)
            {
                ActivationTag = ReddotTagHelper.SpecialPackageItemReddotTag.TagValue,
            }
        );
    }

    /// <summary>
    /// Claims one level at a time in ascending order and stops at the first failure. If levels 5,
    /// 10 and 15 wait and 10 is refused, 5 is taken, 15 is not requested and the result is false.
    /// The trail effect plays on the tapped view for each success, whichever level was claimed.
    /// </summary>
    private static async Task<bool> TakeAll(UITrackReward view, IReadOnlyList<GrowthFundPhaseData> all, EGrowthFundQuestRewardType type)
    {
        foreach (var phase in all.Where(phase => phase.StateOf(type) == EGrowthFundRewardState.Obtainable))
            if (!await OnClickRewardItem(view, phase, type))
                return false;
        return true;
    }

    private static async Task<bool> OnClickRewardItem(UITrackReward view, GrowthFundPhaseData phase, EGrowthFundQuestRewardType type)
    {
        // The packageTId sent is the number of the fund's own row, not of its package, since
        // GrowthFundPageData fills PackageTId with its TemplateId.
        var request = new CS_RECEIVE_GROWTH_FUND_REWARD
        {
            rewardType = type,
            packageTId = phase.PackageTId,
            questTId = phase.Quest.TemplateId,
        };
        // Without a reply the claim counts as failed, which ends TakeAll, and no message is shown
        // from here.
        if (
            await NetworkManager.Instance.Send<SC_RECEIVE_GROWTH_FUND_REWARD>(request, waitForPrevPacketResponse: true, handlesErrors: true)
            is not { } reply
        )
            return false;
        if (reply.result == EResultCS.Success)
            view.PlayTrailEffect();
        else if (UIManager.IsHandledTypeByClient(reply.result))
            UIToastManager.Instance.ShowToastFormat($"ServerError_{reply.result}", phase.PrevQuestUILevel);
        else
            UIManager.Instance.ShowServerError(reply.result);
        return reply.result == EResultCS.Success;
    }
}
