using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Reads an element of an isometric drawing. Its formulas use `variables`, and its position counts from `origin`.</summary>
public sealed class Node(XElement element, Vector3 origin, Variables variables, Style style)
{
    public string Name => element.Name.LocalName;
    public Variables Variables => variables;
    public Style Style => style;
    public int Line => ((IXmlLineInfo)element).LineNumber;

    public static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{text}' is not a number");

    public bool Has(string name) => element.Attribute(name) is not null;

    // True when the variable `turned` is set. Then x and y change places in the whole drawing, but the light stays where it is.
    private bool IsTurned => variables.Find("turned") is { } turned && Formula.IsTrue(turned);

    public string Text(string name, string fallback)
    {
        var text = element.Attribute(name) is { } found ? Formula.Fill(found.Value, variables) : fallback;
        if (!IsTurned)
            return text;
        return text switch
        {
            "x" => "y",
            "y" => "x",
            "left" => "right",
            "right" => "left",
            _ => text,
        };
    }

    public float Number(string name, float fallback) => Has(name) ? Number(Text(name, "")) : fallback;

    /// <summary>Returns the numbers of an attribute. The last ones may be left out, and are then taken from `fallback`.</summary>
    public float[] Numbers(string name, params float[] fallback)
    {
        if (!Has(name))
            return fallback;
        var parts = Array.ConvertAll(Text(name, "").Split(' ', StringSplitOptions.RemoveEmptyEntries), Number);
        if (IsTurned && parts.Length > 1)
            (parts[0], parts[1]) = (parts[1], parts[0]);
        return parts.Length >= fallback.Length ? parts : [.. parts, .. fallback[parts.Length..]];
    }

    /// <summary>The part's position: x and y in cells, z in units.</summary>
    public Vector3 At => origin + new Vector3(Numbers("at", 0, 0, 0));

    /// <summary>Returns a colour that the attribute gives by its value, such as `#c86a4a`, or by the name of a variable.</summary>
    public SKColor Colour(string name, string fallback)
    {
        var text = Text(name, fallback);
        return text.StartsWith('#') ? Tones.Parse(text) : Style.Colour(variables, text);
    }
}
