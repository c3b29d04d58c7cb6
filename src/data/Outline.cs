using System.Numerics;

namespace DataCenter;

/// <summary>The border of a named area of the map. Client and realm both use it.</summary>
public sealed class Outline(IReadOnlyList<Vector2> corners)
{
    /// <summary>Whether something with this radius is inside the border, wholly or in part.</summary>
    public bool Touches(Vector2 place, float radius)
    {
        var isInside = false;
        for (var i = 0; i < corners.Count; i++)
        {
            var from = corners[i];
            var to = corners[(i + 1) % corners.Count];
            var way = to - from;
            var part = Math.Clamp(Vector2.Dot(place - from, way) / Math.Max(way.LengthSquared(), 0.001f), 0, 1);
            if (Vector2.Distance(place, from + way * part) <= radius)
                return true;

            // A ray to the right crosses the border an odd number of times if `place` is inside, and an even number if it is outside.
            var spansHeight = from.Y > place.Y != to.Y > place.Y;
            if (spansHeight && place.X < from.X + (place.Y - from.Y) / way.Y * way.X)
                isInside = !isInside;
        }
        return isInside;
    }
}
