using System.Buffers;
using System.Numerics;

namespace Verdanth;

/// <summary>
/// How deep in the fog each cell lies, measured in two ways. For a near camera every opening in the fog counts. For a far camera small
/// openings count as fog.
/// </summary>
internal sealed class FogDepths
{
    // The greatest distance from the fog's edge that is measured, in cells.
    private const int MostDepth = 40;

    // Depths are stored as whole numbers, in a unit of which this many make the width of a cell.
    private const int PartsOfCell = 64;

    // For a far camera, an opening in the fog counts as fog unless it has a cell that is at least this many cells from the nearest fog.
    private const int LeastOpening = 14;

    // Arrays with more elements than this are not kept for later use, since they would take up much memory. They are only needed when the
    // whole map is measured.
    private const int MostPooled = 1 << 16;

    private readonly short[] _near = new short[FogData.FogTotalAmount],
        _far = new short[FogData.FogTotalAmount];

    /// <summary>
    /// Returns the distance from a position in the fog to the fog's edge, in map units; below 0 on clear land. `far` is 0 for a near camera
    /// and 1 for a far one. For a far camera, small openings in the fog count as fog.
    /// </summary>
    public float At(Vector2 place, float far)
    {
        var cell = place / FogData.FogSize - new Vector2(0.5f);
        var low = new Vector2Int((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        var part = cell - new Vector2(low.X, low.Y);
        var depth = far < 1 ? Blend(_near, low, part) : 0;
        if (far > 0)
            depth = float.Lerp(depth, Blend(_far, low, part), far);
        return depth * FogData.FogSize / PartsOfCell;
    }

    /// <summary>Whether any part of the area `ground` lies at least `depth` map units deep in the fog.</summary>
    public bool Reach(Area ground, float depth) => Has(_near, ground, InParts(depth), short.MaxValue);

    /// <summary>Whether all of the area `ground` lies at least `depth` map units deep in the fog.</summary>
    public bool Hide(Area ground, float depth) => !Has(_near, ground, short.MinValue, (short)(InParts(depth) - 1));

    /// <summary>
    /// Measures again how far each cell lies from the fog's edge, in and around the rectangle of cells from `firstChanged` to
    /// `lastChanged`, where fog has changed.
    /// </summary>
    public void Measure(FogCover cover, Vector2Int firstChanged, Vector2Int lastChanged)
    {
        var reach = new Vector2Int(MostDepth, MostDepth);
        var (low, high) = (ClampToGrid(firstChanged - reach), ClampToGrid(lastChanged + reach));
        reach = new Vector2Int(MostDepth + LeastOpening, MostDepth + LeastOpening);
        var (first, last) = (ClampToGrid(low - reach), ClampToGrid(high + reach));
        var (columns, rows) = (last.X - first.X + 1, last.Y - first.Y + 1);
        var fromLand = ArrayPool<float>.Shared.Rent(columns * rows);
        var fromFog = ArrayPool<float>.Shared.Rent(columns * rows);
        var fromOpening = ArrayPool<float>.Shared.Rent(columns * rows);
        for (var i = 0; i < columns * rows; i++)
        {
            var fog = cover[first.X + i % columns, first.Y + i / columns];
            fromLand[i] = fog * fog * fog * fog * MostDepth;
            fromFog[i] = (1 - fog) * (1 - fog) * (1 - fog) * (1 - fog) * MostDepth;
        }
        Sweep(fromLand, columns, rows);
        Sweep(fromFog, columns, rows);
        for (var i = 0; i < columns * rows; i++)
            fromOpening[i] = fromFog[i] < LeastOpening ? MostDepth + LeastOpening : 0;
        Sweep(fromOpening, columns, rows);
        for (var y = low.Y; y <= high.Y; y++)
        for (var x = low.X; x <= high.X; x++)
        {
            var i = x - first.X + (y - first.Y) * columns;
            _near[ArrayIndex(new(x, y))] = FromSide(fromLand[i] - fromFog[i]);
            _far[ArrayIndex(new(x, y))] = FromSide(fromOpening[i] > 0 ? fromOpening[i] - LeastOpening : -fromFog[i]);
        }
        if (columns * rows > MostPooled)
            return;
        foreach (var distances in (ReadOnlySpan<float[]>)[fromLand, fromFog, fromOpening])
            ArrayPool<float>.Shared.Return(distances);
    }

    // `depth` is measured in cells, from the middle of a cell. The fog's edge lies at the side of a cell, so this subtracts half a cell.
    // Returns the depth in the unit in which depths are stored.
    private static short FromSide(float depth) => (short)((depth - Math.Clamp(depth, -0.5f, 0.5f)) * PartsOfCell);

    private static float Blend(short[] depths, Vector2Int low, Vector2 part)
    {
        return float.Lerp(
            float.Lerp(DepthOf(low.X, low.Y), DepthOf(low.X + 1, low.Y), part.X),
            float.Lerp(DepthOf(low.X, low.Y + 1), DepthOf(low.X + 1, low.Y + 1), part.X),
            part.Y
        );

        float DepthOf(int x, int y) => depths[ArrayIndex(ClampToGrid(new(x, y)))];
    }

    private static short InParts(float depth) =>
        (short)Math.Clamp(depth / FogData.FogSize * PartsOfCell, 1 - MostDepth * PartsOfCell, MostDepth * PartsOfCell);

    private static bool Has(short[] depths, Area ground, short least, short most)
    {
        var (low, high) = (ClampToGrid(FogData.IndexAt(ground.Min)), ClampToGrid(FogData.IndexAt(ground.Max)));
        for (var y = low.Y; y <= high.Y; y++)
            if (depths.AsSpan(ArrayIndex(new(low.X, y)), high.X - low.X + 1).ContainsAnyInRange(least, most))
                return true;
        return false;
    }

    // Lowers a cell's distance to the fog's edge if the way through a neighbouring cell is shorter. Goes through the rows once upwards and
    // once downwards.
    private static void Sweep(float[] distances, int columns, int rows)
    {
        for (var y = 0; y < rows; y++)
        {
            var row = distances.AsSpan(y * columns, columns);
            if (y > 0)
                Approach(row, distances.AsSpan((y - 1) * columns, columns));
            for (var x = 1; x < columns; x++)
                row[x] = MathF.Min(row[x], row[x - 1] + 1);
        }
        for (var y = rows - 1; y >= 0; y--)
        {
            var row = distances.AsSpan(y * columns, columns);
            if (y < rows - 1)
                Approach(row, distances.AsSpan((y + 1) * columns, columns));
            for (var x = columns - 2; x >= 0; x--)
                row[x] = MathF.Min(row[x], row[x + 1] + 1);
        }
    }

    // Lowers a cell's distance to the fog's edge if the way through the neighbouring row `beside` is shorter. Works on several cells at a
    // time.
    private static void Approach(Span<float> row, ReadOnlySpan<float> beside)
    {
        const float diagonal = 1.4142f;
        var (last, x) = (row.Length - 1, 1);
        for (; x + Vector<float>.Count <= last; x += Vector<float>.Count)
        {
            var slanted =
                Vector.Min(new Vector<float>(beside[(x - 1)..]), new Vector<float>(beside[(x + 1)..])) + new Vector<float>(diagonal);
            var straight = new Vector<float>(beside[x..]) + Vector<float>.One;
            Vector.Min(new Vector<float>(row[x..]), Vector.Min(slanted, straight)).CopyTo(row[x..]);
        }
        for (; x < last; x++)
            row[x] = MathF.Min(row[x], MathF.Min(beside[x] + 1, MathF.Min(beside[x - 1], beside[x + 1]) + diagonal));
        row[0] = MathF.Min(row[0], MathF.Min(beside[0] + 1, beside[Math.Min(1, last)] + diagonal));
        row[last] = MathF.Min(row[last], MathF.Min(beside[last] + 1, beside[Math.Max(last - 1, 0)] + diagonal));
    }

    private static Vector2Int ClampToGrid(Vector2Int cell) =>
        new(Math.Clamp(cell.X, 0, FogData.FogLength - 1), Math.Clamp(cell.Y, 0, FogData.FogLength - 1));

    private static int ArrayIndex(Vector2Int cell) => cell.X + cell.Y * FogData.FogLength;
}
