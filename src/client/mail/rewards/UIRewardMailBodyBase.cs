/*
 * Shows a mail's rewards and lets the player claim them. SetupProperties binds each part to its
 * own property of the mail, so the rewards, the two buttons and the popup's scroll target are
 * updated separately. A tap on the claim button goes to OnReceiveRewardButtonClicked, which a
 * derived body can override; here it starts Claim, which asks MailManager for the rewards and
 * plays the icons' effects on success.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The body of a mail with rewards: its text, the rewards, a button to claim them, and in mails about an event a button to its ranking.
/// </summary>
public class UIRewardMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIORVEKButton ClaimButton,
        RankRewardButton;

    [Required]
    private UIBaseItemList ItemList;
    private SceneObject? RewardSection,
        ClaimedText;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<List<StuffData>>(EMailCommonPropertyID.Rewards, OnMailRewardsUpdated);
        // The default of false hides the button when the mail lacks this property; the other Bind
        // would leave it as it was.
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
        // Without this the popup would keep the Reward target that the last binding set.
        SetScrollTarget(false);
    }

    /// <summary>
    /// The view model is not null here, because the click listener is added only by
    /// SetupProperties, which runs only when there is one.
    /// </summary>
    protected virtual void OnReceiveRewardButtonClicked() => Claim(MainViewModel!).Forget();

    private void OnMailRewardsUpdated(List<StuffData> rewards)
    {
        RewardSection.SetActiveSafe(rewards.Count > 0);
        ItemList.ShowStuffs(rewards);
    }

    private void ShowClaim(bool isOffered)
    {
        ClaimButton.SetActiveSafe(isOffered);
        // The text is shown whenever no claim is offered, and beside the button only if
        // ShowClaimText is true. That property is read here, not bound, so its change alone does
        // not refresh the text.
        ClaimedText.SetActiveSafe(!isOffered || GetPropertyValue<bool>(EMailCommonPropertyID.ShowClaimText));
    }

    private void SetScrollTarget(bool canReceiveRewards) =>
        MailPopupBase?.SetScrollTarget(
            canReceiveRewards ? UIMailPopupBase.EScrollTargetType.Reward : UIMailPopupBase.EScrollTargetType.None,
            ClaimButton.Owner
        );

    /// <summary>
    /// Takes the mail as a parameter so that the whole claim uses one mail, even if MainViewModel
    /// changes during the wait.
    /// </summary>
    private async Task Claim(UIMailViewModel mail)
    {
        // Keeps the shown amounts of currencies unchanged until the rewards' icons fly to them.
        using var held = new Lifetime();
        foreach (
            var reward in mail.GetValue<List<StuffData>>(EMailCommonPropertyID.Rewards)!
                .Where(static one => one.type == EStuffType.Currency)
        )
            held.Add(TrailEffectManager.Instance.LockCurrencyAmountText((ECurrencyType)reward.templateId));
        // Returning here also disposes `held`, so a failed claim releases the locked amounts.
        if (!await MailManager.Instance.ReceiveMailRewards(mail.Category, mail.Id))
            return;
        UIToastManager.Instance.ShowToast("SuccessGetMailReward");
        foreach (var icon in ItemList.GetItems<UIStuffIcon>())
            icon.PlayTrailEffect();
    }
}
