using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Where mountains are seen from near, or the woods at their feet: they rise over land on which plants might stand, and would then float on the rock
/// or on the treetops.
/// </summary>
internal sealed class RockFaces
{
    /// <summary>Units that a mountain may reach beyond the ground of its ridge.</summary>
    public const float Overhang = 40;

    private const float CellSize = 128;

    // Parts of a drawing's height: woods at its foot belong to it, from its shoulders on it becomes narrower, and above its top.
    private const float Foot = 0.22f;
    private const float Shoulder = 0.4f;
    private const float Peak = 1.1f;

    private readonly Dictionary<(int X, int Y), List<Area>> _cells = [];

    /// <summary>A mountain that is drawn there.</summary>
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

    /// <summary>Whether something so wide that stands there would have its foot on one, or its nearer edge before a summit.</summary>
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

    /// <summary>Whether one stands farther back than something at that place, whose drawing it overlaps.</summary>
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

    /// <summary>Whether something so wide that stands there would have its foot on this one.</summary>
    public static bool Covers(Area mountain, Vector2 place, float reach)
    {
        var up = (place.Y - mountain.Y) / mountain.Height;
        var breadth = MathF.Min(1, (Peak - up) / (Peak - Shoulder));
        return up is > Foot and < 1 && MathF.Abs(place.X - mountain.Centre.X) < mountain.Width / 2 * breadth + reach;
    }

    private static (int X, int Y) CellOf(Vector2 place) => ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Y / CellSize));
}
