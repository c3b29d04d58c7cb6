using System.Numerics;

namespace DataCenter;

/// <summary>
/// The line on which a river, a road or a ridge runs over the map: a smooth curve through the points in the map's data. Client and realm
/// both use it.
/// </summary>
public sealed class RiverBed
{
    private const int StepsPerBend = 40;

    private readonly float _width,
        _longestStep;
    private readonly Vector2 _min = new(float.MaxValue),
        _max = new(float.MinValue);

    public RiverBed(IReadOnlyList<Vector2> bends, float width)
    {
        _width = width;
        Points = new Vector2[Math.Max(0, (bends.Count - 1) * StepsPerBend + 1)];
        for (var i = 0; i < Points.Length; i++)
        {
            var bend = Math.Min(i / StepsPerBend, bends.Count - 2);
            var way = i / (float)StepsPerBend - bend;
            var (a, b, c, d) = (bends[Math.Max(bend - 1, 0)], bends[bend], bends[bend + 1], bends[Math.Min(bend + 2, bends.Count - 1)]);
            Points[i] = (b * 2 + (c - a) * way + (a * 2 - b * 5 + c * 4 - d) * way * way + (b * 3 - a - c * 3 + d) * way * way * way) / 2;
            if (i > 0)
                _longestStep = MathF.Max(_longestStep, Vector2.Distance(Points[i - 1], Points[i]));
            (_min, _max) = (Vector2.Min(_min, Points[i]), Vector2.Max(_max, Points[i]));
        }
    }

    public Vector2[] Points { get; }

    public float Width => _width;

    /// <summary>Whether something with this radius would stand on the river, road or ridge.</summary>
    public bool Floods(Vector2 place, float radius)
    {
        var reach = radius + _width / 2;
        // Most rivers and roads are far away, so the box around the line is checked first.
        if (place.X < _min.X - reach || place.Y < _min.Y - reach || place.X > _max.X + reach || place.Y > _max.Y + reach)
            return false;
        for (var i = 1; i < Points.Length; i++)
        {
            // Skips the points that are certainly too far away.
            var away = Vector2.Distance(place, Points[i - 1]) - reach;
            if (away > _longestStep * 2)
            {
                i += (int)(away / _longestStep) - 2;
                continue;
            }
            var (from, way) = (Points[i - 1], Points[i] - Points[i - 1]);
            var part = Math.Clamp(Vector2.Dot(place - from, way) / Math.Max(way.LengthSquared(), 0.001f), 0, 1);
            if (Vector2.DistanceSquared(place, from + way * part) < reach * reach)
                return true;
        }
        return false;
    }
}
