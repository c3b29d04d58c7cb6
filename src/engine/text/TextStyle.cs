using System.Numerics;

namespace Engine;

/// <summary>A copy of the text drawn behind it: a shadow, an outline or a glow. Lengths are fractions of the font size.</summary>
public readonly record struct TextBacking(Color Color, float Outline = 0, float Blur = 0, Vector2 Offset = default);

/// <summary>How a text is drawn, apart from its colour. Labels refer to a style by its name.</summary>
public sealed record TextStyle
{
    private static readonly Color Ink = Color.Parse("#1d2433");

    public bool Bold { get; init; }

    /// <summary>Whether the text uses the typeface for titles, where the system has one.</summary>
    public bool IsDisplay { get; init; }

    /// <summary>Copies of the text that are drawn behind it, the farthest first.</summary>
    public TextBacking[] Backings { get; init; } = [];

    public static TextStyle Plain { get; } = new();

    private static readonly Dictionary<string, TextStyle> Styles = new()
    {
        ["DropShadowBlack"] = new() { Backings = [new(Color.Black.WithAlpha(0.55f), Blur: 0.04f, Offset: new(0.03f, -0.09f))] },
        ["Title"] = new()
        {
            Bold = true,
            IsDisplay = true,
            Backings = [new(Color.Parse("#10162b").WithAlpha(0.85f), 0.04f, 0.03f, new(0, -0.07f))],
        },
        // For huge letters over the whole screen, as at the start of a fight.
        ["Call"] = new()
        {
            Bold = true,
            IsDisplay = true,
            Backings = [new(Color.Parse("#10162b").WithAlpha(0.6f), 0.09f, 0.05f, new(0.03f, -0.09f)), new(Color.Parse("#5a1c12"), 0.07f)],
        },
        ["Heading"] = new() { Bold = true, IsDisplay = true },
        ["Button"] = new() { Bold = true, Backings = [new(Color.Parse("#10162b").WithAlpha(0.5f), 0.06f, 0.02f, new(0, -0.05f))] },
        ["Engraved"] = new() { Bold = true, Backings = [new(Color.Parse("#fff6c8").WithAlpha(0.7f), Offset: new(0, -0.07f))] },
        ["ExtraBold"] = new() { Bold = true },
        ["OutlineBlack"] = new() { Bold = true, Backings = [new(Ink, 0.11f)] },
        ["OutlineBlack2"] = new() { Bold = true, Backings = [new(Ink, 0.14f)] },
        ["Package"] = new()
        {
            Bold = true,
            Backings = [new(Color.Parse("#5a2c12").WithAlpha(0.6f), 0.09f, 0.05f, new(0, -0.1f)), new(Color.Parse("#5a2c12"), 0.09f)],
        },
        ["CommanderOutlineShadowBlack"] = new()
        {
            Bold = true,
            Backings = [new(Color.Black.WithAlpha(0.5f), 0.08f, 0.06f, new(0.03f, -0.11f)), new(Ink, 0.08f)],
        },
        ["GlowYellow"] = new() { Bold = true, Backings = [new(Color.Parse("#ffd24a"), 0.12f, 0.16f), new(Color.Parse("#8a5a12"), 0.05f)] },
    };

    /// <summary>Returns the style with that name. An unknown name, or null, is plain text.</summary>
    public static TextStyle Named(string? name) => name is not null && Styles.TryGetValue(name, out var style) ? style : Plain;
}
