using System.Buffers;
using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>How much fog is drawn on each cell, from 0 to 1, and how deep in it a place lies. It follows the grid, and takes a moment to get there.</summary>
public sealed class FogCover(FogData fog, float blendDuration) : IDisposable
{
    // More cells than this change at once, without a fade.
    private const int MostFades = 500;

    // Depths are told up to so many cells from the edge, and kept in parts of a cell.
    private const int MostCells = 40,
        Parts = 64;

    // Changed cells that lie so near to one another are measured together.
    private const int Nearness = 12;

    // Units from the land, and from the grid's own end, to where the fog ends at sea, and how far it strays from there. Inwards
    // depths grow faster than they are, so that it has closed over the shallows.
    private const float Offshore = 530,
        Outside = 300,
        Straying = 30,
        Steepness = 1.5f;

    private static readonly Area World = new(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize);

    private readonly PixelTexture _pixels = new(FogData.FogLength, FogData.FogLength, TextureFormat.Cover);
    private readonly short[] _depths = new short[FogData.FogTotalAmount];
    private readonly List<Fade> _fades = [];
    private readonly HashSet<Vector2Int> _fading = [];

    // Boxes around the cells that have changed in this frame.
    private readonly List<(Vector2Int First, Vector2Int Last)> _changed = [];

    private readonly record struct Fade(Vector2Int Cell, float Cover, float Delay, bool IsOfRings);

    /// <summary>A pixel for each cell.</summary>
    public Texture Texture => _pixels.Texture;

    /// <summary>Counts the changes of what is drawn.</summary>
    public int Version { get; private set; }

    /// <summary>Land is opening ring by ring.</summary>
    public bool IsOpeningRings => _fades.Exists(static fade => fade.IsOfRings);

    /// <summary>How far a cell's fog has come or gone, from 0 to 1.</summary>
    public float this[int x, int y] => _pixels.Pixels[Place(new(x, y))] / 255f;

    /// <summary>Units from a place in the fog to its edge; below 0 on clear land. Over the sea the fog goes on a little.</summary>
    public float GetDepth(Vector2 place)
    {
        var cell = place / FogData.FogSize - new Vector2(0.5f);
        var (x, y) = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        var (right, up) = (cell.X - x, cell.Y - y);
        var depth = float.Lerp(
            float.Lerp(DepthAt(x, y), DepthAt(x + 1, y), right),
            float.Lerp(DepthAt(x, y + 1), DepthAt(x + 1, y + 1), right),
            up
        );
        depth *= (float)FogData.FogSize / Parts;
        return World.Contains(place) ? depth : MathF.Min(depth, FromOpenSea(place));
    }

    private static float FromOpenSea(Vector2 place)
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return float.MaxValue;
        var stray = (Noise.Swing(place, 900, 8) + Noise.Swing(place, 310, 9)) * Straying;
        var outside = Vector2.Distance(place, Vector2.Clamp(place, World.Min, World.Max));
        var depth = MathF.Max(Offshore - map.Coast.DepthAt(place), Outside - outside) + stray;
        return MathF.Max(depth * Steepness, depth);
    }

    private short DepthAt(int x, int y) => _depths[Place(Nearest(new(x, y)))];

    /// <summary>Draws every cell as the grid has it, at once.</summary>
    public void Repaint()
    {
        _fades.Clear();
        _fading.Clear();
        for (var y = 0; y < FogData.FogLength; y++)
        for (var x = 0; x < FogData.FogLength; x++)
            Write(new(x, y), GoalOf(new(x, y)));
    }

    /// <summary>Lets a cell fade towards its vision. One that is fading already turns round where it is.</summary>
    public void Follow(Vector2Int cell, float delay = 0, bool isOfRings = false)
    {
        if (_fades.Count >= MostFades && !_fading.Contains(cell))
            Write(cell, GoalOf(cell));
        else if (_fading.Add(cell))
            _fades.Add(new Fade(cell, this[cell.X, cell.Y], delay, isOfRings));
    }

    /// <summary>Lets uncovered cells fade: all together, or with `ringDelay` from their middle outwards.</summary>
    public void Clear(IReadOnlyList<Vector2Int> cells, float? ringDelay)
    {
        if (cells.Count > MostFades)
        {
            foreach (var cell in cells)
                Write(cell, 0);
            return;
        }
        var middleX = (cells.Min(static cell => cell.X) + cells.Max(static cell => cell.X)) / 2;
        var middleY = (cells.Min(static cell => cell.Y) + cells.Max(static cell => cell.Y)) / 2;
        var firstRing = cells.Min(RingOf);
        foreach (var cell in cells)
            Follow(cell, (RingOf(cell) - firstRing) * (ringDelay ?? 0), ringDelay is not null);

        int RingOf(Vector2Int cell) => Math.Max(Math.Abs(cell.X - middleX), Math.Abs(cell.Y - middleY));
    }

    public void Advance(float seconds)
    {
        var step = seconds / blendDuration;
        for (var i = _fades.Count - 1; i >= 0; i--)
        {
            var fade = _fades[i];
            if (fade.Delay > 0)
            {
                _fades[i] = fade with { Delay = fade.Delay - seconds };
                continue;
            }
            var goal = GoalOf(fade.Cell);
            var cover = Math.Clamp(goal, fade.Cover - step, fade.Cover + step);
            Write(fade.Cell, cover);
            _fades[i] = fade with { Cover = cover };
            if (cover != goal)
                continue;
            _fading.Remove(fade.Cell);
            _fades[i] = _fades[^1];
            _fades.RemoveAt(_fades.Count - 1);
        }
        if (_changed.Count == 0)
            return;
        foreach (var (first, last) in _changed)
            MeasureDepths(first, last);
        _changed.Clear();
        _pixels.Upload();
        Version++;
    }

    /// <summary>The ground of the cells that fade within a view; empty when there are none.</summary>
    public Area GetChanging(Area view)
    {
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        foreach (var fade in _fades)
        {
            var centre = FogData.CentreOf(fade.Cell);
            if (!view.Contains(centre))
                continue;
            low = Vector2.Min(low, centre);
            high = Vector2.Max(high, centre);
        }
        return low.X <= high.X ? Area.Between(low, high).Grown(FogData.FogSize / 2f) : default;
    }

    /// <summary>Whether any of this ground lies at least so many units deep in the fog.</summary>
    public bool Reaches(Area ground, float depth) => Has(ground, InParts(depth), short.MaxValue);

    /// <summary>Whether all of this ground lies at least so many units deep in the fog.</summary>
    public bool Hides(Area ground, float depth) =>
        ground.X >= World.X
        && ground.Y >= World.Y
        && ground.Right <= World.Right
        && ground.Top <= World.Top
        && !Has(ground, short.MinValue, (short)(InParts(depth) - 1));

    private static short InParts(float depth) =>
        (short)Math.Clamp(depth / FogData.FogSize * Parts, 1 - MostCells * Parts, MostCells * Parts);

    private bool Has(Area ground, short least, short most)
    {
        var low = Nearest(FogData.IndexAt(ground.Min));
        var high = Nearest(FogData.IndexAt(ground.Max));
        for (var y = low.Y; y <= high.Y; y++)
            if (_depths.AsSpan(Place(new(low.X, y)), high.X - low.X + 1).ContainsAnyInRange(least, most))
                return true;
        return false;
    }

    public void Dispose() => _pixels.Dispose();

    private static Vector2Int Nearest(Vector2Int cell) =>
        new(Math.Clamp(cell.X, 0, FogData.FogLength - 1), Math.Clamp(cell.Y, 0, FogData.FogLength - 1));

    private float GoalOf(Vector2Int cell) => fog.IsIndexVisible(cell) ? 0 : 1;

    private void Write(Vector2Int cell, float cover)
    {
        _pixels.Pixels[Place(cell)] = (byte)(cover * 255);
        var near = _changed.FindIndex(box =>
            cell.X >= box.First.X - Nearness
            && cell.X <= box.Last.X + Nearness
            && cell.Y >= box.First.Y - Nearness
            && cell.Y <= box.Last.Y + Nearness
        );
        if (near < 0)
        {
            _changed.Add((cell, cell));
            return;
        }
        var (first, last) = _changed[near];
        _changed[near] = (
            new(Math.Min(first.X, cell.X), Math.Min(first.Y, cell.Y)),
            new(Math.Max(last.X, cell.X), Math.Max(last.Y, cell.Y))
        );
    }

    // Around changed cells, as far as they count.
    private void MeasureDepths(Vector2Int firstChanged, Vector2Int lastChanged)
    {
        var reach = new Vector2Int(MostCells, MostCells);
        var (low, high) = (Nearest(firstChanged - reach), Nearest(lastChanged + reach));
        var (first, last) = (Nearest(low - reach), Nearest(high + reach));
        var (columns, rows) = (last.X - first.X + 1, last.Y - first.Y + 1);
        var fromLand = ArrayPool<float>.Shared.Rent(columns * rows);
        var fromFog = ArrayPool<float>.Shared.Rent(columns * rows);
        for (var y = 0; y < rows; y++)
        for (var x = 0; x < columns; x++)
        {
            // A cell that fades opens or closes from its middle.
            var cover = this[first.X + x, first.Y + y];
            var gap = 1 - cover;
            fromLand[x + y * columns] = cover * cover * cover * cover * MostCells;
            fromFog[x + y * columns] = gap * gap * gap * gap * MostCells;
        }
        Sweep(fromLand, columns, rows);
        Sweep(fromFog, columns, rows);
        for (var y = low.Y; y <= high.Y; y++)
        for (var x = low.X; x <= high.X; x++)
        {
            var place = x - first.X + (y - first.Y) * columns;
            var depth = fromLand[place] - fromFog[place];
            // From the middle of a cell to its side.
            depth -= Math.Clamp(depth, -0.5f, 0.5f);
            _depths[Place(new(x, y))] = (short)(depth * Parts);
        }
        ArrayPool<float>.Shared.Return(fromLand);
        ArrayPool<float>.Shared.Return(fromFog);
    }

    // Nothing is farther than a neighbour and the way from there: once up and once down.
    private static void Sweep(float[] distances, int columns, int rows)
    {
        const float diagonal = 1.4142f;
        for (var y = 0; y < rows; y++)
        for (var x = 0; x < columns; x++)
        {
            var i = x + y * columns;
            var least = distances[i];
            if (x > 0)
                least = MathF.Min(least, distances[i - 1] + 1);
            if (y > 0)
            {
                least = MathF.Min(least, distances[i - columns] + 1);
                if (x > 0)
                    least = MathF.Min(least, distances[i - columns - 1] + diagonal);
                if (x < columns - 1)
                    least = MathF.Min(least, distances[i - columns + 1] + diagonal);
            }
            distances[i] = least;
        }
        for (var y = rows - 1; y >= 0; y--)
        for (var x = columns - 1; x >= 0; x--)
        {
            var i = x + y * columns;
            var least = distances[i];
            if (x < columns - 1)
                least = MathF.Min(least, distances[i + 1] + 1);
            if (y < rows - 1)
            {
                least = MathF.Min(least, distances[i + columns] + 1);
                if (x > 0)
                    least = MathF.Min(least, distances[i + columns - 1] + diagonal);
                if (x < columns - 1)
                    least = MathF.Min(least, distances[i + columns + 1] + diagonal);
            }
            distances[i] = least;
        }
    }

    // Pictures count their rows from above.
    private static int Place(Vector2Int cell) => cell.X + (FogData.FogLength - 1 - cell.Y) * FogData.FogLength;
}
