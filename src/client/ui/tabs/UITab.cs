using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>
/// A row of tabs, of which one is on. Everything that can be switched below it belongs to it, whenever it was made. Start its template from
/// `TabBar`, its tabs from `PaperTab`.
/// </summary>
public sealed class UITab : ToggleGroup
{
    /// <summary>The player has chosen another one: its place in the bar, from 0. Hidden tabs count, so a page keeps its number.</summary>
    public Signal<int> OnTabItemClick { get; } = new();

    /// <summary>
    /// For tabs that are the rows of a long list: a tab's number is then that of its row, and the list is filled by whoever owns it.
    /// </summary>
    public UIScrollListView? UsingScrollView;

    /// <summary>The row that is chosen, in view or not.</summary>
    public int CurrentIndex { get; private set; }

    public bool IsScrollListTab => UsingScrollView.IsAlive();

    /// <summary>The one that is on, or -1.</summary>
    public int GetSelectedItemIndex() => IsScrollListTab ? CurrentIndex : All.FindIndex(static toggle => toggle.IsOn);

    /// <summary>Null also for a row that is out of view.</summary>
    public Toggle? GetToggle(int index)
    {
        if (IsScrollListTab)
            return UsingScrollView!.GetViewHolderByItemIndex(index)?.Root.FindBelow<Toggle>();
        return index >= 0 && index < All.Count ? All[index] : null;
    }

    /// <summary>Without notice only the looks change.</summary>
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

    /// <summary>Also when it is on already.</summary>
    public void ForceToggleOnWithNotify(int index)
    {
        if (GetToggle(index) is not { } toggle)
            return;
        if (toggle.IsOn)
            OnTabItemClick.Raise(index);
        else
            toggle.IsOn = true;
    }

    /// <summary>Tabs do this by themselves. One that comes later leaves the chosen one on; the first is on where one has to be.</summary>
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

    // A row is used again for other tabs.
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

/// <summary>What a tab shows, where a page describes its own tab.</summary>
public sealed record UITabItemParam(
    string Name,
    ReddotHandler? ReddotHandlerBinding = null,
    string? UpperTitle = null,
    string? IconResourcePath = null
)
{
    public bool IsShowUpperTitle => !string.IsNullOrEmpty(UpperTitle);
}

/// <summary>One tab: it joins the bar above it. Its text stands on both of its looks.</summary>
public class UITabItem : Toggle, IUIInitializable
{
    private readonly AssetSlot<Sprite> _iconSprite = new();
    private List<Label> _labels = [];
    private Label? _upperTitle;
    private Picture? _icon;
    private Reddot? _reddot;

    /// <summary>The text, or its id.</summary>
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

    // At each showing: one that comes from a pool may stand in another bar than before.
    protected override void OnActivated() => FindAbove<UITab>()?.RegisterToggle(this);
}
