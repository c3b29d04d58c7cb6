/*
 * Splits a price into lacking goods and one lacking item, then follows both until the player has
 * enough. SetData makes that split before the window opens, and HandleInitialize picks the texts
 * and layouts from it once. Each later change of a resource or of the bag runs OnChanged, which
 * draws the amounts anew and closes the window when nothing is missing. The buttons don't update
 * the window themselves; it relies on those change events.
 */
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Lists what the player lacks of a price, leads to more food, wood, stone and gold, and sells a missing item. Closes once nothing is
/// missing. Open it with `ResupplyUtil.OpenForLack`.
/// </summary>
public sealed class UIResupplyPrePopup : UIPopupBase
{
    [Required]
    private UIORVEKButton _resourceResupplyBtn;

    [Required]
    private UICostButtonWidget _itemPurchaseBtn;

    [Required]
    private UIStuffIcon _itemIcon;
    private List<UIStuffIcon> _resourceIcons = [];
    private SceneObject? _normalResourceLayout,
        _specialResourceLayout,
        _enoughText;

    private List<ResupplyDataParam> _goods = [];

    // The missing item; the last of them when there are several.
    private ResupplyDataParam? _item;

    /// <summary>Call it before the window opens. Costs that the player can pay are left out.</summary>
    public void SetData(IEnumerable<ResupplyDataParam> costs)
    {
        // The list is fixed here, but `Missing` is computed at each read, so a cost that is
        // covered later stays in the list and shows as enough.
        var lacking = costs.Where(static cost => cost.Missing > 0).ToList();
        _goods = lacking.FindAll(static cost => cost.IsGoods);
        _item = lacking.FindLast(static cost => cost.Type == EStuffType.Item);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Without an item this gives "Resource", even when there are no goods either.
        var lack = (_goods.Count > 0, _item is not null) switch
        {
            (true, true) => "All",
            (false, true) => "Item",
            _ => "Resource",
        };
        _titleText.SetTextSafe(StringTable.GetUIPopupTitleString($"UIResupplyPrePopup_{lack}"));
        _descText.SetTextSafe(StringTable.GetUIString($"ResupplyPrePopup_Desc{lack}"));
        _normalResourceLayout.SetActiveSafe(_goods.Count > 0);
        _specialResourceLayout.SetActiveSafe(_item is not null);
        // Goods that are covered by now can be passed too: GetMore collects only for those still
        // missing.
        _resourceResupplyBtn.OnClick.Listen(_disposables, () => ResupplyUtil.GetMore(_goods).Forget());
        _itemPurchaseBtn.Button.OnClick.Listen(_disposables, OnItemPurchaseClicked);
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => OnChanged()).EndWith(_disposables);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => OnChanged());
        ShowLack();
    }

    private void OnChanged()
    {
        // These are the icons of the caller that showed the price, not the ones in this window.
        _goods.ForEach(static cost => cost.RefreshIcon());
        _item?.RefreshIcon();
        ShowLack();
        // TrueForAll holds for an empty list, so with no goods the item alone decides.
        if (_goods.TrueForAll(static cost => cost.Missing == 0) && _item is null or { Missing: 0 })
            Close();
    }

    private void ShowLack()
    {
        _resourceIcons.ShowEach(_goods, ShowMissing);
        _resourceResupplyBtn.Owner.Active = _goods.Exists(static cost => cost.Missing > 0);
        if (_item is not { } item)
            return;
        ShowMissing(_itemIcon, item);
        // Must follow ShowMissing, which sets the icon's data anew. The two conditions exclude
        // each other: name and count while some is missing, the "enough" text at zero.
        _itemIcon.UpdateAmountString($"{_itemIcon.StuffName} {StringUtil.FormatUI("X_Number", item.Missing)}", item.Missing > 0);
        _enoughText.SetActiveSafe(item.Missing == 0);
        _itemPurchaseBtn.Owner.Active = item is { Missing: > 0, StoreRow: not null };
        if (item.StoreRow?.CostNode is { } cost)
            _itemPurchaseBtn.SetCost(
                new UIStuffIcon.DataParam(
                    cost.StuffType,
                    cost.StuffId,
                    cost.StuffAmount * item.Missing,
                    UIStuffIconContextParams.UseColorOnly
                )
            );
    }

    private static void ShowMissing(UIStuffIcon icon, ResupplyDataParam cost)
    {
        icon.SetData(cost.Type, cost.Id, cost.Missing, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        icon.UpdateAmountString(StringTable.GetUIString("ResourcesEnough"), bApply: cost.Missing == 0);
    }

    private void OnItemPurchaseClicked()
    {
        // `asked` is fixed at the tap and sets the price, while `item.Missing` is read again when
        // the action runs. With 5 asked and 2 gained meanwhile, Math.Min(5, 3) buys 3; if the lack
        // grows to 7, it still buys 5.
        if (_item is not { StoreRow: { } goods, Missing: > 0 and var asked } item)
            return;
        // Buys only what is still missing, since the player may get some while the question about the price is open.
        GemButton.Spend(goods.CostNode.StuffAmount * asked, () => Purchase(goods, Math.Min(asked, item.Missing)).Forget());
    }

    private static async Task Purchase(DataCenter.StoreNormal.DataNode goods, long count)
    {
        // The count is 0 when the player got everything meanwhile; then nothing is requested and
        // no toast appears.
        if (count > 0 && await InventoryManager.RequestStoreBuy(goods, count))
            UIToastManager.Instance.ShowToast(
                "SystemNotice_TopHigh",
                StringUtil.SafeFormat(
                    StringTable.GetUIToastTextString("StoreNormal_PurchaseSuccess"),
                    StringTable.GetItemNameString(goods.Id),
                    count
                )
            );
    }
}
