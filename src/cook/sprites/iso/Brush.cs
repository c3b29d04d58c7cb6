using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Draws faces, lines and wall decoration of solids on a canvas whose origin is the corner (0, 0, 0).</summary>
public sealed class Brush(SKCanvas canvas, float lines = 1, float haze = 0) : IDisposable
{
    public const float Outer = 1f;
    public const float Inner = 0.7f;

    private readonly SKPaint _fill = new() { IsAntialias = true };
    private readonly SKPaint _line = new()
    {
        IsAntialias = true,
        IsStroke = true,
        StrokeJoin = SKStrokeJoin.Round,
        StrokeCap = SKStrokeCap.Round,
    };

    /// <summary>How much larger than drawn a part is shown; outlines keep their width.</summary>
    private float _zoom = 1 / lines;

    // Colours with as much red as blue, so that panes are still told by their violet.
    private static readonly SKColor Haze = Tones.Parse("#d0bca6");

    /// <summary>How wide lines are beside the usual ones: what is shown much enlarged has finer ones.</summary>
    public float Lines => lines;

    public SKCanvas Canvas => canvas;

    /// <summary>Draws around a point at another size.</summary>
    public void At(SKPoint place, float scale, Action draw)
    {
        var outer = _zoom;
        _zoom *= scale;
        canvas.Save();
        canvas.Translate(place.X, place.Y);
        canvas.Scale(scale);
        draw();
        canvas.Restore();
        _zoom = outer;
    }

    /// <summary>The outline of a shape that is filled afterwards.</summary>
    public void Outline(SKPath path, float width = Outer) => Stroke(path, Tones.Outline, width * 2 / _zoom);

    /// <summary>The same in a dark tone of the colour that will fill it.</summary>
    public void Outline(SKPath path, SKColor inside, float width = Outer) => Stroke(path, inside.Edge(), width * 2 / _zoom);

    /// <summary>The outline of a disc that is filled afterwards.</summary>
    public void Outline(SKPoint centre, float width, float height, float line = 0.95f) =>
        Disc(centre, width + line / _zoom, height + line / _zoom, Tones.Outline);

    public void Dispose()
    {
        _fill.Dispose();
        _line.Dispose();
    }

    private SKColor Hazy(SKColor colour) => colour.Mix(Haze, haze);

    public static SKPath PathOf(ReadOnlySpan<Vector3> face)
    {
        Span<SKPoint> corners = stackalloc SKPoint[face.Length];
        for (var i = 0; i < face.Length; i++)
            corners[i] = Grid.Project(face[i]);
        return Polygon(corners);
    }

    public static SKPath Polygon(ReadOnlySpan<SKPoint> corners, bool close = true)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(corners, close);
        return builder.Detach();
    }

    /// <summary>A closed solid: one firm line around it, finer ones between its faces. Faces turned away are left out.</summary>
    public void Solid(IReadOnlyList<Face> faces)
    {
        var seen = new List<(SKPath Path, Face Face)>(faces.Count);
        foreach (var face in faces)
            if (face.BothSides || Grid.Faces(face.Corners))
                seen.Add((PathOf(face.Corners), face));
        using (var all = new SKPathBuilder())
        {
            foreach (var (path, _) in seen)
                all.AddPath(path);
            using var whole = all.Detach();
            if (seen.Count > 0)
                Outline(whole, seen[^1].Face.Colour);
        }
        foreach (var (path, face) in seen)
        {
            var colour = face.Colour.Lit(face.Tone ?? Tones.Of(face.Corners));
            Fill(path, colour);
            Stroke(path, colour.Times(0.72f).WithAlpha(face.Seam), Inner * lines);
            path.Dispose();
        }
    }

    public void Fill(SKPath path, SKColor colour)
    {
        _fill.Color = Hazy(colour);
        canvas.DrawPath(path, _fill);
    }

    /// <summary>Fills with an edge that fades over so many units.</summary>
    public void Soft(SKPath path, SKColor colour, float blur)
    {
        using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        _fill.MaskFilter = filter;
        Fill(path, colour);
        _fill.MaskFilter = null;
    }

    /// <summary>Fills with colours that run evenly from one point to the other.</summary>
    public void Shade(SKPath path, SKPoint from, SKPoint to, params SKColor[] colours)
    {
        using var shader = SKShader.CreateLinearGradient(from, to, Array.ConvertAll(colours, Hazy), SKShaderTileMode.Clamp);
        _fill.Shader = shader;
        _fill.Color = SKColors.White;
        canvas.DrawPath(path, _fill);
        _fill.Shader = null;
    }

    public void Stroke(SKPath path, SKColor colour, float width)
    {
        _line.Color = Hazy(colour);
        _line.StrokeWidth = width;
        canvas.DrawPath(path, _line);
    }

    public void Line(Vector3 from, Vector3 to, SKColor colour, float width) => Line(Grid.Project(from), Grid.Project(to), colour, width);

    public void Line(SKPoint from, SKPoint to, SKColor colour, float width)
    {
        _line.Color = Hazy(colour);
        _line.StrokeWidth = width;
        canvas.DrawLine(from, to, _line);
    }

    /// <summary>A line with an outline of its own: poles, beams, ropes of some strength.</summary>
    public void Pole(SKPoint from, SKPoint to, SKColor colour, float width)
    {
        Line(from, to, colour.Edge(), width + Outer * 1.6f / _zoom);
        Line(from, to, colour, width);
    }

    public void Disc(SKPoint centre, float width, float height, SKColor colour)
    {
        _fill.Color = Hazy(colour);
        canvas.DrawOval(centre, new SKSize(width, height), _fill);
    }

    public void Ring(SKPoint centre, float width, float height, SKColor colour, float line)
    {
        _line.Color = Hazy(colour);
        _line.StrokeWidth = line;
        canvas.DrawOval(centre, new SKSize(width, height), _line);
    }

    public void Rect(float x, float y, float width, float height, SKColor colour)
    {
        _fill.Color = Hazy(colour);
        canvas.DrawRect(x, y, width, height, _fill);
    }

    /// <summary>Draws on an upright wall: u runs along it from the given corner, v upwards, both in units of the picture.</summary>
    public void OnWall(bool left, Vector3 corner, Action<Brush> draw)
    {
        var origin = Grid.Project(corner);
        canvas.Save();
        canvas.Concat(
            left ? new SKMatrix(-1, 0, origin.X, -0.5f, -1, origin.Y, 0, 0, 1) : new SKMatrix(1, 0, origin.X, -0.5f, -1, origin.Y, 0, 0, 1)
        );
        draw(this);
        canvas.Restore();
    }

    /// <summary>A framed opening with a flat or round top.</summary>
    public void Opening(float u, float v, float width, float height, bool arched, SKColor inside, SKColor frame, float border = 1.2f)
    {
        using var path = Arch(u, v, width, height, arched);
        Stroke(path, frame.Edge(), (border * 2 + 0.9f) * lines);
        Stroke(path, frame, border * 2 * lines);
        Fill(path, inside);
    }

    public static SKPath Arch(float u, float v, float width, float height, bool arched)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(u, v);
        if (arched)
        {
            var spring = v + height - width / 2;
            builder.LineTo(u, spring);
            builder.CubicTo(u, spring + width * 0.67f, u + width, spring + width * 0.67f, u + width, spring);
        }
        else
        {
            builder.LineTo(u, v + height);
            builder.LineTo(u + width, v + height);
        }
        builder.LineTo(u + width, v);
        builder.Close();
        return builder.Detach();
    }
}

/// <summary>One flat side of a solid, its corners counter-clockwise as seen from outside.</summary>
public sealed record Face(Vector3[] Corners, SKColor Colour)
{
    /// <summary>Replaces the tone that follows from the face's direction.</summary>
    public float? Tone { get; init; }

    /// <summary>How strong the line around it is.</summary>
    public byte Seam { get; init; } = 200;

    public bool BothSides { get; init; }
}
