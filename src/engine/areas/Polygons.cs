using System.Numerics;

namespace Engine;

/// <summary>Tests whether polygons of any form touch points, circles and one another.</summary>
internal static class Polygons
{
    /// <summary>Writes an outline's points into `into` in world coordinates, and returns the upright rectangle around them.</summary>
    public static Area Place(SceneObject owner, ReadOnlySpan<Vector2> points, Vector2 offset, Span<Vector2> into)
    {
        if (points.IsEmpty)
            return new Area(owner.Position.X, owner.Position.Y, 0, 0);
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < points.Length; i++)
        {
            var place = owner.ToWorldPoint(new Vector3(points[i] + offset, 0));
            into[i] = new Vector2(place.X, place.Y);
            (min, max) = (Vector2.Min(min, into[i]), Vector2.Max(max, into[i]));
        }
        return Area.Between(min, max);
    }

    public static bool Contains(ReadOnlySpan<Vector2> polygon, Vector2 point)
    {
        var inside = false;
        for (int i = 0, last = polygon.Length - 1; i < polygon.Length; last = i++)
        {
            var (a, b) = (polygon[i], polygon[last]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }
        return inside;
    }

    public static bool Touch(ReadOnlySpan<Vector2> polygon, Vector2 centre, float radius)
    {
        if (Contains(polygon, centre))
            return true;
        for (int i = 0, last = polygon.Length - 1; i < polygon.Length; last = i++)
            if (DistanceSquared(polygon[last], polygon[i], centre) < radius * radius)
                return true;
        return false;
    }

    /// <summary>True when the polygons overlap; a shared edge alone is no touch.</summary>
    public static bool Touch(ReadOnlySpan<Vector2> a, ReadOnlySpan<Vector2> b)
    {
        if (a.IsEmpty || b.IsEmpty)
            return false;
        for (int i = 0, last = a.Length - 1; i < a.Length; last = i++)
        for (int j = 0, other = b.Length - 1; j < b.Length; other = j++)
            if (Cross(a[last], a[i], b[other], b[j]))
                return true;
        // No edges cross, so one polygon lies inside the other, or they are apart. Centres are tested because corners may lie on a shared
        // edge.
        return Contains(a, Centre(b)) || Contains(b, Centre(a));
    }

    private static Vector2 Centre(ReadOnlySpan<Vector2> polygon)
    {
        // The mean of a concave outline's corners may lie outside. Then a point just inside its first edge is returned.
        var sum = Vector2.Zero;
        foreach (var point in polygon)
            sum += point;
        var mean = sum / polygon.Length;
        if (polygon.Length < 3 || Contains(polygon, mean))
            return mean;
        var middle = (polygon[0] + polygon[1]) / 2;
        var side = Geometry.Direction(new Vector2(polygon[0].Y - polygon[1].Y, polygon[1].X - polygon[0].X)) * 0.001f;
        return Contains(polygon, middle + side) ? middle + side : middle - side;
    }

    // True when the lines cross between their ends. Lines that only meet at an end or run along one another don't.
    private static bool Cross(Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
        Turn(a, b, c) * Turn(a, b, d) < 0 && Turn(c, d, a) * Turn(c, d, b) < 0;

    private static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    private static float DistanceSquared(Vector2 a, Vector2 b, Vector2 point)
    {
        var line = b - a;
        var length = line.LengthSquared();
        var along = length > 0 ? Math.Clamp(Vector2.Dot(point - a, line) / length, 0, 1) : 0;
        return Vector2.DistanceSquared(a + line * along, point);
    }
}
