using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Colours in the city's sunlight. A tone is the factor by which a side of a solid is lighter or darker than its colour.</summary>
public static class Tones
{
    public const float Top = 1.12f;
    public const float Left = 1.02f;
    public const float Right = 0.63f;

    public static readonly SKColor Outline = Parse("#2b2724");
    public static readonly SKColor Shadow = Parse("#0f3038").WithAlpha(124);

    private static readonly SKColor Sun = Parse("#fff0a8");
    private static readonly SKColor Sky = Parse("#2c5070");

    public static SKColor Parse(string text) =>
        SKColor.TryParse(text, out var colour) ? colour : throw new FormatException($"\"{text}\" is no colour.");

    /// <summary>
    /// Returns a colour that is lighter or darker by `factor`. Darker colours also become richer, so that they do not turn grey in the
    /// shade.
    /// </summary>
    public static SKColor Times(this SKColor colour, float factor)
    {
        var rich = 1 + MathF.Max(0, 1 - factor) * 0.7f;
        var grey = (colour.Red * 0.3f + colour.Green * 0.59f + colour.Blue * 0.11f) * factor;
        byte Part(byte value) => (byte)Math.Clamp(MathF.Round(grey + (value * factor - grey) * rich), 0, 255);
        return new SKColor(Part(colour.Red), Part(colour.Green), Part(colour.Blue), colour.Alpha);
    }

    /// <summary>
    /// Does the same as `Times`, and adds the sun's warmth to lit colours and the sky's blue to shaded ones. Magenta stays pure, since the
    /// game replaces it with the colour of the owner's side.
    /// </summary>
    public static SKColor Lit(this SKColor colour, float factor)
    {
        var toned = colour.Times(factor);
        if (colour.Green == 0)
            return toned;
        return factor < 1 ? toned.Mix(Sky, (1 - factor) * 0.42f) : toned.Mix(Sun, (factor - 1) * 0.7f);
    }

    /// <summary>Returns the colour of the line around something that has this colour.</summary>
    public static SKColor Edge(this SKColor colour) => colour.Times(0.42f).Mix(Outline, 0.5f);

    public static SKColor Mix(this SKColor colour, SKColor other, float share)
    {
        byte Part(byte a, byte b) => (byte)Math.Clamp(MathF.Round(a + (b - a) * share), 0, 255);
        return new SKColor(Part(colour.Red, other.Red), Part(colour.Green, other.Green), Part(colour.Blue, other.Blue), colour.Alpha);
    }

    /// <summary>
    /// Returns the tone of a face by its normal: the tones of the six directions, weighted by how far the face turns to each.
    /// </summary>
    public static float Of(Vector3 normal)
    {
        var share = normal * normal / MathF.Max(normal.LengthSquared(), 1e-6f);
        return share.X * (normal.X < 0 ? Left : 0.9f) + share.Y * (normal.Y < 0 ? Right : 1.16f) + share.Z * (normal.Z > 0 ? Top : 0.5f);
    }

    /// <summary>
    /// Returns the tone of a face by its corners. Heights are in units and the rest in cells; a cell looks as long as about 39 units of
    /// height.
    /// </summary>
    public static float Of(ReadOnlySpan<Vector3> face)
    {
        var scale = new Vector3(1, 1, 1 / 39f);
        Vector3 sum = default;
        for (var i = 2; i < face.Length; i++)
            sum += Vector3.Cross((face[i - 1] - face[0]) * scale, (face[i] - face[0]) * scale);
        return Of(sum);
    }
}
