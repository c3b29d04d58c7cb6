using System.Numerics;

namespace Cook.Sprites.Iso;

/// <summary>
/// One side of a roof, between its eave and its ridge. u runs along the eave, and t from the eave (0) to the ridge (1). With a `Sweep`
/// above 0, the side sags like cloth and lifts its corners.
/// </summary>
public sealed record Slope(Vector3 EaveStart, Vector3 EaveEnd, Vector3 RidgeStart, Vector3 RidgeEnd, float Sweep)
{
    /// <summary>
    /// The brightness of this side of the roof, by its direction. It differs more than in reality, so that the roof's shape is clear.
    /// </summary>
    public float Tone
    {
        get
        {
            if (EaveEnd.X > EaveStart.X)
                return 0.74f;
            if (EaveEnd.X < EaveStart.X)
                return 1.14f;
            return EaveEnd.Y < EaveStart.Y ? 1.06f : 0.86f;
        }
    }

    public Vector3 At(float u, float t)
    {
        var eave = Vector3.Lerp(EaveStart, EaveEnd, u);
        var ridge = Vector3.Lerp(RidgeStart, RidgeEnd, u);
        var point = Vector3.Lerp(eave, ridge, t);
        if (Sweep <= 0)
            return point;
        var corner = MathF.Pow(MathF.Abs(2 * u - 1), 3);
        point.Z = eave.Z + (ridge.Z - eave.Z) * MathF.Pow(t, 1 + Sweep * 0.5f) + Sweep * 6 * corner * (1 - t) * (1 - t);
        return point;
    }

    public Vector3[] Outline()
    {
        if (Sweep <= 0)
            return RidgeStart == RidgeEnd ? [EaveStart, EaveEnd, RidgeEnd] : [EaveStart, EaveEnd, RidgeEnd, RidgeStart];
        const int steps = 8;
        var line = new List<Vector3>(steps * 3);
        for (var i = 0; i <= steps; i++)
            line.Add(At(i / (float)steps, 0));
        for (var i = 1; i <= steps; i++)
            line.Add(At(1, i / (float)steps));
        for (var i = steps; i > 0; i--)
            line.Add(At(0, i / (float)steps));
        return [.. line];
    }

    public Vector3[] Line(float t, float from = 0, float to = 1)
    {
        var steps = Sweep > 0 ? 8 : 1;
        var line = new Vector3[steps + 1];
        for (var i = 0; i <= steps; i++)
            line[i] = At(from + (to - from) * i / steps, t);
        return line;
    }

    public Vector3[] Hip(float u)
    {
        var steps = Sweep > 0 ? 8 : 1;
        var line = new Vector3[steps + 1];
        for (var i = 0; i <= steps; i++)
            line[i] = At(u, i / (float)steps);
        return line;
    }
}
