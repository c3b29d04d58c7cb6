using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The bag: a tab for each category of items, the stacks of one in a grid, and the chosen stack beside it.</summary>
public sealed class UIInventoryPopup : UIPopupBase
{
    /// <summary>A cell of the grid. It keeps its place while its stack changes.</summary>
    private sealed class Cell(ItemNormal stack) : OrvekScrollListSelectableData
    {
        public ItemNormal Stack = stack;

        public bool IsSelected { get; set; }
    }

    // Has one tab for each `EItemInventoryCategory`, in that order.
    [Required]
    private UITab _tab;

    [Required]
    private UIGridListView _itemList;

    [Required]
    private UIItemUseControl _itemUseControl;

    [Required]
    private UIPackageUseControl _packageUseControl;
    private UIORVEKButton? _packageDetailButton,
        _packageDetailCloseButton;
    private SceneObject? _itemPanel,
        _noItemPanel;

    private EItemInventoryCategory _itemInventoryCategory;
    private ItemNormal? _defaultSelectItem;
    private List<Cell> _cells = [];

    /// <summary>Null in a category without stacks.</summary>
    public ItemNormal? SelectedItem => (_itemList.SelectedItem as Cell)?.Stack;

    private static InventoryManager Inventory => InventoryManager.Instance;

    // The first category with items; null while the whole bag is empty.
    private static EItemInventoryCategory? FirstFilledCategory =>
        Enum.GetValues<EItemInventoryCategory>()
            .Select(static category => (EItemInventoryCategory?)category)
            .FirstOrDefault(static category => Inventory.GetCategoryItemList(category!.Value).Count > 0);

    /// <summary>Opens the bag with this stack selected.</summary>
    public static Task<UIInventoryPopup?> Open(ItemNormal stack) =>
        UIManager.Instance.OpenPopupAsync<UIInventoryPopup>("UIInventory", popup => popup.SetData(stack.Category, stack));

    public static Task<UIInventoryPopup?> Open(EItemInventoryCategory category) =>
        UIManager.Instance.OpenPopupAsync<UIInventoryPopup>("UIInventory", popup => popup.SetData(category));

    /// <summary>Chooses the tab and the selected stack. Call it before the bag opens.</summary>
    public void SetData(EItemInventoryCategory selectCategory, ItemNormal? defaultSelectItem = null) =>
        (_itemInventoryCategory, _defaultSelectItem) = (selectCategory, defaultSelectItem);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _itemList.Initialize(
            index => _cells[index],
            _ => new OrvekScrollVHExtention<UIStuffIcon, Cell>(ShowCell),
            selectEvent: OnCellTapped
        );
        _tab.OnTabItemClick.Listen(_disposables, OnSelectCategoryTab);
        _packageDetailButton?.OnClick.Listen(_disposables, () => SetPackageDeatilMode(true));
        _packageDetailCloseButton?.OnClick.Listen(_disposables, () => SetPackageDeatilMode(false));
        _itemUseControl.OnConfirm.Listen(_disposables, OnItemUse);
        Inventory.OnItemChangedObservable.Subscribe(_disposables, OnChangedItemData);
        if (Inventory.GetCategoryItemList(_itemInventoryCategory).Count == 0)
            _itemInventoryCategory = FirstFilledCategory ?? _itemInventoryCategory;
        _tab.SetToggleOn((int)_itemInventoryCategory, notify: false);
        ShowCategory(keepPlace: false);
        var wanted = _cells.FindIndex(cell => cell.Stack.Id == _defaultSelectItem?.Id);
        if (wanted >= 0)
            _itemList.SelectItem(wanted);
        else
            Select(0);
        ContentsManager.Instance.DelReddot(EContentsType.Inventory);
        BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.inventory);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        Inventory?.ClearNew(item => item.Category == _itemInventoryCategory);
        SetData(EItemInventoryCategory.Resource);
    }

    private static void ShowCell(UIStuffIcon icon, Cell cell)
    {
        icon.SetDataByItemNormal(cell.Stack);
        icon.IsSelected = cell.IsSelected;
        icon.Apply();
        icon.Owner.Name = cell.Stack.Id;
    }

    // Fills the grid with the chosen category. With `keepPlace`, stacks that are shown already keep their order, and new ones follow.
    private void ShowCategory(bool keepPlace)
    {
        var stacks = Inventory.GetCategoryItemList(_itemInventoryCategory);
        if (keepPlace)
        {
            var shown = _cells.ConvertAll(static cell => cell.Stack.ItemObjectId);
            stacks = [.. stacks.OrderBy(stack => shown.IndexOf(stack.ItemObjectId) is >= 0 and var place ? place : shown.Count)];
        }
        _cells = stacks.ConvertAll(static stack => new Cell(stack));
        _itemPanel.SetActiveSafe(_cells.Count > 0);
        _noItemPanel.SetActiveSafe(_cells.Count == 0);
        _itemList.ResetItems(_cells.Count, keepPlace);
    }

    // Selects a cell without a tap, so that its stack stays marked as new. An index beyond the last cell selects the last.
    private void Select(int index)
    {
        _itemList.SelectItem(Math.Min(index, _cells.Count - 1), isNotify: false, scrolls: false);
        SetPackageDeatilMode(false);
    }

    private void OnCellTapped(object? tapped)
    {
        if (tapped is not Cell cell)
            return;
        Inventory.ClearNew(item => item.ItemObjectId == cell.Stack.ItemObjectId);
        RefreshCells();
        SetPackageDeatilMode(false);
    }

    private void OnSelectCategoryTab(int index)
    {
        var category = (EItemInventoryCategory)index;
        if (category == _itemInventoryCategory || !Enum.IsDefined(category))
            return;
        Inventory.ClearNew(item => item.Category == _itemInventoryCategory);
        _itemInventoryCategory = category;
        ShowCategory(keepPlace: false);
        Select(0);
    }

    // Shows the contents of the chosen stack if `isDetail` and it is a box, and otherwise the panel that uses it.
    private void SetPackageDeatilMode(bool isDetail)
    {
        if (SelectedItem is not { } item)
            return;
        isDetail &= item.IsBoxItem;
        _itemUseControl.Owner.Active = !isDetail;
        _packageUseControl.Owner.Active = isDetail;
        _itemUseControl.SetData(item);
        if (isDetail)
            _packageUseControl.SetData(item);
    }

    private void OnItemUse(ItemNormal item)
    {
        if (item.IsRallyNpcSpawnItem)
            Close();
    }

    // Keeps the chosen stack selected. When it is used up, selects the cell that takes its position.
    private void OnChangedItemData(InventoryManager.ItemChangedEventData changes)
    {
        var chosen = SelectedItem?.ItemObjectId;
        var place = Math.Max(0, _cells.FindIndex(static cell => cell.IsSelected));
        var isDetail = _packageUseControl.Owner.Active;
        if (changes.AddedItems.Concat(changes.DeletedItems).Any(change => change.Item.Category == _itemInventoryCategory))
        {
            ShowCategory(keepPlace: true);
            var same = _cells.FindIndex(cell => cell.Stack.ItemObjectId == chosen);
            // The chosen amount was meant for the stack that is used up, not for the one selected after it.
            if (same < 0)
                _itemUseControl.SetAmount(1);
            Select(same >= 0 ? same : place);
        }
        else
            RefreshCells();
        SetPackageDeatilMode(isDetail && SelectedItem?.ItemObjectId == chosen);
    }

    private void RefreshCells()
    {
        foreach (var cell in _cells)
            cell.Stack = Inventory.GetItem(cell.Stack.ItemObjectId) ?? cell.Stack;
        _itemList.Refill();
    }
}
