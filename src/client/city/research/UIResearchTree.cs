using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The researches of one tab with the lines between them, laid out from the table when the tab is first seen.</summary>
public sealed class UIResearchTree : UIWidget
{
    // Of the grid that the items stand on: its least cell, its largest, and the margin around it.
    private static readonly Vector2 LeastCell = new(258, 71),
        LargestCell = new(340, 140),
        Margin = new(6, 6);
    private const float LineWidth = 5;

    private readonly Dictionary<string, UIResearchTreeItem> _treeItemDic = [];
    private readonly List<(ResearchData From, Picture Piece)> _lines = [];

    [Required]
    private ScrollView _scroll = null!;

    [Required]
    private SceneObject _lineRoot = null!;

    [Required]
    private UIBaseItemList _items = null!;

    private Color _lineOn,
        _lineOff;

    /// <summary>Makes the items the first time; afterwards it only brings them up to date.</summary>
    public void Show(IReadOnlyList<ResearchData> researches, Action<ResearchData> onClick)
    {
        if (_treeItemDic.Count == 0)
            Build(researches, onClick);
        foreach (var item in _treeItemDic.Values)
            item.Refresh();
        foreach (var (from, piece) in _lines)
            piece.Color = from.Level > 0 ? _lineOn : _lineOff;
    }

    /// <summary>Brings a research to the middle, at once. Null when this tree does not have it.</summary>
    public UIResearchTreeItem? ScrollTo(string researchId)
    {
        if (!_treeItemDic.TryGetValue(researchId, out var item))
            return null;
        _scroll.ScrollTo(item.Owner);
        return item;
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _treeItemDic.Clear();
        _lines.ForEach(static line => line.Piece.Owner.Destroy());
        _lines.Clear();
    }

    private void Build(IReadOnlyList<ResearchData> researches, Action<ResearchData> onClick)
    {
        var layout = new TreeLayout([
            .. researches.Select(static one => (one.Id, one.Node.ResearchConditionList.Select(static need => need.ResearchId).ToArray())),
        ]);
        var shown = researches.Where(one => layout.PlaceOf(one.Id) is not null).ToArray();
        var grid = Vector2.Max(Vector2.One, new Vector2(layout.Columns, layout.Rows));
        var view = _scroll.Owner.MakeRect().Size;
        var cell = Vector2.Clamp((view - 2 * Margin) / grid, LeastCell, LargestCell);
        var size = Vector2.Max(view, cell * grid + 2 * Margin);
        _scroll.Content!.MakeRect().Size = size;
        _scroll.Vertical = size.Y > view.Y + 1;
        _items.AddOrUpdateItems<UIResearchTreeItem>(
            shown.Length,
            (i, item) =>
            {
                var (column, row) = layout.PlaceOf(shown[i].Id)!.Value;
                var fromMiddle = (new Vector2(column + 0.5f, row + 0.5f) - grid / 2) * cell;
                item.Owner.MakeRect().Offset = fromMiddle with { Y = -fromMiddle.Y };
                item.SetData(shown[i], onClick);
                _treeItemDic[shown[i].Id] = item;
            }
        );
        foreach (var research in shown)
        foreach (var need in research.Node.ResearchConditionList)
            if (_treeItemDic.TryGetValue(need.ResearchId, out var before))
                Connect(before, _treeItemDic[research.Id], cell.X / 2);
    }

    // Straight out, up or down between the columns, and straight in.
    private void Connect(UIResearchTreeItem before, UIResearchTreeItem after, float bendBefore)
    {
        var (start, end) = (before.Owner.MakeRect().Offset, after.Owner.MakeRect().Offset);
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
            _lines.Add((before.Research, piece));
        }
    }
}
