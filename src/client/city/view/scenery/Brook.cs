using System.Numerics;

namespace Verdanth;

/// <summary>
/// The way of the water before a city's walls, in cells: from the rocks behind the city, around its right corner, to the pond before it.
/// It passes two lanes.
/// </summary>
internal sealed class Brook
{
    // From the wall, and from one point of the way to the next.
    private const float Away = 3.7f;
    private const float Step = 0.5f;

    // From the lanes to its ends.
    private const float SpringAside = 4;
    private const float PondAside = 5.5f;

    private const int CornerSteps = 10;

    public List<Vector2> Way { get; } = [];
    public Vector2 Spring { get; }
    public Vector2 Pond { get; }

    /// <summary>Where it passes the lane along x, and the one along y.</summary>
    public Vector2 UpperFord { get; }
    public Vector2 LowerFord { get; }

    public Brook(int half)
    {
        var line = half + Away;
        var corner = half - 1;
        for (var y = SpringAside; y > -corner; y -= Step)
            Way.Add(new Vector2(line + Winding(y, corner), y));
        for (var i = 0; i < CornerSteps; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2 / CornerSteps);
            Way.Add(new Vector2(corner, -corner) + new Vector2(cos, -sin) * (line - corner));
        }
        for (float x = corner; x > -PondAside; x -= Step)
            Way.Add(new Vector2(x, -line - Winding(-x, corner)));
        (Spring, Pond) = (Way[0], Way[^1]);
        (UpperFord, LowerFord) = (new Vector2(line, 0), new Vector2(0, -line));
    }

    public float DistanceTo(Vector2 cell) => Way.Min(point => Vector2.Distance(point, cell));

    // It does not stray at the lane, nor at the corner.
    private static float Winding(float along, float corner) => MathF.Sin(along * MathF.Tau / corner) * 0.6f;
}
