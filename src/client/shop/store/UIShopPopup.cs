/*
 * Lists the rows of the normal store one category at a time. A tab click leads to
 * UpdateItemCategory, which fills the icon list from the table and selects the first row. An icon
 * click leads to SelectStoreItem, which moves the highlight and hands the row to the amount
 * control. The icons' click handlers are bound to `_category`, which is emptied at each change of
 * tab and on release.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The shop building's store: items for gems, with a tab for each category.</summary>
public sealed class UIShopPopup : UIPopupBase
{
    // Has one tab for each `ENormalStoreCategory`, in that order.
    [Required]
    private UITab _tab;

    [Required]
    private UIBaseItemList _itemList;

    [Required]
    private UIItemPurchaseAmountControl _itemAmountControl;
    private ScrollView? _scroll;
    private SceneObject? _existItemObject,
        _noItemObject;

    private readonly Lifetime _category = new();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _tab.OnTabItemClick.Listen(_disposables, index => UpdateItemCategory((ENormalStoreCategory)index));
        // Sets the toggle without notifying, so that the list is filled once, by the direct call
        // below, and not through the listener too.
        _tab.SetToggleOn((int)ENormalStoreCategory.Resource, notify: false);
        UpdateItemCategory(ENormalStoreCategory.Resource);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _category.Clear();
    }

    private void UpdateItemCategory(ENormalStoreCategory category)
    {
        // Drops the handlers of the previous rows first. Otherwise an icon that is used again
        // would also select the row it showed before.
        _category.Clear();
        var rows = DataContext.Tables.StoreNormal.DataList.Where(row => row.Category == category).OrderBy(static row => row.Order).ToList();
        _existItemObject.SetActiveSafe(rows.Count > 0);
        _noItemObject.SetActiveSafe(rows.Count == 0);
        _itemList.AddOrUpdateItems<UIStuffIcon>(
            rows.Count,
            (i, icon) =>
            {
                icon.Owner.Name = rows[i].Id;
                icon.SetDataByStoreNormal(rows[i]).Apply();
                icon.ClickedEvent.Subscribe(_category, _ => SelectStoreItem(i, rows[i]));
            }
        );
        _scroll?.Place = System.Numerics.Vector2.UnitY;
        if (rows.Count > 0)
            SelectStoreItem(0, rows[0]);
    }

    private void SelectStoreItem(int index, DataCenter.StoreNormal.DataNode goods)
    {
        foreach (var (i, icon) in _itemList.GetItems<UIStuffIcon>().Index())
            icon.UpdateSelection(i == index);
        _itemAmountControl.SetData(goods);
    }
}
