/*
 * Turns the attributes and `Value` elements of a template into the values of a plan. `ReadMembers`
 * finds the member that each one sets and hands it to `ReadText` or `ReadElement`, which choose by
 * the member's type: list, map, asset, plain text, reference to an object, or a new object whose
 * own members are read by `ReadMembers` again. Faults are reported to the reader with their place
 * and reading goes on, so one pass can report several. References are returned unfilled and get
 * their target in a step passed to `reader.Later`.
 */
using System.Runtime.CompilerServices;
using System.Xml.Linq;

namespace Engine;

/// <summary>Reads the values of members, from attributes or `Value` elements.</summary>
internal sealed class ValueReader(TemplateReader reader, TemplateSource source, IdScope scope)
{
    /// <summary>
    /// Stands for null: for an empty asset address or id, and wherever a fault leaves no value.
    /// </summary>
    private static readonly PlanValue Nothing = new ConstantValue(null);
    /// <summary>
    /// All boolean members share these two objects instead of getting a new one for each value.
    /// </summary>
    private static readonly PlanValue True = new ConstantValue(true);
    private static readonly PlanValue False = new ConstantValue(false);

    // The dictionaries that were read before, by their element. A template on which hundreds of others are based is read anew for each, and
    // all share those of its dictionaries that hold only constants, such as numbers and texts.
    private static readonly ConditionalWeakTable<XElement, MapValue> Maps = [];

    /// <summary>
    /// Reads all members that an element sets, by its attributes and by the `Value` elements in it. The attributes `besides` are no
    /// members.
    /// </summary>
    public List<MemberValue> ReadMembers(TemplateType type, XElement element, params ReadOnlySpan<string> besides)
    {
        // Attributes come first, then child elements, so the list follows that order. An unknown
        // name adds nothing: `Member` has reported it, and its value is not read.
        var members = new List<MemberValue>();
        foreach (var attribute in element.Attributes())
            if (
                !attribute.IsNamespaceDeclaration
                && !besides.Contains(attribute.Name.LocalName)
                && Member(type, attribute, attribute.Name.LocalName) is { } member
            )
                members.Add(new MemberValue(member, ReadText(member, attribute, attribute.Value)));
        foreach (var child in element.Elements())
        {
            // Other children can't be tied to a member. Objects of a named class belong inside a
            // `Value`, where `ReadElement` looks for them.
            if (child.Name != "Value" || child.Attribute("of") is not { } of)
                reader.Fault(source, child, $"only <Value of=\"...\"> can stand in {type}");
            else if (Member(type, of, of.Value) is { } member)
                members.Add(new MemberValue(member, ReadElement(member, child)));
        }
        // Catches a member set both by an attribute and by a `Value` element, too. This only
        // reports; the list keeps both entries.
        foreach (var twice in members.GroupBy(one => one.Member).Where(group => group.Count() > 1))
            reader.Fault(source, element, $"'{twice.Key.Name}' is set twice");
        return members;
    }

    /// <summary>
    /// `RowOf` goes along with the type, because it belongs to the member and can't be told from
    /// the type once a list is taken apart into items.
    /// </summary>
    public PlanValue ReadText(TemplateMember member, XObject where, string text) => ReadText(member.Type, where, text, member.RowOf);

    public PlanValue ReadElement(TemplateMember member, XElement element) => ReadElement(member.Type, element, member.RowOf);

    /// <summary>
    /// Returns null after reporting why the name can't be set; callers then skip the value.
    /// </summary>
    private TemplateMember? Member(TemplateType type, XObject where, string name)
    {
        var member = type.Member(name);
        if (member is null)
            reader.Fault(source, where, type.WhyNot(name));
        return member;
    }

    private PlanValue ReadText(Type type, XObject where, string text, string? rowOf = null)
    {
        // Each item is read by the item type's own rules: "a, b,,c" gives three items, and empty
        // text an empty list. An item that contains a comma needs the element form.
        if (ListMaker.For(type) is { } list)
            return new ListValue(
                list,
                [
                    .. text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                        .Select(item => ReadText(list.ItemType, where, item, rowOf)),
                ]
            );
        // Assets and references come before the parsing below: for them the text is an address or
        // an id, not a value.
        if (type.IsAssignableTo(typeof(IAsset)))
            return ReadAsset(type, where, text);
        if (!TextValues.IsText(type))
            return ReadReference(type, where, text);
        // An unknown row is reported, but the text is still read as a value. Empty text names no
        // row and passes.
        if (rowOf is not null && text.Length > 0 && !reader.HasRow(rowOf, text))
            reader.Fault(source, where, $"there is no {rowOf} '{text}'");
        try
        {
            var value = TextValues.Read(type, text);
            // An asset reference is parsed like other text, so its address is checked only now. An
            // empty address passes as no asset.
            if (value is IAssetRef { Address.Length: > 0 } reference && !reader.HasAsset(reference.Type, reference.Address))
                reader.Fault(source, where, $"there is no {TextValues.Name(reference.Type)} '{text}'");
            if (value is bool isTrue)
                return isTrue ? True : False;
            return new ConstantValue(value);
        }
        catch (FormatException e)
        {
            // `TextValues` knows no places in files; here its message gets one.
            reader.Fault(source, where, e.Message);
            return Nothing;
        }
    }

    /// <summary>
    /// Unlike an unknown address, an empty one is no fault: it sets the member to null.
    /// </summary>
    private PlanValue ReadAsset(Type type, XObject where, string address)
    {
        if (address.Length == 0)
            return Nothing;
        if (reader.Asset(type, address) is { } asset)
            return asset;
        reader.Fault(source, where, $"there is no {TextValues.Name(type)} '{address}'");
        return Nothing;
    }

    // The reference is looked up later, since objects further down in the file are not known yet.
    private PlanValue ReadReference(Type type, XObject where, string id)
    {
        // The caller gets this object at once and can put it into the plan. The step below fills
        // it in, so it must remain the same object.
        var reference = new ReferenceValue();
        if (id.Trim().Length == 0)
            return Nothing;
        reader.Later(() =>
        {
            // An id leads to an object and perhaps to one part of it. A `SceneObject` member takes
            // the object itself. For other types the named part is preferred if it fits, otherwise
            // the object's first part that fits. If an id names a part of another class, the
            // search thus still covers all parts of its object.
            if (scope.Find(id.Trim()) is not var (target, part))
                reader.Fault(source, where, $"nothing is called '{id.Trim()}' here");
            else if (type == typeof(SceneObject))
                reference.PointTo(target, null);
            else if (
                (
                    part is not null && type.IsAssignableFrom(part.Type.Type)
                        ? part
                        : target.Parts.Find(one => type.IsAssignableFrom(one.Type.Type))
                ) is
                { } fitting
            )
                reference.PointTo(target, fitting);
            else
                reader.Fault(source, where, $"'{id.Trim()}' has no {TextValues.Name(type)}");
        });
        return reference;
    }

    // Reads a value from a `Value` or `Item` element, or from one that is named after the class of the object it describes.
    private PlanValue ReadElement(Type type, XElement element, string? rowOf = null)
    {
        // `is` gives the value as text, with the same rules as an attribute, so it also allows the
        // comma form of lists. It goes before all else in the element.
        if (element.Attribute("is") is { } text)
            return ReadText(type, text, text.Value, rowOf);
        // Each child is an item, whatever its name, so a list can mix `Item` elements with ones
        // named after classes.
        if (ListMaker.For(type) is { } list)
            return new ListValue(list, [.. element.Elements().Select(item => ReadElement(list.ItemType, item, rowOf))]);
        // Maps are only read from elements; the text form has no way to write keys.
        if (MapMaker.For(type) is { } map)
            return ReadMap(map, element, rowOf);
        if (TextValues.IsText(type) || type.IsAssignableTo(typeof(IAsset)))
            return ReadText(type, element, element.Value.Trim(), rowOf);

        // `<Value of="member"><SomeClass ... /></Value>` names the class of a single object.
        if (element.Name == "Value" && element.Elements().Where(child => child.Name != "Value").ToArray() is [var only])
            element = only;
        // A class name in the file overrides the member's declared type, which is needed where
        // that type is abstract or an interface. `Value` and `Item` say nothing of a class, so the
        // declared type is used.
        var isNamed = element.Name.LocalName is not ("Value" or "Item");
        var cause = "";
        var entry = isNamed ? TemplateTypes.Named(element.Name.LocalName, out cause) : TemplateTypes.Of(type);
        // The order matters: each test relies on the one before. The class must be known, then fit
        // the member, then be one that can be made here. Components are refused, since they are
        // named by the id of their object.
        if (entry is null)
            reader.Fault(
                source,
                element,
                isNamed ? cause : $"a {TextValues.Name(type)} cannot stand here: its class, or the interface, needs [Inline]"
            );
        else if (!type.IsAssignableFrom(entry.Type))
            reader.Fault(source, element, $"{entry} is no {TextValues.Name(type)}");
        else if (entry.Type.IsAssignableTo(typeof(Component)) || !entry.CanMake)
            reader.Fault(
                source,
                element,
                $"{entry} cannot be made here: {(entry.Type.IsAbstract ? $"name one of {string.Join(", ", TemplateTypes.Fitting(entry.Type).Where(one => !one.Type.IsAbstract))}" : "give the id of an object")}"
            );
        else
        {
            entry.Rehearse();
            // `of` and `key` say where the value goes, in a member or a map, and are no members of
            // the new object.
            return new InlineValue(entry, ReadMembers(entry, element, "of", "key"));
        }
        return Nothing;
    }

    /// <summary>
    /// Keys and items are gathered in two lists in which equal positions belong together.
    /// </summary>
    private MapValue ReadMap(MapMaker map, XElement element, string? rowOf)
    {
        // Found by the element object itself, not by equal content. The faults needn't be
        // repeated, as only maps without any are kept.
        if (Maps.TryGetValue(element, out var known))
            return known;
        // Compared with the count at the end, to tell whether this map or anything in it caused a
        // fault.
        var faults = reader.Faults.Count;
        var keys = new List<object>();
        var items = new List<PlanValue>();
        foreach (var item in element.Elements())
        {
            if (item.Attribute("key") is not { } key)
            {
                reader.Fault(source, item, "an entry of a map needs a 'key'");
                continue;
            }
            try
            {
                // Read before either list grows, so an unreadable key adds neither key nor item
                // and the lists stay aligned.
                var value = TextValues.Read(map.KeyType, key.Value);
                // Compares values, not texts: "1" and "01" are the same `int` key.
                if (keys.Contains(value))
                    reader.Fault(source, key, $"the key '{key.Value}' is there twice");
                keys.Add(value);
                items.Add(ReadElement(map.ItemType, item, rowOf));
            }
            catch (FormatException e)
            {
                reader.Fault(source, key, e.Message);
            }
        }
        // An empty map has no key to pass on.
        if (keys.Count > 0)
            map.Rehearse(keys[0]);
        // An item such as a reference is filled in for the scope of this reader. Shared, it would
        // lead other templates to objects that aren't theirs, hence the test for constants below.
        var read = new MapValue(map, [.. keys], [.. items]);
        // A map with a fault is not kept, so that each file that uses the element reports the fault.
        if (reader.Faults.Count == faults && items.TrueForAll(static item => item is ConstantValue))
            Maps.AddOrUpdate(element, read);
        return read;
    }
}
