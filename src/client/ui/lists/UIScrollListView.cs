namespace Verdanth;

/// <summary>
/// A list of any length: `_list.Show&lt;MailRow, Mail>(mails, (row, mail) => row.SetData(mail))`. Only the rows in view have objects, which
/// are used again for other content. In templates: `from="ScrollList"`.
/// </summary>
public sealed partial class UIScrollListView : ReuseList, IUIInitializable
{
    /// <summary>A row's object, and what fills it with content.</summary>
    public sealed class OrvekScrollListBaseVH : ListRow
    {
        public OrvekScrollVHExtention Extention { get; init; } = null!;
        public object? TargetItem => Extention.TargetItem;

        [Listed]
        public T? GetTargetWidget<T>()
            where T : class => Extention.TargetWidget as T;
    }

    private readonly ScrollListItems _items;
    private Template? ListTemplate;

    // Seconds between one row and the next when the list first appears; 0 shows all of them at once.
    private float _delay;

    /// <summary>Called when a row has been filled.</summary>
    public Action<OrvekScrollListBaseVH>? OnItemUpdated { get; set; }

    public UIScrollListView() => _items = new ScrollListItems(() => Rows.Select(static row => row.Extention));

    private IEnumerable<OrvekScrollListBaseVH> Rows => VisibleRows.Cast<OrvekScrollListBaseVH>();

    public object? SelectedItem => _items.SelectedItem;

    /// <summary>Shows all items, from the start of the list unless `keepPlace` is set.</summary>
    public void Show<TWidget, TItem>(
        IReadOnlyList<TItem> items,
        Action<TWidget, TItem> show,
        Action<TItem>? selected = null,
        bool keepPlace = false
    )
        where TWidget : class
    {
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
        ResetItems(items.Count, keepPlace);
    }

    /// <summary>
    /// Sets up a list with several kinds of rows. For each index, `creator` returns the content, `vhCreator` what shows it, and
    /// `templateGetter` the row's template.
    /// </summary>
    public void Initialize(
        Func<int, object?> creator,
        Func<int, OrvekScrollVHExtention>? vhCreator = null,
        Func<int, Template?>? templateGetter = null,
        Action<object?>? selectEvent = null,
        Action<object>? onItemFadeRemovingFinished = null
    )
    {
        CancelRemove();
        _items.Initialize(creator, vhCreator, templateGetter, selectEvent);
        _onItemFadeRemovingFinished = onItemFadeRemovingFinished;
    }

    /// <summary>Fills the list anew. Called when its content or the number of its rows has changed.</summary>
    public void ResetItems(int itemsCount, bool keepPlace = false)
    {
        var removed = StopRemoving();
        _items.Reset(itemsCount);
        Reset(itemsCount, keepPlace);
        // Called last, since the callback resets the list once more.
        if (removed is not null)
            _onItemFadeRemovingFinished?.Invoke(removed);
    }

    /// <summary>
    /// Fills the list anew after rows were added or removed at its ends. The row `index` begins where `inPlaceOf` began, or else at the
    /// start of the view.
    /// </summary>
    public void ResetItems(int itemsCount, int index, ListRow? inPlaceOf = null)
    {
        _items.Reset(itemsCount);
        Reset(itemsCount, index, inPlaceOf);
    }

    /// <summary>
    /// Selects the item with that index. Also scrolls there, unless `scrolls` is false: the player may be looking at something else by now.
    /// </summary>
    public void SelectItem(int index, bool isNotify = true, bool scrolls = true)
    {
        if (index < 0 || index >= _items.Data.Count || _items.Data[index] is not { } item)
            return;
        if (scrolls && GetViewHolderByItemIndex(index) is null)
            StartAt(index);
        _items.Select(item, isNotify);
    }

    public int GetItemIndexByItem(object item) => _items.Data.IndexOf(item);

    /// <summary>Returns the row with that index; null when it is out of view.</summary>
    public OrvekScrollListBaseVH? GetViewHolderByItemIndex(int index) => (OrvekScrollListBaseVH?)RowOf(index);

    public OrvekScrollListBaseVH? GetViewHolderByItem(object item) =>
        GetItemIndexByItem(item) is >= 0 and var index ? GetViewHolderByItemIndex(index) : null;

    public void OnInitializeComponent() { }

    public void OnDeinitializeComponent()
    {
        CancelRemove();
        ResetItems(0);
    }

    protected override ListRow MakeRow(int index)
    {
        var (root, extention) = _items.Make(index, ListTemplate, Content!, canPlayOpenAnim: !HadFirstRows && _delay == 0);
        var row = new OrvekScrollListBaseVH
        {
            Root = root,
            Extention = extention,
            Kind = extention.Template,
        };
        if (root.Find<UIBase>() is { } ui)
            ui.ChangeSizeEvent = delta => Resize(row.Index, DefaultItemSize + delta);
        return row;
    }

    protected override void FillRow(ListRow row)
    {
        var own = (OrvekScrollListBaseVH)row;
        _items.Fill(own.Extention, row.Index);
        OnItemUpdated?.Invoke(own);
        if (!HadFirstRows && _delay > 0)
            Reveal(own, row.Index).Forget();
    }

    protected override bool CanReuse(ListRow row, int index) => _items.CanShow(((OrvekScrollListBaseVH)row).Extention, index, ListTemplate);

    protected override bool HasShown(ListRow row, int index) => Equals(((OrvekScrollListBaseVH)row).TargetItem, _items.Data[index]);

    // Shows one of the first rows after its delay: they appear one after another.
    private async Task Reveal(OrvekScrollListBaseVH row, int place)
    {
        var fade = row.Root.Find<AlphaGroup>() ?? row.Root.Add<AlphaGroup>();
        fade.Alpha = 0;
        try
        {
            if (place > 0)
                await Wait.RealSeconds(place * _delay, row.Root.Use.Token);
        }
        finally
        {
            fade.Alpha = 1;
        }
        if (row.Root.Find<UIBase>() is { } ui)
            await ui.PlayOpenAnim(null);
    }
}
