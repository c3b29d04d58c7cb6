using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>How much fog is drawn on each cell, from 0 to 1, and how deep in it a place lies. It follows the grid, and takes a moment to get there.</summary>
public sealed class FogCover(FogData fog, float blendDuration) : IDisposable
{
    // More cells than this change at once, without a fade.
    private const int MostFades = 500;

    // Changed cells that lie so near to one another are measured together.
    private const int Nearness = 12;

    // Units from the land to where the fog ends at sea, and how far it strays from there in long bays and in short ones: along a straight shore it
    // would end in a straight line, which is seen from afar. Inwards depths grow faster than they are, so that it has closed over the shallows.
    private const float Offshore = 620;
    private const float LongStraying = 120;
    private const float ShortStraying = 170;
    private const float Steepness = 1.25f;

    private static readonly Area World = new(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize);

    private readonly PixelTexture _pixels = new(FogData.FogLength, FogData.FogLength, TextureFormat.Cover);
    private readonly FogDepths _depths = new();
    private readonly List<Fade> _fades = [];
    private readonly HashSet<Vector2Int> _fading = [];

    // Boxes around the cells that have changed in this frame.
    private readonly List<(Vector2Int First, Vector2Int Last)> _changed = [];

    private readonly record struct Fade(Vector2Int Cell, float Cover, float Delay, bool IsOfRings, bool IsOpening = false);

    /// <summary>Raised with each cell whose fog begins to go. Many cells that change at once go without a word.</summary>
    public Signal<Vector2Int> OnOpening { get; } = new();

    /// <summary>A pixel for each cell.</summary>
    public Texture Texture => _pixels.Texture;

    /// <summary>Counts the changes of what is drawn.</summary>
    public int Version { get; private set; }

    /// <summary>Land is opening ring by ring.</summary>
    public bool IsOpeningRings => _fades.Exists(static fade => fade.IsOfRings);

    /// <summary>How far a cell's fog has come or gone, from 0 to 1.</summary>
    public float this[int x, int y] => _pixels.Pixels[Place(new(x, y))] / 255f;

    /// <summary>
    /// Units from a place in the fog to its edge; below 0 on clear land. Over the sea the fog goes on a little. `far` is 1 for what is seen
    /// from afar, where small openings have closed.
    /// </summary>
    public float GetDepth(Vector2 place, float far = 0)
    {
        var depth = _depths.At(place, far);
        return World.Contains(place) ? depth : MathF.Min(depth, FromOpenSea(place));
    }

    private static float FromOpenSea(Vector2 place)
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return float.MaxValue;
        var stray = Noise.Swing(place, 800, 8) * LongStraying + Noise.Swing(place, 500, 9) * ShortStraying;
        var depth = Offshore - map.Coast.DepthAt(place) + stray;
        return MathF.Max(depth * Steepness, depth);
    }

    /// <summary>Draws every cell as the grid has it, at once.</summary>
    public void Repaint()
    {
        _fades.Clear();
        _fading.Clear();
        for (var y = 0; y < FogData.FogLength; y++)
        for (var x = 0; x < FogData.FogLength; x++)
            _pixels.Pixels[Place(new(x, y))] = (byte)(GoalOf(new(x, y)) * 255);
        _changed.Clear();
        _changed.Add((default, new(FogData.FogLength - 1, FogData.FogLength - 1)));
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
            _fades[i] = fade with { Cover = cover, IsOpening = goal == 0 };
            if (goal == 0 && !fade.IsOpening)
                OnOpening.Raise(fade.Cell);
            if (cover != goal)
                continue;
            _fading.Remove(fade.Cell);
            _fades[i] = _fades[^1];
            _fades.RemoveAt(_fades.Count - 1);
        }
        if (_changed.Count == 0)
            return;
        foreach (var (first, last) in _changed)
            _depths.Measure(this, first, last);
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
    public bool Reaches(Area ground, float depth) => _depths.Reach(ground, depth);

    /// <summary>Whether all of this ground lies at least so many units deep in the fog.</summary>
    public bool Hides(Area ground, float depth) =>
        ground.X >= World.X && ground.Y >= World.Y && ground.Right <= World.Right && ground.Top <= World.Top && _depths.Hide(ground, depth);

    public void Dispose() => _pixels.Dispose();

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

    // Pictures count their rows from above.
    private static int Place(Vector2Int cell) => cell.X + (FogData.FogLength - 1 - cell.Y) * FogData.FogLength;
}
