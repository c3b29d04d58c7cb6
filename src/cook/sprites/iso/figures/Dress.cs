using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>What a figure is and wears: the variables of its recipe (`*.sprites.xml`) by their names.</summary>
public sealed class Dress(Variables variables)
{
    public bool Has(string name) => variables.Find(name) is not null;

    public string Text(string name, string fallback) => variables.Find(name) ?? fallback;

    public float Number(string name, float fallback) => variables.Find(name) is { } text ? Node.Number(text) : fallback;

    /// <summary>
    /// Returns a colour of the figure; `fallback` when the recipe does not set it. "side" stands for the colour of the owner's side.
    /// </summary>
    public SKColor Colour(string name, SKColor fallback) =>
        variables.Find(name) switch
        {
            null => fallback,
            "side" => Figures.Side,
            var text => Tones.Parse(text),
        };

    public SKColor Colour(string name, string fallback) => Colour(name, Tones.Parse(fallback));
}
