using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Counts the groups of trees on all chunks, for each cell of a grid. With these counts the map at the farthest zoom shows woods where the
/// chunks have them.
/// </summary>
public sealed class StandMap(MapInfo map, Vector2 cellSize)
{
    private const float StandsInFullCell = 4.5f;

    private readonly ChunkWoods _woods = new(map);
    private readonly Dictionary<(int X, int Y), Cell> _cells = [];

    private struct Cell
    {
        public int Count;
        public Vector2 Sum;

        /// <summary>
        /// The drawing that is roughly the most frequent among the cell's groups of trees. `Lead` rises with each group that has this
        /// drawing, and falls with each other one. When it is 0, the next group's drawing replaces this one.
        /// </summary>
        public Sprite? Drawing;
        public int Lead;
    }

    /// <summary>All groups of trees in a cell, taken together. `Share` is the fraction of the cell that they fill, from 0 to 1.</summary>
    public readonly record struct Stand(Vector2 Place, Sprite Drawing, float Share);

    /// <summary>Counts the groups of trees on all chunks, one row of chunks in each frame.</summary>
    public async Task Read(CancellationToken token)
    {
        var bounds = map.OuterBounds;
        for (var y = (int)MathF.Floor(bounds.Min.Y / map.ChunkSize); y * map.ChunkSize < bounds.Max.Y; y++)
        {
            for (var x = (int)MathF.Floor(bounds.Min.X / map.ChunkSize); x * map.ChunkSize < bounds.Max.X; x++)
            {
                var middle = new Vector2(x + 0.5f, y + 0.5f) * map.ChunkSize;
                if (map.Coast.DepthAt(middle) > map.ChunkSize)
                    continue;
                foreach (var (place, drawing) in await _woods.In(x, y))
                    Add(place, drawing);
            }
            await TerrainManager.NextPiece(token);
        }
    }

    /// <summary>Returns all groups of trees in a cell, taken together; null when the cell has none.</summary>
    public Stand? At(int x, int y) =>
        _cells.TryGetValue((x, y), out var cell)
            ? new Stand(cell.Sum / cell.Count, cell.Drawing!, MathF.Min(cell.Count / StandsInFullCell, 1))
            : null;

    /// <summary>
    /// Returns the trees of the nearest cell that has some, at most `reach` cells away in one of eight directions; null when there are
    /// none.
    /// </summary>
    public Stand? Near(int x, int y, int reach)
    {
        for (var ring = 0; ring <= reach; ring++)
        for (var step = 0; step < 8; step++)
        {
            var (sin, cos) = MathF.SinCos(step * MathF.PI / 4);
            if (At(x + (int)MathF.Round(cos * ring), y + (int)MathF.Round(sin * ring)) is { } stand)
                return stand;
        }
        return null;
    }

    /// <summary>Returns how much of the ground is wooded within `reach` cells, from 0 to 1.</summary>
    public float ShareAround(int x, int y, int reach)
    {
        var share = 0f;
        for (var up = -reach; up <= reach; up++)
        for (var right = -reach; right <= reach; right++)
            share += At(x + right, y + up)?.Share ?? 0;
        return share / ((2 * reach + 1) * (2 * reach + 1));
    }

    private void Add(Vector2 place, Sprite drawing)
    {
        var at = (place - map.OuterBounds.Min) / cellSize;
        ref var cell = ref CollectionsMarshal.GetValueRefOrAddDefault(_cells, ((int)at.X, (int)at.Y), out _);
        cell.Count++;
        cell.Sum += place;
        if (cell.Lead == 0)
            cell.Drawing = drawing;
        cell.Lead += cell.Drawing == drawing ? 1 : -1;
    }
}
