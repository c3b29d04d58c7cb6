using System.Numerics;

namespace Verdanth;

/// <summary>
/// Tells where the land ends and the sea begins. There is no sea within the map. Around the map lie the capes, bays and islands of
/// `MapInfo.IsOuterSea`, which no player can enter. The coast is kept as a grid of heights. A height is roughly the distance to the shore,
/// above 0 on land and below 0 at sea. All lengths are in map units.
/// </summary>
public sealed class Coast
{
    /// <summary>The distance between two neighbouring points of the grid of heights.</summary>
    public const float Step = 100;

    // The land goes on beyond the map's edge by `LeastLandMargin`, and in some places by up to `MostExtraMargin` more.
    private const float LeastLandMargin = 26;
    private const float MostExtraMargin = 170;

    // A river that leaves the map ends in a round bay of this radius.
    private const float MouthRadius = 172;

    /// <summary>The greatest depth that a point of the grid of heights can have. A depth is the distance to the land.</summary>
    public const float MostDepth = 2400;

    private readonly float _side;
    private readonly float[] _heights,
        _depths;

    public Coast(MapInfo map)
    {
        _side = map.MapSize * map.ChunkSize;
        Bounds = map.OuterBounds;
        (Columns, Rows) = ((int)(Bounds.Width / Step) + 1, (int)(Bounds.Height / Step) + 1);
        _heights = new float[Columns * Rows];
        List<Vector2> mouths = [.. map.Rivers.SelectMany(static river => new[] { river.Points[0], river.Points[^1] })];
        mouths.RemoveAll(end => Beyond(end) == 0);
        for (var y = 0; y < Rows; y++)
        for (var x = 0; x < Columns; x++)
            _heights[x + y * Columns] = FindHeight(map, PlaceOf(x, y), mouths);
        _depths = MeasureDepths();
    }

    /// <summary>The area that the grid of heights covers. Beyond it there is only sea.</summary>
    public Area Bounds { get; }
    public int Columns { get; }
    public int Rows { get; }

    public float this[int x, int y] => (uint)x < Columns && (uint)y < Rows ? _heights[x + y * Columns] : -MapInfo.OuterSize;

    public Vector2 PlaceOf(int x, int y) => Bounds.Min + new Vector2(x, y) * Step;

    /// <summary>Returns the distance from a position to the map; 0 within the map.</summary>
    public float Beyond(Vector2 place) => Vector2.Distance(place, Vector2.Clamp(place, Vector2.Zero, new Vector2(_side)));

    public float HeightAt(Vector2 place) => Blend((place - Bounds.Min) / Step, this, static (coast, x, y) => coast[x, y]);

    /// <summary>Returns the distance from a point of the grid of heights to the land; below 0 on land.</summary>
    public float DepthAt(int x, int y) => (uint)x < Columns && (uint)y < Rows ? _depths[x + y * Columns] : MostDepth;

    /// <summary>Returns the distance from a position to the land. The position may lie outside `Bounds`.</summary>
    public float DepthAt(Vector2 place)
    {
        var nearest = Vector2.Clamp(place, Bounds.Min, Bounds.Max);
        var depth = Blend((nearest - Bounds.Min) / Step, this, static (coast, x, y) => coast.DepthAt(x, y));
        return depth + Vector2.Distance(place, nearest);
    }

    /// <summary>Whether there is land in all four directions at this distance from a position.</summary>
    public bool IsLand(Vector2 place, float margin) =>
        HeightAt(place + new Vector2(margin, 0)) > 0
        && HeightAt(place - new Vector2(margin, 0)) > 0
        && HeightAt(place + new Vector2(0, margin)) > 0
        && HeightAt(place - new Vector2(0, margin)) > 0;

    /// <summary>
    /// Returns where the shore crosses the line between two neighbouring points of the grid of heights, the first on land and the second at
    /// sea, or the other way round.
    /// </summary>
    public Vector2 ShoreBetween(Vector2Int from, Vector2Int to)
    {
        var (first, second) = (this[from.X, from.Y], this[to.X, to.Y]);
        return Vector2.Lerp(PlaceOf(from.X, from.Y), PlaceOf(to.X, to.Y), first / (first - second));
    }

    // Returns the distance to the land for each point of the grid of heights, worked out in one pass up the grid and one down.
    private float[] MeasureDepths()
    {
        var depths = new float[_heights.Length];
        for (var i = 0; i < depths.Length; i++)
            depths[i] = _heights[i] > 0 ? -Step / 2 : MostDepth;
        ReadOnlySpan<(int X, int Y)> neighbours = [(-1, 0), (-1, -1), (0, -1), (1, -1), (-2, -1), (2, -1), (-1, -2), (1, -2)];
        foreach (var way in (ReadOnlySpan<int>)[1, -1])
            for (var i = way > 0 ? 0 : depths.Length - 1; i >= 0 && i < depths.Length; i += way)
                foreach (var step in neighbours)
                {
                    var (x, y) = (i % Columns + step.X * way, i / Columns + step.Y * way);
                    if (depths[i] > 0 && (uint)x < Columns && (uint)y < Rows)
                        depths[i] = MathF.Min(depths[i], depths[x + y * Columns] + Step * float.Hypot(step.X, step.Y));
                }
        return depths;
    }

    private float FindHeight(MapInfo map, Vector2 place, List<Vector2> mouths)
    {
        var inside = MathF.Min(MathF.Min(place.X, place.Y), _side - MathF.Max(place.X, place.Y));
        if (inside > MapInfo.OuterSize)
            return inside;
        var warped = place + new Vector2(Noise.Swing(place, 520, 1), Noise.Swing(place, 520, 2)) * 170;
        var letter = (warped - Bounds.Min) / MapInfo.OuterSize - new Vector2(0.5f);
        var dry = Blend(letter, map, static (map, x, y) => map.IsOuterSea(x, y) ? -0.5f : 0.5f);
        var height = dry * MapInfo.OuterSize + Noise.Swing(place, 330, 3) * 90 + Noise.Swing(place, 150, 4) * 48;
        var stray = Noise.At(place / 260, 5);
        var fromEdge = inside > 0 ? inside : -Beyond(place);
        height = MathF.Max(height, fromEdge + LeastLandMargin + MostExtraMargin * stray * stray);
        foreach (var mouth in mouths)
            height = MathF.Min(height, Vector2.Distance(mouth, place) - MouthRadius);
        return MathF.Max(height, fromEdge + LeastLandMargin);
    }

    private static float Blend<T>(Vector2 at, T source, Func<T, int, int, float> value)
    {
        var (x, y) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        var lower = float.Lerp(value(source, x, y), value(source, x + 1, y), at.X - x);
        var upper = float.Lerp(value(source, x, y + 1), value(source, x + 1, y + 1), at.X - x);
        return float.Lerp(lower, upper, at.Y - y);
    }
}
