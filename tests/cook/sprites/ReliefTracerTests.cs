/*
 * Draws a picture through ReliefTracer and checks that a colour covering little of it survives.
 * The one test paints a bitmap pixel by pixel, traces it onto an empty bitmap of the same size and
 * compares one pixel from each half of the snow.
 */
using Cook.Sprites.Iso;
using SkiaSharp;
using Xunit;

namespace Tests.Cook.Sprites;

public sealed class ReliefTracerTests
{
    [Fact]
    public void A_little_snow_on_much_rock_keeps_its_shaded_side()
    {
        const int side = 300;
        var (sunny, shaded) = (SKColors.White, new SKColor(0xb4, 0xc8, 0xe4));
        // Rock in many tones, and a square of snow that is a twentieth of all.
        var pixels = new SKColor[side * side];
        for (var y = 0; y < side; y++)
        for (var x = 0; x < side; x++)
        {
            var rock = (byte)(60 + x / 3);
            // The snow is 66 × 66 = 4356 of 90000 pixels, against a hundred greys of rock from 60
            // to 159.
            var isSnow = x < 66 && y < 66;
            pixels[x + y * side] = isSnow ? (x < 33 ? sunny : shaded) : new SKColor(rock, rock, rock);
        }
        using var mountain = new SKBitmap(side, side, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = pixels };

        using var drawn = new SKBitmap(side, side, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(drawn))
            new ReliefTracer(mountain).Draw(canvas);

        Assert.Equal((sunny, shaded), (drawn.GetPixel(16, 30), drawn.GetPixel(50, 30)));
    }
}
