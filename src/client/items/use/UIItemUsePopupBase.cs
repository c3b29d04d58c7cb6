using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// A window in which items are used on one target. The target is on the left; the list of items that help is updated with the inventory.
/// New templates for such a window derive from the template `_ItemUseWindow`.
/// </summary>
public abstract class UIItemUsePopupBase : UIPopupBase
{
    [Required]
    private UIScrollListView _items;
    private SceneObject? _notItems;

    /// <summary>The large picture of what the items are used on, such as a job, or of what they bring, such as action points.</summary>
    [Required]
    protected UIStuffIcon _stuffTarget;

    private IReadOnlyList<object> _entries = [];
    private readonly HashSet<int> _hookedRows = [];
    private Action<UIItemUseListItem>? _scrollItemOnceAction;
    private string _tutorialTargetGuideEffectId = "";

    /// <summary>
    /// Returns how many can be used at once: the least of what makes sense, what the player has, and the limit of the item or else of the
    /// game.
    /// </summary>
    public static long CalcFinalResonableAmount(ItemNormal item, long resonableAmount, long itemAmount) =>
        Math.Min(Math.Min(resonableAmount, itemAmount), item.OwnUseLimit ?? EGeneralSetting.AmountSelectMax.GetNodeValue());

    /// <summary>
    /// Calls `action` once for each row of the list, so that a tutorial can put its guide on one. The guide is removed when the window
    /// closes.
    /// </summary>
    [Listed]
    public void TutorialScrollCreateOnceAction(string guideEffectId, Action<UIItemUseListItem> action)
    {
        (_tutorialTargetGuideEffectId, _scrollItemOnceAction) = (guideEffectId, action);
        foreach (var row in _items.VisibleRows.ToArray())
            RunTutorialHook(row);
    }

    /// <summary>Returns what the list shows: items, and other entries that `TemplateOf` and `JointOf` can handle.</summary>
    protected abstract IReadOnlyList<object> ListEntries();

    protected abstract void OnItemUseClicked(ClickedEventData click);

    /// <summary>Returns the template of an entry's row; null for an item, which has the list's usual row.</summary>
    protected virtual Template? TemplateOf(object entry) => null;

    protected virtual OrvekScrollVHExtention JointOf(object entry) =>
        new OrvekScrollVHExtention<UIItemUseListItem, ItemNormal>((row, item) => row.SetData(item, OnItemUseClicked));

    /// <summary>Returns how many of the item the player has now. Goods of the store never run out.</summary>
    protected static long StockOf(ItemNormal item) =>
        item.IsOwnItem ? InventoryManager.Instance.GetItem(item.ItemObjectId)?.Amount ?? 0 : long.MaxValue;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _items.Initialize(index => _entries[index], index => JointOf(_entries[index]), index => TemplateOf(_entries[index]));
        _items.OnItemUpdated = RunTutorialHook;
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => ShowItems(keepPlace: true));
        ShowItems(keepPlace: false);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        if (_tutorialTargetGuideEffectId.Length > 0 && IndicatorManager.Instance.CurrentGuideEffectId == _tutorialTargetGuideEffectId)
            IndicatorManager.Instance.ForceTurnOff();
        (_tutorialTargetGuideEffectId, _scrollItemOnceAction) = ("", null);
        _hookedRows.Clear();
    }

    protected void ShowItems(bool keepPlace)
    {
        if (IsClosingOrClosed)
            return;
        _entries = keepPlace ? WithSpentStacks(ListEntries()) : ListEntries();
        _notItems.SetActiveSafe(_entries.Count == 0);
        _items.ResetItems(_entries.Count, keepPlace);
    }

    // Keeps the row of a stack that is used up. Otherwise the next row would move under a finger that goes on tapping.
    private List<object> WithSpentStacks(IReadOnlyList<object> present)
    {
        var entries = present.ToList();
        foreach (var (place, entry) in _entries.Index())
            if (entry is ItemNormal { IsOwnItem: true } shown && !entries.OfType<ItemNormal>().Any(item => IsSameRow(item, shown)))
                entries.Insert(Math.Min(place, entries.Count), shown with { Amount = 0 });
        return entries;

        static bool IsSameRow(ItemNormal one, ItemNormal other) =>
            (one.ItemObjectId, one.SelectRewardTarget) == (other.ItemObjectId, other.SelectRewardTarget);
    }

    protected void ShowTarget(EStuffType type, string id)
    {
        _stuffTarget.SetData(type, id, 0).ShowAmount = false;
        _stuffTarget.Apply();
    }

    /// <summary>
    /// Offers to use more of the item, as many as make sense, in a tooltip at the button. Call it after a use that the server has accepted.
    /// </summary>
    protected void OfferMore(ClickedEventData click, long resonableAmount, Action<long> use)
    {
        var amount = CalcFinalResonableAmount(click.Item, resonableAmount, StockOf(click.Item));
        if (amount < 1 || IsClosingOrClosed)
            return;
        var text = click.Item.IsOwnItem
            ? StringUtil.FormatUI("AmountSelect", amount.ToThousandSeperated())
            : StringUtil.FormatUI("AmountSelectBuy", amount.ToThousandSeperated(), (amount * click.Item.Price).ToThousandSeperated());
        UITooltip.ShowTooltip<UITooltipAmountSelect>("ToolTip_AmountSelect", ButtonOf(click), tooltip => tooltip.SetData(text, Use));

        void Use()
        {
            var stock = StockOf(click.Item);
            if (stock > 0)
                use(Math.Min(amount, stock));
        }
    }

    // Finds the button of the tapped item, whose row may have moved since the tap.
    private SceneObject ButtonOf(ClickedEventData click)
    {
        foreach (var row in _items.VisibleRows)
            if (
                row.Root.Find<UIItemUseListItem>() is { Item: { } item } shown
                && (item.Id, item.ItemObjectId) == (click.Item.Id, click.Item.ItemObjectId)
            )
                return shown.Button.Owner;
        return click.Button;
    }

    private void RunTutorialHook(ListRow row)
    {
        if (_scrollItemOnceAction is not null && row.Root.Find<UIItemUseListItem>() is { } item && _hookedRows.Add(row.Index))
            _scrollItemOnceAction(item);
    }
}
