using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Where a river, a road or a beach is drawn, point by point. It strays from the course that the rules know, but never far.</summary>
public sealed class Way
{
    /// <summary>Units between two points of a course's way.</summary>
    public const float Spacing = 5;

    private const int Roundings = 4;

    // Points before and after one that tell how much the way bends there.
    private const int BendReach = 4;

    private Way(Vector2[] places, float width)
    {
        Places = places;
        Widths = Array.ConvertAll(places, _ => width);
        Strengths = Array.ConvertAll(places, static _ => 1f);
        Sways = new Vector2[places.Length];
    }

    public Vector2[] Places { get; }

    /// <summary>Of its picture.</summary>
    public float[] Widths { get; }

    /// <summary>From 0, where it has faded away, to 1.</summary>
    public float[] Strengths { get; }

    /// <summary>How far each point moves whenever the way gets wider by its own width: from afar it winds in larger bends.</summary>
    public Vector2[] Sways { get; }

    /// <summary>Along the course's bed, in even steps, and round where that has corners.</summary>
    public static Way Along(Course course, float width)
    {
        var way = Through(course.Bed.Points, width, Spacing);
        for (var round = 0; round < Roundings; round++)
        {
            var before = way.Places[0];
            for (var i = 1; i < way.Places.Length - 1; i++)
            {
                var here = way.Places[i];
                way.Places[i] = (before + here * 2 + way.Places[i + 1]) / 4;
                before = here;
            }
        }
        return way;
    }

    public static Way Through(Vector2[] bed, float width, float spacing)
    {
        var places = new List<Vector2>();
        var next = 0f;
        for (var i = 1; i < bed.Length; i++)
        {
            var length = Vector2.Distance(bed[i - 1], bed[i]);
            for (; next < length; next += spacing)
                places.Add(Vector2.Lerp(bed[i - 1], bed[i], next / length));
            next -= length;
        }
        return new Way([.. places, bed[^1]], width);
    }

    /// <summary>To the left.</summary>
    public Vector2 Across(int index)
    {
        var along = Geometry.Direction(Places[Math.Min(index + 1, Places.Length - 1)] - Places[Math.Max(index - 1, 0)]);
        return new Vector2(-along.Y, along.X);
    }

    /// <summary>
    /// Makes it swing by `swing` units from side to side, and swell and narrow. Its bends are `stretch` times as long as those of a road.
    /// Near the `fixedPlaces` it stays as it is: there it meets something. The width of an even one changes by less.
    /// </summary>
    public void Wind(float swing, float farSwing, float stretch, List<Vector2> fixedPlaces, bool isEven = false)
    {
        var sides = Enumerable.Range(0, Places.Length).Select(Across).ToArray();
        for (var i = 0; i < Places.Length; i++)
        {
            var room = float.MaxValue;
            foreach (var place in fixedPlaces)
                room = MathF.Min(room, Vector2.Distance(place, Places[i]));
            var freedom = Math.Clamp(room / 26 - 0.2f, 0, 1);
            var passed = i * Spacing / stretch;
            var bend = MathF.Sin(passed / 15 + 2 * MathF.Sin(passed / 61)) * 0.8f + MathF.Sin(passed / 43) * 0.45f;
            Places[i] += sides[i] * bend * swing * freedom;
            var swell = MathF.Sin(passed / 31 + 1.4f * MathF.Sin(passed / 87));
            Widths[i] *= isEven ? 1 + freedom * 0.34f * swell : 0.92f + freedom * (0.1f + 0.2f * MathF.Sin(passed / 10.5f) + 0.26f * swell);
            Sways[i] = sides[i] * MathF.Sin(i * Spacing / 95 + 1.6f * MathF.Sin(i * Spacing / 290)) * farSwing * MathF.Min(room / 170, 1);
        }
    }

    /// <summary>
    /// The same, moved by up to `most` units towards the inside of its bends: there a river leaves its sand, and it takes it from the outside.
    /// </summary>
    public Way Silted(float most)
    {
        var silted = new Way([.. Places], 0);
        Widths.CopyTo(silted.Widths, 0);
        Strengths.CopyTo(silted.Strengths, 0);
        Sways.CopyTo(silted.Sways, 0);
        for (var i = BendReach; i < Places.Length - BendReach; i++)
        {
            var inside = (Places[i - BendReach] + Places[i + BendReach]) / 2 - Places[i];
            var depth = inside.Length();
            silted.Places[i] += inside * (most / (depth + most));
        }
        return silted;
    }

    /// <summary>The same with a point between each two, on a curve through all of them.</summary>
    public Way Rounded()
    {
        var rounded = new Way(new Vector2[Places.Length * 2 - 1], 0);
        for (var i = 0; i < rounded.Places.Length; i++)
        {
            var (from, to) = (i / 2, (i + 1) / 2);
            rounded.Places[i] = (Places[from] + Places[to]) / 2;
            if (from != to && from > 0 && to < Places.Length - 1)
                rounded.Places[i] += (Places[from] + Places[to] - Places[from - 1] - Places[to + 1]) / 16;
            rounded.Widths[i] = (Widths[from] + Widths[to]) / 2;
            rounded.Strengths[i] = (Strengths[from] + Strengths[to]) / 2;
            rounded.Sways[i] = (Sways[from] + Sways[to]) / 2;
        }
        return rounded;
    }

    /// <summary>Bends it so that it runs through a place in the given direction, or against that.</summary>
    public void Lead(Vector2 through, Vector2 direction, float straight)
    {
        for (var i = 0; i < Places.Length; i++)
        {
            var offset = Places[i] - through;
            var pull = Math.Clamp(3 - offset.Length() / straight, 0, 2) / 2;
            Places[i] = Vector2.Lerp(Places[i], through + direction * Vector2.Dot(offset, direction), pull * pull * (3 - 2 * pull));
        }
    }
}
