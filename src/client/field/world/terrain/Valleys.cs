using System.Numerics;

namespace Verdanth;

/// <summary>
/// Keeps mountains from hiding rivers and from standing in the sea, at any distance of the camera. From afar rivers and mountains are drawn
/// larger, so a mountain is moved aside, or disappears earlier where there is no free space.
/// </summary>
public sealed class Valleys
{
    // One in this many points of a river is checked, and the others are skipped.
    private const int PointsPerSample = 5;

    // How far a mountain moves aside in one step, in map units. The step changes the mountain's `Drift`, which moves it only when the
    // camera is far away.
    private const float StepLength = 9;
    private const int MostSteps = 4;

    private static readonly Vector2[] Directions = [Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX];

    // How wide the rock is at a mountain's foot and at its top, as fractions of the drawing's width. Only the rock hides what lies behind.
    private const float FootWidth = 0.86f;
    private const float TopWidth = 0.16f;

    // The camera's distances for which each mountain is checked: from there it must not hide a river or stand in the sea.
    private static readonly float[] Distances = [5000, 8000, 13_000, 20_000, 30_000, 42_000, 56_000, 84_000];

    private readonly Coast? _coast;
    private readonly List<Stage> _stages;

    /// <summary>
    /// What is seen from one camera distance. Mountains are enlarged by the factor `Growth`, and only those with a rank below `Share` are
    /// shown. `Waters` holds points of all rivers, from left to right.
    /// </summary>
    private sealed record Stage(float Growth, float Share, (Vector2 Place, float HalfWidth)[] Waters);

    /// <summary>
    /// `growth` gives the factor by which mountains are enlarged at a distance of the camera. For such a factor, `share` gives the rank
    /// below which mountains are shown.
    /// </summary>
    public Valleys(List<Way> rivers, Curve growth, Func<float, float> share, Coast? coast = null)
    {
        _coast = coast;
        _stages =
        [
            .. Distances.Select(distance => new Stage(growth.At(distance), share(growth.At(distance)), [.. Flow(rivers, distance)])),
        ];
    }

    private static IEnumerable<(Vector2 Place, float HalfWidth)> Flow(List<Way> rivers, float distance)
    {
        var factor = Courses.BreadthAt(distance);
        return rivers
            .SelectMany(river =>
                Enumerable
                    .Range(0, river.Places.Length / PointsPerSample)
                    .Select(i =>
                        (
                            river.Places[i * PointsPerSample] + river.Sways[i * PointsPerSample] * (factor - 1),
                            river.Widths[i * PointsPerSample] * factor / 4
                        )
                    )
            )
            .OrderBy(static water => water.Item1.X);
    }

    /// <summary>
    /// Returns the drawing, changed so that it never hides a river and never stands in the sea when the camera is far away: it moves aside,
    /// or gets a higher rank, with which it disappears earlier as the camera moves away.
    /// </summary>
    public StrewnDrawings.Mark Clear(StrewnDrawings.Mark mark)
    {
        var (best, rank) = (mark, RankOf(mark));
        for (var step = 1; step <= MostSteps && rank > mark.Rank; step++)
            foreach (var way in Directions)
            {
                var moved = mark with { Drift = mark.Drift + way * step * StepLength };
                var movedRank = RankOf(moved);
                if (movedRank < rank)
                    (best, rank) = (moved, movedRank);
            }
        return best with { Rank = rank };
    }

    // Returns the drawing's rank. As the camera moves away, drawings with higher ranks disappear earlier, so the rank is raised if the
    // drawing would otherwise hide a river or stand in the sea.
    private float RankOf(in StrewnDrawings.Mark mark)
    {
        foreach (var (growth, share, waters) in _stages)
        {
            if (mark.Rank >= share)
                break;
            var mountain = mark.Grown(growth, share);
            if (Hides(mountain, waters) || IsAtSea(mountain))
                return share;
        }
        return mark.Rank;
    }

    private bool IsAtSea(Area mountain) =>
        _coast is not null
        && (
            _coast.HeightAt(mountain.Min) < 0
            || _coast.HeightAt(mountain.Min with { X = mountain.Centre.X }) < 0
            || _coast.HeightAt(mountain.Min with { X = mountain.Right }) < 0
        );

    private static bool Hides(Area mountain, (Vector2 Place, float HalfWidth)[] waters)
    {
        var (first, last) = (0, waters.Length);
        while (first < last)
        {
            var middle = (first + last) / 2;
            if (waters[middle].Place.X < mountain.X)
                first = middle + 1;
            else
                last = middle;
        }
        for (; first < waters.Length && waters[first].Place.X < mountain.Right; first++)
        {
            var (place, halfWidth) = waters[first];
            if (place.Y + halfWidth < mountain.Y || place.Y - halfWidth > mountain.Top)
                continue;
            var up = Math.Clamp((place.Y - mountain.Y) / mountain.Height, 0, 1);
            if (MathF.Abs(place.X - mountain.Centre.X) < mountain.Width / 2 * float.Lerp(FootWidth, TopWidth, up))
                return true;
        }
        return false;
    }
}
