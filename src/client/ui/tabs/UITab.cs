using DataCenter;
using Engine;

namespace Verdanth;

/// A row of tabs, of which one is on. Everything that can be switched below it belongs to it, whenever it was made. Start its template from `TabBar`, its tabs from `PaperTab`.
public sealed class UITab : ToggleGroup
{
    /// The player has chosen another one: its place in the bar, from 0. Hidden tabs count, so a page keeps its number.
    public Signal<int> OnTabItemClick { get; } = new();

    /// The one that is on, or -1.
    public int GetSelectedItemIndex() => All.FindIndex(static toggle => toggle.IsOn);

    public Toggle? GetToggle(int index) => index >= 0 && index < All.Count ? All[index] : null;

    /// Without notice only the looks change.
    public void SetToggleOn(int index, bool notify)
    {
        if (GetToggle(index) is not { } toggle) return;
        if (notify) toggle.IsOn = true;
        else toggle.SetQuietly(true);
    }

    /// Also when it is on already.
    public void ForceToggleOnWithNotify(int index)
    {
        if (GetToggle(index) is not { } toggle) return;
        if (toggle.IsOn) OnTabItemClick.Raise(index);
        else toggle.IsOn = true;
    }

    /// Tabs do this by themselves. The first one to come is on, where one has to be.
    public void RegisterToggle(Toggle toggle)
    {
        if (toggle.Group == this) return;
        toggle.Group = this;
        if (Chosen is null && !AllOffAllowed) toggle.SetQuietly(true);
        toggle.Changed.Listen(toggle.Life, isOn =>
        {
            if (isOn && toggle.Group == this) OnTabItemClick.Raise(All.IndexOf(toggle));
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var toggle in All) RegisterToggle(toggle);
    }

    private List<Toggle> All => FindAllBelow<Toggle>();
}

/// One tab: it joins the bar above it. Its text stands on both of its looks.
public class UITabItem : Toggle, IUIInitializable
{
    private List<Label> _labels = [];

    /// The text, or its id.
    public string Text = "";
    [RowOf("StringUI")] public string TextId = "";

    public void SetText(string? text) => _labels.ForEach(label => label.SetTextSafe(text));

    public void OnInitializeComponent() => SetText(TextId.Length > 0 ? StringTable.GetUIString(TextId) : Text);

    public void OnDeinitializeComponent() { }

    protected override void OnCreated()
    {
        base.OnCreated();
        FindAbove<UITab>()?.RegisterToggle(this);
    }
}
