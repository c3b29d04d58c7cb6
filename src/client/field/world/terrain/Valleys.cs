using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The rivers as they are drawn from afar, broader and in larger bends, and the sea. Mountains, which grow on the way out, step aside for
/// them, and where there is no room they go.
/// </summary>
public sealed class Valleys
{
    // Points of a river from one that counts to the next.
    private const int Sampling = 5;

    // Units that a mountain moves in a step, each time that it grows by its own size, how many steps it may take, and where to.
    private const float Step = 9;
    private const int MostSteps = 4;
    private static readonly Vector2[] Ways = [Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX];

    // Of a drawing's width at its foot and at its top: how much hides what lies behind. Its slopes end in a little rubble.
    private const float FootWidth = 0.86f;
    private const float TopWidth = 0.16f;

    // How far out the camera looks at the rivers.
    private static readonly float[] Distances = [5000, 8000, 13_000, 20_000, 30_000, 42_000, 56_000, 84_000];

    private readonly Coast? _coast;
    private readonly List<Stage> _stages;

    /// <summary>What is seen from one distance: how large mountains are there, and the points of all rivers from left to right.</summary>
    private sealed record Stage(float Growth, float Share, (Vector2 Place, float HalfWidth)[] Waters);

    /// <summary>`growth` is the mountains' by the camera's distance, and `share` tells the rank of those that are shown by that.</summary>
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
                    .Range(0, river.Places.Length / Sampling)
                    .Select(i =>
                        (river.Places[i * Sampling] + river.Sways[i * Sampling] * (factor - 1), river.Widths[i * Sampling] * factor / 4)
                    )
            )
            .OrderBy(static water => water.Item1.X);
    }

    /// <summary>The mark, moved or with a higher rank, so that it hides no river and stands on dry land at any distance.</summary>
    public StrewnDrawings.Mark Clear(StrewnDrawings.Mark mark)
    {
        var (best, rank) = (mark, RankOf(mark));
        for (var step = 1; step <= MostSteps && rank > mark.Rank; step++)
            foreach (var way in Ways)
            {
                var moved = mark with { Drift = mark.Drift + way * step * Step };
                var movedRank = RankOf(moved);
                if (movedRank < rank)
                    (best, rank) = (moved, movedRank);
            }
        return best with { Rank = rank };
    }

    // The one with which it is gone before it hides a river or stands in the sea.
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
