using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Colours under the town's sun: each side of a solid has its own tone of the base colour.</summary>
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

    /// <summary>Lighter or darker. What lies in the shade keeps its colour rather than turn grey.</summary>
    public static SKColor Times(this SKColor colour, float factor)
    {
        var rich = 1 + MathF.Max(0, 1 - factor) * 0.7f;
        var grey = (colour.Red * 0.3f + colour.Green * 0.59f + colour.Blue * 0.11f) * factor;
        byte Part(byte value) => (byte)Math.Clamp(MathF.Round(grey + (value * factor - grey) * rich), 0, 255);
        return new SKColor(Part(colour.Red), Part(colour.Green), Part(colour.Blue), colour.Alpha);
    }

    /// <summary>As `Times`, with the sun's warmth in what is lit and the sky's blue in what is not. Magenta stays pure: it is a banner.</summary>
    public static SKColor Lit(this SKColor colour, float factor)
    {
        var toned = colour.Times(factor);
        if (colour.Green == 0)
            return toned;
        return factor < 1 ? toned.Mix(Sky, (1 - factor) * 0.42f) : toned.Mix(Sun, (factor - 1) * 0.7f);
    }

    /// <summary>The line around something of this colour.</summary>
    public static SKColor Edge(this SKColor colour) => colour.Times(0.42f).Mix(Outline, 0.5f);

    public static SKColor Mix(this SKColor colour, SKColor other, float share)
    {
        byte Part(byte a, byte b) => (byte)Math.Clamp(MathF.Round(a + (b - a) * share), 0, 255);
        return new SKColor(Part(colour.Red, other.Red), Part(colour.Green, other.Green), Part(colour.Blue, other.Blue), colour.Alpha);
    }

    /// <summary>The tone of a face by its normal: the six directions' light, weighted by how far the face turns to each.</summary>
    public static float Of(Vector3 normal)
    {
        var share = normal * normal / MathF.Max(normal.LengthSquared(), 1e-6f);
        return share.X * (normal.X < 0 ? Left : 0.9f) + share.Y * (normal.Y < 0 ? Right : 1.16f) + share.Z * (normal.Z > 0 ? Top : 0.5f);
    }

    /// <summary>Heights are units and the ground is in cells; 1 cell is about 39 units of height at this angle.</summary>
    public static float Of(ReadOnlySpan<Vector3> face)
    {
        var scale = new Vector3(1, 1, 1 / 39f);
        Vector3 sum = default;
        for (var i = 2; i < face.Length; i++)
            sum += Vector3.Cross((face[i - 1] - face[0]) * scale, (face[i] - face[0]) * scale);
        return Of(sum);
    }
}
