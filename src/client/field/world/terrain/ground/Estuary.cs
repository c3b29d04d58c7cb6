using System.Numerics;

namespace Verdanth;

/// <summary>
/// The mouth of a river: its banks part before the shore, and bend into the beach on both sides. All lengths are in map units.
/// </summary>
public sealed class Estuary
{
    /// <summary>The distance along the river from the shore to where its banks begin to part.</summary>
    public const float Length = 70;

    // The beach goes on this much farther inland than `Length`. The river's own banks are drawn over it there, so that there is no gap
    // between the beach and the banks.
    private const float Overlap = 30;

    // The shore's points within this distance of the mouth are replaced by the river's banks.
    private const float MouthReach = 58;

    // From the river's middle line to its bank, as a fraction of the river's width.
    private const float HalfWidthShare = 0.445f;

    // Towards the shore, a river's banks part. `Parted` is how much farther each bank is from the river's middle line than it is inland, at
    // the distance `Part` from the shore. `Part` is a fraction of `Length`.
    private static readonly (float Part, float Parted)[] PartedBanks = [(0.08f, 19), (0.32f, 7.5f), (0.62f, 2), (1, 0)];

    private const int SmoothingPasses = 3;

    private const int StreamPointCount = (int)(Length + Overlap) / 2;
    private const int LeastBeachPoints = 4;

    // The river's middle line from the shore inland, with two map units between its points.
    private readonly Vector2[] _stream;

    private Estuary(Course river, Vector2 mouth, Vector2[] stream)
    {
        (River, Mouth, _stream) = (river, mouth, stream);
    }

    public Course River { get; }

    /// <summary>Where the river's middle line crosses the shore.</summary>
    public Vector2 Mouth { get; }

    /// <summary>The distance from the river's middle line to each bank, farther inland than `Length`.</summary>
    public float HalfWidth => River.Width * HalfWidthShare;

    /// <summary>
    /// The river's banks from the shore inland, both with the same number of points. Left and right are those of somebody who looks inland.
    /// </summary>
    public Vector2[] LeftBank { get; private set; } = [];
    public Vector2[] RightBank { get; private set; } = [];

    /// <summary>
    /// Returns the distance from a position to the river's middle line, or `float.MaxValue` when the river's mouth is far away.
    /// </summary>
    public float FromStream(Vector2 place)
    {
        var least = float.MaxValue;
        if (Vector2.Distance(place, Mouth) > MouthReach + Length + Overlap)
            return least;
        foreach (var point in _stream)
            least = MathF.Min(least, Vector2.Distance(point, place));
        return least;
    }

    /// <summary>
    /// Cuts a closed shore line, with the sea on its right, into the beaches between the mouths of rivers, and adds the mouths to
    /// `estuaries`. A river has no estuary when it is short, or when its mouth is too near to another one.
    /// </summary>
    public static List<Vector2[]> Part(Vector2[] shore, MapInfo map, List<Estuary> estuaries)
    {
        var mouths = FindMouths(shore, map);
        for (var i = 0; i < mouths.Count; )
        {
            var next = (i + 1) % mouths.Count;
            if (Between(shore, mouths[i], mouths[next]).Count >= LeastBeachPoints)
            {
                i++;
                continue;
            }
            mouths.RemoveAt(next);
            // The mouth that was removed stood before this one in the list, so this one's index is lower now.
            if (next < i)
                i--;
        }
        if (mouths.Count == 0)
            return [shore];
        estuaries.AddRange(mouths.ConvertAll(static mouth => mouth.Estuary));
        var beaches = new List<Vector2[]>();
        for (var i = 0; i < mouths.Count; i++)
        {
            var (from, to) = (mouths[i], mouths[(i + 1) % mouths.Count]);
            var points = Between(shore, from, to);
            from.Estuary.RightBank = from.Estuary.BankFrom(points[1], points[0], -1);
            to.Estuary.LeftBank = to.Estuary.BankFrom(points[^2], points[^1], 1);
            beaches.Add([.. from.Estuary.RightBank.Reverse(), .. points[2..^2], .. to.Estuary.LeftBank]);
        }
        return beaches;
    }

    // Returns the shore's points from one mouth to the next, without the points that the rivers' banks replace. If there is only one mouth,
    // these are the points of the whole shore.
    private static List<Vector2> Between(Vector2[] shore, (int Index, Estuary Estuary) from, (int Index, Estuary Estuary) to)
    {
        var count = (to.Index - from.Index + shore.Length - 1) % (shore.Length - 1);
        if (count == 0 && from.Estuary == to.Estuary)
            count = shore.Length - 1;
        var points = Enumerable.Range(from.Index, count).Select(index => shore[index % (shore.Length - 1)]).ToList();
        points.RemoveAll(point =>
            MathF.Min(Vector2.Distance(point, from.Estuary.Mouth), Vector2.Distance(point, to.Estuary.Mouth)) < MouthReach
        );
        return points;
    }

    // Returns the mouths in the order of the shore, each with the index of the shore's next point.
    private static List<(int Index, Estuary Estuary)> FindMouths(Vector2[] shore, MapInfo map)
    {
        var mouths = new List<(int, Estuary)>();
        for (var i = 1; i < shore.Length; i++)
            foreach (var river in map.Rivers)
            {
                // Skips parts of the shore that are far from the river, as most are.
                if (!river.Bed.Floods((shore[i - 1] + shore[i]) / 2, Vector2.Distance(shore[i - 1], shore[i])))
                    continue;
                var bed = river.Bed.Points;
                for (var j = 1; j < bed.Length; j++)
                    if (Geometry.Meet(shore[i - 1], shore[i], bed[j - 1], bed[j]) is { } mouth)
                    {
                        var isUpwards = map.Coast.HeightAt(bed[j]) > map.Coast.HeightAt(bed[j - 1]);
                        Vector2[] stream = [mouth, .. isUpwards ? bed[j..] : bed[..j].Reverse()];
                        var places = Way.Through(stream, 0, 2).Places;
                        if (places.Length > StreamPointCount)
                            mouths.Add((i, new Estuary(river, mouth, places[..StreamPointCount])));
                    }
            }
        return mouths;
    }

    // Returns one bank of the river, smoothly joined to two points of the shore. `side` is 1 for the left bank and -1 for the right one.
    private Vector2[] BankFrom(Vector2 first, Vector2 second, int side)
    {
        List<Vector2> bank = [first, second];
        foreach (var (part, parted) in PartedBanks)
            bank.Add(Beside((int)(part * Length / 2), parted));
        bank.Add(Beside(_stream.Length - 2, 0));
        for (var i = 0; i < SmoothingPasses; i++)
            bank = Round(bank);
        return [.. bank];

        Vector2 Beside(int index, float parted)
        {
            var inland = Geometry.Direction(_stream[index + 1] - _stream[index]);
            return _stream[index] + new Vector2(-inland.Y, inland.X) * side * (HalfWidth + parted);
        }
    }

    private static List<Vector2> Round(List<Vector2> line)
    {
        List<Vector2> rounded = [line[0]];
        for (var i = 1; i < line.Count; i++)
            rounded.AddRange(Vector2.Lerp(line[i - 1], line[i], 0.25f), Vector2.Lerp(line[i - 1], line[i], 0.75f));
        return [.. rounded, line[^1]];
    }
}
