using System.Numerics;

namespace Verdanth;

/// <summary>
/// The areas of the screen's picture that mountains, or the woods at their feet, cover when the camera is near. No plants are placed there:
/// they would seem to float on the rock or on the treetops.
/// </summary>
internal sealed class RockFaces
{
    /// <summary>How far the drawing of a mountain may extend beyond the ground of its ridge, in map units.</summary>
    public const float Overhang = 40;

    private const float CellSize = 128;

    // The height of a mountain's foot, as a fraction of the whole height of its drawing. Below it there is no rock, so plants may stand
    // there.
    private const float Foot = 0.22f;

    // From the height `Shoulder` upwards a mountain becomes narrower, down to nothing at `Peak`. Both are fractions of the whole height of
    // its drawing.
    private const float Shoulder = 0.4f;
    private const float Peak = 1.1f;

    private readonly Dictionary<(int X, int Y), List<Area>> _cells = [];

    /// <summary>Adds the area that the drawing of a mountain covers.</summary>
    public void Add(Area ground)
    {
        var (first, last) = (CellOf(ground.Min), CellOf(ground.Min + ground.Size));
        for (var y = first.Y; y <= last.Y; y++)
        for (var x = first.X; x <= last.X; x++)
        {
            if (!_cells.TryGetValue((x, y), out var cell))
                _cells[(x, y)] = cell = [];
            cell.Add(ground);
        }
    }

    /// <summary>Whether something at this position would seem to stand on a mountain. `reach` is how far it extends to each side.</summary>
    public bool AreAt(Vector2 place, float reach)
    {
        var (first, last) = (CellOf(place - new Vector2(reach)), CellOf(place + new Vector2(reach, 0)));
        for (var y = first.Y; y <= last.Y; y++)
        for (var x = first.X; x <= last.X; x++)
            if (_cells.TryGetValue((x, y), out var cell))
                foreach (var mountain in cell)
                    if (Covers(mountain, place, reach) || Covers(mountain, place - new Vector2(0, reach), 0))
                        return true;
        return false;
    }

    /// <summary>
    /// Whether a mountain stands behind something at this position: the mountain stands farther back, and its drawing overlaps the area
    /// `drawn`, which the thing covers in the picture.
    /// </summary>
    public bool StandBehind(Vector2 place, Area drawn)
    {
        var (first, last) = (CellOf(drawn.Min), CellOf(drawn.Min + drawn.Size));
        for (var y = first.Y; y <= last.Y; y++)
        for (var x = first.X; x <= last.X; x++)
            if (_cells.TryGetValue((x, y), out var cell))
                foreach (var mountain in cell)
                    if (place.Y < mountain.Y + mountain.Height * Foot && mountain.Overlaps(drawn))
                        return true;
        return false;
    }

    /// <summary>
    /// Whether something at this position would seem to stand on this mountain. `reach` is how far it extends to each side.
    /// </summary>
    public static bool Covers(Area mountain, Vector2 place, float reach)
    {
        var up = (place.Y - mountain.Y) / mountain.Height;
        var breadth = MathF.Min(1, (Peak - up) / (Peak - Shoulder));
        return up is > Foot and < 1 && MathF.Abs(place.X - mountain.Centre.X) < mountain.Width / 2 * breadth + reach;
    }

    private static (int X, int Y) CellOf(Vector2 place) => ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Y / CellSize));
}
