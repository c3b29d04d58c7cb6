using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// One surface of a model as the viewer sees it: x runs to the right, y up and z away from the viewer, in units. Between surfaces with the
/// same `Part`, there is a line only where one stands well in front of the other.
/// </summary>
public abstract class Surface
{
    public required int Part { get; init; }
    public required Func<Vector3, SKColor> Colour { get; init; }

    /// <summary>
    /// The number of the figure's piece that the surface belongs to. Each piece moves on its own, and lies over those with lower numbers.
    /// </summary>
    public int Piece { get; init; }

    /// <summary>The share of the surface's colour that is left in the shade.</summary>
    public float Shade { get; init; }

    /// <summary>`Low` and `High` are the corners of the area in the picture that the surface can cover.</summary>
    public Vector2 Low { get; protected init; }
    public Vector2 High { get; protected init; }

    /// <summary>
    /// Finds the nearest point of the surface at (x, y) in the picture; false when there is none. `own` is that point in the surface's own
    /// coordinates, for `Colour`.
    /// </summary>
    public abstract bool Meet(float x, float y, out float depth, out Vector3 normal, out Vector3 own);
}

/// <summary>An ellipsoid, by its middle and its three half axes. What lies beyond the plane `cut` is missing.</summary>
public sealed class Egg : Surface
{
    private readonly Vector3 _middle,
        _x,
        _y,
        _z,
        _ray;
    private readonly Vector4? _cut;

    public Egg(Vector3 middle, Vector3 x, Vector3 y, Vector3 z, Vector4? cut = null)
    {
        (_middle, _cut) = (middle, cut);
        // From here on, lengths are measured in half axes.
        (_x, _y, _z) = (x / x.LengthSquared(), y / y.LengthSquared(), z / z.LengthSquared());
        _ray = new Vector3(_x.Z, _y.Z, _z.Z);
        var reach = new Vector2(MathF.Sqrt(x.X * x.X + y.X * y.X + z.X * z.X), MathF.Sqrt(x.Y * x.Y + y.Y * y.Y + z.Y * z.Y));
        (Low, High) = (new Vector2(middle.X, middle.Y) - reach, new Vector2(middle.X, middle.Y) + reach);
    }

    public override bool Meet(float x, float y, out float depth, out Vector3 normal, out Vector3 own)
    {
        (depth, normal, own) = (0, default, default);
        var way = new Vector3(x, y, 0) - _middle;
        var from = new Vector3(Vector3.Dot(way, _x), Vector3.Dot(way, _y), Vector3.Dot(way, _z));
        var (a, b, c) = (_ray.LengthSquared(), Vector3.Dot(from, _ray), from.LengthSquared() - 1);
        var root = b * b - a * c;
        if (root < 0)
            return false;
        root = MathF.Sqrt(root);
        for (var side = -1; side < 2; side += 2)
        {
            depth = (side * root - b) / a;
            own = from + _ray * depth;
            // Where the near half is cut off, the inside of the far half is seen.
            if (_cut is { } cut && Vector3.Dot(own, new Vector3(cut.X, cut.Y, cut.Z)) > cut.W)
                continue;
            normal = Vector3.Normalize(_x * own.X + _y * own.Y + _z * own.Z) * -side;
            return true;
        }
        return false;
    }
}

/// <summary>Two balls and everything between them, such as a limb, a neck or a pole.</summary>
public sealed class Taper : Surface
{
    private readonly Vector3 _from,
        _axis;
    private readonly float _first,
        _last;

    public Taper(Vector3 from, Vector3 to, float first, float last)
    {
        (_from, _axis, _first, _last) = (from, to - from, first, last);
        var (a, b) = (new Vector2(from.X, from.Y), new Vector2(to.X, to.Y));
        Low = Vector2.Min(a - new Vector2(first), b - new Vector2(last));
        High = Vector2.Max(a + new Vector2(first), b + new Vector2(last));
    }

    public override bool Meet(float x, float y, out float depth, out Vector3 normal, out Vector3 own)
    {
        (depth, normal, own) = (float.MaxValue, default, default);
        var way = new Vector3(x, y, 0) - _from;
        var length = _axis.LengthSquared();
        var thins = _first - _last;
        var slope = length - thins * thins;
        if (slope > 1e-4f)
        {
            var along = Vector3.Dot(_axis, way);
            var a = slope - _axis.Z * _axis.Z;
            var b = slope * way.Z - along * _axis.Z + _axis.Z * thins * _first;
            var c = slope * way.LengthSquared() - along * along + along * thins * _first * 2 - length * _first * _first;
            var root = b * b - a * c;
            if (root < 0)
                return false;
            if (a > 1e-4f)
            {
                var t = (-MathF.Sqrt(root) - b) / a;
                var reach = along - _first * thins + t * _axis.Z;
                if (reach > 0 && reach < slope)
                {
                    var at = way with { Z = way.Z + t };
                    (depth, normal, own) = (t, Vector3.Normalize(at * slope - _axis * reach), new Vector3(0, reach / slope, 0));
                    return true;
                }
            }
        }
        End(way, _first, 0, ref depth, ref normal, ref own);
        End(way - _axis, _last, 1, ref depth, ref normal, ref own);
        return depth < float.MaxValue;
    }

    private static void End(Vector3 way, float radius, float along, ref float depth, ref Vector3 normal, ref Vector3 own)
    {
        var root = radius * radius - way.X * way.X - way.Y * way.Y;
        if (root < 0)
            return;
        var t = -way.Z - MathF.Sqrt(root);
        if (t < depth)
            (depth, normal, own) = (t, (way with { Z = way.Z + t }) / radius, new Vector3(0, along, 0));
    }
}

/// <summary>A triangle that is seen from both sides. Each corner has its normal, and the coordinates that `Colour` takes.</summary>
public sealed class Facet : Surface
{
    private readonly (Vector3 At, Vector3 Normal, Vector3 Own) _a,
        _b,
        _c;
    private readonly float _area;

    public Facet(
        (Vector3 At, Vector3 Normal, Vector3 Own) a,
        (Vector3 At, Vector3 Normal, Vector3 Own) b,
        (Vector3 At, Vector3 Normal, Vector3 Own) c
    )
    {
        (_a, _b, _c) = (a, b, c);
        var (low, high) = (Vector3.Min(a.At, Vector3.Min(b.At, c.At)), Vector3.Max(a.At, Vector3.Max(b.At, c.At)));
        (Low, High) = (new Vector2(low.X, low.Y), new Vector2(high.X, high.Y));
        _area = Cross(b.At - a.At, c.At - a.At);
    }

    private static float Cross(Vector3 one, Vector3 other) => one.X * other.Y - one.Y * other.X;

    public override bool Meet(float x, float y, out float depth, out Vector3 normal, out Vector3 own)
    {
        (depth, normal, own) = (0, default, default);
        if (MathF.Abs(_area) < 1e-5f)
            return false;
        var at = new Vector3(x, y, 0);
        var a = Cross(_b.At - at, _c.At - at) / _area;
        var b = Cross(_c.At - at, _a.At - at) / _area;
        var c = 1 - a - b;
        if (a < -1e-4f || b < -1e-4f || c < -1e-4f)
            return false;
        depth = a * _a.At.Z + b * _b.At.Z + c * _c.At.Z;
        normal = Vector3.Normalize(a * _a.Normal + b * _b.Normal + c * _c.Normal);
        if (normal.Z > 0)
            normal = -normal;
        own = a * _a.Own + b * _b.Own + c * _c.Own;
        return true;
    }
}
