using System.Numerics;

namespace Verdanth;

/// <summary>Finds the lines of a coast's shore: one around the mainland and one around each island, with the sea on the right.</summary>
public static class ShoreLines
{
    // The shore is smoothed by cutting off its corners. Each cut removes this fraction of the two sides that meet at the corner.
    private const float CornerCut = 0.22f;
    private const int SmoothingPasses = 2;

    // The corners of a cell of the coast's grid, counterclockwise.
    private static readonly Vector2Int[] Corners = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    /// <summary>Returns the shore of the mainland and of each island as a closed line, whose last point repeats the first.</summary>
    public static List<Vector2[]> Trace(Coast coast)
    {
        var steps = FindSteps(coast);
        var lines = new List<Vector2[]>();
        foreach (var start in steps.Keys.ToList())
        {
            var line = new List<Vector2>();
            for (var crossing = start; steps.Remove(crossing, out var next); crossing = next)
                line.Add(coast.ShoreBetween(crossing.Dry, crossing.Wet));
            if (line.Count == 0)
                continue;
            for (var i = 0; i < SmoothingPasses; i++)
                line = Round(line);
            lines.Add([.. line, line[0]]);
        }
        return lines;
    }

    // Returns, for each crossing of the shore with a line of the coast's grid, the next crossing along the shore.
    private static Dictionary<Crossing, Crossing> FindSteps(Coast coast)
    {
        var steps = new Dictionary<Crossing, Crossing>();
        for (var y = -1; y < coast.Rows; y++)
        for (var x = -1; x < coast.Columns; x++)
        for (var side = 0; side < 4; side++)
        {
            if (!IsDry(side) || IsDry(side + 1))
                continue;
            var wet = side + 1;
            // Two dry corners that lie diagonally are not joined: the sea runs between them.
            var dry = side + 4;
            while (dry - 1 > wet && IsDry(dry - 1))
                dry--;
            steps[new(Corner(side), Corner(wet))] = new(Corner(dry), Corner(dry - 1));

            Vector2Int Corner(int number) => new(x + Corners[number % 4].X, y + Corners[number % 4].Y);
            bool IsDry(int number) => coast[Corner(number).X, Corner(number).Y] > 0;
        }
        return steps;
    }

    private static List<Vector2> Round(List<Vector2> line)
    {
        var rounded = new List<Vector2>(line.Count * 2);
        for (var i = 0; i < line.Count; i++)
        {
            var (from, to) = (line[i], line[(i + 1) % line.Count]);
            rounded.Add(Vector2.Lerp(from, to, CornerCut));
            rounded.Add(Vector2.Lerp(from, to, 1 - CornerCut));
        }
        return rounded;
    }

    private readonly record struct Crossing(Vector2Int Dry, Vector2Int Wet);
}
