using SkiaSharp;

namespace Cook.Sprites.Iso;

public enum Cover
{
    Thatch,
    Shingle,
    Tile,
}

/// <summary>How an age and a civilization build: their materials, roofs and trim, which the recipe's variables set.</summary>
public sealed class Style(Variables variables)
{
    public SKColor Wall { get; } = Colour(variables, "wall");
    public SKColor Foot { get; } = Colour(variables, "foot");

    /// <summary>The colour of posts, frames and columns.</summary>
    public SKColor Beam { get; } = Colour(variables, "beam");

    /// <summary>The colour of the strip under the eaves; fully transparent for no strip.</summary>
    public SKColor Band { get; } = Colour(variables, "band");
    public SKColor Ridge { get; } = Colour(variables, "ridge");
    public SKColor Door { get; } = Colour(variables, "door");
    public SKColor Pane { get; } = Colour(variables, "pane");
    public Cover Cover { get; } = Word(variables, "cover", Cover.Tile);

    // The colour of the roofing, such as straw, which is mixed into the colour of each roof.
    private readonly SKColor _roofTint = Colour(variables, "roofTint");

    // The share of `_roofTint` in a roof's colour, from 0 to 1.
    private readonly float _roofTintShare = Node.Number(variables.Find("roofShare") ?? "0");

    public SKColor Roof(SKColor kind) => kind.Mix(_roofTint, _roofTintShare);

    public RoofShape Shape { get; } = Word(variables, "shape", RoofShape.Hip);

    /// <summary>How much roofs sag and lift their corners, from 0 to 1.</summary>
    public float Sweep { get; } = Node.Number(variables.Find("sweep") ?? "0");

    /// <summary>The height of roofs, as a factor of the usual one.</summary>
    public float Steep { get; } = Node.Number(variables.Find("steep") ?? "1");

    /// <summary>What the walls show: none, logs, frame, stones or columns.</summary>
    public string Work { get; } = variables.Find("work") ?? "none";
    public bool Arched { get; } = Formula.IsTrue(variables.Find("arched") ?? "");

    private static readonly Dictionary<string, string> Defaults = new()
    {
        ["wall"] = "#e9dcc0",
        ["foot"] = "#b9a98a",
        ["beam"] = "#7a5433",
        ["band"] = "#00000000",
        ["ridge"] = "#f3e7cd",
        ["door"] = "#6b4a2b",
        ["pane"] = "#5d4780",
        ["yard"] = "#d2b074",
        ["roof"] = "#c86a4a",
        ["banner"] = "#4d86c6",
        ["roofTint"] = "#b99a5e",
    };

    /// <summary>Returns a colour by its name in the recipe.</summary>
    public static SKColor Colour(Variables variables, string name) =>
        Tones.Parse(
            variables.Find(name) ?? Defaults.GetValueOrDefault(name) ?? throw new FormatException($"nothing sets the colour '{name}'")
        );

    private static T Word<T>(Variables variables, string name, T fallback)
        where T : struct, Enum => variables.Find(name) is { } word ? Enum.Parse<T>(word, ignoreCase: true) : fallback;
}
