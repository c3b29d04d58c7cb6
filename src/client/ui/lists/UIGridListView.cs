/*
 * Shows a long list as a grid, and links the cells of `ReuseGrid` with a `ScrollListItems` that
 * holds the content and the selection. `Initialize` sets how content is made and `ResetItems` sets
 * how much there is, so they are called in that order; `Show` does both. The grid then asks for
 * cells through `NewCell` and has them filled through `UpdateCell`.
 */
namespace Verdanth;

/// <summary>A list like `UIScrollListView`, with several cells in each row.</summary>
public sealed class UIGridListView : ReuseGrid, IUIInitializable
{
    public sealed class OrvekGridVH : GridCell
    {
        public OrvekScrollVHExtention Extention { get; init; } = null!;

        [Listed]
        public object? TargetItem => Extention.TargetItem;

        [Listed]
        public T? GetTargetWidget<T>()
            where T : class => Extention.TargetWidget as T;
    }

    private readonly ScrollListItems _items;
    private Template? ListTemplate;

    /// <summary>
    /// Evaluated anew at each selection, so only cells in visible rows are updated at once. Others
    /// get their state in `UpdateCell`.
    /// </summary>
    public UIGridListView() =>
        _items = new ScrollListItems(() =>
            VisibleRows.Cast<CellRow>().SelectMany(static row => row.Cells).Select(static cell => ((OrvekGridVH)cell).Extention)
        );

    public object? SelectedItem => _items.SelectedItem;

    /// <summary>Shows all items, from the start of the grid.</summary>
    public void Show<TWidget, TItem>(IReadOnlyList<TItem> items, Action<TWidget, TItem> show, Action<TItem>? selected = null)
        where TWidget : class
    {
        // `items` is read by index when content is needed, not copied here, so it must not shrink
        // before the next reset.
        Initialize(
            index => items[index],
            _items.FilledBy(show),
            selectEvent: selected is null
                ? null
                : item =>
                {
                    if (item is TItem mine)
                        selected(mine);
                }
        );
        ResetItems(items.Count);
    }

    public void Initialize(
        Func<int, object?> creator,
        Func<int, OrvekScrollVHExtention>? vhCreator = null,
        Func<int, Template?>? templateGetter = null,
        Action<object?>? selectEvent = null
    ) => _items.Initialize(creator, vhCreator, templateGetter, selectEvent);

    /// <summary>
    /// Also clears the selection, without calling `selectEvent`. The content goes first because
    /// filling a cell reads it.
    /// </summary>
    public void ResetItems(int itemsCount, bool keepPlace = false)
    {
        _items.Reset(itemsCount);
        ResetCells(itemsCount, keepPlace);
    }

    /// <summary>
    /// Selects the item with that index. Also scrolls there, unless `scrolls` is false: the player may be looking at something else by now.
    /// </summary>
    public void SelectItem(int index, bool isNotify = true, bool scrolls = true)
    {
        // Reading the content makes it if needed, so an item without a cell can be selected, but
        // null content cannot.
        if (index < 0 || index >= _items.Data.Count || _items.Data[index] is not { } item)
            return;
        // Whole division gives the row: with 4 columns, index 10 is in row 2, counted from 0.
        if (scrolls && CellOf(index) is null)
            StartAt(index / GetColumnCountVh());
        _items.Select(item, isNotify);
    }

    [Listed]
    public OrvekGridVH? GetViewHolderByItemIndex(int index) => (OrvekGridVH?)CellOf(index);

    /// <summary>The number of cells in a row.</summary>
    public int GetColumnCountVh() => ColumnCount;

    /// <summary>Stops the player from scrolling.</summary>
    [Listed]
    public void LockScroll() => DragEnabled = false;

    [Listed]
    public void UnLockScroll() => DragEnabled = true;

    public void OnInitializeComponent() { }

    public void OnDeinitializeComponent() => ResetItems(0);

    protected override GridCell NewCell(int index, SceneObject row)
    {
        // `ListTemplate` counts only where `templateGetter` gives none; without either, `Make`
        // throws.
        var (root, extention) = _items.Make(index, ListTemplate, row, canPlayOpenAnim: !HadFirstRows);
        return new OrvekGridVH { Root = root, Extention = extention };
    }

    protected override void UpdateCell(GridCell cell) => _items.Fill(((OrvekGridVH)cell).Extention, cell.Index);
}
