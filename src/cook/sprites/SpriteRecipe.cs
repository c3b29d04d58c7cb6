/*
 * Walks a recipe's XML from the root inwards and collects one `SpriteOrder` for each sprite it
 * reaches. Elements that set variables get a new `Variables` scope on top of the surrounding one,
 * so that what they set does not reach their siblings. Named sets and orders, in contrast, are
 * shared by the whole walk, included files too. Formulas are filled in as soon as an attribute is
 * read, and their failures become `SpriteFault`s with file and line.
 */
using System.Xml;
using System.Xml.Linq;

namespace Cook.Sprites;

/// <summary>
/// A sprite to draw: its name in the atlas, its drawing, and the variables that the drawing's braces use. `File` and `Line` say where the
/// sprite was ordered.
/// </summary>
public sealed record SpriteOrder(string Name, string Drawing, Variables Variables, string File, int Line)
{
    /// <summary>
    /// Decides which painter handles the order; the comparison is case-sensitive.
    /// </summary>
    public bool IsIsometric => Drawing.EndsWith(".iso.xml", StringComparison.Ordinal);
}

/// <summary>
/// Reads `*.sprites.xml`, which makes many sprites out of few drawings. Each attribute sets a variable for everything inside its element;
/// `Each` repeats its content for every combination of the values it lists.
/// </summary>
public sealed class SpriteRecipe
{
    /// <summary>
    /// An include inside a file at this depth fails, which ends recipes that include each other in
    /// a circle. The first file has depth 0, and groups do not add to it.
    /// </summary>
    private const int DeepestInclude = 20;

    private readonly SpriteSources _sources;
    /// <summary>
    /// A set is kept as an element, not as values, because its formulas are filled in where it is
    /// used. Its file is kept so that paths and faults refer to where the set is written.
    /// </summary>
    private readonly Dictionary<string, (XElement Element, string File)> _sets = [];
    private readonly List<SpriteOrder> _orders = [];

    private SpriteRecipe(SpriteSources sources) => _sources = sources;

    /// <summary>
    /// Returns the sprites that a recipe orders. `prefix` is the recipe's folder in the atlas, with a slash at its end, or empty.
    /// </summary>
    public static List<SpriteOrder> Read(SpriteSources sources, string file, string prefix, string colours)
    {
        var recipe = new SpriteRecipe(sources);
        var scope = recipe.ReadColours(colours);
        // Set before the file is read, so that every sprite finds it in an outer scope, included
        // recipes as well.
        scope.Set("folder", prefix);
        recipe.AddFile(file, scope, 0);
        return recipe._orders;
    }

    /// <summary>Returns the variables that every drawing knows, from `content/sprites/colours.xml`.</summary>
    public static Variables Colours(SpriteSources sources, string colours) => new SpriteRecipe(sources).ReadColours(colours);

    /// <summary>
    /// A missing colour file is no fault and gives an empty scope. The sets in the file stay in
    /// this reader, so `Read` can use them in the recipe, while `Colours` passes on only the
    /// variables.
    /// </summary>
    private Variables ReadColours(string file)
    {
        var scope = new Variables();
        if (_sources.Find(file) is not { } root)
            return scope;
        Set(root, file, scope);
        AddSets(root, file);
        return scope;
    }

    private void AddFile(string file, Variables scope, int depth)
    {
        var root = _sources.Find(file) ?? throw new SpriteFault(file, 1, "the file does not exist");
        if (root.Name != "Sprites")
            throw new SpriteFault(file, Line(root), $"the root element is <{root.Name.LocalName}>, not <Sprites>");
        AddGroup(root, file, scope, depth);
    }

    /// <summary>
    /// The group's attributes are read before the sets inside it are registered, so its own `use`
    /// can only name sets that are already known.
    /// </summary>
    private void AddGroup(XElement group, string file, Variables outer, int depth)
    {
        var scope = new Variables(outer);
        Set(group, file, scope);
        AddChildren(group, file, scope, depth);
    }

    private void AddChildren(XElement group, string file, Variables scope, int depth)
    {
        // Registering the sets first lets an element use a set that is written after it among its
        // siblings.
        AddSets(group, file);
        foreach (var element in group.Elements())
        {
            // The condition is a formula without braces. It is evaluated in the surrounding scope,
            // so it does not see the variables that its own element sets.
            if (
                element.Attribute("if") is { } condition
                && !Formula.IsTrue(Guard(condition, file, () => Formula.Evaluate(condition.Value, scope)))
            )
                continue;
            switch (element.Name.LocalName)
            {
                case "Set":
                    break;
                case "Group":
                    AddGroup(element, file, scope, depth);
                    break;
                case "Each":
                    // Every attribute except the condition is a list to loop over, and the first
                    // one written is the outermost loop.
                    AddEach(element, [.. element.Attributes().Where(attribute => attribute.Name != "if")], 0, file, scope, depth);
                    break;
                case "Sprite":
                    AddSprite(element, file, scope);
                    break;
                case "Include":
                    AddInclude(element, file, scope, depth);
                    break;
                default:
                    throw new SpriteFault(
                        file,
                        Line(element),
                        $"<{element.Name.LocalName}> is unknown here: Sprite, Each, Group, Set and Include are not"
                    );
            }
        }
    }

    /// <summary>
    /// Handles one list per call and reads the content once all lists have a value. `a="1 2" b="x
    /// y"` gives 1x, 1y, 2x, 2y. A list is filled in with the values chosen so far, so a later one
    /// can depend on an earlier one, and an empty list yields no content.
    /// </summary>
    private void AddEach(XElement each, XAttribute[] lists, int list, string file, Variables outer, int depth)
    {
        if (list == lists.Length)
        {
            AddChildren(each, file, outer, depth);
            return;
        }
        foreach (var value in Fill(lists[list], file, outer).Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // A new scope for each value keeps variables that one set brings in from remaining
            // when the next set lacks them.
            var scope = new Variables(outer);
            if (lists[list].Name == "use")
                Use(value, lists[list], file, scope);
            else
                scope.Set(lists[list].Name.LocalName, value);
            AddEach(each, lists, list + 1, file, scope, depth);
        }
    }

    private void AddSprite(XElement element, string file, Variables outer)
    {
        var scope = new Variables(outer);
        Set(element, file, scope);
        // The name is filled in after all other attributes, so it can use them wherever they stand
        // in the element.
        var name = element.Attribute("name") ?? throw new SpriteFault(file, Line(element), "the sprite lacks its name");
        var from =
            scope.Find("from")
            ?? throw new SpriteFault(file, Line(element), "neither the sprite nor a group around it says 'from' which drawing");
        // The folder is put directly in front of the name: `city/` and `roof` give `city/roof`.
        _orders.Add(new(scope.Find("folder") + Fill(name, file, scope), from, scope, file, Line(element)));
    }

    private void AddInclude(XElement element, string file, Variables outer, int depth)
    {
        if (depth == DeepestInclude)
            throw new SpriteFault(file, Line(element), "the recipe includes itself");
        var scope = new Variables(outer);
        Set(element, file, scope);
        // `from` has to stand on the include itself, since an inherited one would name the drawing
        // of a surrounding group.
        var from = element.Attribute("from") is null ? null : scope.Find("from");
        if (from is null || _sources.Find(from) is null)
            throw new SpriteFault(file, Line(element), $"there is no recipe '{element.Attribute("from")?.Value}'");
        AddFile(from, scope, depth + 1);
    }

    /// <summary>
    /// Looks at direct children only. Names are shared by all files of the walk, and a later set
    /// replaces an earlier one with the same name.
    /// </summary>
    private void AddSets(XElement parent, string file)
    {
        foreach (var set in parent.Elements("Set"))
            _sets[set.Attribute("name")?.Value ?? throw new SpriteFault(file, Line(set), "the set lacks its name")] = (set, file);
    }

    /// <summary>
    /// Reads the attributes in the order written, so each can use those before it: `w="2" h="{w *
    /// 2}"` sets `h` to 4. Likewise, an attribute after `use` overrides what the set brought in.
    /// `name` and `if` are left to the callers.
    /// </summary>
    private void Set(XElement element, string file, Variables scope)
    {
        foreach (var attribute in element.Attributes())
        {
            switch (attribute.Name.LocalName)
            {
                case "name" or "if":
                    break;
                case "use":
                    foreach (var name in Fill(attribute, file, scope).Split(' ', StringSplitOptions.RemoveEmptyEntries))
                        Use(name, attribute, file, scope);
                    break;
                // A path is relative to the file that names it, wherever it is used.
                case "from":
                    scope.Set("from", _sources.Resolve(file, Fill(attribute, file, scope)));
                    break;
                default:
                    scope.Set(attribute.Name.LocalName, Fill(attribute, file, scope));
                    break;
            }
        }
    }

    private void Use(string name, XAttribute place, string file, Variables scope)
    {
        if (!_sets.TryGetValue(name, out var set))
            throw new SpriteFault(file, Line(place), $"there is no set '{name}'");
        // The set's attributes are read as if they stood at the place of use, so they see that
        // scope's variables and may use further sets.
        Set(set.Element, set.File, scope);
    }

    private static string Fill(XAttribute attribute, string file, Variables scope) =>
        Guard(attribute, file, () => Formula.Fill(attribute.Value, scope));

    /// <summary>
    /// Only a `FormatException`, which formulas throw for bad text, is given a place; other
    /// failures pass through unchanged.
    /// </summary>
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

    /// <summary>
    /// LINQ to XML offers the line number only through this interface, hence the parameter's type.
    /// </summary>
    private static int Line(IXmlLineInfo place) => place.LineNumber;
}
