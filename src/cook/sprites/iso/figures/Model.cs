using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// A small body out of limbs, balls, discs and plates that can be seen from any side. Its own places are (right, forward,
/// up) in units, seen from above and in front.
/// </summary>
public sealed class Model(int facing)
{
    private const float Flat = 0.5f,
        Upright = 0.9f;

    // 0 looks up the map, each step turns an eighth to the right.
    private readonly (float Sin, float Cos) _turn = MathF.SinCos(facing * MathF.PI / 4);
    private readonly List<(float Depth, Action<Brush, bool> Draw)> _pieces = [];

    /// <summary>Where everything added from now on is shifted to, such as onto a saddle.</summary>
    public Vector3 Offset { get; set; }
    public float Size { get; set; } = 1;

    private Vector3 Ground(Vector3 place)
    {
        place = place * Size + Offset;
        return new Vector3(place.Y * _turn.Sin + place.X * _turn.Cos, place.Y * _turn.Cos - place.X * _turn.Sin, place.Z);
    }

    private static SKPoint Screen(Vector3 ground) => new(ground.X, -ground.Y * Flat - ground.Z * Upright);

    public SKPoint Show(Vector3 place) => Screen(Ground(place));

    /// <summary>How far away from the viewer: what is farther is drawn first.</summary>
    private float DepthOf(Vector3 place)
    {
        var at = Ground(place);
        return at.Y * 0.87f - at.Z * 0.5f;
    }

    /// <summary>True when a point of a body's surface looks at the viewer.</summary>
    public bool IsSeen(Vector3 outwards) => DepthOf(outwards) <= DepthOf(default) + 0.1f;

    public void Limb(Vector3 from, Vector3 to, float radius, SKColor colour, float nearer = 0)
    {
        var (a, b, wide) = (Show(from), Show(to), radius * Size * 2);
        _pieces.Add(
            (
                DepthOf((from + to) / 2) - nearer,
                (brush, outline) =>
                {
                    if (outline)
                    {
                        brush.Line(a, b, Tones.Outline, wide + 2.2f);
                        return;
                    }
                    brush.Line(a, b, Tones.Outline.WithAlpha(150), wide + 0.9f);
                    brush.Line(a, b, colour.Times(0.78f), wide);
                    var shift = wide * 0.11f;
                    brush.Line(
                        new SKPoint(a.X - shift, a.Y - shift * 0.7f),
                        new SKPoint(b.X - shift, b.Y - shift * 0.7f),
                        colour,
                        wide * 0.72f
                    );
                }
            )
        );
    }

    public void Ball(Vector3 at, float radius, SKColor colour, float nearer = 0) =>
        Limb(at, at + new Vector3(0, 0, 0.01f), radius, colour, nearer);

    /// <summary>A thin round plate whose flat side looks along `towards`.</summary>
    public void Disc(
        Vector3 at,
        Vector3 towards,
        float radius,
        SKColor colour,
        SKColor rim,
        float nearer = 0,
        int spokes = 0,
        float turn = 0
    )
    {
        var normal = Vector3.Normalize(towards);
        var across = Vector3.Normalize(Vector3.Cross(MathF.Abs(normal.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ, normal));
        var upwards = Vector3.Cross(normal, across);
        SKPoint On(float angle, float share) => Show(at + (across * MathF.Cos(angle) + upwards * MathF.Sin(angle)) * radius * share);
        SKPoint[] Circle(float share) => [.. Enumerable.Range(0, 18).Select(i => On(i * MathF.Tau / 18, share))];
        var (outer, inner) = (Circle(1), Circle(0.74f));
        var lines = Enumerable
            .Range(0, spokes)
            .Select(i => (On(turn + i * MathF.Tau / spokes, 0.8f), On(turn + i * MathF.Tau / spokes, 0)))
            .ToArray();
        _pieces.Add(
            (
                DepthOf(at) - nearer,
                (brush, outline) =>
                {
                    using var whole = Brush.Polygon(outer);
                    if (outline)
                    {
                        brush.Outline(whole, 1.1f);
                        return;
                    }
                    using var face = Brush.Polygon(inner);
                    brush.Stroke(whole, Tones.Outline.WithAlpha(180), 1.1f);
                    brush.Fill(whole, rim);
                    brush.Fill(face, colour);
                    foreach (var (a, b) in lines)
                        brush.Line(a, b, rim, 1.1f);
                }
            )
        );
    }

    public void Plate(Vector3[] corners, SKColor colour, float nearer = 0)
    {
        var points = Array.ConvertAll(corners, Show);
        var middle = corners.Aggregate(Vector3.Zero, (sum, corner) => sum + corner) / corners.Length;
        _pieces.Add(
            (
                DepthOf(middle) - nearer,
                (brush, outline) =>
                {
                    using var path = Brush.Polygon(points);
                    if (outline)
                    {
                        brush.Outline(path, 1.1f);
                        return;
                    }
                    brush.Stroke(path, Tones.Outline.WithAlpha(150), 0.9f);
                    brush.Fill(path, colour);
                }
            )
        );
    }

    /// <summary>A box by two opposite corners; only the sides that can be seen are drawn.</summary>
    public void Block(Vector3 low, Vector3 high, SKColor colour, float nearer = 0)
    {
        Vector3 C(int x, int y, int z) => new(x == 0 ? low.X : high.X, y == 0 ? low.Y : high.Y, z == 0 ? low.Z : high.Z);
        (Vector3[] Corners, Vector3 Out)[] sides =
        [
            ([C(0, 0, 0), C(1, 0, 0), C(1, 0, 1), C(0, 0, 1)], -Vector3.UnitY),
            ([C(1, 1, 0), C(0, 1, 0), C(0, 1, 1), C(1, 1, 1)], Vector3.UnitY),
            ([C(0, 1, 0), C(0, 0, 0), C(0, 0, 1), C(0, 1, 1)], -Vector3.UnitX),
            ([C(1, 0, 0), C(1, 1, 0), C(1, 1, 1), C(1, 0, 1)], Vector3.UnitX),
            ([C(0, 0, 1), C(1, 0, 1), C(1, 1, 1), C(0, 1, 1)], Vector3.UnitZ),
        ];
        var seen = new List<(SKPoint[] Points, float Tone)>();
        foreach (var (corners, normal) in sides)
        {
            var way = new Vector2(normal.Y * _turn.Sin + normal.X * _turn.Cos, normal.Y * _turn.Cos - normal.X * _turn.Sin);
            if (normal.Z == 0 && way.Y > -0.01f)
                continue;
            seen.Add((Array.ConvertAll(corners, Show), normal.Z > 0 ? Tones.Top : 0.9f - way.X * 0.2f));
        }
        _pieces.Add(
            (
                DepthOf((low + high) / 2) - nearer,
                (brush, outline) =>
                {
                    foreach (var (points, tone) in seen)
                    {
                        using var path = Brush.Polygon(points);
                        if (outline)
                            brush.Outline(path, 1.1f);
                        else
                        {
                            brush.Fill(path, colour.Times(tone));
                            brush.Stroke(path, Tones.Outline.WithAlpha(150), 0.8f);
                        }
                    }
                }
            )
        );
    }

    /// <summary>Something drawn flat around a place, such as a cloth that always shows its broad side.</summary>
    public void Free(Vector3 at, Action<Brush, SKPoint, bool> draw, float nearer = 0)
    {
        var place = Show(at);
        _pieces.Add((DepthOf(at) - nearer, (brush, outline) => draw(brush, place, outline)));
    }

    /// <summary>First one dark shape around all, then the pieces from back to front.</summary>
    public void Draw(Brush brush)
    {
        foreach (var (_, draw) in _pieces)
            draw(brush, true);
        foreach (var (_, draw) in _pieces.OrderByDescending(piece => piece.Depth))
            draw(brush, false);
    }
}
