using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// What one sees on the large faces of a painted mountain from near: ledges that catch the sun, cracks below them, and hollows in the snow.
/// `corner` is where the picture's upper left lies in the drawing, whose units have so many pixels.
/// </summary>
public sealed class MountainFaces(SKBitmap picture, float fineness, SKPoint corner)
{
    // Units from one of them to the next, and to the end of the plain rock that each needs around it.
    private const float Spacing = 9,
        Room = 3;

    // What is less bright than this is a line or its shade, and what is brighter snow.
    private const int Dark = 70,
        Snowy = 205;

    // Tones that still belong to one face.
    private const int Alike = 26;

    private readonly SKColor[] _pixels = picture.Pixels;

    public void Draw(Brush brush)
    {
        var step = (int)(Spacing * fineness);
        for (var line = 0; line < picture.Height / step; line++)
        for (var column = 0; column < picture.Width / step; column++)
        {
            var x = (int)((column + Noise.At(column, line, 71)) * step);
            var y = (int)((line + Noise.At(column, line, 72)) * step);
            // In groups, with plain rock between them.
            if (Noise.At(new Vector2(column / 3f, line / 2.5f), 76) < 0.4f || FaceAt(x, y) is not { } colour)
                continue;
            var (luck, size) = (Noise.At(column, line, 73), 0.6f + 0.8f * Noise.At(column, line, 74));
            var place = corner + new SKPoint(x / fineness, y / fineness);
            if (Brightness(colour) > Snowy)
                DrawHollow(brush, place, size, colour);
            else if (luck < 0.42f)
                DrawCrack(brush, place, size, colour, column + line * 7);
            else if (luck < 0.86f)
                DrawLedge(brush, place, size, colour);
        }
    }

    private static int Brightness(SKColor one) => (one.Red * 30 + one.Green * 59 + one.Blue * 11) / 100;

    // Null where the rock around is not of one tone.
    private SKColor? FaceAt(int x, int y)
    {
        var reach = (int)(Room * fineness);
        if (x < reach || y < reach || x >= picture.Width - reach || y >= picture.Height - reach)
            return null;
        var colour = _pixels[x + y * picture.Width];
        if (Brightness(colour) < Dark)
            return null;
        foreach (var (right, down) in (ReadOnlySpan<(int, int)>)[(0, 0), (1, 0), (-1, 0), (0, 1), (0, -1)])
        {
            var beside = _pixels[x + right * reach + (y + down * reach) * picture.Width];
            if (beside.Alpha < byte.MaxValue || Math.Abs(Brightness(beside) - Brightness(colour)) > Alike)
                return null;
        }
        return colour;
    }

    // A thin shelf with its shade below.
    private static void DrawLedge(Brush brush, SKPoint place, float size, SKColor colour)
    {
        var half = 3.4f * size;
        Fill(brush, colour.Lit(0.8f), place, (-half, 0.2f), (-half * 0.3f, 1.5f), (half * 0.4f, 1.2f), (half, 0), (0, 0.3f));
        Fill(
            brush,
            colour.Lit(1.14f),
            place,
            (-half, 0.2f),
            (-half * 0.5f, -0.5f),
            (half * 0.5f, -0.7f),
            (half, 0),
            (half * 0.3f, 0.4f),
            (-half * 0.4f, 0.6f)
        );
    }

    private static void DrawCrack(Brush brush, SKPoint place, float size, SKColor colour, int seed)
    {
        var lean = Noise.At(seed, 0, 75) * 2 - 1;
        var (left, right) = (new List<(float, float)>(), new List<(float, float)>());
        for (var i = 0; i <= 4; i++)
        {
            var (across, down) = (lean * i * 0.6f * size + (i % 2 == 0 ? 0.35f : -0.35f), (i - 2) * 2.1f * size);
            var half = 0.36f * size * (1 - MathF.Abs(i - 1.4f) / 3);
            left.Add((across - half, down));
            right.Insert(0, (across + half, down));
        }
        Fill(brush, colour.Lit(0.7f), place, [.. left, .. right]);
    }

    private static void DrawHollow(Brush brush, SKPoint place, float size, SKColor colour)
    {
        var half = 2.8f * size;
        Fill(brush, colour.Mix(_hollow, 0.4f), place, (-half, 0.4f), (-half * 0.2f, -0.4f), (half, -0.5f), (half * 0.3f, 0.4f));
    }

    private static readonly SKColor _hollow = Tones.Parse("#9cbce4");

    private static void Fill(Brush brush, SKColor colour, SKPoint place, params ReadOnlySpan<(float X, float Y)> corners)
    {
        var points = new SKPoint[corners.Length];
        for (var i = 0; i < points.Length; i++)
            points[i] = place + new SKPoint(corners[i].X, corners[i].Y);
        using var shape = Brush.Polygon(points);
        brush.Fill(shape, colour);
    }
}
