using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// A body turned on a wheel: columns, round towers, cones, domes, jars. Each ring has a height and a radius in cells.
public sealed class Turned : Solid
{
    private readonly Vector3 _foot;
    private readonly (float Z, float Radius)[] _rings;
    private readonly SKColor _colour;
    private readonly SKColor? _lid;
    private readonly Action<Brush>? _detail;

    public Turned(Vector3 foot, SKColor colour, (float Z, float Radius)[] rings, SKColor? lid = null, Action<Brush>? detail = null)
    {
        (_foot, _rings, _colour, _lid, _detail) = (foot, rings, colour, lid, detail);
        var reach = rings.Max(ring => ring.Radius);
        Low = foot - new Vector3(reach, reach, 0) + new Vector3(0, 0, rings.Min(ring => ring.Z));
        High = foot + new Vector3(reach, reach, rings.Max(ring => ring.Z));
    }

    /// Heights and radii of a rounded cap of the given size; a pinch above 0 gives it an onion's shape.
    public static (float Z, float Radius)[] Dome(float z, float radius, float height, float pinch = 0)
    {
        var rings = new (float, float)[13];
        for (var i = 0; i < rings.Length; i++)
        {
            var way = i / (float)(rings.Length - 1);
            var round = MathF.Sqrt(MathF.Max(0, 1 - way * way));
            var onion = way < 0.35f ? 1 + pinch * MathF.Sin(way / 0.35f * MathF.PI) : MathF.Pow(1 - (way - 0.35f) / 0.65f, 1 + pinch);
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
        using var whole = Silhouette(centre);
        brush.Stroke(whole, Tones.Outline, Brush.Outer * 2);
        brush.Fill(whole, _colour.Times(0.92f));
        brush.Canvas.Save();
        brush.Canvas.ClipPath(whole, antialias: true);
        using (var dark = Band(centre, 0.3f, 1.3f)) brush.Fill(dark, _colour.Times(Tones.Right));
        using (var light = Band(centre, -1.3f, -0.42f)) brush.Fill(light, _colour.Times(1.08f));
        brush.Canvas.Restore();
        if (_lid is { } lid && _rings[^1].Radius > 0.03f)
        {
            var (z, radius) = _rings[^1];
            var (wide, high) = (radius * Grid.Round, radius * Grid.Round / 2);
            var top = new SKPoint(centre.X, centre.Y - z);
            brush.Disc(top, wide, high, lid.Times(Tones.Top));
            brush.Ring(top, wide, high, Tones.Outline.WithAlpha(200), Brush.Inner);
        }
        _detail?.Invoke(brush);
    }

    private SKPath Silhouette(SKPoint centre)
    {
        SKPath? whole = null;
        for (var i = 0; i < _rings.Length; i++)
        {
            var (z, radius) = _rings[i];
            using var builder = new SKPathBuilder();
            var (wide, high) = (radius * Grid.Round, radius * Grid.Round / 2);
            builder.AddOval(new SKRect(centre.X - wide, centre.Y - z - high, centre.X + wide, centre.Y - z + high));
            var piece = builder.Detach();
            if (i > 0)
            {
                // The straight flanks between two rings; their ovals close it above and below.
                var (below, foot) = _rings[i - 1];
                var half = foot * Grid.Round;
                using var flanks = Brush.Polygon([
                    new(centre.X - half, centre.Y - below), new(centre.X + half, centre.Y - below),
                    new(centre.X + wide, centre.Y - z), new(centre.X - wide, centre.Y - z)]);
                piece = Join(piece, flanks);
            }
            whole = whole is null ? piece : Join(whole, piece);
            if (whole != piece) piece.Dispose();
        }
        return whole!;
    }

    private static SKPath Join(SKPath first, SKPath second)
    {
        var joined = first.Op(second, SKPathOp.Union);
        first.Dispose();
        return joined;
    }

    /// What lies between two shares of the radius, from the lowest to the highest ring.
    private SKPath Band(SKPoint centre, float from, float to)
    {
        var points = new List<SKPoint>();
        void Add(float share, int i, float drop) =>
            points.Add(new(centre.X + _rings[i].Radius * Grid.Round * share, centre.Y - _rings[i].Z + drop));
        Add(from, 0, 40);
        for (var i = 0; i < _rings.Length; i++) Add(from, i, 0);
        Add(from, _rings.Length - 1, -40);
        Add(to, _rings.Length - 1, -40);
        for (var i = _rings.Length - 1; i >= 0; i--) Add(to, i, 0);
        Add(to, 0, 40);
        return Brush.Polygon([.. points]);
    }
}
