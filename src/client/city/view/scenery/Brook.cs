using System.Numerics;

namespace Verdanth;

/// <summary>
/// The line of the brook in front of a city's walls, in cells. It leads from rocks behind the city around its right corner to a pond in
/// front, and crosses two lanes.
/// </summary>
internal sealed class Brook
{
    // Cells from the wall to the brook.
    private const float WallDistance = 3.7f;

    // Cells from one point of the brook's line to the next.
    private const float PointDistance = 0.5f;

    // Cells from the spring to the lane that runs along x.
    private const float SpringAside = 4;

    // Cells from the pond to the lane that runs along y.
    private const float PondAside = 5.5f;

    // Points of the brook's bend around the city's corner.
    private const int CornerPoints = 10;

    public List<Vector2> Way { get; } = [];
    public Vector2 Spring { get; }
    public Vector2 Pond { get; }

    /// <summary>Where the brook crosses the lane along x.</summary>
    public Vector2 UpperFord { get; }

    /// <summary>Where the brook crosses the lane along y.</summary>
    public Vector2 LowerFord { get; }

    public Brook(int half)
    {
        var line = half + WallDistance;
        var corner = half - 1;
        for (var y = SpringAside; y > -corner; y -= PointDistance)
            Way.Add(new Vector2(line + Winding(y, corner), y));
        for (var i = 0; i < CornerPoints; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2 / CornerPoints);
            Way.Add(new Vector2(corner, -corner) + new Vector2(cos, -sin) * (line - corner));
        }
        for (float x = corner; x > -PondAside; x -= PointDistance)
            Way.Add(new Vector2(x, -line - Winding(-x, corner)));
        (Spring, Pond) = (Way[0], Way[^1]);
        (UpperFord, LowerFord) = (new Vector2(line, 0), new Vector2(0, -line));
    }

    public float DistanceTo(Vector2 cell) => Way.Min(point => Vector2.Distance(point, cell));

    // Returns how far the brook strays from its straight line. It does not stray at the lanes and the corner.
    private static float Winding(float along, float corner) => MathF.Sin(along * MathF.Tau / corner) * 0.6f;
}
