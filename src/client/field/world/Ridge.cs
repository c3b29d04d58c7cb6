using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A chain of mountains, which nobody crosses but at a pass.</summary>
[Inline]
public sealed class Ridge : Course
{
    /// <summary>The address of its drawings without their number: "mountains/snow" takes "mountains/snow-1" and all that follow.</summary>
    [Required]
    public string Mountains = "";

    /// <summary>The colour of the ground at its feet.</summary>
    [Required]
    public Color Ground;

    /// <summary>Whether the place is one of its bends, at which it runs up the map rather than across.</summary>
    public bool RunsUpAt(Vector2 place)
    {
        var points = Bed.Points;
        for (var i = 1; i < points.Length - 1; i++)
        {
            var way = points[i + 1] - points[i - 1];
            if (Vector2.DistanceSquared(points[i], place) < 1)
                return MathF.Abs(way.Y) > MathF.Abs(way.X);
        }
        return false;
    }
}
