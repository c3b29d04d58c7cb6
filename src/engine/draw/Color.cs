using System.Globalization;

namespace Engine;

/// <summary>A colour with parts from 0 to 1; not multiplied by its alpha.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(1, 1, 1, 0);

    public Color WithAlpha(float alpha) => new(R, G, B, alpha);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Mix(Color from, Color to, float amount) =>
        new(
            from.R + (to.R - from.R) * amount,
            from.G + (to.G - from.G) * amount,
            from.B + (to.B - from.B) * amount,
            from.A + (to.A - from.A) * amount
        );

    /// <summary>The colour as the shaders take it: multiplied by alpha, with eight bits for each part and red lowest.</summary>
    public uint Packed
    {
        get
        {
            return Part(R * A) | Part(G * A) << 8 | Part(B * A) << 16 | Part(A) << 24;
            static uint Part(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
        }
    }

    /// <summary>Returns a packed colour that is more transparent: `share` is how much is left of it, from 0 to 1.</summary>
    public static uint Dimmed(uint packed, float share)
    {
        var part = (uint)(Math.Clamp(share, 0, 1) * 256);
        return ((packed & 0x00FF00FF) * part >> 8 & 0x00FF00FF) | ((packed >> 8 & 0x00FF00FF) * part & 0xFF00FF00);
    }

    /// <summary>Reads "#RRGGBB" or "#RRGGBBAA".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text.Length is not (7 or 9) || text[0] != '#')
            return false;
        if (!uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
            return false;
        if (text.Length == 7)
            bits = bits << 8 | 0xFF;
        color = new Color((bits >> 24) / 255f, (bits >> 16 & 255) / 255f, (bits >> 8 & 255) / 255f, (bits & 255) / 255f);
        return true;
    }

    public static Color Parse(string text) => TryParse(text, out var color) ? color : throw new FormatException($"'{text}' is no colour");
}
