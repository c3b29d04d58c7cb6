using System.Numerics;

namespace Verdanth;

/// <summary>
/// Where the land ends. All of the map is dry; beyond its edge the land goes on in capes that nobody enters, and draws back to bays at the
/// corners and wherever a river or a road leaves it.
/// </summary>
public sealed class Coast
{
    /// <summary>Units from the map's edge to the water in a bay.</summary>
    public const float LeastReach = 36;

    private const float MostReach = 900,
        BayWidth = 420;

    // Points along a side, and around a corner.
    private const int SidePoints = 400,
        CornerPoints = 8;

    private readonly float _side;
    private readonly List<Vector2> _bays;

    public Coast(MapInfo map)
    {
        _side = map.MapSize * map.ChunkSize;
        _bays = [new(0, 0), new(_side, 0), new(_side, _side), new(0, _side)];
        foreach (var course in map.Rivers.Concat(map.Roads).Concat(map.Ridges))
            _bays.AddRange(course.Bed.Points.Where(point => Beyond(point) > 0).Select(OnEdge).Take(1));
    }

    /// <summary>How far a place lies outside the map; 0 within.</summary>
    public float Beyond(Vector2 place) => Vector2.Distance(place, OnEdge(place));

    public bool IsLand(Vector2 place, float margin) => Beyond(place) == 0 || Beyond(place) + margin < Reach(OnEdge(place));

    /// <summary>Once around the map against the clock: a place on its edge, the direction to the sea, and the shore there.</summary>
    public IEnumerable<(Vector2 Edge, Vector2 Outwards, Vector2 Shore)> Walk()
    {
        for (var side = 0; side < 4; side++)
        {
            var (from, to) = (_bays[side], _bays[(side + 1) % 4]);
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
        return (edge, outwards, edge + outwards * Reach(edge));
    }

    private Vector2 OnEdge(Vector2 place) => Vector2.Clamp(place, Vector2.Zero, new Vector2(_side));

    private float Reach(Vector2 edge)
    {
        var way = (edge.X * 1.07f + edge.Y * 0.93f) / 1000;
        var capes = 0.5f + 0.27f * MathF.Sin(way * 2.3f + 1) + 0.14f * MathF.Sin(way * 5.9f) + 0.06f * MathF.Sin(way * 14 + 2);
        var coves = 0.022f * MathF.Sin(way * 33) + 0.008f * MathF.Sin(way * 71);
        // The land swells in the middle of each side, which takes the square out of it.
        var fromCorner = MathF.Max(MathF.Min(edge.X, _side - edge.X), MathF.Min(edge.Y, _side - edge.Y)) / _side;
        var swell = MathF.Sqrt(MathF.Sin(fromCorner * MathF.PI)) * 1.3f;
        var open = MathF.Min(_bays.Min(bay => Vector2.Distance(bay, edge)) / BayWidth, 1);
        return LeastReach + MostReach * (capes * swell + coves) * open * open * (3 - 2 * open);
    }
}
