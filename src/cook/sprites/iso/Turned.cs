using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// A round body, as if made on a lathe: columns, round towers, cones, domes, jars. Each ring has a height in units and a radius in cells.
/// </summary>
public sealed class Turned : Solid
{
    // Strips of light and shade on the body, from left to right. `From` and `To` are fractions of the radius.
    private static readonly (float From, float To, float Tone)[] Bands =
    [
        (-1, -0.2f, 1.05f),
        (-0.74f, -0.44f, 1.17f),
        (0.02f, 1, 0.87f),
        (0.28f, 1, 0.73f),
        (0.58f, 1, 0.58f),
    ];

    private readonly Vector3 _foot;
    private readonly (float Z, float Radius)[] _rings;
    private readonly SKColor _colour;
    private readonly SKColor? _topColour;
    private readonly Action<Brush>? _detail;

    /// <summary>The height of one row of stones or tiles, in units; 0 for a smooth body.</summary>
    public float Course { get; init; }

    /// <summary>True when lines run from the foot to the top, as on a dome.</summary>
    public bool HasRibs { get; init; }

    public Turned(Vector3 foot, SKColor colour, (float Z, float Radius)[] rings, SKColor? lid = null, Action<Brush>? detail = null)
    {
        (_foot, _rings, _colour, _topColour, _detail) = (foot, rings, colour, lid, detail);
        var reach = rings.Max(ring => ring.Radius);
        Low = foot - new Vector3(reach, reach, 0) + new Vector3(0, 0, rings.Min(ring => ring.Z));
        High = foot + new Vector3(reach, reach, rings.Max(ring => ring.Z));
    }

    /// <summary>Returns the rings of a dome. A `pinch` above 0 gives it the shape of an onion.</summary>
    public static (float Z, float Radius)[] Dome(float z, float radius, float height, float pinch = 0)
    {
        var rings = new (float, float)[13];
        for (var i = 0; i < rings.Length; i++)
        {
            var way = i / (float)(rings.Length - 1);
            var round = MathF.Sqrt(MathF.Max(0, 1 - way * way));
            var onion = MathF.Pow(MathF.Max(0, MathF.Cos(way * MathF.PI / 2)), 0.8f) * (1 + pinch * 1.6f * MathF.Sin(way * MathF.PI));
            rings[i] = (z + height * way, radius * (pinch > 0 ? MathF.Max(onion, 0.02f) : round));
        }
        return rings;
    }

    public override IEnumerable<Vector3[]> Shadow
    {
        get
        {
            Vector3[]? below = null;
            foreach (var (z, radius) in _rings)
            {
                var ring = new Vector3[12];
                for (var i = 0; i < 12; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.PI / 6);
                    ring[i] = Grid.Shadow(_foot + new Vector3(cos * radius, sin * radius, z));
                }
                yield return ring;
                if (below is not null)
                    for (var i = 0; i < 12; i++)
                        yield return [below[i], below[(i + 1) % 12], ring[(i + 1) % 12], ring[i]];
                below = ring;
            }
        }
    }

    public override void Draw(Brush brush)
    {
        var centre = Grid.Project(_foot);
        using var whole = Band(centre, -1, 1);
        brush.Outline(whole, _colour);
        brush.Fill(whole, _colour.Lit(0.96f));
        foreach (var (from, to, tone) in Bands)
        {
            using var band = Band(centre, from, to);
            brush.Fill(band, _colour.Lit(tone));
        }
        if (Course > 0)
            DrawCourses(brush, centre);
        if (HasRibs)
            DrawRibs(brush, centre);
        if (_topColour is { } lid && _rings[^1].Radius > 0.03f)
        {
            var (z, radius) = _rings[^1];
            var (wide, high) = (radius * Grid.Round, radius * Grid.Round / 2);
            var top = new SKPoint(centre.X, centre.Y - z);
            brush.Disc(top, wide, high, lid.Lit(Tones.Top));
            brush.Ring(top, wide, high, _colour.Times(0.6f), Brush.Inner);
        }
        _detail?.Invoke(brush);
    }

    private void DrawCourses(Brush brush, SKPoint centre)
    {
        var (foot, top) = (_rings[0], _rings[^1]);
        for (var z = foot.Z + Course; z < top.Z - 2; z += Course)
        {
            var radius = float.Lerp(foot.Radius, top.Radius, (z - foot.Z) / (top.Z - foot.Z));
            using var arc = Brush.Polygon(
                [.. Enumerable.Range(0, 13).Select(i => Near(centre, z, radius, i * MathF.PI / 12))],
                close: false
            );
            brush.Stroke(arc, _colour.Lit(0.5f).WithAlpha(70), 0.7f * brush.Lines);
        }
    }

    private void DrawRibs(Brush brush, SKPoint centre)
    {
        for (var i = 1; i < 6; i++)
        {
            using var rib = Brush.Polygon([.. _rings.Select(ring => Near(centre, ring.Z, ring.Radius, i * MathF.PI / 6))], close: false);
            brush.Stroke(rib, _colour.Lit(0.6f).WithAlpha(130), 2 * brush.Lines);
            brush.Stroke(rib, _colour.Mix(SKColors.White, 0.5f).Lit(0.75f + i * 0.07f), 0.9f * brush.Lines);
        }
    }

    // Returns a point on the body's side towards the viewer. `angle` runs from the right edge to the left one.
    private static SKPoint Near(SKPoint centre, float z, float radius, float angle) =>
        centre + new SKPoint(MathF.Cos(angle) * radius * Grid.Round, MathF.Sin(angle) * radius * Grid.Round / 2 - z);

    // Returns the strip of the body between two fractions of the radius, from -1 (left) to 1 (right). It reaches from the near edge of the
    // foot to the far edge of the top.
    private SKPath Band(SKPoint centre, float from, float to)
    {
        const int steps = 12;
        var points = new List<SKPoint>(2 * steps + 2 * _rings.Length);
        void Add(float share, int ring, float side)
        {
            var (wide, rise) = (_rings[ring].Radius * Grid.Round, MathF.Sqrt(MathF.Max(0, 1 - share * share)) * side);
            points.Add(new(centre.X + wide * share, centre.Y - _rings[ring].Z + wide / 2 * rise));
        }
        for (var i = 0; i <= steps; i++)
            Add(from + (to - from) * i / steps, 0, 1);
        for (var i = 1; i < _rings.Length - 1; i++)
            Add(to, i, 0);
        for (var i = steps; i >= 0; i--)
            Add(from + (to - from) * i / steps, _rings.Length - 1, -1);
        for (var i = _rings.Length - 2; i > 0; i--)
            Add(from, i, 0);
        return Brush.Polygon([.. points]);
    }
}
