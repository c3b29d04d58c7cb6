using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A chain of mountains, which nobody crosses but at a pass.</summary>
[Inline]
public sealed class Ridge : Course
{
    /// <summary>
    /// The address of its drawings without their number: "mountains/snow" takes "mountains/snow-1" and all that follow,
    /// "mountains/snow-hill-1" and all that follow for its hills, and where it runs up the map "mountains/snow-left-1" and
    /// "mountains/snow-right-1" for crests that come down to either side.
    /// </summary>
    [Required]
    public string Mountains = "";

    /// <summary>The colour of the ground at its feet.</summary>
    [Required]
    public Color Ground;

    /// <summary>The one that a pass at this place leads through; null where there is none.</summary>
    public static Ridge? FindAt(Vector2 pass) => TerrainManager.Instance.MapInfo is { } map ? FindAt(pass, map) : null;

    /// <summary>The same on another map than the one that is shown.</summary>
    public static Ridge? FindAt(Vector2 pass, MapInfo map) => map.Ridges.Find(ridge => ridge.FindBend(pass) > 0);

    /// <summary>Whether the place is one of its bends, at which it runs up the map rather than across.</summary>
    public bool RunsUpAt(Vector2 place)
    {
        var bend = FindBend(place);
        if (bend < 0)
            return false;
        var way = Bed.Points[bend + 1] - Bed.Points[bend - 1];
        return MathF.Abs(way.Y) > MathF.Abs(way.X);
    }

    // Its ends are no bends. -1 for none.
    private int FindBend(Vector2 place)
    {
        for (var i = 1; i < Bed.Points.Length - 1; i++)
            if (Vector2.DistanceSquared(Bed.Points[i], place) < 1)
                return i;
        return -1;
    }
}
