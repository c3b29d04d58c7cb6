using System.Numerics;

namespace Verdanth;

/// <summary>
/// The line on which a river, a road or a beach is drawn, point by point. It strays a little from the line in the map data, which the
/// game's rules use.
/// </summary>
public sealed class Way
{
    /// <summary>The distance between two neighbouring points of a river or road, in map units.</summary>
    public const float Spacing = 5;

    private const int SmoothingPasses = 4;

    // How much the line bends at a point is measured over this many points before it and after it.
    private const int PointsPerBend = 4;

    private Way(Vector2[] places, float width)
    {
        Places = places;
        Widths = Array.ConvertAll(places, _ => width);
        Strengths = Array.ConvertAll(places, static _ => 1f);
        Sways = new Vector2[places.Length];
    }

    public Vector2[] Places { get; }

    /// <summary>The width at which the river, road or beach is drawn at each point, in map units.</summary>
    public float[] Widths { get; }

    /// <summary>How visible the river, road or beach is at each point, from 0 to 1.</summary>
    public float[] Strengths { get; }

    /// <summary>
    /// How far each point moves when the river, road or beach is drawn twice as wide. From afar, where it is drawn wider, it winds in
    /// larger bends.
    /// </summary>
    public Vector2[] Sways { get; }

    /// <summary>Returns the line along a river or road in the map data, with points in even steps and with rounded corners.</summary>
    public static Way Along(Course course, float width)
    {
        var way = Through(course.Bed.Points, width, Spacing);
        for (var round = 0; round < SmoothingPasses; round++)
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

    /// <summary>Returns the direction across the line at a point, to the left.</summary>
    public Vector2 Across(int index)
    {
        var along = Geometry.Direction(Places[Math.Min(index + 1, Places.Length - 1)] - Places[Math.Max(index - 1, 0)]);
        return new Vector2(-along.Y, along.X);
    }

    /// <summary>
    /// Makes the line wind by about `swing` map units to each side, and changes its width. Its bends are `stretch` times as long as those
    /// of a road. Near the `fixedPlaces`, such as crossings, the line stays as it is. With `isEven` its width changes less.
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
    /// Returns a copy that is moved by up to `most` map units towards the inside of the bends. Sandbanks are drawn there, since a river
    /// leaves its sand on the inside.
    /// </summary>
    public Way Silted(float most)
    {
        var silted = new Way([.. Places], 0);
        Widths.CopyTo(silted.Widths, 0);
        Strengths.CopyTo(silted.Strengths, 0);
        Sways.CopyTo(silted.Sways, 0);
        for (var i = PointsPerBend; i < Places.Length - PointsPerBend; i++)
        {
            var inside = (Places[i - PointsPerBend] + Places[i + PointsPerBend]) / 2 - Places[i];
            var depth = inside.Length();
            silted.Places[i] += inside * (most / (depth + most));
        }
        return silted;
    }

    /// <summary>Returns a copy with a further point between each two, on a smooth curve through all points.</summary>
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

    /// <summary>
    /// Bends the line so that it runs through a position in the given direction or against it, and is straight for `straight` map units on
    /// both sides.
    /// </summary>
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
