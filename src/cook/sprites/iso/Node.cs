using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>An element of an isometric drawing together with the place and the variables that it is read with.</summary>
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

    /// <summary>With the variable `turned`, x and y change places in all of a drawing. The light stays where it is.</summary>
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

    /// <summary>As many numbers as the fallback has; those not given keep its values.</summary>
    public float[] Numbers(string name, params float[] fallback)
    {
        if (!Has(name))
            return fallback;
        var parts = Array.ConvertAll(Text(name, "").Split(' ', StringSplitOptions.RemoveEmptyEntries), Number);
        if (IsTurned && parts.Length > 1)
            (parts[0], parts[1]) = (parts[1], parts[0]);
        return parts.Length >= fallback.Length ? parts : [.. parts, .. fallback[parts.Length..]];
    }

    /// <summary>The place of the part: x and y in cells, z in units.</summary>
    public Vector3 At => origin + new Vector3(Numbers("at", 0, 0, 0));

    /// <summary>A colour by value or by the variable that holds it.</summary>
    public SKColor Colour(string name, string fallback)
    {
        var text = Text(name, fallback);
        return text.StartsWith('#') ? Tones.Parse(text) : Style.Colour(variables, text);
    }
}
