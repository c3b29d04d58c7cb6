using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Who holds each cell of the world. It keeps only the held ones, and a preview that shows where nobody holds anything.</summary>
public sealed class TerritoryGrid
{
    private readonly Dictionary<TerritoryIndex, Territory> _held = [];
    private readonly Dictionary<TerritoryIndex, Territory> _preview = [];

    /// <summary>Raised with each cell that has changed.</summary>
    public Signal<TerritoryIndex> OnChanged { get; } = new();

    /// <summary>Outside the world a cell that nobody holds.</summary>
    public Territory this[int x, int y]
    {
        get
        {
            var index = new TerritoryIndex(x, y);
            return _held.TryGetValue(index, out var cell) || _preview.TryGetValue(index, out cell) ? cell : new Territory(index);
        }
    }

    /// <summary>The cells that somebody holds.</summary>
    public Dictionary<TerritoryIndex, Territory>.ValueCollection Held => _held.Values;

    /// <summary>A cell outside the world is left out.</summary>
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

    /// <summary>Takes the place of the last preview.</summary>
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
