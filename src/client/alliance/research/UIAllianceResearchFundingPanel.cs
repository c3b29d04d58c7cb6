/*
 * Shows the funding progress of one research and sends the player's donations to it. `Set` stores
 * a snapshot, and `Refresh` redraws the progress, rewards, charges and prices, also whenever the
 * player's resources change. Both buttons end in `Fund`, after a check of charges and resources
 * for a normal donation, or after the gem notice for the other. `Fund` only plays the reward
 * animation; the totals are kept in `AllianceResearch`.
 */
namespace Verdanth;

/// <summary>
/// Lets the player donate to a research. A donation costs either gems, or a resource and one of the player's charges, which refill with
/// time.
/// </summary>
public sealed class UIAllianceResearchFundingPanel : UIWidget
{
    /// <summary>
    /// The charges are stored as one of the player's resources, so this one key gives their amount,
    /// their maximum and the time of the next refill.
    /// </summary>
    private const EPointType Charges = EPointType.AllianceFundingRemainCount;

    [Required]
    private UICostButtonWidget _normalButton;

    [Required]
    private UICostButtonWidget _gemButton;

    [Required]
    private SceneObject _textAnimationRoot;

    [Required]
    private Template _textAnimation;

    [Required]
    private Template _criticalEffect;
    private Slider? _fundingSlider;
    private Label? _fundingPointProgressText,
        _pointsText,
        _creditText,
        _remainFundingCountText;
    private UIORVEKText? _fundingCountResetTimeText;
    /// <summary>
    /// A snapshot that does not follow later donations by itself, so the owner must call `Set` with
    /// a fresh one after the research's `OnUpdate`.
    /// </summary>
    private AllianceResearchInfo? _info;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static long GemCost => AllianceManager.Instance.Research.GemCost;

    /// <summary>Shows a research; null hides the panel.</summary>
    public void Set(AllianceResearchInfo? info)
    {
        _info = info;
        Owner.Active = info is not null;
        Refresh();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // This keeps charges and prices current. The progress does not move with it, since it
        // comes from the snapshot.
        Me.BindResourceChanged((_, _) => Refresh()).EndWith(_disposables);
        _normalButton.Button.OnClick.Listen(_disposables, OnNormalClicked);
        // `GemCost` is read at each click because the price rises with every gem donation of the
        // day. `Fund` runs only when the notice calls back.
        _gemButton.Button.OnClick.Listen(
            _disposables,
            () => UIStuffUseNoticePopup.SpendGems(GemCost, () => Fund(useNormalCost: false).Forget())
        );
    }

    private void Refresh()
    {
        // At the last level there is no next row, and so no funding goal to show or to divide by.
        if (_info is not { NextLevelDataNode: { } next } info)
            return;
        var reward = AllianceResearch.Common.FundingRewardNode;
        // The cast prevents whole-number division: 300 of 1,200 points must give 0.25, not 0.
        _fundingSlider?.Value = (double)info.FundedAmount / next.NeedFundingPoint;
        _fundingPointProgressText.SetTextSafe(
            StringUtil.FormatUI(
                "AllianceResearchFunding_Progress",
                info.FundedAmount.ToThousandSeperated(),
                next.NeedFundingPoint.ToThousandSeperated()
            )
        );
        _pointsText.SetTextSafe(StringUtil.FormatUI("Increment", reward.FundingValue));
        _creditText.SetTextSafe(StringUtil.FormatUI("Increment", reward.IndividualCredit));

        // If the player has no such point data, `charges` is null and the comparisons below are
        // false, which hides the refill time and dims the normal button.
        var charges = Me.GetResourceData(Charges) as PointStuff;
        _remainFundingCountText.SetTextSafe(StringUtil.FormatUI("FundingRemainCount_Text", charges?.Amount, charges?.Node?.PointMax));
        // A refill is pending only below the maximum: with a maximum of 20, the time shows at 19
        // and is hidden at 20.
        _fundingCountResetTimeText.SetActiveSafe(charges?.Amount < charges?.Node?.PointMax);
        _fundingCountResetTimeText.SetTimeTextSafe(charges?.NextChargeTime ?? default);
        ShowCost(_normalButton, info.StuffId, info.ResourceCost, charges?.Amount > 0);
        // Gem donations use no charge, so this button is never dimmed for lack of one.
        ShowCost(_gemButton, nameof(ECurrencyType.Gem), GemCost, hasCharge: true);
    }

    private static void ShowCost(UICostButtonWidget button, string currency, long amount, bool hasCharge)
    {
        button.SetCost(new(EStuffType.Currency, currency, amount, UIStuffIconContextParams.UseColorOnly));
        button.Button.State = hasCharge ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    private void OnNormalClicked()
    {
        // Charges are checked first, so a player who has none left is not asked to obtain more of
        // a resource that could not be donated yet. `OpenForLack` returns true when it has stepped
        // in because of a shortage, and then nothing is sent.
        if (Me.GetResourceAmount(Charges) < 1)
            UIToastManager.Instance.ShowToast("Fail_NeedFundingPoint_AllianceResearch");
        else if (!ResupplyUtil.OpenForLack([(EStuffType.Currency, _info!.StuffId, _info.ResourceCost)]))
            Fund(useNormalCost: true).Forget();
    }

    private async Task Fund(bool useNormalCost)
    {
        if (_info is not { } info)
            return;
        // The request names the level being funded, not the one reached: a research at level 3
        // sends 4.
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_RESEARCH_FUND>(
            new CS_ALLIANCE_RESEARCH_FUND
            {
                templateId = info.TemplateId,
                level = (byte)info.NextLevel,
                useNormalCost = useNormalCost,
            }
        );
        // The panel may have closed during the wait, and the animation needs its root object. The
        // donation still counts in that case.
        if (reply?.result != EResultCS.Success || !IsStillOpen)
            return;
        var times = reply.criticalValue;
        _ = UIManager.Instance.CreateAsync<UITextAnimation>(
            times > 1 ? _criticalEffect : _textAnimation,
            _textAnimationRoot,
            number =>
            {
                // This is the same product that `AllianceResearch` adds to the funded amount, so
                // the number shown matches the progress. With a funding value of 50 and a critical
                // value of 3, it shows 150 and a multiplier of 3.
                number.ChangeShowText(times * AllianceResearch.Common.FundingRewardNode.FundingValue);
                number.Owner.ChildAt("times")?.Find<Label>()?.Text = StringUtil.FormatUI("X_Number", times);
            }
        );
    }
}
