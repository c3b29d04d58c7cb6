using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// Where the woods of all chunks stand, gathered in the cells of a grid, so that the plan of the world shows the same ones as the land.
/// </summary>
public sealed class StandMap(MapInfo map, Vector2 cellSize)
{
    // So many stands fill a cell.
    private const float Full = 4.5f;

    // Seconds that a land's plants wait for the first chunk that needs them.
    private const double IdleSeconds = 30;

    private readonly Dictionary<string, List<(Vector2 Place, Sprite Drawing)>> _lands = [];
    private readonly Dictionary<(int X, int Y), Cell> _cells = [];

    private struct Cell
    {
        public int Count;
        public Vector2 Sum;

        /// <summary>What more of them show than not, and by how many.</summary>
        public Sprite? Drawing;
        public int Lead;
    }

    /// <summary>A cell's stands as one: how much of the cell they fill is told from 0 to 1.</summary>
    public readonly record struct Stand(Vector2 Place, Sprite Drawing, float Share);

    /// <summary>Looks through all chunks, a row in each frame.</summary>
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
                var land = map.GetOuterLand(x, y);
                if (!_lands.TryGetValue(land, out var stands))
                    _lands[land] = stands = await StandsOf(TerrainManager.Instance.GetLandAround(x, y));
                var turn = (map.GetChunkInfo(x, y)?.ZAngle ?? 0) * MathF.PI / 180;
                Add(stands, Matrix3x2.CreateRotation(turn) * Matrix3x2.CreateTranslation(middle));
            }
            await Wait.NextFrame(token);
        }
    }

    /// <summary>Null where nothing stands.</summary>
    public Stand? At(int x, int y) =>
        _cells.TryGetValue((x, y), out var cell)
            ? new Stand(cell.Sum / cell.Count, cell.Drawing!, MathF.Min(cell.Count / Full, 1))
            : null;

    /// <summary>The first within so many cells; null where nothing stands there either.</summary>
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

    /// <summary>How much of the ground is wooded within so many cells, from 0 to 1.</summary>
    public float ShareAround(int x, int y, int reach)
    {
        var share = 0f;
        for (var up = -reach; up <= reach; up++)
        for (var right = -reach; right <= reach; right++)
            share += At(x + right, y + up)?.Share ?? 0;
        return share / ((2 * reach + 1) * (2 * reach + 1));
    }

    private static async Task<List<(Vector2 Place, Sprite Drawing)>> StandsOf(ChunkMetaData land)
    {
        var stands = new List<(Vector2, Sprite)>();
        if (land.GetDeco(ELevelOfDetail.LOD9) is not { } template || await ObjectPool.TakeAsync(template, shown: false) is not { } plants)
            return stands;
        foreach (var wood in plants.FindAllBelow<Wood>())
        foreach (var group in wood.Groups)
            if (group.Wood?.Sprite is { } drawing && FieldSprites.Get($"stands/{drawing.Name}") == drawing)
                stands.Add((MathUtil.SwizzleXY(wood.Owner.LocalPosition + group.Owner.LocalPosition), drawing));
        ObjectPool.Keep(plants, IdleSeconds);
        return stands;
    }

    private void Add(List<(Vector2 Place, Sprite Drawing)> stands, Matrix3x2 chunk)
    {
        foreach (var (place, drawing) in stands)
        {
            var there = Vector2.Transform(place, chunk);
            var at = (there - map.OuterBounds.Min) / cellSize;
            ref var cell = ref CollectionsMarshal.GetValueRefOrAddDefault(_cells, ((int)at.X, (int)at.Y), out _);
            cell.Count++;
            cell.Sum += there;
            if (cell.Lead == 0)
                cell.Drawing = drawing;
            cell.Lead += cell.Drawing == drawing ? 1 : -1;
        }
    }
}
