using System.Numerics;

namespace Verdanth;

/// <summary>Tells where the map's rivers are drawn. Soldiers wade there, and a ford is laid where a march crosses a river.</summary>
public static class Waters
{
    // A river is drawn together with its banks. This is the distance from the river's middle to the edge of the water, as a fraction of the
    // drawn width.
    public const float RimShare = 0.25f;

    // The distance from the edge of the water to where a river reaches its full depth, as a fraction of the drawn width of the river.
    private const float SlopeShare = 0.05f;

    // The greatest distance between two neighbouring points of a river's line, in map units.
    private const float LongestStep = 4;

    // The length and width of a ford, in widths of the river's water. A ford reaches from bank to bank. Where a march crosses aslant it is
    // longer, up to `LongestFord`. It is wide enough for an army.
    private const float FordLength = 1.04f;
    private const float LongestFord = 1.7f;
    private const float FordWidth = 1.5f;

    // No boat is drawn on a ford or close to it: the area without boats is this many times as large as the ford.
    private const float BoatFreeArea = 1.3f;

    /// <summary>The sorting order of fords: above all water, and below bridges and troops.</summary>
    public const int FordOrder = -187;

    /// <summary>
    /// A position at which something leads over a river, with the direction from bank to bank and the width at which the river is drawn
    /// there.
    /// </summary>
    public readonly record struct Crossing(Vector2 Place, Vector2 Across, float Width);

    /// <summary>A part of a river, between two points of its line.</summary>
    public readonly record struct Stretch(Way River, int First, int Last)
    {
        /// <summary>
        /// Returns the water's depth at a position, from 0 on land to 1, where it reaches a soldier's knees. No river is deeper.
        /// </summary>
        public float DepthAt(Vector2 place)
        {
            var depth = 0f;
            for (var i = First; i <= Last && depth < 1; i++)
            {
                var width = River.Widths[i];
                depth = MathF.Max(depth, (width * RimShare - Vector2.Distance(place, River.Places[i])) / (width * SlopeShare));
            }
            return MathF.Min(depth, 1);
        }
    }

    /// <summary>
    /// A bank of a river, near some position. `Point` is the point of the river's line that is nearest to that position. `Side` is the side
    /// of the river: 1 on the left and -1 on the right.
    /// </summary>
    public readonly record struct Bank(Way River, int Point, float Side)
    {
        /// <summary>
        /// Returns `place`, or a position farther from the river if something at `place` would stand in the water. `reach` is the radius of
        /// that thing. `distance` is that of the camera: from far away the river is drawn wider and in larger bends.
        /// </summary>
        public Vector2 Clear(Vector2 place, float reach, float distance)
        {
            var breadth = Courses.BreadthAt(distance);
            var away = River.Across(Point) * Side;
            var middle = River.Places[Point] + River.Sways[Point] * (breadth - 1);
            return place + away * MathF.Max(River.Widths[Point] * RimShare * breadth + reach - Vector2.Dot(place - middle, away), 0);
        }
    }

    /// <summary>Returns the nearest bank of a river; null when there is no river within the distance `reach` of the position.</summary>
    public static Bank? FindBank(Vector2 place, float reach)
    {
        if (FindNear(place, reach) is not var (river, first, last))
            return null;
        var nearest = first;
        for (var i = first; i <= last; i++)
            if (Vector2.DistanceSquared(river.Places[i], place) < Vector2.DistanceSquared(river.Places[nearest], place))
                nearest = i;
        return new(river, nearest, Vector2.Dot(place - river.Places[nearest], river.Across(nearest)) < 0 ? -1 : 1);
    }

    /// <summary>Returns the part of a river that lies within the distance `reach` of a position; null when there is none.</summary>
    public static Stretch? FindNear(Vector2 place, float reach)
    {
        foreach (var river in TerrainManager.Instance.WaterWays)
        {
            var first = -1;
            for (var i = 0; i < river.Places.Length; i++)
            {
                var away = Vector2.Distance(place, river.Places[i]) - reach - river.Widths[i] * RimShare;
                if (away <= 0 && first < 0)
                    first = i;
                if (away > 0 && first >= 0)
                    return new(river, first, i);
                i += (int)(MathF.Max(away, 0) / LongestStep);
            }
            if (first >= 0)
                return new(river, first, river.Places.Length - 1);
        }
        return null;
    }

    /// <summary>Adds to `found` the positions at which a straight march crosses rivers.</summary>
    public static void FindCrossings(Vector2 from, Vector2 to, List<Crossing> found)
    {
        var (middle, reach) = ((from + to) / 2, Vector2.Distance(from, to) / 2 + LongestStep);
        foreach (var river in TerrainManager.Instance.WaterWays)
            for (var i = 1; i < river.Places.Length; i++)
            {
                var missing = Vector2.Distance(middle, river.Places[i - 1]) - reach;
                if (missing > 0)
                    i += (int)(missing / LongestStep);
                else if (Geometry.Meet(from, to, river.Places[i - 1], river.Places[i]) is { } place)
                    found.Add(new(place, river.Across(i), river.Widths[i]));
            }
    }

    /// <summary>
    /// Draws a ford from bank to bank, in the direction of the march or road that crosses the river. Returns the area in which no boat may
    /// be drawn.
    /// </summary>
    public static Area LayFord(WorldSprite ford, Crossing crossing, Vector2 way)
    {
        var width = crossing.Width * RimShare * 2;
        var steepness = MathF.Abs(Vector2.Dot(Geometry.Direction(way), crossing.Across));
        var length = width * MathF.Min(FordLength / MathF.Max(steepness, 0.1f), LongestFord);
        ford.Size = new Vector2(length, width * FordWidth);
        ford.Owner.Position = new Vector3(crossing.Place, 0);
        ford.Owner.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
        return Area.Around(crossing.Place, new Vector2(MathF.Max(ford.Size.X, ford.Size.Y) * BoatFreeArea));
    }
}
