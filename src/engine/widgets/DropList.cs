using System.Numerics;

namespace Engine;

/// <summary>
/// Shows one of several texts; a tap opens a list of all of them. Derived classes can change how the list's parts are made and destroyed.
/// </summary>
public class DropList : Component, ITakesClick, ITakesHover
{
    private readonly List<SceneObject> _rows = [];
    private SceneObject? _blocker,
        _list;
    private int _value;

    public List<string> Options { get; set; } = [];

    /// <summary>The label that shows the chosen text.</summary>
    public Label? Caption { get; set; }

    /// <summary>The template of the list. Its rows are put into the content of its `ScrollView`, or into the list itself.</summary>
    public Template? ListTemplate { get; set; }

    /// <summary>The template of a row, with a `Label` and, if it marks the chosen text, a `Toggle`.</summary>
    public Template? RowTemplate { get; set; }

    /// <summary>The list's greatest height in canvas units; a longer one scrolls.</summary>
    public float MostHeight { get; set; } = 240;

    public Signal<int> Changed { get; } = new();

    public bool IsOpen => _list is not null;

    public int Value
    {
        get => _value;
        set
        {
            if (!SetQuietly(value))
                return;
            Changed.Raise(_value);
        }
    }

    /// <summary>Chooses a text without raising `Changed`. True when another one was chosen before.</summary>
    public bool SetQuietly(int value)
    {
        value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
        var changed = _value != value;
        _value = value;
        ShowCaption();
        return changed;
    }

    /// <summary>Shows the chosen text. To be called after the options have changed.</summary>
    public virtual void ShowCaption()
    {
        if (Caption.IsAlive())
            Caption.Text = _value < Options.Count ? Options[_value] : "";
    }

    public virtual void OnClick(Finger finger)
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    public void Open()
    {
        if (IsOpen || Options.Count == 0)
            return;
        _blocker = CreateBlocker(Owner.MakeRect().Canvas?.Root.Owner ?? Owner);
        _list = CreateList();
        var content = _list.FindBelow<ScrollView>()?.Content ?? _list;
        for (var i = 0; i < Options.Count; i++)
            _rows.Add(CreateRow(content, i));
        Arrange(_list.MakeRect(), content.MakeRect());
    }

    public void Close()
    {
        if (_list is not { } list)
            return;
        _list = null;
        foreach (var row in _rows)
            DestroyRow(row);
        _rows.Clear();
        DestroyList(list);
        if (_blocker is { } blocker)
            DestroyBlocker(blocker);
        _blocker = null;
    }

    internal override void Woken() => ShowCaption();

    protected internal override void OnDeactivated() => Close();

    /// <summary>Makes an object that covers the screen behind the list, so that a tap elsewhere closes the list.</summary>
    protected virtual SceneObject CreateBlocker(SceneObject root)
    {
        var blocker = new SceneObject("Blocker", root);
        blocker.MakeRect().Fill();
        Raise(blocker, 1);
        blocker.Add<Picture>();
        blocker.Add(new Tapped(Close));
        return blocker;
    }

    protected virtual SceneObject CreateList()
    {
        var list = ListTemplate?.Make(Owner) ?? new SceneObject("List", Owner);
        Raise(list, 2);
        return list;
    }

    protected virtual SceneObject CreateRow(SceneObject content, int index)
    {
        var row = RowTemplate?.Make(content) ?? new SceneObject("Row", content);
        var label = row.FindBelow<Label>() ?? row.Add<Label>();
        label.Text = Options[index];
        row.FindBelow<Toggle>()?.SetQuietly(index == _value);
        row.Add(
            new Tapped(() =>
            {
                Close();
                Value = index;
            })
        );
        return row;
    }

    protected virtual void DestroyBlocker(SceneObject blocker) => blocker.Destroy();

    protected virtual void DestroyList(SceneObject list) => list.Destroy();

    protected virtual void DestroyRow(SceneObject row) { }

    // Draws an object above the canvas that the drop list is on.
    private void Raise(SceneObject raised, int by)
    {
        var above = Owner.Rect?.Canvas;
        var canvas = raised.Find<Canvas>() ?? raised.Add<Canvas>();
        while (above is { StandsAlone: false })
            above = above.Above;
        (canvas.OwnOrder, canvas.SortingLayer, canvas.SortingOrder) = (true, above?.SortingLayer ?? 0, (above?.SortingOrder ?? 0) + by);
    }

    // Places the rows below one another, and the list under the drop list, or above it if it does not fit below and there is more room
    // above.
    private void Arrange(LayoutRect list, LayoutRect content)
    {
        var height = 0f;
        foreach (var row in _rows)
        {
            var rect = row.MakeRect();
            rect.LayoutNow();
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.UnitY, Vector2.One, new Vector2(0.5f, 1));
            (rect.Offset, rect.Extra) = (new Vector2(0, -height), new Vector2(0, rect.Height > 0 ? rect.Height : Owner.MakeRect().Height));
            height += rect.Height;
        }
        if (content != list)
            content.Size = content.Size with { Y = height };
        var own = Owner.MakeRect();
        var frame = content == list ? 0 : Math.Max(0, list.Height - (content.Parent?.Height ?? list.Height));
        var shown = Math.Min(height + frame, MostHeight);
        var scale = own.Canvas?.Scale ?? 1;
        var below = own.OnScreen.Y / scale;
        var above = (Screen.Size.Y - own.OnScreen.Top) / scale;
        var isAbove = below < shown && above > below;
        (list.AnchorMin, list.AnchorMax, list.Pivot) = isAbove
            ? (Vector2.UnitY, Vector2.One, new Vector2(0.5f, 0))
            : (Vector2.Zero, Vector2.UnitX, new Vector2(0.5f, 1));
        (list.Offset, list.Extra) = (Vector2.Zero, new Vector2(0, Math.Min(shown, Math.Max(above, below))));
    }

    private sealed class Tapped(Action action) : Component, ITakesClick
    {
        public void OnClick(Finger finger) => action();
    }
}
