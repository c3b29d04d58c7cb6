using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>An isometric drawing that can be painted at any scale. It is measured in units, and its pivot is at (0, 0).</summary>
public sealed record IsoPicture(string Name, SKRect Bounds, SKPicture Drawing)
{
    // A shadow's edge fades over this many units.
    private const float ShadowBlur = 1.6f;

    /// <summary>The picture's size, and its pivot as seen from the upper left corner.</summary>
    public (Vector2 Size, Vector2 Pivot) Frame => (new(Bounds.Width, Bounds.Height), new(-Bounds.Left, -Bounds.Top));

    public SKBitmap Paint(float scale)
    {
        var bitmap = new SKBitmap(
            new SKImageInfo(
                (int)MathF.Ceiling(Bounds.Width * scale),
                (int)MathF.Ceiling(Bounds.Height * scale),
                SKColorType.Rgba8888,
                SKAlphaType.Premul
            )
        );
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(scale);
        canvas.Translate(-Bounds.Left, -Bounds.Top);
        canvas.DrawPicture(Drawing);
        return bitmap;
    }

    /// <summary>
    /// Draws the solids from back to front, above their shadow. `shadow` is "true", "false", or "only" for just the ground and the shadow.
    /// </summary>
    public static IsoPicture Of(
        string name,
        IReadOnlyList<Solid> solids,
        Vector3 pivot,
        string shadow = "true",
        float lines = 1,
        float zoom = 1,
        float haze = 0
    )
    {
        var area = new SKRect(-2048, -2048, 2048, 2048);
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(area, useRTree: true);
        var origin = Grid.Project(pivot);
        canvas.Scale(zoom);
        canvas.Translate(-origin.X, -origin.Y);
        using var brush = new Brush(canvas, lines, haze);
        foreach (var floor in solids.Where(solid => solid.IsFlat))
            floor.Draw(brush);
        if (shadow != "false")
            DrawShadow(brush, solids);
        if (shadow != "only")
            foreach (var solid in Sorted(solids.Where(solid => !solid.IsFlat)))
                solid.Draw(brush);
        var drawing = recorder.EndRecording();
        // Because of `useRTree`, `CullRect` is only the area that the drawing covers, not the whole area of the recorder.
        var bounds = drawing.CullRect;
        return new IsoPicture(
            name,
            new SKRect(MathF.Floor(bounds.Left), MathF.Floor(bounds.Top), MathF.Ceiling(bounds.Right), MathF.Ceiling(bounds.Bottom)),
            drawing
        );
    }

    // Draws the shadows of all solids as one path, so that they are no darker where they overlap.
    private static void DrawShadow(Brush brush, IReadOnlyList<Solid> solids)
    {
        using var builder = new SKPathBuilder();
        foreach (var solid in solids)
        foreach (var shape in solid.Shadow)
        {
            var corners = Array.ConvertAll(shape, Grid.Project);
            float area = 0;
            for (var i = 0; i < corners.Length; i++)
            {
                var next = corners[(i + 1) % corners.Length];
                area += corners[i].X * next.Y - next.X * corners[i].Y;
            }
            // All outlines must turn the same way, or two that overlap would cancel each other out.
            if (area < 0)
                Array.Reverse(corners);
            builder.AddPoly(corners, true);
        }
        using var path = builder.Detach();
        path.FillType = SKPathFillType.Winding;
        brush.Soft(path, Tones.Shadow, ShadowBlur);
    }

    /// <summary>
    /// Sorts solids from back to front. The next one is always a solid that has no other behind it. If every solid has another behind it,
    /// the farthest is next.
    /// </summary>
    internal static List<Solid> Sorted(IEnumerable<Solid> solids)
    {
        var left = new List<Solid>(solids);
        var order = new List<Solid>(left.Count);
        while (left.Count > 0)
        {
            var next =
                left.Find(solid => left.TrueForAll(other => other == solid || !other.IsBehind(solid)))
                ?? left.MaxBy(solid => solid.Low.X + solid.Low.Y)!;
            left.Remove(next);
            order.Add(next);
        }
        return order;
    }
}
