using System.Numerics;

namespace Verdanth;

/// <summary>The fields that the template `_Tree` fills for every tree.</summary>
public abstract class UITreeBase : UIWidget
{
    [Required]
    protected ScrollView _scroll;

    [Required]
    protected SceneObject _lineRoot;

    [Required]
    protected UIBaseItemList _items;
    protected Color _lineOn,
        _lineOff;
}

/// <summary>A tree of researches, with lines from each to those that need it.</summary>
public abstract class UITreeBase<TItem> : UITreeBase
    where TItem : UITreeItemBase
{
    // The items' grid and the lines between them, in canvas units.
    private static readonly Vector2 MinCellSize = new(258, 71);
    private static readonly Vector2 MaxCellSize = new(340, 140);
    private static readonly Vector2 Margin = new(6, 6);
    private const float LineWidth = 5;

    private readonly List<(string From, string To, Picture Piece)> _lines = [];

    /// <summary>The items by their researches' ids; empty until `Build`.</summary>
    protected Dictionary<string, TItem> Items { get; } = [];

    /// <summary>Scrolls at once to a research, and returns its item. Null when it is not in this tree.</summary>
    public TItem? ScrollTo(string researchId)
    {
        if (!Items.TryGetValue(researchId, out var item))
            return null;
        _scroll.ScrollToViewPosition(item.Owner);
        return item;
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        Items.Clear();
        _lines.ForEach(static line => line.Piece.Owner.Destroy());
        _lines.Clear();
    }

    protected void LightLines(Func<string, string, bool> isLit)
    {
        foreach (var (from, to, piece) in _lines)
            piece.Color = isLit(from, to) ? _lineOn : _lineOff;
    }

    protected void Build(IReadOnlyList<(string Id, string[] Needs)> researches)
    {
        var layout = new TreeLayout(researches);
        var shown = researches.Where(one => layout.PlaceOf(one.Id) is not null).ToArray();
        var grid = Vector2.Max(Vector2.One, new Vector2(layout.Columns, layout.Rows));
        var view = _scroll.Owner.MakeRect().Size;
        var cell = Vector2.Clamp((view - 2 * Margin) / grid, MinCellSize, MaxCellSize);
        var size = Vector2.Max(view, cell * grid + 2 * Margin);
        _scroll.Content!.MakeRect().Size = size;
        _scroll.Vertical = size.Y > view.Y + 1;
        _items.AddOrUpdateItems<TItem>(
            shown.Length,
            (i, item) =>
            {
                var (column, row) = layout.PlaceOf(shown[i].Id)!.Value;
                var fromMiddle = (new Vector2(column + 0.5f, row + 0.5f) - grid / 2) * cell;
                item.Owner.MakeRect().Offset = fromMiddle with { Y = -fromMiddle.Y };
                Items[shown[i].Id] = item;
            }
        );
        foreach (var (id, needs) in shown)
        foreach (var need in needs.Where(Items.ContainsKey))
            Connect(need, id, cell.X / 2);
    }

    // Draws a line from a research to one that needs it: to the right, up or down between two columns, and to the right again.
    private void Connect(string before, string after, float bendBefore)
    {
        var (start, end) = (Items[before].Owner.MakeRect().Offset, Items[after].Owner.MakeRect().Offset);
        var bend = end.X - bendBefore;
        Piece(start, start with { X = bend });
        Piece(start with { X = bend }, end with { X = bend });
        Piece(end with { X = bend }, end);

        void Piece(Vector2 one, Vector2 other)
        {
            var piece = new SceneObject("Line", _lineRoot).Add<Picture>();
            (piece.Solid, piece.IsTarget) = (true, false);
            piece.Rect.Offset = (one + other) / 2;
            piece.Rect.Extra = Vector2.Abs(other - one) + new Vector2(LineWidth);
            _lines.Add((before, after, piece));
        }
    }
}
