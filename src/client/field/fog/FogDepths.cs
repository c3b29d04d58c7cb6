using System.Buffers;
using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>How deep in the fog each cell lies: near by as the cells are, and from afar, where small openings have closed.</summary>
internal sealed class FogDepths
{
    // Depths are told up to so many cells from the edge, and kept in parts of a cell.
    private const int MostCells = 40;
    private const int Parts = 64;

    // An opening with no place so many cells away from all fog is closed from afar.
    private const int Room = 14;

    // The pool would keep for long what is needed only for the whole map: more numbers than these.
    private const int MostKept = 1 << 16;

    private readonly short[] _near = new short[FogData.FogTotalAmount],
        _far = new short[FogData.FogTotalAmount];

    /// <summary>Units from a place in the fog to its edge; below 0 on clear land. `far` is 1 for what is seen from afar.</summary>
    public float At(Vector2 place, float far)
    {
        var cell = place / FogData.FogSize - new Vector2(0.5f);
        var low = new Vector2Int((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        var part = cell - new Vector2(low.X, low.Y);
        var depth = far < 1 ? Blend(_near, low, part) : 0;
        if (far > 0)
            depth = float.Lerp(depth, Blend(_far, low, part), far);
        return depth * FogData.FogSize / Parts;
    }

    /// <summary>Whether any of this ground lies at least so many units deep in the fog.</summary>
    public bool Reach(Area ground, float depth) => Has(_near, ground, InParts(depth), short.MaxValue);

    /// <summary>Whether all of this ground lies at least so many units deep in the fog, also from afar.</summary>
    public bool Hide(Area ground, float depth) => !Has(_near, ground, short.MinValue, (short)(InParts(depth) - 1));

    /// <summary>Measures anew around cells that have changed, as far as they count. A cell that fades opens or closes from its middle.</summary>
    public void Measure(FogCover cover, Vector2Int firstChanged, Vector2Int lastChanged)
    {
        var reach = new Vector2Int(MostCells, MostCells);
        var (low, high) = (Nearest(firstChanged - reach), Nearest(lastChanged + reach));
        reach = new Vector2Int(MostCells + Room, MostCells + Room);
        var (first, last) = (Nearest(low - reach), Nearest(high + reach));
        var (columns, rows) = (last.X - first.X + 1, last.Y - first.Y + 1);
        var fromLand = ArrayPool<float>.Shared.Rent(columns * rows);
        var fromFog = ArrayPool<float>.Shared.Rent(columns * rows);
        var fromRoom = ArrayPool<float>.Shared.Rent(columns * rows);
        for (var i = 0; i < columns * rows; i++)
        {
            var fog = cover[first.X + i % columns, first.Y + i / columns];
            fromLand[i] = fog * fog * fog * fog * MostCells;
            fromFog[i] = (1 - fog) * (1 - fog) * (1 - fog) * (1 - fog) * MostCells;
        }
        Sweep(fromLand, columns, rows);
        Sweep(fromFog, columns, rows);
        for (var i = 0; i < columns * rows; i++)
            fromRoom[i] = fromFog[i] < Room ? MostCells + Room : 0;
        Sweep(fromRoom, columns, rows);
        for (var y = low.Y; y <= high.Y; y++)
        for (var x = low.X; x <= high.X; x++)
        {
            var i = x - first.X + (y - first.Y) * columns;
            _near[Place(new(x, y))] = ToSide(fromLand[i] - fromFog[i]);
            _far[Place(new(x, y))] = ToSide(fromRoom[i] > 0 ? fromRoom[i] - Room : -fromFog[i]);
        }
        if (columns * rows > MostKept)
            return;
        foreach (var distances in (ReadOnlySpan<float[]>)[fromLand, fromFog, fromRoom])
            ArrayPool<float>.Shared.Return(distances);
    }

    // From the middle of a cell to its side.
    private static short ToSide(float depth) => (short)((depth - Math.Clamp(depth, -0.5f, 0.5f)) * Parts);

    private static float Blend(short[] depths, Vector2Int low, Vector2 part)
    {
        return float.Lerp(
            float.Lerp(DepthOf(low.X, low.Y), DepthOf(low.X + 1, low.Y), part.X),
            float.Lerp(DepthOf(low.X, low.Y + 1), DepthOf(low.X + 1, low.Y + 1), part.X),
            part.Y
        );

        float DepthOf(int x, int y) => depths[Place(Nearest(new(x, y)))];
    }

    private static short InParts(float depth) =>
        (short)Math.Clamp(depth / FogData.FogSize * Parts, 1 - MostCells * Parts, MostCells * Parts);

    private static bool Has(short[] depths, Area ground, short least, short most)
    {
        var (low, high) = (Nearest(FogData.IndexAt(ground.Min)), Nearest(FogData.IndexAt(ground.Max)));
        for (var y = low.Y; y <= high.Y; y++)
            if (depths.AsSpan(Place(new(low.X, y)), high.X - low.X + 1).ContainsAnyInRange(least, most))
                return true;
        return false;
    }

    // Nothing is farther than a neighbour and the way from there: once up and once down.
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

    // By way of the row beside it, several cells at a time.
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

    private static Vector2Int Nearest(Vector2Int cell) =>
        new(Math.Clamp(cell.X, 0, FogData.FogLength - 1), Math.Clamp(cell.Y, 0, FogData.FogLength - 1));

    private static int Place(Vector2Int cell) => cell.X + cell.Y * FogData.FogLength;
}
