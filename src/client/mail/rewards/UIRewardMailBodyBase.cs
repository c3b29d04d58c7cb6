using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A mail's text with what it gives, the button that claims it, and the way to an event's ranking.</summary>
public class UIRewardMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIORVEKButton ClaimButton = null!,
        RankRewardButton = null!;

    [Required]
    private UIBaseItemList ItemList = null!;
    private SceneObject? RewardSection,
        ClaimedText;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<List<StuffData>>(EMailCommonPropertyID.Rewards, OnMailRewardsUpdated);
        Bind(EMailCommonPropertyID.IsRankReward, false, isRank => RankRewardButton.SetActiveSafe(isRank));
        Bind<bool>(EMailCommonPropertyID.ShowClaimButton, ShowClaim);
        Bind<bool>(EMailCommonPropertyID.CanReceiveRewards, SetScrollTarget);
        RankRewardButton.Text = MailTexts.Body("RankRewardInfo_Button");
        ClaimButton.OnClick.Listen(Bindings, OnReceiveRewardButtonClicked);
        RankRewardButton.OnClick.Listen(
            Bindings,
            () =>
                UIManager.Instance.OpenPopupAsync<UIMailRankRewardPopupBase>(
                    "UIMailRankRewardPopup",
                    popup => popup.SetData(MainViewModel!)
                )
        );
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        SetScrollTarget(false);
    }

    protected virtual void OnReceiveRewardButtonClicked() => Claim(MainViewModel!).Forget();

    private void OnMailRewardsUpdated(List<StuffData> rewards)
    {
        RewardSection.SetActiveSafe(rewards.Count > 0);
        ItemList.ShowStuffs(rewards);
    }

    private void ShowClaim(bool isOffered)
    {
        ClaimButton.SetActiveSafe(isOffered);
        ClaimedText.SetActiveSafe(!isOffered || GetPropertyValue<bool>(EMailCommonPropertyID.ShowClaimText));
    }

    private void SetScrollTarget(bool canReceiveRewards) =>
        MailPopupBase?.SetScrollTarget(
            canReceiveRewards ? UIMailPopupBase.EScrollTargetType.Reward : UIMailPopupBase.EScrollTargetType.None,
            ClaimButton.Owner
        );

    private async Task Claim(UIMailViewModel mail)
    {
        // The counters wait for what flies to them.
        using var held = new Lifetime();
        foreach (
            var reward in mail.GetValue<List<StuffData>>(EMailCommonPropertyID.Rewards)!
                .Where(static one => one.type == EStuffType.Currency)
        )
            held.Add(TrailEffectManager.Instance.LockCurrencyAmountText((ECurrencyType)reward.templateId));
        if (!await MailManager.Instance.ReceiveMailRewards(mail.Category, mail.Id))
            return;
        UIToastManager.Instance.ShowToast("SuccessGetMailReward");
        foreach (var icon in ItemList.GetItems<UIStuffIcon>())
            icon.PlayTrailEffect();
    }
}
