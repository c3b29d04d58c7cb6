/*
 * Records solids into a Skia picture and finds the area it covers. `Of` moves the pivot to the
 * origin, then draws floors, the shadow over them, and the standing solids in the order `Sorted`
 * gives. The finished recording goes to `Measure`, which renders it small and reads the bounds off
 * the pixels.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// A drawn sprite, measured in units with its pivot at (0, 0).
public sealed record Picture(string Name, SKRect Bounds, SKPicture Drawing)
{
    /// Draws the solids from back to front, their shadow first.
    public static Picture Of(string name, IReadOnlyList<Solid> solids, Vector3 pivot, bool shadow = true)
    {
        var area = new SKRect(-2048, -2048, 2048, 2048);
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(area);
        var origin = Grid.Project(pivot);
        canvas.Translate(-origin.X, -origin.Y);
        using var brush = new Brush(canvas);
        foreach (var floor in solids.Where(solid => solid.IsFlat)) floor.Draw(brush);
        if (shadow) DrawShadow(brush, solids);
        foreach (var solid in Sorted(solids.Where(solid => !solid.IsFlat))) solid.Draw(brush);
        var drawing = recorder.EndRecording();
        return new Picture(name, Measure(drawing), drawing);
    }

    private static void DrawShadow(Brush brush, IReadOnlyList<Solid> solids)
    {
        using var soften = SKImageFilter.CreateBlur(0.8f, 0.8f);
        // The layer's alpha is applied once, on `Restore`. The shapes inside are filled opaque, so
        // overlapping shadows do not add up to darker patches.
        using var layer = new SKPaint { Color = SKColors.Black.WithAlpha(Tones.Shadow.Alpha), ImageFilter = soften };
        brush.Canvas.SaveLayer(layer);
        foreach (var solid in solids)
            foreach (var shape in solid.Shadow)
            {
                using var path = Brush.PathOf(shape);
                brush.Fill(path, Tones.Shadow.WithAlpha(255));
            }
        brush.Canvas.Restore();
    }

    /// Repeatedly takes a solid that nothing left stands behind; where three overlap in a ring, the farthest.
    private static List<Solid> Sorted(IEnumerable<Solid> solids)
    {
        var left = new List<Solid>(solids);
        var order = new List<Solid>(left.Count);
        while (left.Count > 0)
        {
            // In a ring each solid has another behind it, so the search finds none. Taking the
            // largest x + y then breaks the ring and makes sure each round removes one.
            var next = left.Find(solid => left.TrueForAll(other => other == solid || !other.IsBehind(solid)))
                ?? left.MaxBy(solid => solid.Low.X + solid.Low.Y)!;
            left.Remove(next);
            order.Add(next);
        }
        return order;
    }

    /// What the drawing really covers, found on a small picture of it.
    public static SKRect Measure(SKPicture drawing)
    {
        // One pixel stands for 4 units, so 256 pixels see -512 to 512; anything drawn beyond that
        // is not counted.
        const int step = 4, size = 1024 / step;
        using var small = new SKBitmap(new SKImageInfo(size, size, SKColorType.Alpha8));
        using var canvas = new SKCanvas(small);
        canvas.Translate(size / 2f, size / 2f);
        canvas.Scale(1f / step);
        canvas.DrawPicture(drawing);
        canvas.Flush();
        int left = size, top = size, right = -1, bottom = -1;
        var pixels = small.GetPixelSpan();
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
                if (pixels[y * small.RowBytes + x] > 0)
                {
                    left = Math.Min(left, x);
                    right = Math.Max(right, x);
                    top = Math.Min(top, y);
                    bottom = Math.Max(bottom, y);
                }
        // `right` is still -1 when no pixel was touched.
        if (right < 0) return SKRect.Empty;
        // The + 1 takes in the whole last pixel: a single hit at x = 130 gives 8 to 12.
        return new SKRect((left - size / 2) * step, (top - size / 2) * step, (right + 1 - size / 2) * step, (bottom + 1 - size / 2) * step);
    }
}
