using System.Numerics;

namespace Engine;

/// <summary>A cell of a `ReuseGrid`, with its object.</summary>
public class GridCell
{
    public int Index { get; internal set; } = -1;

    public SceneObject Root { get; set; } = null!;
}

/// <summary>A row of a `ReuseGrid`.</summary>
public sealed class CellRow : ListRow
{
    internal readonly List<GridCell> All = [];

    /// <summary>The cells that show something, in order.</summary>
    public IEnumerable<GridCell> Cells => All.Where(cell => cell.Index >= 0);
}

/// <summary>A `ReuseList` whose rows consist of cells, all of the same size.</summary>
public class ReuseGrid : ReuseList
{
    private int _cells,
        _columns;

    public Vector2 CellSize { get; set; } = new(100);

    /// <summary>Canvas units between two cells of a row; `Spacing` is that between rows.</summary>
    public float CellSpacing { get; set; }

    /// <summary>The number of cells in a row; 0 takes as many as there is room for.</summary>
    public int Columns { get; set; }

    /// <summary>Whether the free room in a row is spread between and beside its cells.</summary>
    public bool Spreads { get; set; }

    /// <summary>Makes the cell for an index, with its object below the given one.</summary>
    public Func<int, SceneObject, GridCell>? MakeCell { get; set; }

    /// <summary>Fills a cell with what belongs to its `Index`.</summary>
    public Action<GridCell>? FillCell { get; set; }

    protected virtual GridCell NewCell(int index, SceneObject row) =>
        MakeCell?.Invoke(index, row) ?? throw new InvalidOperationException($"{Owner.Path} cannot make cells");

    protected virtual void UpdateCell(GridCell cell) => FillCell?.Invoke(cell);

    /// <summary>Shows this number of cells from now on, all filled anew.</summary>
    public void ResetCells(int count, bool keepPlace = false)
    {
        _cells = Math.Max(0, count);
        _columns = ColumnCount;
        DefaultItemSize = Horizontal ? CellSize.X : CellSize.Y;
        Reset((_cells + _columns - 1) / _columns, keepPlace);
    }

    public GridCell? CellOf(int index) =>
        index >= 0 && RowOf(index / Math.Max(1, _columns)) is CellRow row ? row.All.Find(cell => cell.Index == index) : null;

    protected int ColumnCount
    {
        get
        {
            if (Columns > 0)
                return Columns;
            return Math.Max(1, (int)((RowLength + CellSpacing + 0.01f) / Math.Max(1, CellLength + CellSpacing)));
        }
    }

    private float RowLength => Horizontal ? View.Height : View.Width;

    private float CellLength => Horizontal ? CellSize.Y : CellSize.X;

    protected override void OnScrolled()
    {
        if (_cells > 0 && ColumnCount != _columns)
            ResetCells(_cells, keepPlace: true);
        else
            base.OnScrolled();
    }

    protected override ListRow MakeRow(int index) => new CellRow { Root = new SceneObject("Row", Content) };

    protected override void FillRow(ListRow row)
    {
        var cells = ((CellRow)row).All;
        // A closed window may have given its cells back to their pool, but kept its rows for the next use.
        for (var i = cells.Count - 1; i >= 0; i--)
            if (!cells[i].Root.IsAlive() || cells[i].Root.Parent != row.Root)
                cells.RemoveAt(i);
        var root = row.Root.MakeRect();
        root.Extra = Horizontal ? root.Extra with { X = CellSize.X } : root.Extra with { Y = CellSize.Y };
        var step = CellLength + CellSpacing;
        var spare = Spreads ? Math.Max(0, RowLength + CellSpacing - _columns * step) / (_columns + 1) : 0;
        for (var i = 0; i < Math.Max(_columns, cells.Count); i++)
        {
            var index = row.Index * _columns + i;
            var shows = i < _columns && index < _cells;
            if (i >= cells.Count)
            {
                if (!shows)
                    break;
                cells.Add(NewCell(index, row.Root));
            }
            var cell = cells[i];
            cell.Index = shows ? index : -1;
            cell.Root.Active = shows;
            if (!shows)
                continue;
            var rect = cell.Root.MakeRect();
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.UnitY;
            rect.Extra = CellSize;
            var place = spare + i * (step + spare);
            rect.Offset = Horizontal ? new Vector2(0, -place) : new Vector2(place, 0);
            UpdateCell(cell);
        }
    }
}
