using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>How much fog is drawn on each cell, from 0 to 1. It follows the grid, and takes a moment to get there.</summary>
public sealed class FogCover(FogData fog, float blendDuration) : IDisposable
{
    // More cells than this change at once, without a fade.
    private const int MostFades = 500;

    private static readonly int[] Weights = [1, 4, 6, 4, 1];

    // Units from the land to where the fog ends at sea, how far it strays from there, and over how many it thins out.
    private const float Offshore = 590,
        Straying = 110,
        Thinning = 545;

    private static readonly Area World = new(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize);

    private readonly PixelTexture _pixels = new(FogData.FogLength, FogData.FogLength, TextureFormat.Cover);
    private readonly List<Fade> _fades = [];
    private readonly HashSet<Vector2Int> _fading = [];

    // What is drawn: the cells with soft and ragged edges, or their corners would show from afar.
    private readonly PixelTexture _soft = new(FogData.FogLength, FogData.FogLength, TextureFormat.Cover);

    // The places of changed pixels, from and to.
    private Vector2Int _firstChanged = new(int.MaxValue, int.MaxValue),
        _lastChanged = new(-1, -1);

    private readonly record struct Fade(Vector2Int Cell, float Cover, float Delay, bool IsOfRings);

    /// <summary>A pixel for each cell.</summary>
    public Texture Texture => _soft.Texture;

    /// <summary>Counts the changes of what is drawn.</summary>
    public int Version { get; private set; }

    /// <summary>Land is opening ring by ring.</summary>
    public bool IsOpeningRings => _fades.Exists(static fade => fade.IsOfRings);

    /// <summary>How far a cell's fog has come or gone, from 0 to 1.</summary>
    public float this[int x, int y] => _pixels.Pixels[Place(new(x, y))] / 255f;

    /// <summary>
    /// From 0 for clear land to 1 for closed fog, with soft and ragged edges. Over the sea the fog of the nearest cell goes on a little.
    /// </summary>
    public float GetThickness(Vector2 place)
    {
        var cell = place / FogData.FogSize - new Vector2(0.5f);
        var (x, y) = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        var (right, up) = (cell.X - x, cell.Y - y);
        var thickness = float.Lerp(
            float.Lerp(SoftAt(x, y), SoftAt(x + 1, y), right),
            float.Lerp(SoftAt(x, y + 1), SoftAt(x + 1, y + 1), right),
            up
        );
        return thickness > 0 && !World.Contains(place) ? thickness * NearLand(place) : thickness;
    }

    private static float NearLand(Vector2 place)
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return 1;
        var depth = map.Coast.DepthAt(place);
        if (depth >= Coast.MostDepth)
            return 0;
        depth += (Noise.Swing(place, 900, 8) + Noise.Swing(place, 310, 9)) * Straying;
        return Math.Clamp((Offshore - depth) / Thinning, 0, 1);
    }

    private float SoftAt(int x, int y) => _soft.Pixels[Place(Nearest(new(x, y)))] / 255f;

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
        if (_lastChanged.X < 0)
            return;
        Soften();
        _soft.Upload();
        (_firstChanged, _lastChanged) = (new(int.MaxValue, int.MaxValue), new(-1, -1));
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

    /// <summary>Whether any fog is drawn on this ground.</summary>
    public bool Covers(Area ground) => HasOtherThan(0, ground);

    /// <summary>Whether all of this ground lies below closed fog.</summary>
    public bool Hides(Area ground) => Lies(ground, World) && !HasOtherThan(byte.MaxValue, ground);

    private static bool Lies(in Area ground, in Area within) =>
        ground.X >= within.X && ground.Y >= within.Y && ground.Right <= within.Right && ground.Top <= within.Top;

    private bool HasOtherThan(byte cover, Area ground)
    {
        var low = Nearest(FogData.IndexAt(ground.Min));
        var high = Nearest(FogData.IndexAt(ground.Max));
        for (var y = low.Y; y <= high.Y; y++)
            if (_soft.Pixels.Slice(Place(new(low.X, y)), high.X - low.X + 1).ContainsAnyExcept(cover))
                return true;
        return false;
    }

    public void Dispose()
    {
        _pixels.Dispose();
        _soft.Dispose();
    }

    private static Vector2Int Nearest(Vector2Int cell) =>
        new(Math.Clamp(cell.X, 0, FogData.FogLength - 1), Math.Clamp(cell.Y, 0, FogData.FogLength - 1));

    private float GoalOf(Vector2Int cell) => fog.IsIndexVisible(cell) ? 0 : 1;

    private void Write(Vector2Int cell, float cover)
    {
        _pixels.Pixels[Place(cell)] = (byte)(cover * 255);
        _firstChanged = new(Math.Min(_firstChanged.X, cell.X), Math.Min(_firstChanged.Y, cell.Y));
        _lastChanged = new(Math.Max(_lastChanged.X, cell.X), Math.Max(_lastChanged.Y, cell.Y));
    }

    // Each pixel becomes the mean of those up to two away, the nearer counting more.
    private void Soften()
    {
        var (low, high) = (Nearest(_firstChanged - new Vector2Int(2, 2)), Nearest(_lastChanged + new Vector2Int(2, 2)));
        var hard = _pixels.Pixels;
        var soft = _soft.Pixels;
        for (var y = low.Y; y <= high.Y; y++)
        for (var x = low.X; x <= high.X; x++)
        {
            var sum = 0;
            for (var down = -2; down <= 2; down++)
            for (var right = -2; right <= 2; right++)
                sum += Weights[down + 2] * Weights[right + 2] * hard[Place(Nearest(new(x + right, y + down)))];
            soft[Place(new(x, y))] = (byte)(Fray(x, y, sum / 65280f) * 255 + 0.5f);
        }
    }

    // Tongues and bays, where the fog is neither whole nor gone.
    private static float Fray(int x, int y, float cover)
    {
        if (cover is 0 or 1)
            return cover;
        var edge = 4 * cover * (1 - cover);
        return Math.Clamp(cover + edge * (Noise.At(new Vector2(x, y) / 2.7f, 1) - 0.5f) * 1.3f, 0, 1);
    }

    // Pictures count their rows from above.
    private static int Place(Vector2Int cell) => cell.X + (FogData.FogLength - 1 - cell.Y) * FogData.FogLength;
}
