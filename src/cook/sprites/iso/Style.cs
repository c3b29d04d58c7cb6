using SkiaSharp;

namespace Cook.Sprites.Iso;

public enum Cover { Thatch, Shingle, Tile }

/// How an age and a civilization build: materials, roofs and trim. The recipe's variables say it.
public sealed class Style(Variables variables)
{
    public SKColor Wall { get; } = Colour(variables, "wall");
    public SKColor Foot { get; } = Colour(variables, "foot");
    /// Posts, frames and columns.
    public SKColor Beam { get; } = Colour(variables, "beam");
    /// The strip under the eaves; fully transparent: none.
    public SKColor Band { get; } = Colour(variables, "band");
    public SKColor Ridge { get; } = Colour(variables, "ridge");
    public SKColor Door { get; } = Colour(variables, "door");
    public SKColor Pane { get; } = Colour(variables, "pane");
    public Cover Cover { get; } = Word(variables, "cover", Cover.Tile);
    /// What roofs are drawn towards, and how far: straw and shingles are less bright than tiles.
    private readonly SKColor _roofTint = Colour(variables, "roofTint");
    private readonly float _roofShare = Node.Number(variables.Find("roofShare") ?? "0");

    public SKColor Roof(SKColor kind) => kind.Mix(_roofTint, _roofShare);

    public RoofShape Shape { get; } = Word(variables, "shape", RoofShape.Hip);
    /// How much roofs hang and lift their corners, 0 to 1.
    public float Sweep { get; } = Node.Number(variables.Find("sweep") ?? "0");
    /// How high roofs are beside the common ones.
    public float Steep { get; } = Node.Number(variables.Find("steep") ?? "1");
    /// What the walls show: none, logs, frame, stones or columns.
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
        ["roof"] = "#c86a4a",
        ["banner"] = "#4d86c6",
        ["roofTint"] = "#b99a5e",
    };

    /// A colour by its name in the recipe.
    public static SKColor Colour(Variables variables, string name) => Tones.Parse(
        variables.Find(name) ?? Defaults.GetValueOrDefault(name) ?? throw new FormatException($"nothing sets the colour '{name}'"));

    private static T Word<T>(Variables variables, string name, T fallback) where T : struct, Enum =>
        variables.Find(name) is { } word ? Enum.Parse<T>(word, ignoreCase: true) : fallback;
}
