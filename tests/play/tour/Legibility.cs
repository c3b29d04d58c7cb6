using Engine;
using SkiaSharp;

namespace Tests.Play;

/// <summary>Tells from a picture of the screen how well a text stands out from what lies behind it.</summary>
internal sealed class Legibility(string picture) : IDisposable
{
    // Letters cover little of their lines, and a few pixels may belong to something else.
    private const float Few = 0.03f;

    private readonly SKBitmap _picture = SKBitmap.Decode(picture);

    /// <summary>
    /// How many times brighter the lightest parts of an area are than its darkest: 1 for a plain one, 21 for black on white.
    /// </summary>
    public double ContrastIn(Area area)
    {
        var tones = new List<double>();
        for (var y = Math.Max(0, (int)area.Min.Y); y < Math.Min(_picture.Height, area.Max.Y); y++)
        for (var x = Math.Max(0, (int)area.Min.X); x < Math.Min(_picture.Width, area.Max.X); x++)
            tones.Add(BrightnessOf(_picture.GetPixel(x, _picture.Height - 1 - y)));
        if (tones.Count == 0)
            return double.PositiveInfinity;
        tones.Sort();
        var few = (int)(tones.Count * Few);
        return (tones[^(few + 1)] + 0.05) / (tones[few] + 0.05);
    }

    public void Dispose() => _picture.Dispose();

    private static double BrightnessOf(SKColor colour) =>
        0.2126 * Linear(colour.Red) + 0.7152 * Linear(colour.Green) + 0.0722 * Linear(colour.Blue);

    private static double Linear(byte part) => Math.Pow(part / 255.0, 2.2);
}
