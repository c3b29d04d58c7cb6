using System.Numerics;
using Engine;
using Corner = Verdanth.GroundSheet.Corner;

namespace Verdanth;

/// <summary>The sea around a coast, paler towards the shore. It lies over the land's rim, and nowhere else over it.</summary>
public sealed class SeaSheet
{
    /// <summary>Units that a picture of the waves covers.</summary>
    public const float WaveSize = 96;

    private const float Horizon = 40_000;

    // Beyond so many units from the shore the sea has one colour.
    private const float Deep = 400;

    private static readonly ColorRamp Depths = new(
        (0, Color.Parse("#62d4e4")),
        (0.25f, Color.Parse("#3c98d0")),
        (0.5f, Color.Parse("#3280c8")),
        (1, Color.Parse("#2c72c0"))
    );

    private readonly Coast _coast;

    public SeaSheet(Coast coast)
    {
        _coast = coast;
        // Away from the shore four cells of the grid are one patch, and in deep water a whole row of those.
        for (var y = 0; y < coast.Rows - 1; y += 2)
        for (var x = 0; x < coast.Columns - 1; )
            x += AddBlock(x, y);
        var (low, high) = (coast.Bounds.Min, coast.Bounds.Max);
        AddDeep(new(-Horizon, -Horizon), new(Horizon, low.Y));
        AddDeep(new(-Horizon, high.Y), new(Horizon, Horizon));
        AddDeep(new(-Horizon, low.Y), new(low.X, high.Y));
        AddDeep(new(high.X, low.Y), new(Horizon, high.Y));
    }

    public GroundSheet Sheet { get; } = new(WaveSize);

    /// <summary>The colour of the open sea.</summary>
    public static Color DeepColour => Depths.At(1);

    public static Color ShoreColour => Depths.At(0);

    // Answers how many cells to the right are done.
    private int AddBlock(int x, int y)
    {
        var length = 0;
        while (x + length < _coast.Columns - 1 && Shallowest(x + length, y) >= Deep)
            length += 2;
        if (length > 0)
        {
            AddDeep(_coast.PlaceOf(x, y), _coast.PlaceOf(x + length, y + 2));
            return length;
        }
        if (Shallowest(x, y) > 0)
            Sheet.Add(CornerAt(x, y), CornerAt(x + 2, y), CornerAt(x + 2, y + 2), CornerAt(x, y + 2));
        else
            for (var cell = 0; cell < 4; cell++)
                AddCell(x + cell % 2, y + cell / 2);
        return 2;
    }

    private void AddCell(int x, int y)
    {
        ReadOnlySpan<Vector2Int> around = [new(x, y), new(x + 1, y), new(x + 1, y + 1), new(x, y + 1)];
        Span<Corner> wet = stackalloc Corner[6];
        var count = 0;
        for (var i = 0; i < 4; i++)
        {
            var (from, to) = (around[i], around[(i + 1) % 4]);
            var isWet = _coast[from.X, from.Y] <= 0;
            if (isWet)
                wet[count++] = CornerAt(from.X, from.Y);
            if (isWet != _coast[to.X, to.Y] <= 0)
                wet[count++] = new(_coast.ShoreBetween(from, to), Depths.At(0));
        }
        if (count > 0)
            Sheet.Add(wet[..count]);
    }

    private void AddDeep(Vector2 low, Vector2 high) =>
        Sheet.Add(new(low, DeepColour), new(new(high.X, low.Y), DeepColour), new(high, DeepColour), new(new(low.X, high.Y), DeepColour));

    private float Shallowest(int x, int y)
    {
        var least = Deep;
        for (var i = 0; i < 9; i++)
            least = MathF.Min(least, DepthAt(x + i % 3, y + i / 3));
        return least;
    }

    // The grid's rim is deep, or it would show against the open sea.
    private float DepthAt(int x, int y) =>
        x == 0 || y == 0 || x == _coast.Columns - 1 || y == _coast.Rows - 1 ? Deep : _coast.DepthAt(x, y);

    private Corner CornerAt(int x, int y) => new(_coast.PlaceOf(x, y), Depths.At(DepthAt(x, y) / Deep));
}
