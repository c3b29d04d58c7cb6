/*
 * Compares Thinner.Thin with Skia's erode filter, byte for byte. The filter draws a filtered copy
 * first, because Thin changes the pixels of the picture in place.
 */
using Cook.Sprites;
using SkiaSharp;
using Xunit;

namespace Tests.Cook.Sprites;

public class ThinnerTests
{
    /// <summary>
    /// A reach of 40 exceeds the picture's height of 30, so the window hangs over both edges.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(40)]
    public void It_leaves_what_the_drawing_librarys_filter_would(int reach)
    {
        using var picture = new SKBitmap(90, 30);
        using (var canvas = new SKCanvas(picture))
        {
            canvas.Clear();
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.SaddleBrown.WithAlpha(200) };
            canvas.DrawCircle(30, 15, 14, paint);
            paint.Color = SKColors.Teal;
            // Reaches to x 95 and y 34, past the right and bottom edges, so the border of the
            // picture is tested too.
            canvas.DrawOval(70, 20, 25, 14, paint);
        }
        using var expected = new SKBitmap(picture.Info);
        using (var canvas = new SKCanvas(expected))
        {
            canvas.Clear();
            using var filter = SKImageFilter.CreateErode(reach, reach);
            using var paint = new SKPaint { ImageFilter = filter };
            canvas.DrawBitmap(picture, 0, 0, SKSamplingOptions.Default, paint);
        }

        Thinner.Thin(picture.GetPixelSpan(), picture.Width, reach);
        Assert.Equal(expected.Bytes, picture.Bytes);
    }
}
