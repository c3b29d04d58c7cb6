using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Where the map's rivers are seen: whoever steps into one wades, and where a march crosses one lies a ford.</summary>
public static class Waters
{
    // Of the width of a river's picture: from its middle to the rim of the water, and from there to where it is as deep as it gets.
    private const float Rim = 0.25f;
    private const float Slope = 0.05f;

    // Units from one point of a way to the next, at most.
    private const float LongestStep = 4;

    // In widths of the water: a ford reaches from bank to bank, and is at most so long where a march crosses aslant. Its width is that of an army.
    private const float FordLength = 1.04f;
    private const float LongestFord = 1.7f;
    private const float FordWidth = 1.5f;

    // In sizes of a ford: no boat may be nearer to it.
    private const float BoatRoom = 1.3f;

    /// <summary>Of its drawing: on all water, below bridges and whoever marches.</summary>
    public const int FordOrder = -187;

    /// <summary>Where something leads over a river: the direction from bank to bank, and how wide the river's picture is there.</summary>
    public readonly record struct Crossing(Vector2 Place, Vector2 Across, float Width);

    /// <summary>A part of a river's way, between two of its points.</summary>
    public readonly record struct Stretch(Way River, int First, int Last)
    {
        /// <summary>From 0 on land to 1 where it is as deep as a ford gets.</summary>
        public float DepthAt(Vector2 place)
        {
            var depth = 0f;
            for (var i = First; i <= Last && depth < 1; i++)
            {
                var width = River.Widths[i];
                depth = MathF.Max(depth, (width * Rim - Vector2.Distance(place, River.Places[i])) / (width * Slope));
            }
            return MathF.Min(depth, 1);
        }
    }

    /// <summary>A place beside a river, by the nearest point of that and the side on which it lies.</summary>
    public readonly record struct Bank(Way River, int Point, float Side)
    {
        /// <summary>From afar the river is broader, in larger bends: where something so wide to each side then stands beside the water.</summary>
        public Vector2 Clear(Vector2 place, float reach, float distance)
        {
            var breadth = Courses.BreadthAt(distance);
            var away = River.Across(Point) * Side;
            var middle = River.Places[Point] + River.Sways[Point] * (breadth - 1);
            return place + away * MathF.Max(River.Widths[Point] * Rim * breadth + reach - Vector2.Dot(place - middle, away), 0);
        }
    }

    /// <summary>Null where no river comes so near.</summary>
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

    /// <summary>What comes so near to a place; null without a river there.</summary>
    public static Stretch? FindNear(Vector2 place, float reach)
    {
        foreach (var river in TerrainManager.Instance.WaterWays)
        {
            var first = -1;
            for (var i = 0; i < river.Places.Length; i++)
            {
                var away = Vector2.Distance(place, river.Places[i]) - reach - river.Widths[i] * Rim;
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

    /// <summary>Adds where a straight march crosses rivers.</summary>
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

    /// <summary>Lays the drawing of a ford from bank to bank, along the way that leads over it, and returns the area in which no boat may be.</summary>
    public static Area LayFord(WorldSprite ford, Crossing crossing, Vector2 way)
    {
        var width = crossing.Width * Rim * 2;
        var steepness = MathF.Abs(Vector2.Dot(Geometry.Direction(way), crossing.Across));
        var length = width * MathF.Min(FordLength / MathF.Max(steepness, 0.1f), LongestFord);
        ford.Size = new Vector2(length, width * FordWidth);
        ford.Owner.Position = new Vector3(crossing.Place, 0);
        ford.Owner.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
        return Area.Around(crossing.Place, new Vector2(MathF.Max(ford.Size.X, ford.Size.Y) * BoatRoom));
    }
}
