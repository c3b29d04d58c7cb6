namespace Verdanth;

/// <summary>A row or a cell of a long list that the player can select. It calls `OnClickedEvent` when it is clicked.</summary>
public interface OrvekScrollListWidget
{
    Action<OrvekScrollListWidget>? OnClickedEvent { get; set; }

    /// <summary>Called when the content that the row shows becomes the selected one.</summary>
    void OnSelected() { }

    /// <summary>Called when the row's content is no longer selected, or when the row has got other content.</summary>
    void OnDeselected() { }
}

/// <summary>
/// Connects a row's object with the content that it shows at the time. Derive from this where a row needs more than to be filled.
/// </summary>
public class OrvekScrollVHExtention
{
    public OrvekScrollListWidget? TargetWidget { get; private set; }
    public object? TargetItem { get; private set; }
    internal bool IsSelected { get; set; }

    /// <summary>The template that the row's object was made from.</summary>
    internal Template? Template { get; set; }

    /// <summary>The row's object.</summary>
    public SceneObject Root { get; internal set; } = null!;

    public virtual void SetWidget(OrvekScrollListWidget? widget) => TargetWidget = widget;

    /// <summary>Shows this content in the row.</summary>
    public virtual void SetData(object? item) => TargetItem = item;

    /// <summary>Called before the row shows other content.</summary>
    public virtual void ResetTargetItem() { }

    /// <summary>Whether this row can show that content. False where another kind of row is needed.</summary>
    public virtual bool CanPresentModelType(object? item) => true;
}

/// <summary>Fills its row by calling `show`.</summary>
public sealed class OrvekScrollVHExtention<TWidget, TItem>(Action<TWidget, TItem> show) : OrvekScrollVHExtention
    where TWidget : class
{
    private TWidget? _widget;

    public override void SetData(object? item)
    {
        base.SetData(item);
        _widget ??= Root.FindBelow<TWidget>();
        if (_widget is not null && item is TItem mine)
            show(_widget, mine);
    }

    public override bool CanPresentModelType(object? item) => item is TItem;
}

/// <summary>
/// Keeps the content of a long list or grid, and which of it is selected. Each piece of content is only made when it is first needed.
/// </summary>
internal sealed class ScrollListItems(Func<IEnumerable<OrvekScrollVHExtention>> visible)
{
    private Func<int, OrvekScrollVHExtention>? _vhCreatetor;
    private Func<int, Template?>? _templateGetter;
    private Action<object?>? _selectEvent;
    private Delegate? _show;

    public LazyList<object?> Data { get; private set; } = new(static _ => null);
    public object? SelectedItem { get; private set; }

    public void Initialize(
        Func<int, object?> creator,
        Func<int, OrvekScrollVHExtention>? vhCreator,
        Func<int, Template?>? templateGetter,
        Action<object?>? selectEvent
    )
    {
        Data = new LazyList<object?>(creator);
        (_vhCreatetor, _templateGetter, _selectEvent) = (vhCreator, templateGetter, selectEvent);
    }

    /// <summary>
    /// Returns a function that makes a row's `OrvekScrollVHExtention`. All rows are filled by the latest `show`, also those from an earlier
    /// call.
    /// </summary>
    public Func<int, OrvekScrollVHExtention> FilledBy<TWidget, TItem>(Action<TWidget, TItem> show)
        where TWidget : class
    {
        _show = show;
        return _ => new OrvekScrollVHExtention<TWidget, TItem>((widget, item) => (_show as Action<TWidget, TItem> ?? show)(widget, item));
    }

    public void Reset(int count)
    {
        SelectedItem = null;
        Data.Reset(count);
    }

    /// <summary>Makes the object of a row, which closes with the window around it.</summary>
    public (SceneObject Root, OrvekScrollVHExtention Extention) Make(
        int index,
        Template? template,
        SceneObject parent,
        bool canPlayOpenAnim
    )
    {
        template =
            _templateGetter?.Invoke(index)
            ?? template
            ?? throw new InvalidOperationException($"{parent.Path} has no template for its rows");
        var extention = _vhCreatetor?.Invoke(index) ?? new OrvekScrollVHExtention();
        var root = UIManager.Instance.Create(template, parent, true)!;
        // A stuff icon can be a cell by itself, but a click on one inside a row does not select that row.
        var widget =
            root.Find<OrvekScrollListWidget>() ?? root.FindAllBelow<OrvekScrollListWidget>().Find(static one => one is not UIStuffIcon);
        if (widget is not null)
            widget.OnClickedEvent = _ => Select(extention.TargetItem, isNotify: true);
        extention.Root = root;
        extention.Template = template;
        extention.SetWidget(widget);
        if (root.Find<UIBase>() is not { } ui)
            return (root, extention);
        ui.InitializeComponents();
        OpenWhenReady(ui, canPlayOpenAnim).Forget();
        return (root, extention);
    }

    public void Fill(OrvekScrollVHExtention extention, int index)
    {
        if (extention.TargetItem is not null)
            extention.ResetTargetItem();
        extention.SetData(Data[index]);
        ShowSelection(extention);
    }

    public bool CanShow(OrvekScrollVHExtention extention, int index, Template? usual) =>
        index < Data.Count && extention.Template == (_templateGetter?.Invoke(index) ?? usual) && extention.CanPresentModelType(Data[index]);

    public void Select(object? item, bool isNotify)
    {
        if (SelectedItem is OrvekScrollListSelectableData before)
            before.IsSelected = false;
        SelectedItem = item;
        if (item is OrvekScrollListSelectableData now)
            now.IsSelected = true;
        foreach (var extention in visible())
            ShowSelection(extention);
        if (isNotify)
            _selectEvent?.Invoke(item);
    }

    private static async Task OpenWhenReady(UIBase ui, bool canPlayOpenAnim)
    {
        await ui.InitializeAsync();
        if (ui.IsStillOpen)
            ui.Open(canPlayOpenAnim);
    }

    // Shows whether the row's content is selected, since rows are used again for other content.
    private void ShowSelection(OrvekScrollVHExtention extention)
    {
        var isSelected = SelectedItem is not null && ReferenceEquals(extention.TargetItem, SelectedItem);
        if (extention.IsSelected == isSelected)
            return;
        extention.IsSelected = isSelected;
        if (isSelected)
            extention.TargetWidget?.OnSelected();
        else
            extention.TargetWidget?.OnDeselected();
    }
}

/// <summary>Content that is told whether it is selected.</summary>
public interface OrvekScrollListSelectableData
{
    bool IsSelected { get; set; }
}
