/*
 * Stops the cook with a `SpriteFault` at the first element or attribute that fails a check.
 * `SvgComposer` calls `Element` when it copies an element, and `Attribute` for each attribute it
 * copies, once formulas are filled in and references renamed. Nothing is returned or changed, so a
 * value that passes goes into the drawing as it is.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Cook.Sprites;

/// <summary>Refuses SVG that the renderer would draw wrongly without any message: misspelt elements, colours, numbers and paths.</summary>
internal static partial class SvgCheck
{
    /// <summary>
    /// Names are case-sensitive. `use` is absent because the composer replaces it with a group
    /// before this check.
    /// </summary>
    private static readonly HashSet<string> Elements =
    [
        "g",
        "path",
        "rect",
        "circle",
        "ellipse",
        "line",
        "polyline",
        "polygon",
        "text",
        "tspan",
        "linearGradient",
        "radialGradient",
        "stop",
        "clipPath",
        "mask",
        "pattern",
        "filter",
        "feGaussianBlur",
        "feOffset",
        "feFlood",
        "feComposite",
        "feMerge",
        "feMergeNode",
        "feBlend",
        "feColorMatrix",
        "feDropShadow",
        "feMorphology",
        "feTurbulence",
        "feDisplacementMap",
    ];

    public static void Element(XElement element, string file)
    {
        if (!Elements.Contains(element.Name.LocalName))
            throw Fault(element, file, $"<{element.Name.LocalName}> cannot be drawn");
    }

    /// <summary>
    /// `value` is the final text, while `attribute` still holds the source text and gives only the
    /// name and the line.
    /// </summary>
    public static void Attribute(XAttribute attribute, string value, string file)
    {
        var name = attribute.Name.LocalName;
        // An arm is chosen only when its test fails, so null means no complaint, also for names
        // not listed here. An empty transform passes, since a formula may yield nothing.
        var problem = name switch
        {
            "fill" or "stroke" or "stop-color" or "flood-color" when !IsColour(value) => "is not a colour",
            "d" when !IsPath(value) => "is not a path",
            "points" when !ArePoints(value) => "is not a list of points",
            "x"
            or "y"
            or "x1"
            or "y1"
            or "x2"
            or "y2"
            or "cx"
            or "cy"
            or "r"
            or "rx"
            or "ry"
            or "width"
            or "height"
            or "stroke-width"
            or "opacity"
            or "fill-opacity"
            or "stroke-opacity"
            or "stop-opacity"
            or "font-size" when !Length().IsMatch(value) => "is not a number",
            "transform" when value != "" && !Transform().IsMatch(value) => "is not a transform",
            _ => null,
        };
        if (problem is not null)
            throw Fault(attribute, file, $"{name}: '{(value.Length > 60 ? value[..60] + "..." : value)}' {problem}");
    }

    /// <summary>
    /// References arrive here already rewritten by the composer, in the form `url(#d1)`.
    /// </summary>
    private static bool IsColour(string value) =>
        value is "none" or "currentColor" or "inherit" or "transparent"
        || value.StartsWith("url(#", StringComparison.Ordinal)
        || Hex().IsMatch(value)
        || value.StartsWith("rgb", StringComparison.Ordinal)
        || System.Drawing.Color.FromName(value).IsKnownColor;

    private static bool IsPath(string value)
    {
        if (value.Trim() == "")
            return true;
        // Skia returns null for path data that it cannot parse.
        using var path = SKPath.ParseSvgPathData(value);
        return path is not null;
    }

    private static bool ArePoints(string value)
    {
        // "0,0 10,5" gives four numbers and passes; "0,0 10" gives three and fails. An empty list
        // passes.
        var numbers = value.Split([' ', ',', '\n', '\r', '\t'], StringSplitOptions.RemoveEmptyEntries);
        return numbers.Length % 2 == 0 && numbers.All(number => float.TryParse(number, CultureInfo.InvariantCulture, out _));
    }

    /// <summary>
    /// The line is known because `SpriteSources` loads files with `SetLineInfo`.
    /// </summary>
    private static SpriteFault Fault(IXmlLineInfo place, string file, string cause) => new(file, place.LineNumber, cause);

    [GeneratedRegex("^#([0-9a-fA-F]{3,4}|[0-9a-fA-F]{6}|[0-9a-fA-F]{8})$")]
    private static partial Regex Hex();

    /// <summary>
    /// Takes one number or a list, such as "10 20"; "2em" and empty text fail.
    /// </summary>
    [GeneratedRegex(@"^\s*([-+]?(\d+\.?\d*|\.\d+)([eE][-+]?\d+)?(px|%)?[\s,]*)+$")]
    private static partial Regex Length();

    [GeneratedRegex(@"^(\s*(translate|scale|rotate|skewX|skewY|matrix)\s*\([-+\d.eE,\s]+\)[\s,]*)+$")]
    private static partial Regex Transform();
}
