using DataCenter;

namespace Verdanth;

/// <summary>
/// A row with an item, in a window in which items are used. The player's own items can be used, those of the store can be bought.
/// </summary>
public sealed class UIItemUseListItem : UIWidget
{
    [Required]
    private UIStuffIcon _stuffIcon;

    [Required]
    private UIORVEKButton _button;

    [Required]
    private UICostButtonWidget _costButton;
    private Label? _txtmItemName,
        _txtmItemInfo,
        _txtmItemCount;
    private Action<ClickedEventData>? _clickAction;

    public ItemNormal? Item { get; private set; }

    /// <summary>The button that is shown: the one to use the item, or the one to buy it.</summary>
    public UIORVEKButton Button => Item is { IsOwnItem: false } ? _costButton.Button : _button;

    public void SetData(ItemNormal item, Action<ClickedEventData> clickAction)
    {
        (Item, _clickAction) = (item, clickAction);
        _stuffIcon.SetDataByItemNormal(item.Row, item.Amount, item.Row.IsLevelUp ? UIStuffIconContextParams.ShowTooltipOnly : default);
        _stuffIcon.ShowAmount = false;
        _stuffIcon.Apply();
        _txtmItemName.SetTextSafe(_stuffIcon.StuffName);
        _txtmItemInfo.SetTextSafe(StringTable.GetItemDescString(item.Content.Id));
        _txtmItemCount.SetTextSafe(item.IsOwnItem ? StringUtil.FormatUI("ItemOwned", item.Amount.ToThousandSeperated()) : "");
        _button.Owner.Active = item.IsOwnItem;
        _button.State = item.Amount > 0 ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _costButton.Owner.Active = !item.IsOwnItem;
        if (!item.IsOwnItem)
            _costButton.SetCost(new UIStuffIcon.DataParam(EStuffType.Currency, nameof(ECurrencyType.Gem), item.Price));
        (_button.Owner.Name, _costButton.Button.Owner.Name) = ($"Use_{item.Id}", $"Buy_{item.Id}");
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _button.OnClick.Listen(Life, OnClicked);
        _costButton.Button.OnClick.Listen(Life, OnClicked);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        (Item, _clickAction) = (null, null);
    }

    private void OnClicked()
    {
        if (Item is { IsOwnItem: true, Amount: <= 0 })
            UIToastManager.Instance.ShowToast("Failed_OpenInventoryPopupNoneItem");
        else if (Item is not null)
            _clickAction?.Invoke(new ClickedEventData(Item, _stuffIcon, Button.Owner));
    }
}
