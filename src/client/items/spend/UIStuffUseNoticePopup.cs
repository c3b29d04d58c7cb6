using DataCenter;

namespace Verdanth;

/// <summary>
/// Asks before something precious is spent. The player can tick a box to be asked no more; the settings bring the question back.
/// </summary>
public sealed class UIStuffUseNoticePopup : UIPopupBase
{
    /// <summary>The questions that the player can turn off by ticking a box.</summary>
    public enum OptionType
    {
        DoNotNoticeGemUse,
        DoNotNoticeAllianceStorePurchageCheck,
        DoNotNoticeAllianceStoreAddGoodsCheck,
    }

    [Required]
    private UICostButtonWidget _costButton;

    [Required]
    private Toggle _checkBox;
    private Label? _noticeText;
    private Picture? _picture;

    private UIStuffIcon.DataParam _cost;
    private OptionType _optionType;
    private bool _onCheckBox = true;

    private bool DoNotNotice =>
        _optionType switch
        {
            OptionType.DoNotNoticeGemUse => Options.DoNotNoticeGemUse,
            OptionType.DoNotNoticeAllianceStorePurchageCheck => Options.DoNotNoticeAllianceStorePurchageCheck,
            _ => Options.DoNotNoticeAllianceStoreAddGoodsCheck,
        };

    /// <summary>Runs the action once the player agrees, or at once when the player has turned this question off.</summary>
    public static void SpendGems(long price, Action execute)
    {
        const string Gem = nameof(ECurrencyType.Gem);
        if (price <= 0 || !StuffUseNoticeUtil.CanNoticeGem(EStuffType.Currency, Gem))
            execute();
        else
            UIManager.Instance.OpenPopupAsync<UIStuffUseNoticePopup>(
                "UIStuffUseNoticePopup",
                popup => popup.SetData(EStuffType.Currency, Gem, price, execute, OptionType.DoNotNoticeGemUse)
            );
    }

    /// <summary>Call it before the window opens.</summary>
    public void SetData(
        EStuffType stuffType,
        string stuffId,
        long amount,
        Action executeMethod,
        OptionType optionType,
        bool onCheckBox = true
    )
    {
        _cost = new UIStuffIcon.DataParam(stuffType, stuffId, amount);
        (_optionType, _onCheckBox) = (optionType, onCheckBox);
        SubscribeButtonEvents(_ => executeMethod());
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _costButton.SetCost(_cost with { ContextParams = UIStuffIconContextParams.ShowLackAmountPopupWithColor });
        _picture.SetSpriteSafe(_costButton.CostStuffIcon?.Icon);
        _noticeText.SetTextSafe(
            StringUtil.SafeFormat(
                StringTable.GetUIPopupTextString(PopupNode?.Id ?? ""),
                _costButton.CostStuffIcon?.StuffName,
                _cost.Amount.ToThousandSeperated()
            )
        );
        _checkBox.Owner.Active = _onCheckBox;
        _checkBox.SetQuietly(DoNotNotice);
        _checkBox.Changed.Listen(_disposables, SetOption);
    }

    private void SetOption(bool doNotNotice)
    {
        if (_optionType == OptionType.DoNotNoticeGemUse)
            Options.DoNotNoticeGemUse = doNotNotice;
        else if (_optionType == OptionType.DoNotNoticeAllianceStorePurchageCheck)
            Options.DoNotNoticeAllianceStorePurchageCheck = doNotNotice;
        else
            Options.DoNotNoticeAllianceStoreAddGoodsCheck = doNotNotice;
    }
}
