using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Cook.Sprites.Iso;
using SkiaSharp;

namespace Cook.Sprites;

/// <summary>A drawing in plain SVG, without formulas or repeated groups, and what its root element says about the sprite.</summary>
public sealed record ComposedSvg(XElement Root, Vector2 Size, Vector2 Pivot, Vector4 Border, float? Scale)
{
    /// <summary>The width of the shadow along the figure's edge, in units of the drawing; 0 for none (`FigureLight`).</summary>
    public float Light { get; init; }

    /// <summary>What lies over the figure and throws a shadow on it; null for nothing.</summary>
    public ComposedSvg? Above { get; init; }

    /// <summary>The width of the light along the edge towards the sun, in units of the drawing; 0 for none.</summary>
    public float Rim { get; init; }

    /// <summary>
    /// The figure that this is a layer of, with all its layers: the light follows the edge of the whole figure. Null when this is no layer,
    /// has slanted hips, or gets no light along its edge.
    /// </summary>
    public WholeFigure? Whole { get; init; }

    internal FigureHips? Hips { get; init; }

    /// <summary>An isometric drawing to lay behind this one, with its pivot in the middle; null for none.</summary>
    public IsoPicture? Place { get; init; }
}

/// <summary>
/// Turns a drawing into plain SVG: fills in its formulas, repeats or leaves out groups, and inserts the parts of other files that it uses.
/// Throws a `SpriteFault` for whatever would be drawn wrongly or not at all.
/// </summary>
public sealed partial class SvgComposer
{
    private const int DeepestUse = 40;

    // Pixels per unit of an isometric drawing that stands in an SVG drawing.
    private const float IsometricScale = 1.5f;
    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    // Elements that are drawn only where another element refers to them.
    private static readonly HashSet<string> Definitions =
    [
        "defs",
        "symbol",
        "linearGradient",
        "radialGradient",
        "clipPath",
        "mask",
        "filter",
        "pattern",
    ];
    private static readonly HashSet<string> Invisible = ["title", "desc", "metadata"];

    private readonly SpriteSources _sources;
    private readonly XElement _shared = new(Svg + "defs");
    private readonly Dictionary<(XElement, Variables), string> _sharedIds = [];

    private SvgComposer(SpriteSources sources) => _sources = sources;

    public static ComposedSvg Compose(SpriteSources sources, string file, Variables variables)
    {
        var root = sources.Find(file) ?? throw new SpriteFault(file, 1, "the file does not exist");
        if (root.Name != Svg + "svg")
            throw new SpriteFault(file, Line(root), "the root element is not an <svg> of http://www.w3.org/2000/svg");

        var composer = new SvgComposer(sources);
        var scope = WithDefaults(root, file, variables);
        var view = Numbers(root, "viewBox", 4, file, scope);
        var size = new Vector2(
            Numbers(root, "width", 1, file, scope)?[0] ?? view?[2] ?? 0,
            Numbers(root, "height", 1, file, scope)?[0] ?? view?[3] ?? 0
        );
        if (size.X <= 0 || size.Y <= 0)
            throw new SpriteFault(file, Line(root), "the drawing has no size: give width and height, or a viewBox");
        view ??= [0, 0, size.X, size.Y];

        var drawing = new XElement(
            Svg + "svg",
            new XAttribute("width", size.X),
            new XAttribute("height", size.Y),
            new XAttribute("viewBox", string.Join(' ', view.Select(Text))),
            composer.Style(root, file, scope),
            composer._shared
        );
        composer.AddChildren(root, drawing, file, scope, 0);

        var pivot = Numbers(root, "data-pivot", 2, file, scope);
        var border = Numbers(root, "data-border", 4, file, scope);
        var hips = Numbers(root, "data-hips", 5, file, scope);
        // When the variable `over` is set, only the drawing's shape is needed. Nothing then throws a shadow on it, and its edge gets no
        // light.
        var above =
            variables.Find("over") is null && root.Attribute("data-beneath") is { } beneath
                ? Fill(beneath.Value, beneath, file, scope)
                : "";
        var rim = variables.Find("over") is null ? Numbers(root, "data-rim", 1, file, scope)?[0] ?? 0 : 0;
        var leans = hips is not null && (hips[0] != 0 || hips[1] != 0);
        return new(
            drawing,
            size,
            pivot is null ? size / 2 : new(pivot[0], pivot[1]),
            border is null ? default : new(border[0], border[1], border[2], border[3]),
            Numbers(root, "data-scale", 1, file, scope)?[0]
        )
        {
            Light = Numbers(root, "data-sunlit", 1, file, scope)?[0] ?? 0,
            Hips = leans ? new(hips![0], hips[1], hips[2], hips[3], hips[4]) : null,
            Above = above == "" ? null : Compose(sources, file, VariablesAbove(above, variables)),
            Rim = rim,
            // A layer with slanted hips does not fit the edge of the whole figure, which stands straight.
            Whole = rim > 0 && !leans && scope.Find("layer") is not null ? sources.FindWhole(file, VariablesAbove("0", variables)) : null,
            Place = root.Attribute("data-place") is { } place
                ? IsoReader.Read(sources, "", sources.Resolve(file, Fill(place.Value, place, file, scope)), scope)
                : null,
        };
    }

    // Returns the variables with which the same drawing shows all its layers above number `height`, in place of a single layer.
    private static Variables VariablesAbove(string height, Variables variables)
    {
        var scope = new Variables(variables);
        scope.Set("layer", "");
        scope.Set("over", height);
        return scope;
    }

    private void AddChildren(XElement from, XElement to, string file, Variables scope, int depth)
    {
        foreach (var node in from.Nodes())
        {
            if (node is XText text)
                to.Add(new XText(Fill(text.Value, text, file, scope)));
            else if (
                node is XElement element
                && element.Name.Namespace == Svg
                && !Definitions.Contains(element.Name.LocalName)
                && !Invisible.Contains(element.Name.LocalName)
            )
                Add(element, to, file, scope, depth);
        }
    }

    private void Add(XElement element, XElement to, string file, Variables scope, int depth)
    {
        if (element.Attribute("data-repeat") is not { } repeat)
        {
            AddOnce(element, to, file, scope, depth);
            return;
        }
        var words = Fill(repeat.Value, repeat, file, scope).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length != 3 || !int.TryParse(words[1], out var first) || !int.TryParse(words[2], out var last))
            throw new SpriteFault(file, Line(repeat), "data-repeat takes a name, the first and the last number: \"i 1 4\"");
        for (var i = first; i <= last; i++)
        {
            var turn = new Variables(scope);
            turn.Set(words[0], i.ToString(CultureInfo.InvariantCulture));
            AddOnce(element, to, file, turn, depth);
        }
    }

    private void AddOnce(XElement element, XElement to, string file, Variables scope, int depth)
    {
        if (
            element.Attribute("data-if") is { } condition
            && !Formula.IsTrue(Guard(condition, file, () => Formula.Evaluate(condition.Value, scope)))
        )
            return;
        scope = WithOwn(element, file, scope);
        if (element.Name.LocalName == "use")
            AddUse(element, to, file, scope, depth);
        else
        {
            var copy = CopyShallow(element, file, scope);
            to.Add(copy);
            AddChildren(element, copy, file, scope, depth);
        }
    }

    private void AddUse(XElement use, XElement to, string file, Variables scope, int depth)
    {
        if (depth > DeepestUse)
            throw new SpriteFault(file, Line(use), "the drawing uses itself");
        var reference =
            use.Attributes().FirstOrDefault(attribute => attribute.Name.LocalName == "href")
            ?? throw new SpriteFault(file, Line(use), "<use> lacks its href");
        var target = Fill(reference.Value, reference, file, scope);
        var mark = target.IndexOf('#');
        var partFile = mark == 0 ? file : _sources.Resolve(file, mark < 0 ? target : target[..mark]);
        var root = _sources.Find(partFile) ?? throw new SpriteFault(file, Line(use), $"there is no file {target}");
        var part =
            mark < 0
                ? root
                : _sources.FindId(partFile, target[(mark + 1)..]) ?? throw new SpriteFault(file, Line(use), $"there is no part {target}");

        var group = new XElement(Svg + "g");
        string x = "0",
            y = "0",
            transform = "";
        foreach (var attribute in use.Attributes().Where(IsOwn))
        {
            var value = Fill(attribute.Value, attribute, file, scope);
            switch (attribute.Name.LocalName)
            {
                case "href" or "id" or "width" or "height":
                    break;
                case "x":
                    x = value;
                    break;
                case "y":
                    y = value;
                    break;
                case "transform":
                    transform = value;
                    break;
                case var name when !name.StartsWith("data-", StringComparison.Ordinal):
                    group.Add(Copy(attribute, file, scope));
                    break;
            }
        }
        if (x != "0" || y != "0")
            transform = $"{transform} translate({x} {y})".TrimStart();
        if (transform != "")
            group.Add(new XAttribute("transform", transform));
        to.Add(group);
        if (partFile.EndsWith(".iso.xml", StringComparison.Ordinal))
        {
            group.Add(ToImage(IsoReader.Read(_sources, "", partFile, scope)));
            return;
        }

        var inner = partFile == file ? scope : WithDefaults(root, partFile, scope);
        if (part == root)
        {
            var whole = new XElement(Svg + "g", Style(root, partFile, inner));
            group.Add(whole);
            AddChildren(root, whole, partFile, inner, depth + 1);
        }
        else if (part.Name.LocalName is "symbol" or "defs")
            AddChildren(part, group, partFile, inner, depth + 1);
        else
            Add(part, group, partFile, inner, depth + 1);
    }

    // Returns an isometric drawing as an SVG image, whose pivot is at the origin.
    private static XElement ToImage(IsoPicture picture)
    {
        var (size, pivot) = picture.Frame;
        using var bitmap = picture.Paint(IsometricScale);
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return new XElement(
            Svg + "image",
            new XAttribute("x", -pivot.X),
            new XAttribute("y", -pivot.Y),
            new XAttribute("width", size.X),
            new XAttribute("height", size.Y),
            new XAttribute("href", "data:image/png;base64," + Convert.ToBase64String(png.AsSpan()))
        );
    }

    // Returns the attributes of the root element that hold for the whole drawing, such as its stroke and fill.
    private List<XAttribute> Style(XElement root, string file, Variables scope) =>
        [
            .. root.Attributes()
                .Where(attribute =>
                    IsOwn(attribute)
                    && !attribute.Name.LocalName.StartsWith("data-", StringComparison.Ordinal)
                    && attribute.Name.LocalName is not ("width" or "height" or "viewBox" or "id" or "version" or "x" or "y")
                )
                .Select(attribute => Copy(attribute, file, scope)),
        ];

    private XElement CopyShallow(XElement element, string file, Variables scope)
    {
        SvgCheck.Element(element, file);
        var copy = new XElement(element.Name);
        foreach (var attribute in element.Attributes().Where(IsOwn))
            if (attribute.Name.LocalName != "id" && !attribute.Name.LocalName.StartsWith("data-", StringComparison.Ordinal))
                copy.Add(Copy(attribute, file, scope));
        return copy;
    }

    private XAttribute Copy(XAttribute attribute, string file, Variables scope)
    {
        var value = Fill(attribute.Value, attribute, file, scope);
        if (attribute.Name.LocalName == "href" && value.StartsWith('#'))
            value = "#" + Share(value[1..], attribute, file, scope);
        else if (value.Contains("url("))
            value = Reference().Replace(value, match => $"url(#{Share(match.Groups[1].Value, attribute, file, scope)})");
        SvgCheck.Attribute(attribute, value, file);
        return new(attribute.Name, value);
    }

    // Copies a definition, such as a gradient, from its file into this drawing, and returns its id here. Its formulas use the variables of
    // the element that refers to it.
    private string Share(string id, XAttribute user, string file, Variables scope)
    {
        var definition = _sources.FindId(file, id) ?? throw new SpriteFault(file, Line(user), $"there is no part #{id}");
        if (_sharedIds.TryGetValue((definition, scope), out var known))
            return known;
        var name = _sharedIds[(definition, scope)] = $"d{_sharedIds.Count + 1}";
        var inner = WithOwn(definition, file, scope);
        var copy = CopyShallow(definition, file, inner);
        copy.SetAttributeValue("id", name);
        AddChildren(definition, copy, file, inner, 0);
        _shared.Add(copy);
        return name;
    }

    // Returns the variables of `outer`, and those that the file's root element sets and `outer` lacks.
    private static Variables WithDefaults(XElement root, string file, Variables outer)
    {
        var scope = new Variables(outer);
        foreach (var (name, attribute) in Settings(root, file))
            if (outer.Find(name) is null)
                scope.Set(name, Fill(attribute.Value, attribute, file, scope));
        return scope;
    }

    private static Variables WithOwn(XElement element, string file, Variables outer)
    {
        Variables? scope = null;
        foreach (var (name, attribute) in Settings(element, file))
            (scope ??= new(outer)).Set(name, Fill(attribute.Value, attribute, file, scope));
        return scope ?? outer;
    }

    private static IEnumerable<(string Name, XAttribute Attribute)> Settings(XElement element, string file)
    {
        foreach (var attribute in element.Attributes())
        {
            if (!attribute.Name.LocalName.StartsWith("data-", StringComparison.Ordinal))
                continue;
            var name = attribute.Name.LocalName[5..];
            if (name.Contains('-'))
                throw new SpriteFault(file, Line(attribute), $"'{name}' cannot be used in a formula: leave out the hyphen");
            if (name is not ("if" or "repeat" or "pivot" or "border" or "scale" or "sunlit" or "place" or "hips" or "beneath" or "rim"))
                yield return (name, attribute);
        }
    }

    private static float[]? Numbers(XElement root, string name, int count, string file, Variables scope)
    {
        if (root.Attribute(name) is not { } attribute)
            return null;
        var words = Fill(attribute.Value, attribute, file, scope).Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (var i = 0; i < words.Length; i++)
            if (
                !float.TryParse(
                    words[i].EndsWith("px", StringComparison.Ordinal) ? words[i][..^2] : words[i],
                    CultureInfo.InvariantCulture,
                    out numbers[i]
                )
            )
                throw new SpriteFault(file, Line(attribute), $"{name}: '{words[i]}' is not a number");
        return numbers.Length == count ? numbers : throw new SpriteFault(file, Line(attribute), $"{name} takes {count} numbers");
    }

    private static string Fill(string text, IXmlLineInfo place, string file, Variables scope) =>
        text.Contains('{') ? Guard(place, file, () => Formula.Fill(text, scope)) : text;

    private static string Guard(IXmlLineInfo place, string file, Func<string> formula)
    {
        try
        {
            return formula();
        }
        catch (FormatException problem)
        {
            throw new SpriteFault(file, Line(place), problem.Message);
        }
    }

    // True for an attribute of SVG. Drawing programs add others, each in a namespace of its own.
    private static bool IsOwn(XAttribute attribute) =>
        !attribute.IsNamespaceDeclaration && (attribute.Name.Namespace == XNamespace.None || attribute.Name.LocalName == "href");

    private static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);

    private static int Line(IXmlLineInfo place) => place.HasLineInfo() ? place.LineNumber : 1;

    [GeneratedRegex(@"url\(\s*['""]?#([^)'""]+)['""]?\s*\)")]
    private static partial Regex Reference();
}
