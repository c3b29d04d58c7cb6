namespace Verdanth;

/// <summary>
/// Keeps who holds each cell of the world. Also keeps the land that a new building would get while the player is placing it. That land is
/// shown only on cells that nobody holds.
/// </summary>
public sealed class TerritoryGrid
{
    private readonly Dictionary<TerritoryIndex, Territory> _held = [];
    private readonly Dictionary<TerritoryIndex, Territory> _preview = [];

    /// <summary>Raised with each cell that has changed.</summary>
    public Signal<TerritoryIndex> OnChanged { get; } = new();

    /// <summary>The cell at an index. Cells that nobody holds, and those outside the world, have nothing but the index.</summary>
    public Territory this[int x, int y]
    {
        get
        {
            var index = new TerritoryIndex(x, y);
            return _held.TryGetValue(index, out var cell) || _preview.TryGetValue(index, out cell) ? cell : new Territory(index);
        }
    }

    /// <summary>All cells that somebody holds.</summary>
    public Dictionary<TerritoryIndex, Territory>.ValueCollection Held => _held.Values;

    /// <summary>Replaces a cell. Cells outside the world are ignored.</summary>
    public void Set(in Territory cell)
    {
        if (!Territory.IsValidIndex(cell.Index.x, cell.Index.y))
            return;
        if (cell.TerritoryMainState == EClientTerritoryMainState.None)
            _held.Remove(cell.Index);
        else
            _held[cell.Index] = cell;
        OnChanged.Raise(cell.Index);
    }

    /// <summary>
    /// Shows these cells as the land of the building that the player is placing. The cells that were shown before are removed.
    /// </summary>
    public void Preview(IEnumerable<Territory> cells)
    {
        Empty(_preview);
        foreach (var cell in cells)
        {
            _preview[cell.Index] = cell with { IsTemporal = true };
            OnChanged.Raise(cell.Index);
        }
    }

    public void Clear()
    {
        Empty(_held);
        Empty(_preview);
    }

    private void Empty(Dictionary<TerritoryIndex, Territory> cells)
    {
        foreach (var index in cells.Keys)
        {
            cells.Remove(index);
            OnChanged.Raise(index);
        }
    }
}
