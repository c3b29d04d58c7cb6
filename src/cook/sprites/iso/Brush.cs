using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Draws faces, lines and wall decoration of solids on a canvas, whose origin is the corner (0, 0, 0) of the grid.</summary>
public sealed class Brush(SKCanvas canvas, float lines = 1, float haze = 0) : IDisposable
{
    // The width of the line around a solid, in units of the picture.
    public const float Outer = 1f;

    // The width of the lines between a solid's faces, in units of the picture.
    public const float Inner = 0.7f;

    private readonly SKPaint _fill = new() { IsAntialias = true };
    private readonly SKPaint _line = new()
    {
        IsAntialias = true,
        IsStroke = true,
        StrokeJoin = SKStrokeJoin.Round,
        StrokeCap = SKStrokeCap.Round,
    };

    // The scale that `At` has set, divided by `lines`. Outlines are divided by it, so that their width stays the same at any scale.
    private float _zoom = 1 / lines;

    // Distant things take on this colour. It has no violet in it, since the game recognises window panes by a little violet.
    private static readonly SKColor Haze = Tones.Parse("#d0bca6");

    /// <summary>The width of lines, as a factor of the usual one. Pictures that are shown much enlarged have finer lines.</summary>
    public float Lines => lines;

    public SKCanvas Canvas => canvas;

    /// <summary>Calls `draw` with `place` as the origin and with another scale.</summary>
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

    /// <summary>Draws the outline of a shape. Fill the shape afterwards, which hides the line's inner half.</summary>
    public void Outline(SKPath path, float width = Outer) => Stroke(path, Tones.Outline, width * 2 / _zoom);

    /// <summary>Draws the outline in a dark tone of `inside`, the colour that will fill the shape.</summary>
    public void Outline(SKPath path, SKColor inside, float width = Outer) => Stroke(path, inside.Edge(), width * 2 / _zoom);

    /// <summary>Draws the outline of a disc. Fill the disc afterwards.</summary>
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

    /// <summary>
    /// Draws a closed solid, with a firm line around it and finer lines between its faces. Faces turned away from the viewer are left out.
    /// </summary>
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

    /// <summary>Fills a shape whose edge fades out over `blur` units.</summary>
    public void Soft(SKPath path, SKColor colour, float blur)
    {
        using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        _fill.MaskFilter = filter;
        Fill(path, colour);
        _fill.MaskFilter = null;
    }

    /// <summary>Fills a shape with colours that change evenly from one point to the other.</summary>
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

    /// <summary>Draws a line with an outline of its own, for poles, beams and thick ropes.</summary>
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

    /// <summary>
    /// Lets `draw` paint on an upright wall: x runs along the wall from `corner` and y upwards, both in units of the picture.
    /// </summary>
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

    /// <summary>Draws a framed opening with a flat or round top. `u` and `v` are its least x and y on the wall (`OnWall`).</summary>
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
    /// <summary>Replaces the brightness that follows from the face's direction; null to keep it.</summary>
    public float? Tone { get; init; }

    /// <summary>The opacity of the line around the face, up to 255.</summary>
    public byte Seam { get; init; } = 200;

    public bool BothSides { get; init; }
}
