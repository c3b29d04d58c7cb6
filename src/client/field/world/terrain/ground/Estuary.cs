using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Where a river comes into the sea: its banks part before the shore, and bend into the beach on both sides.</summary>
public sealed class Estuary
{
    /// <summary>Units along the river from the shore to where its banks begin to part.</summary>
    public const float Length = 70;

    // So much farther inland the beach runs on, below the river's own banks.
    private const float Overlap = 30;

    // Units from the mouth to where the beach leaves the shore.
    private const float Reach = 58;

    // From the river's middle to its bank, in widths of the river.
    private const float HalfWater = 0.445f;

    // For parts of the length: how many units the banks have parted.
    private static readonly (float Part, float Parted)[] Banks = [(0.08f, 19), (0.32f, 7.5f), (0.62f, 2), (1, 0)];

    private const int Roundings = 3;

    // Of the river's middle, two units from one to the next; and of the shore between two mouths.
    private const int StreamPoints = (int)(Length + Overlap) / 2;
    private const int LeastBeach = 4;

    private readonly Vector2[] _stream;

    private Estuary(Course river, Vector2 mouth, Vector2[] stream)
    {
        (River, Mouth, _stream) = (river, mouth, stream);
    }

    public Course River { get; }

    /// <summary>On the shore.</summary>
    public Vector2 Mouth { get; }

    /// <summary>Half of the river's water, before its banks part.</summary>
    public float HalfWidth => River.Width * HalfWater;

    /// <summary>From the shore inland, on the left and on the right side of who looks there; as many points each.</summary>
    public Vector2[] LeftBank { get; private set; } = [];
    public Vector2[] RightBank { get; private set; } = [];

    /// <summary>Units from the river's middle; beyond its reach more than that.</summary>
    public float FromStream(Vector2 place)
    {
        var least = float.MaxValue;
        if (Vector2.Distance(place, Mouth) > Reach + Length + Overlap)
            return least;
        foreach (var point in _stream)
            least = MathF.Min(least, Vector2.Distance(point, place));
        return least;
    }

    /// <summary>
    /// Cuts a closed shore line, with the sea on its right, into the beaches between its rivers. A river whose mouth is too near to the one
    /// before it has no estuary, nor has a short one.
    /// </summary>
    public static List<Vector2[]> Part(Vector2[] shore, MapInfo map, List<Estuary> estuaries)
    {
        var mouths = FindMouths(shore, map);
        for (var i = 0; i < mouths.Count; )
        {
            var next = (i + 1) % mouths.Count;
            if (Between(shore, mouths[i], mouths[next]).Count >= LeastBeach)
            {
                i++;
                continue;
            }
            mouths.RemoveAt(next);
            // The last beach runs on to another mouth now.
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

    // The shore from one mouth to the next, or all around from a single one to itself, but for what their banks take.
    private static List<Vector2> Between(Vector2[] shore, (int Index, Estuary Estuary) from, (int Index, Estuary Estuary) to)
    {
        var count = (to.Index - from.Index + shore.Length - 1) % (shore.Length - 1);
        if (count == 0 && from.Estuary == to.Estuary)
            count = shore.Length - 1;
        var points = Enumerable.Range(from.Index, count).Select(index => shore[index % (shore.Length - 1)]).ToList();
        points.RemoveAll(point =>
            MathF.Min(Vector2.Distance(point, from.Estuary.Mouth), Vector2.Distance(point, to.Estuary.Mouth)) < Reach
        );
        return points;
    }

    // In the order of the shore; the index is that of the next point.
    private static List<(int Index, Estuary Estuary)> FindMouths(Vector2[] shore, MapInfo map)
    {
        var mouths = new List<(int, Estuary)>();
        for (var i = 1; i < shore.Length; i++)
            foreach (var river in map.Rivers)
            {
                // Most of the shore is far from any river.
                if (!river.Bed.Floods((shore[i - 1] + shore[i]) / 2, Vector2.Distance(shore[i - 1], shore[i])))
                    continue;
                var bed = river.Bed.Points;
                for (var j = 1; j < bed.Length; j++)
                    if (Geometry.Meet(shore[i - 1], shore[i], bed[j - 1], bed[j]) is { } mouth)
                    {
                        var isUpwards = map.Coast.HeightAt(bed[j]) > map.Coast.HeightAt(bed[j - 1]);
                        Vector2[] stream = [mouth, .. isUpwards ? bed[j..] : bed[..j].Reverse()];
                        var places = Way.Through(stream, 0, 2).Places;
                        if (places.Length > StreamPoints)
                            mouths.Add((i, new Estuary(river, mouth, places[..StreamPoints])));
                    }
            }
        return mouths;
    }

    // Begins with two points of the shore.
    private Vector2[] BankFrom(Vector2 first, Vector2 second, int side)
    {
        List<Vector2> bank = [first, second];
        foreach (var (part, parted) in Banks)
            bank.Add(Beside((int)(part * Length / 2), parted));
        bank.Add(Beside(_stream.Length - 2, 0));
        for (var i = 0; i < Roundings; i++)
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
