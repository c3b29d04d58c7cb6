using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Draws a roof: its slopes with their straw, shingles or tiles, the eaves' edge and the ridges.</summary>
public static class Roofing
{
    public static void Draw(Brush brush, RoofPlan plan, SKColor kind, SKColor wall, Style style)
    {
        var colour = style.Roof(kind);
        var isThatch = style.Cover == Cover.Thatch;
        var seen = plan.Slopes.FindAll(slope => Grid.Faces(slope.Outline()));
        var faces = plan.Gables.ConvertAll(gable => new Face(gable, wall.Times(0.9f)));
        foreach (var slope in seen)
            if (Eave(slope, colour.Times(0.74f), isThatch ? 3.6f * brush.Lines : 2.4f * brush.Lines) is { } eave)
                faces.Add(eave);
        foreach (var slope in seen)
            faces.Add(new Face(slope.Outline(), colour) { Tone = slope.Tone });
        brush.Solid(faces);
        foreach (var slope in seen)
            Lay(brush, slope, colour, style.Cover);
        var ridges = seen.SelectMany(RidgesOf).ToList();
        foreach (var ridge in ridges)
            Trace(brush, ridge, colour.Edge(), 2.8f);
        foreach (var ridge in ridges)
            Trace(brush, ridge, style.Ridge, 1.6f);
    }

    /// <summary>Draws an emblem in white tiles on the roof's largest side that is seen. It stands upright for the viewer.</summary>
    public static void DrawEmblem(Brush brush, RoofPlan plan, string emblem)
    {
        var slope = plan.Slopes.FindAll(IsNear).MaxBy(slope => Length(slope.At(0, 0.5f), slope.At(1, 0.5f)));
        if (slope is null)
            return;
        var along = slope.At(1, 0) - slope.At(0, 0);
        var half = (Grid.Project(slope.At(0.5f, 0)).Y - Grid.Project(slope.At(0.5f, 1)).Y) * 0.36f;
        var across = Grid.Project(along / along.Length() * (half / Grid.HalfWidth));
        DrawEmblem(brush, slope.At(0.5f, 0.47f), across, half, slope.Tone * 1.15f, emblem);
    }

    /// <summary>Draws an emblem in white on a level floor. `half` is half its width in units.</summary>
    public static void DrawEmblem(Brush brush, Vector3 middle, float half, string emblem) =>
        DrawEmblem(brush, middle, new SKPoint(half, 0), half / 2, 1, emblem);

    // Draws an emblem around `middle`. It reaches `across` to the right, and `down` units below.
    private static void DrawEmblem(Brush brush, Vector3 middle, SKPoint across, float down, float tone, string emblem)
    {
        var centre = Grid.Project(middle);
        brush.Canvas.Save();
        brush.Canvas.Concat(new SKMatrix(across.X / 10, 0, centre.X, across.Y / 10, down / 10, centre.Y, 0, 0, 1));
        foreach (var (path, _) in Emblems.Find(emblem))
        {
            brush.Stroke(path, Tones.Outline.WithAlpha(120), 2);
            brush.Fill(path, SKColors.White.Lit(MathF.Min(tone, 1)));
        }
        brush.Canvas.Restore();
    }

    private static bool IsLeft(Slope slope) => slope.EaveStart.X == slope.EaveEnd.X;

    // True when the slope's eaves hang over a wall that is seen.
    private static bool IsNear(Slope slope) => IsLeft(slope) ? slope.EaveStart.Y >= slope.EaveEnd.Y : slope.EaveStart.X <= slope.EaveEnd.X;

    // Returns the edge of a slope's eaves; null when it is turned away from the viewer.
    private static Face? Eave(Slope slope, SKColor colour, float thickness)
    {
        if (!IsNear(slope))
            return null;
        var isLeft = IsLeft(slope);
        var line = slope.Line(0);
        var under = line.Reverse().Select(point => point with { Z = point.Z - thickness });
        return new Face([.. line, .. under], colour) { BothSides = true, Tone = isLeft ? Tones.Left : Tones.Right };
    }

    private static IEnumerable<Vector3[]> RidgesOf(Slope slope)
    {
        yield return slope.Hip(0);
        yield return slope.Hip(1);
        if (slope.RidgeStart != slope.RidgeEnd)
            yield return slope.Line(1);
    }

    // Covers a slope with rows of straw, shingles or tiles. It becomes lighter towards the ridge, and single pieces stand out.
    private static void Lay(Brush brush, Slope slope, SKColor colour, Cover cover)
    {
        using (var whole = Brush.PathOf(slope.Outline()))
        {
            var (eave, ridge) = (Grid.Project(slope.At(0.5f, 0)), Grid.Project(slope.At(0.5f, 1)));
            brush.Shade(whole, eave, ridge, colour.Lit(slope.Tone * 0.93f), colour.Lit(slope.Tone * 1.12f));
        }
        var courses = Math.Clamp(
            (int)(Length(slope.At(0.5f, 0), slope.At(0.5f, 1)) / (cover == Cover.Thatch ? 11 : 6.5f) / brush.Lines),
            2,
            8
        );
        using SKPathBuilder light = new(),
            dark = new(),
            seams = new();
        for (var course = 0; course < courses; course++)
        {
            var (low, high) = (course / (float)courses, (course + 1f) / courses);
            if (course > 0)
                seams.AddPoly(Array.ConvertAll(slope.Line(low, 0.01f, 0.99f), Grid.Project), false);
            var pieces = (int)(Length(slope.At(0, low), slope.At(1, low)) / (cover == Cover.Thatch ? 2.4f : 6) / brush.Lines);
            for (var i = 0; i < pieces; i++)
            {
                var luck = Scatter.At(i, course);
                if (luck is > 0.2f and < 0.8f)
                    continue;
                var (from, to) = (i / (float)pieces, (i + 0.9f) / pieces);
                Vector3[] piece = [slope.At(from, low), slope.At(to, low), slope.At(to, high), slope.At(from, high)];
                (luck < 0.5f ? dark : light).AddPoly(Array.ConvertAll(piece, Grid.Project), true);
            }
        }
        using SKPath lighter = light.Detach(),
            darker = dark.Detach(),
            lines = seams.Detach();
        brush.Fill(lighter, colour.Lit(slope.Tone * 1.3f).WithAlpha(105));
        brush.Fill(darker, colour.Lit(slope.Tone * 0.74f).WithAlpha(85));
        brush.Stroke(lines, colour.Lit(slope.Tone * 0.62f).WithAlpha(140), 0.8f * brush.Lines);
    }

    // Returns a distance on a slope in units of the picture, as if the slope were seen from the front.
    private static float Length(Vector3 from, Vector3 to) => ((to - from) * new Vector3(36, 36, 1)).Length();

    private static void Trace(Brush brush, Vector3[] line, SKColor colour, float width)
    {
        using var path = Brush.Polygon(Array.ConvertAll(line, Grid.Project), close: false);
        brush.Stroke(path, colour, width * brush.Lines);
    }
}
