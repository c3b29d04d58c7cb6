using DataCenter;

namespace Verdanth;

/// <summary>
/// A row of tabs, of which one is on. All toggles inside it belong to it, also later ones. In templates: `from="TabBar"`, and
/// `from="PaperTab"` for each tab.
/// </summary>
public sealed class UITab : ToggleGroup
{
    /// <summary>
    /// Raised with the index of the tab that the player has chosen, from 0. Hidden tabs count, too, so that a page keeps its index.
    /// </summary>
    public Signal<int> OnTabItemClick { get; } = new();

    /// <summary>
    /// The list whose rows are the tabs, where there are very many; null for an ordinary row of tabs. A tab's index is then that of its
    /// row, and the list is filled by its owner.
    /// </summary>
    public UIScrollListView? UsingScrollView;

    /// <summary>
    /// The index of the chosen tab in a list, whether its row is in view or not. In an ordinary row of tabs this misses quiet changes, so
    /// use `GetSelectedItemIndex`.
    /// </summary>
    public int CurrentIndex { get; private set; }

    public bool IsScrollListTab => UsingScrollView.IsAlive();

    /// <summary>Returns the index of the tab that is on, or -1 when none is.</summary>
    public int GetSelectedItemIndex() => IsScrollListTab ? CurrentIndex : All.FindIndex(static toggle => toggle.IsOn);

    /// <summary>Returns the tab with that index. Null when there is none, or when its row is out of view.</summary>
    public Toggle? GetToggle(int index)
    {
        if (IsScrollListTab)
            return UsingScrollView!.GetViewHolderByItemIndex(index)?.Root.FindBelow<Toggle>();
        return index >= 0 && index < All.Count ? All[index] : null;
    }

    /// <summary>Turns the tab on. Without `notify` only its looks change, and `OnTabItemClick` is not raised.</summary>
    public void SetToggleOn(int index, bool notify)
    {
        if (IsScrollListTab && (!notify || GetToggle(index) is null))
        {
            CurrentIndex = index;
            foreach (var row in UsingScrollView!.VisibleRows)
                ShowRow(row);
            if (notify)
                OnTabItemClick.Raise(index);
            return;
        }
        if (GetToggle(index) is not { } toggle)
            return;
        if (notify)
            toggle.IsOn = true;
        else
            toggle.SetQuietly(true);
    }

    /// <summary>Turns the tab on and raises `OnTabItemClick`, even when the tab is on already.</summary>
    public void ForceToggleOnWithNotify(int index)
    {
        if (GetToggle(index) is not { } toggle)
            return;
        if (toggle.IsOn)
            OnTabItemClick.Raise(index);
        else
            toggle.IsOn = true;
    }

    /// <summary>
    /// Adds a tab; each `UITabItem` calls this itself. If no other tab is on, the new one is turned on unless `AllOffAllowed` is set.
    /// </summary>
    public void RegisterToggle(Toggle toggle)
    {
        if (toggle.Group == this)
            return;
        toggle.Group = null;
        toggle.SetQuietly((toggle.IsOn || !AllOffAllowed) && !All.Exists(other => other != toggle && other.IsOn));
        toggle.Group = this;
    }

    protected override void OnTurnedOn(Toggle toggle)
    {
        CurrentIndex = IsScrollListTab
            ? UsingScrollView!.VisibleRows.FirstOrDefault(row => row.Root.FindAllBelow<Toggle>().Contains(toggle))?.Index ?? CurrentIndex
            : All.IndexOf(toggle);
        OnTabItemClick.Raise(CurrentIndex);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var toggle in All)
            RegisterToggle(toggle);
        if (IsScrollListTab)
            UsingScrollView!.OnItemUpdated += ShowRow;
    }

    // Shows whether the row's tab is the chosen one, since a row is used again for other tabs.
    private void ShowRow(ListRow row)
    {
        if (row.Root.FindBelow<Toggle>() is not { } toggle)
            return;
        var mayAllBeOff = AllOffAllowed;
        AllOffAllowed = true;
        toggle.SetQuietly(row.Index == CurrentIndex);
        AllOffAllowed = mayAllBeOff;
    }

    private List<Toggle> All => FindAllBelow<Toggle>();
}

/// <summary>What a tab shows. For pages that describe their own tab.</summary>
public sealed record UITabItemParam(
    string Name,
    ReddotHandler? ReddotHandlerBinding = null,
    string? UpperTitle = null,
    string? IconResourcePath = null
)
{
    public bool IsShowUpperTitle => !string.IsNullOrEmpty(UpperTitle);
}

/// <summary>A tab, which adds itself to the UITab above it. Its text is on a label for each of its two looks.</summary>
public class UITabItem : Toggle, IUIInitializable
{
    private readonly AssetSlot<Sprite> _iconSprite = new();
    private List<Label> _labels = [];
    private Label? _upperTitle;
    private Picture? _icon;
    private Reddot? _reddot;

    /// <summary>The text on the tab, unless `TextId` names one.</summary>
    public string Text = "";

    [RowOf("StringUI")]
    public string TextId = "";

    public void SetText(string? text) => _labels.ForEach(label => label.SetTextSafe(text));

    public void SetParam(UITabItemParam param)
    {
        TextId = "";
        SetText(Text = param.Name);
        _upperTitle.SetTextSafe(param.UpperTitle);
        _upperTitle.SetActiveSafe(param.IsShowUpperTitle);
        if (param.IconResourcePath is { Length: > 0 } icon)
            _icon.SetSpriteSafe(_iconSprite.Get(icon, Life));
        _reddot.UpdateReddotBindingSafe(param.ReddotHandlerBinding);
    }

    public void OnInitializeComponent() => SetText(TextId.Length > 0 ? StringTable.GetUIString(TextId) : Text);

    public void OnDeinitializeComponent() { }

    // Done whenever the tab is shown: one from the pool may be in another row of tabs than before.
    protected override void OnActivated() => FindAbove<UITab>()?.RegisterToggle(this);
}
