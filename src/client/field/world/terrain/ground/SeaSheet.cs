using System.Numerics;
using Corner = Verdanth.GroundSheet.Corner;

namespace Verdanth;

/// <summary>
/// The sea around a coast, paler towards the shore. It covers the land's outermost rim, and no other land. All lengths are in map units.
/// </summary>
public sealed class SeaSheet
{
    /// <summary>The side of the square that one repetition of the waves' texture covers.</summary>
    public const float WaveSize = 96;

    // The sea is drawn up to this distance from the map's position (0, 0), in each direction.
    private const float Horizon = 40_000;

    // Farther from the shore than this, only `DarkerSteps` change the sea's colour.
    private const float Deep = 400;

    // Nearer to the shore than `Deep`, each cell of the coast's grid is divided into this many parts along each side, so that the colour
    // can change more finely.
    private const int PartsPerSide = 2;
    private const float PartSize = Coast.Step / PartsPerSide;

    // The sea's colour by the distance to the shore, as a fraction of `Deep`.
    private static readonly ColorRamp ColoursByDepth = new(
        (0, Color.Parse("#74c4d0")),
        (0.06f, Color.Parse("#4aa0cc")),
        (0.14f, Color.Parse("#2f80c2")),
        (0.35f, Color.Parse("#2a70b8")),
        (1, Color.Parse("#2a6cba"))
    );

    // Farther out the sea darkens in soft steps, as on a painted map. Each begins at this distance from the land. The distance plus
    // `StepStraying` and `StepFadeLength` has to stay below `Coast.MostDepth`, or a straight edge would be seen far out.
    private static readonly (float Depth, Color Colour)[] DarkerSteps =
    [
        (300, Color.Parse("#2866b0")),
        (1000, Color.Parse("#225a9f")),
        (1880, Color.Parse("#1c4d8c")),
    ];

    // For each of the `DarkerSteps`, an area of darker water is drawn on a grid with cells of this size. The edge of such an area winds by
    // up to `StepStraying`, and fades over `StepFadeLength`.
    private const float StepCellSize = 200;
    private const float StepStraying = 150;
    private const float StepFadeLength = 350;

    private readonly Coast _coast;

    // The outline of the water in a cell of the coast's grid.
    private readonly List<Vector2> _wet = [];

    // The outline of the water in one part of a cell. `Cut` writes the outline that remains into `_cut`, and then swaps the two lists.
    private List<Vector2> _part = [],
        _cut = [];

    public SeaSheet(Coast coast)
    {
        _coast = coast;
        for (var y = 0; y < coast.Rows - 1; y++)
        for (var x = 0; x < coast.Columns - 1; x++)
        {
            var first = x;
            while (x < coast.Columns - 1 && IsDeep(x, y))
                x++;
            if (x > first)
                AddDeep(coast.PlaceOf(first, y), coast.PlaceOf(x, y + 1));
            if (x < coast.Columns - 1)
                AddCell(x, y);
        }
        var (low, high) = (coast.Bounds.Min, coast.Bounds.Max);
        AddDeep(new(-Horizon, -Horizon), new(Horizon, low.Y));
        AddDeep(new(-Horizon, high.Y), new(Horizon, Horizon));
        AddDeep(new(-Horizon, low.Y), new(low.X, high.Y));
        AddDeep(new(high.X, low.Y), new(Horizon, high.Y));
        foreach (var (depth, colour) in DarkerSteps)
            AddStep(depth, colour);
    }

    public GroundSheet Sheet { get; } = new(WaveSize);

    /// <summary>The areas of darker water, from shallow to deep. Each is drawn over the one before.</summary>
    public List<GroundSheet> Deeper { get; } = [];

    /// <summary>The colour of the open sea.</summary>
    public static Color DeepColour => ColoursByDepth.At(1);

    public static Color ShoreColour => ColoursByDepth.At(0);

    private void AddCell(int x, int y)
    {
        ReadOnlySpan<Vector2Int> around = [new(x, y), new(x + 1, y), new(x + 1, y + 1), new(x, y + 1)];
        var wet = _wet;
        wet.Clear();
        for (var i = 0; i < 4; i++)
        {
            var (from, to) = (around[i], around[(i + 1) % 4]);
            var isWet = _coast[from.X, from.Y] <= 0;
            if (isWet)
                wet.Add(_coast.PlaceOf(from.X, from.Y));
            if (isWet != _coast[to.X, to.Y] <= 0)
                wet.Add(_coast.ShoreBetween(from, to));
        }
        for (var row = 0; row < PartsPerSide && wet.Count > 0; row++)
        for (var column = 0; column < PartsPerSide; column++)
        {
            var low = _coast.PlaceOf(x, y) + new Vector2(column, row) * PartSize;
            _part.Clear();
            _part.AddRange(wet);
            Cut(Vector2.UnitX, low.X, low.X + PartSize);
            Cut(Vector2.UnitY, low.Y, low.Y + PartSize);
            if (_part.Count > 2)
                AddPart();
        }
    }

    // Adds an area of darker water, which covers all sea that is at least `depth` map units from the land.
    private void AddStep(float depth, Color colour)
    {
        var sheet = new GroundSheet(WaveSize);
        var bounds = _coast.Bounds.Grown(Coast.MostDepth);
        var (columns, rows) = ((int)(bounds.Width / StepCellSize) + 1, (int)(bounds.Height / StepCellSize) + 1);
        var covers = new float[columns * rows];
        for (var i = 0; i < covers.Length; i++)
        {
            var below = _coast.DepthAt(PlaceOf(i)) + Noise.Swing(PlaceOf(i), 900, 7) * StepStraying - depth;
            covers[i] = Math.Clamp(below / StepFadeLength, 0, 1);
        }
        for (var y = 0; y < rows - 1; y++)
        for (var x = 0; x < columns - 1; x++)
        {
            var (first, length) = (x + y * columns, 0);
            while (x + length < columns - 1 && CoverOf(first + length) == 4)
                length++;
            if (length > 0 || CoverOf(first) > 0)
                AddCells(first, Math.Max(length, 1));
            x += Math.Max(length - 1, 0);
        }
        var (low, high) = (bounds.Min, PlaceOf(covers.Length - 1));
        Add(new(-Horizon, -Horizon), new(Horizon, -Horizon), new(Horizon, low.Y), new(-Horizon, low.Y));
        Add(new(-Horizon, high.Y), new(Horizon, high.Y), new(Horizon, Horizon), new(-Horizon, Horizon));
        Add(new(-Horizon, low.Y), low, new(low.X, high.Y), new(-Horizon, high.Y));
        Add(new(high.X, low.Y), new(Horizon, low.Y), new(Horizon, high.Y), high);
        Deeper.Add(sheet);

        Vector2 PlaceOf(int i) => bounds.Min + new Vector2(i % columns, i / columns) * StepCellSize;
        float CoverOf(int i) => covers[i] + covers[i + 1] + covers[i + columns] + covers[i + columns + 1];
        void AddCells(int first, int length) =>
            sheet.Add(CornerOf(first), CornerOf(first + length), CornerOf(first + length + columns), CornerOf(first + columns));
        Corner CornerOf(int i) => new(PlaceOf(i), colour.WithAlpha(covers[i]));
        void Add(Vector2 first, Vector2 second, Vector2 third, Vector2 fourth) =>
            sheet.Add(new(first, colour), new(second, colour), new(third, colour), new(fourth, colour));
    }

    private void AddPart()
    {
        Span<Corner> corners = stackalloc Corner[_part.Count];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = CornerAt(_part[i]);
        Sheet.Add(corners);
    }

    // Cuts `_part`, which is convex, down to what lies between two lines at right angles to `axis`.
    private void Cut(Vector2 axis, float least, float most)
    {
        foreach (var (line, side) in (ReadOnlySpan<(float, int)>)[(least, 1), (most, -1)])
        {
            var (patch, left) = (_part, _cut);
            left.Clear();
            for (var i = 0; i < patch.Count; i++)
            {
                var (from, to) = (patch[i], patch[(i + 1) % patch.Count]);
                var (start, end) = ((Vector2.Dot(from, axis) - line) * side, (Vector2.Dot(to, axis) - line) * side);
                if (start >= 0)
                    left.Add(from);
                // Places the new corner of the outline exactly on the line that cuts the outline, so that there is no gap between
                // neighbouring parts.
                if (start * end < 0)
                    left.Add(Vector2.Lerp(from, to, start / (start - end)) * (Vector2.One - axis) + axis * line);
            }
            (_part, _cut) = (left, patch);
        }
    }

    private void AddDeep(Vector2 low, Vector2 high) =>
        Sheet.Add(new(low, DeepColour), new(new(high.X, low.Y), DeepColour), new(high, DeepColour), new(new(low.X, high.Y), DeepColour));

    // Whether a cell of the coast's grid is all deep water. The points around it have to be deep too, since they affect the colours at its
    // edges.
    private bool IsDeep(int x, int y)
    {
        for (var i = 0; i < 16; i++)
            if (DepthAt(x - 1 + i % 4, y - 1 + i / 4) < Deep)
                return false;
        return true;
    }

    // Returns the distance from a point of the coast's grid to the land. The outermost points count as far from it, so that the grid's edge
    // is not visible against the open sea.
    private float DepthAt(int x, int y) =>
        x <= 1 || y <= 1 || x >= _coast.Columns - 2 || y >= _coast.Rows - 2 ? Deep : _coast.DepthAt(x, y);

    // Returns a vertex in the colour of the sea at this position. The colour changes smoothly, so that the cells of the coast's grid are
    // not visible.
    private Corner CornerAt(Vector2 place)
    {
        var at = (place - _coast.Bounds.Min) / Coast.Step;
        var (x, y) = ((int)MathF.Round(at.X), (int)MathF.Round(at.Y));
        var (across, up) = (Weights(at.X - x), Weights(at.Y - y));
        var depth = 0f;
        for (var i = 0; i < 9; i++)
            depth += across[i % 3] * up[i / 3] * MathF.Min(DepthAt(x - 1 + i % 3, y - 1 + i / 3), Deep * 1.5f);
        return new(place, ColoursByDepth.At(depth / Deep));
    }

    private static Vector3 Weights(float part) =>
        new((0.5f - part) * (0.5f - part) / 2, 0.75f - part * part, (0.5f + part) * (0.5f + part) / 2);
}
