/*
 * Turns the XML of a drawing into solids and hands them to `IsoPicture`. `Read` takes the settings
 * of the root element, then `AddChildren` and `Add` call each other down the tree, passing along
 * the origin, the variables and the depth of nested drawings. What they make is collected in one
 * list per reader; a miniature gets a reader of its own. Variables already in force win over the
 * defaults on a drawing's root. `Guard` adds file and line to errors in formulas and attributes.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;

namespace Cook.Sprites.Iso;

/// <summary>
/// Reads an isometric drawing (`*.iso.xml`), a list of parts with their places. Its formulas use the variables of the recipe that orders
/// it. `docs/sprites.md` lists the parts.
/// </summary>
public sealed class IsoReader
{
    /// <summary>
    /// The main drawing has depth 0 and each `Use` adds 1, so the 21st nested one is refused.
    /// Without a limit, a drawing that uses itself would recurse until the stack overflows.
    /// </summary>
    private const int DeepestUse = 20;

    private readonly SpriteSources _sources;
    private readonly List<Solid> _solids = [];

    private IsoReader(SpriteSources sources) => _sources = sources;

    public static IsoPicture Read(SpriteSources sources, string name, string file, Variables variables)
    {
        var reader = new IsoReader(sources);
        var root = reader.Root(file, file, 1);
        var size = 1f;
        var shadow = "true";
        var lines = 1f;
        var zoom = 1f;
        var haze = 0f;
        Vector3? pivot = null;
        Guard(
            root,
            file,
            () =>
            {
                // These formulas see only the given variables, not the defaults that the root sets
                // for its children.
                var node = new Node(root, default, variables, new Style(variables));
                size = node.Number("size", 1);
                shadow = node.Text("shadow", shadow);
                lines = node.Number("lines", 1);
                zoom = node.Number("zoom", 1);
                haze = node.Number("haze", 0);
                if (node.Has("pivot"))
                    pivot = new Vector3(node.Numbers("pivot", 0, 0, 0));
            }
        );
        reader.AddChildren(root, file, default, WithDefaults(root, variables), 0);
        // Without a pivot, the middle of a square ground is taken: size 3 gives (1.5, 1.5, 0).
        return IsoPicture.Of(name, reader._solids, pivot ?? new Vector3(size / 2, size / 2, 0), shadow, lines, zoom, haze);
    }

    /// <summary>
    /// A missing file is reported where it was asked for, a wrong root element in the file itself.
    /// </summary>
    private XElement Root(string file, string user, int line)
    {
        var root = _sources.Find(file) ?? throw new SpriteFault(user, line, $"there is no drawing {Path.GetFileName(file)}");
        return root.Name.LocalName == "Iso"
            ? root
            : throw new SpriteFault(file, 1, $"the root element is <{root.Name.LocalName}>, not <Iso>");
    }

    private void AddChildren(XElement parent, string file, Vector3 origin, Variables scope, int depth)
    {
        foreach (var element in parent.Elements())
        {
            if (element.Attribute("repeat") is not { } repeat)
            {
                Guard(element, file, () => Add(element, file, origin, scope, depth));
                continue;
            }
            Guard(
                element,
                file,
                () =>
                {
                    // Both ends count and fractions are cut off: "i 1 4" makes 4 passes, "i 4 1"
                    // none. `repeat` is read before `if`, which `Add` checks anew in each pass and
                    // which may thus use the counter.
                    var words = Formula.Fill(repeat.Value, scope).Split(' ', StringSplitOptions.RemoveEmptyEntries);
                    if (words.Length != 3)
                        throw new FormatException("'repeat' takes a name, the first and the last number: \"i 1 4\"");
                    var (first, last) = ((int)Node.Number(words[1]), (int)Node.Number(words[2]));
                    for (var i = first; i <= last; i++)
                    {
                        var turn = new Variables(scope);
                        turn.Set(words[0], i.ToString(CultureInfo.InvariantCulture));
                        Add(element, file, origin, turn, depth);
                    }
                }
            );
        }
    }

    private void Add(XElement element, string file, Vector3 origin, Variables scope, int depth)
    {
        if (element.Attribute("if") is { } condition && !Formula.IsTrue(Formula.Evaluate(condition.Value, scope)))
            return;
        switch (element.Name.LocalName)
        {
            // Sets variables for the elements after this one.
            case "Set":
                // The attributes are set in order, so each can use those before it.
                foreach (var attribute in element.Attributes())
                    if (attribute.Name != "if")
                        scope.Set(attribute.Name.LocalName, Formula.Fill(attribute.Value, scope));
                break;
            case "Group":
                AddChildren(element, file, Read(element, origin, scope).At, new Variables(scope), depth);
                break;
            // Inserts all that stands in another drawing, at another size. What is flat on its ground is left out.
            case "Miniature":
                var model = Read(element, origin, scope);
                // Read from an origin of zero, as the miniature itself moves and scales the
                // finished solids. They have to be complete before it is created, because its
                // constructor sorts and measures them.
                var whole = new IsoReader(_sources);
                var drawing = _sources.Resolve(file, model.Text("from", ""));
                whole.AddChildren(
                    Root(drawing, file, model.Line),
                    drawing,
                    default,
                    WithDefaults(Root(drawing, file, model.Line), scope),
                    depth
                );
                _solids.Add(new Miniature(model.At, model.Number("scale", 1), whole._solids) { Lift = model.Number("lift", 0) });
                break;
            case "Use":
                if (depth == DeepestUse)
                    throw new FormatException("the drawing uses itself");
                var node = Read(element, origin, scope);
                var from = _sources.Resolve(file, node.Text("from", ""));
                var inner = new Variables(scope);
                // These values are filled from the outer scope, so, unlike in `Set`, an attribute
                // doesn't see what the one beside it sets.
                foreach (var attribute in element.Attributes())
                    if (attribute.Name.LocalName is not ("if" or "repeat" or "from" or "at"))
                        inner.Set(attribute.Name.LocalName, Formula.Fill(attribute.Value, scope));
                var part = Root(from, file, node.Line);
                AddChildren(part, from, node.At, WithDefaults(part, inner), depth + 1);
                break;
            default:
                _solids.AddRange(Parts.Make(Read(element, origin, scope)));
                break;
        }
    }

    // Returns the variables of `outer`, and those that the root element sets and `outer` lacks.
    private static Variables WithDefaults(XElement root, Variables outer)
    {
        // Each default can use those before it, as it is evaluated in the scope to which they were
        // added.
        var scope = new Variables(outer);
        foreach (var attribute in root.Attributes())
            if (
                attribute.Name.LocalName is not ("size" or "pivot" or "shadow" or "lines" or "haze")
                && outer.Find(attribute.Name.LocalName) is null
            )
                scope.Set(attribute.Name.LocalName, Formula.Fill(attribute.Value, scope));
        return scope;
    }

    private static Node Read(XElement element, Vector3 origin, Variables scope) => new(element, origin, scope, new Style(scope));

    /// <summary>
    /// The three kinds of exceptions named here become a `SpriteFault` at this element; others pass
    /// through unchanged.
    /// </summary>
    private static void Guard(XElement element, string file, Action read)
    {
        try
        {
            read();
        }
        catch (Exception problem) when (problem is FormatException or ArgumentException or IndexOutOfRangeException)
        {
            throw new SpriteFault(file, ((System.Xml.IXmlLineInfo)element).LineNumber, problem.Message);
        }
    }
}
