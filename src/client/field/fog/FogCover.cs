using System.Numerics;

namespace Verdanth;

/// <summary>
/// How much fog is drawn on each cell, from 0 to 1, and how deep in the fog a position lies. When a cell changes in `FogData`, its drawn
/// fog fades in or out.
/// </summary>
public sealed class FogCover(FogData fog, float blendDuration) : IDisposable
{
    // If more cells than this change together, their fog comes or goes at once, without a fade.
    private const int MostFades = 500;

    // Changed cells that are at most this many cells apart are put into one box. How deep each cell lies in the fog is then worked out once
    // for the whole box.
    private const int MergeDistance = 12;

    // A cell's land can be seen while no more fog than this is drawn on the cell, from 0 to 1.
    private const float SheerCover = 0.4f;

    // The fog also covers the sea along the coast. This is its width from the coast outwards, in map units.
    private const float SeaFogWidth = 620;

    // The fog's outer edge at sea has long and short bays, since a straight edge would look wrong from afar. These are the depths of the
    // bays, in map units.
    private const float LongBayDepth = 120;
    private const float ShortBayDepth = 170;

    // For each map unit from the fog's outer edge at sea towards the coast, the fog's depth grows by this many map units. So the fog is
    // thick enough at the coast to hide the shallow water.
    private const float SeaDepthGrowth = 1.25f;

    private static readonly Area World = new(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize);

    private readonly PixelTexture _pixels = new(FogData.FogLength, FogData.FogLength, TextureFormat.Cover);
    private readonly FogDepths _depths = new();
    private readonly List<Fade> _fades = [];
    private readonly HashSet<Vector2Int> _fading = [];

    // The boxes around the cells that have changed in this frame: the lower left and the upper right cell of each box.
    private readonly List<(Vector2Int First, Vector2Int Last)> _changed = [];

    private readonly record struct Fade(Vector2Int Cell, float Cover, float Delay, bool IsOfRings, bool IsOpening = false);

    /// <summary>
    /// Raised with each cell whose fog begins to fade away. It is not raised when more than `MostFades` cells change at once.
    /// </summary>
    public Signal<Vector2Int> OnOpening { get; } = new();

    /// <summary>A texture with one pixel for each cell. The pixel says how much fog is drawn on the cell.</summary>
    public Texture Texture => _pixels.Texture;

    /// <summary>Grows by 1 each time the drawn fog changes.</summary>
    public int Version { get; private set; }

    /// <summary>Whether fog is now fading away ring by ring, from the middle of the uncovered land outwards.</summary>
    public bool IsOpeningRings => _fades.Exists(static fade => fade.IsOfRings);

    /// <summary>Whether clouds still hide the land at a position, though it has been uncovered.</summary>
    public bool IsOpeningAt(Vector2 place)
    {
        var cell = FogData.IndexAt(place);
        return fog.IsIndexVisible(cell) && this[cell.X, cell.Y] > SheerCover;
    }

    /// <summary>How much fog is drawn on a cell, from 0 to 1.</summary>
    public float this[int x, int y] => _pixels.Pixels[PixelIndex(new(x, y))] / 255f;

    /// <summary>
    /// Returns the distance from a position in the fog to the fog's edge, in map units; below 0 on clear land. `far` is 0 for a near camera
    /// and 1 for a far one. For a far camera, small openings in the fog count as fog.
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
        var stray = Noise.Swing(place, 800, 8) * LongBayDepth + Noise.Swing(place, 500, 9) * ShortBayDepth;
        var depth = SeaFogWidth - map.Coast.DepthAt(place) + stray;
        return MathF.Max(depth * SeaDepthGrowth, depth);
    }

    /// <summary>Draws every cell as `FogData` has it, without a fade.</summary>
    public void Repaint()
    {
        _fades.Clear();
        _fading.Clear();
        for (var y = 0; y < FogData.FogLength; y++)
        for (var x = 0; x < FogData.FogLength; x++)
            _pixels.Pixels[PixelIndex(new(x, y))] = (byte)(GoalOf(new(x, y)) * 255);
        _changed.Clear();
        _changed.Add((default, new(FogData.FogLength - 1, FogData.FogLength - 1)));
    }

    /// <summary>
    /// Fades a cell's fog in or out, as `FogData` says, after `delay` seconds. If the cell is fading already, it goes on from its present
    /// state.
    /// </summary>
    public void Follow(Vector2Int cell, float delay = 0, bool isOfRings = false)
    {
        if (_fades.Count >= MostFades && !_fading.Contains(cell))
            Write(cell, GoalOf(cell));
        else if (_fading.Add(cell))
            _fades.Add(new Fade(cell, this[cell.X, cell.Y], delay, isOfRings));
    }

    /// <summary>
    /// Fades the fog away from cells that have been uncovered. If `ringDelay` is null, all cells fade together. Otherwise they fade ring by
    /// ring from their middle outwards, with `ringDelay` seconds from one ring to the next.
    /// </summary>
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

    /// <summary>
    /// Returns the area around all cells that the camera shows and whose fog is fading, in map units. The area is empty if no fog is
    /// fading.
    /// </summary>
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

    /// <summary>Whether any part of the area `ground` lies at least `depth` map units deep in the fog.</summary>
    public bool Reaches(Area ground, float depth) => _depths.Reach(ground, depth);

    /// <summary>
    /// Whether all of the area `ground` lies at least `depth` map units deep in the fog. Always false if the area reaches beyond the map.
    /// </summary>
    public bool Hides(Area ground, float depth) =>
        ground.X >= World.X && ground.Y >= World.Y && ground.Right <= World.Right && ground.Top <= World.Top && _depths.Hide(ground, depth);

    public void Dispose() => _pixels.Dispose();

    private float GoalOf(Vector2Int cell) => fog.IsIndexVisible(cell) ? 0 : 1;

    private void Write(Vector2Int cell, float cover)
    {
        _pixels.Pixels[PixelIndex(cell)] = (byte)(cover * 255);
        var near = _changed.FindIndex(box =>
            cell.X >= box.First.X - MergeDistance
            && cell.X <= box.Last.X + MergeDistance
            && cell.Y >= box.First.Y - MergeDistance
            && cell.Y <= box.Last.Y + MergeDistance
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

    // Returns the index of a cell's pixel. The texture begins with its uppermost row, the grid with its lowest.
    private static int PixelIndex(Vector2Int cell) => cell.X + (FogData.FogLength - 1 - cell.Y) * FogData.FogLength;
}
