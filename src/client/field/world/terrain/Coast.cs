using System.Numerics;

namespace Verdanth;

/// <summary>
/// Where the land ends. All of the map is dry; beyond its edge the land goes on in capes that nobody enters, and draws back to bays
/// wherever a river, a road or a ridge leaves it.
/// </summary>
public sealed class Coast
{
    /// <summary>Units from the map's edge to the water in a bay.</summary>
    public const float LeastReach = 36;

    private const float MostReach = 1050,
        BayWidth = 330;

    // Points along a side, and around a corner.
    private const int SidePoints = 400,
        CornerPoints = 40;

    private readonly float _side;
    private readonly Vector2[] _corners;
    private readonly List<Vector2> _bays;

    public Coast(MapInfo map)
    {
        _side = map.MapSize * map.ChunkSize;
        _corners = [new(0, 0), new(_side, 0), new(_side, _side), new(0, _side)];

        // Two corners are blunt, and the other two run out in peninsulas: that takes the square out of the land.
        _bays = [_corners[1], _corners[3]];
        foreach (var course in map.Rivers.Concat(map.Roads).Concat(map.Ridges))
        {
            var way = course.Bed.Points;
            for (var i = 1; i < way.Length; i++)
                if (Beyond(way[i - 1]) > 0 != Beyond(way[i]) > 0)
                    _bays.Add(OnEdge(way[i]));
        }
    }

    /// <summary>How far a place lies outside the map; 0 within.</summary>
    public float Beyond(Vector2 place) => Vector2.Distance(place, OnEdge(place));

    public bool IsLand(Vector2 place, float margin) =>
        Beyond(place) == 0 || Beyond(place) + margin < Reach(OnEdge(place), Vector2.Normalize(place - OnEdge(place)));

    /// <summary>Once around the map against the clock: a place on its edge, the direction to the sea, and the shore there.</summary>
    public IEnumerable<(Vector2 Edge, Vector2 Outwards, Vector2 Shore)> Walk()
    {
        for (var side = 0; side < 4; side++)
        {
            var (from, to) = (_corners[side], _corners[(side + 1) % 4]);
            for (var i = 0; i < SidePoints; i++)
                yield return Station(Vector2.Lerp(from, to, i / (float)SidePoints), side - 1);
            for (var i = 0; i < CornerPoints; i++)
                yield return Station(to, side - 1 + i / (float)CornerPoints);
        }
        yield return Station(Vector2.Zero, -1);
    }

    private (Vector2, Vector2, Vector2) Station(Vector2 edge, float quarterTurns)
    {
        var (sin, cos) = MathF.SinCos(quarterTurns * MathF.PI / 2);
        var outwards = new Vector2(cos, sin);
        return (edge, outwards, edge + outwards * Reach(edge, outwards));
    }

    private Vector2 OnEdge(Vector2 place) => Vector2.Clamp(place, Vector2.Zero, new Vector2(_side));

    private float Reach(Vector2 edge, Vector2 outwards)
    {
        var ahead = edge + outwards * 700;
        var way = (ahead.X * 1.21f - ahead.Y * 0.83f) / 1000;
        var capes = 0.56f + 0.3f * MathF.Sin(way * 2.3f + 1) + 0.12f * MathF.Sin(way * 5.1f) + 0.045f * MathF.Sin(way * 14 + 2);
        var coves = 0.016f * MathF.Sin(way * 33) + 0.005f * MathF.Sin(way * 71);
        var open = 1f;
        foreach (var bay in _bays)
            open *= 1 - MathF.Exp(-Vector2.DistanceSquared(bay, edge) / (BayWidth * BayWidth));
        return LeastReach + MostReach * (capes + coves) * open;
    }
}
