/*
 * Turns the XML elements of one file into a tree of object drafts. ReadObject takes the draft of
 * the template that `from` names, or an empty one, and applies the element on top of it: first its
 * component, then its attributes, last its child elements, which lead back to ReadObject. Ids are
 * entered in `file` as they are read, while `scope` decides which ids an element can use. Faults
 * go to the reader and do not stop the reading.
 */
using System.Xml.Linq;

namespace Engine;

/// <summary>Reads the objects and components in one file.</summary>
internal sealed class TemplateFileReader(TemplateReader reader, TemplateSource source, IdScope file)
{
    /// <summary>
    /// SetMembers passes over these, so that on an object's element they are neither taken for
    /// members nor reported as unknown.
    /// </summary>
    private static readonly string[] ReservedAttributes = ["id", "from", "address", "labels"];

    /// <summary>
    /// Reads an object and all that is in it. `scope` has the ids that can be used here: those of the file, and of the templates around
    /// this element.
    /// </summary>
    public ObjectDraft ReadObject(XElement element, IdScope scope, bool isRoot = false)
    {
        var className = element.Name.LocalName;
        var from = element.Attribute("from");
        var id = element.Attribute("id")?.Value;
        var draft = new ObjectDraft(id ?? from?.Value ?? className);
        if (from is not null && reader.ReadBase(source, from, from.Value) is { } start)
        {
            // Without an id, a nested object keeps the name of its template's root, while the root
            // of a file is named after the value of `from`.
            var name = id ?? (isRoot ? draft.Name : start.Object.Name);
            draft = start.Object;
            draft.Name = name;
            // The ids of a root's template join the scope of the whole file, and so reach the
            // files that are based on this one.
            if (isRoot)
                scope.Include(start.Ids);
            else
            {
                if (id is not null)
                    file.AddInner(id, start.Ids);
                // A nested template's ids count only inside this element, so two objects made from
                // the same template do not mix theirs.
                scope = new IdScope(scope);
                scope.Include(start.Ids);
            }
        }
        // Entered before the content is read, so that `In` and `Change` further inside can already
        // name this object.
        if (id is not null && !file.Add(id, draft))
            reader.Fault(source, element.Attribute("id")!, $"the id '{id}' is taken already");

        // The template's components that no element has claimed yet. It is a copy because ReadPart
        // removes from it, while the draft must keep them all.
        var inherited = new List<PartDraft>(draft.Parts);
        var main = className == "Object" ? null : ReadPart(element, draft, inherited);
        // Runs before `With` is read, so attributes reach the main and the inherited components,
        // but not those that `With` adds. A `Value` element after `With` reaches these, too.
        SetMembers(element, draft, main, scope);
        ReadContent(element, draft, main, inherited, scope);
        return draft;
    }

    private void ReadContent(XElement element, ObjectDraft draft, PartDraft? main, List<PartDraft> inherited, IdScope scope)
    {
        foreach (var child in element.Elements())
        {
            switch (child.Name.LocalName)
            {
                case "With":
                    foreach (var component in child.Elements())
                        if (ReadPart(component, draft, inherited) is { } part)
                        {
                            if (component.Attribute("id") is { } id && !file.Add(id.Value, draft, part))
                                reader.Fault(source, id, $"the id '{id.Value}' is taken already");
                            new ValueReader(reader, source, scope)
                                .ReadMembers(part.Type, component, "id")
                                .ForEach(one => part.Set(one.Member, one.Value));
                        }
                    break;
                case "In":
                    // When the id is unknown, the children are not even read, so they add no ids
                    // and no further faults.
                    var parent = Target(child, draft, scope);
                    foreach (var one in child.Elements())
                        parent?.Children.Add(ReadObject(one, scope));
                    break;
                case "Change":
                    if (Target(child, draft, scope) is not { } changed)
                        break;
                    // There is no main component here, so a plain name goes to the first of the
                    // target's components that has such a member. `With` inside may claim any
                    // component that the target has by now.
                    SetMembers(child, changed, null, scope);
                    ReadContent(child, changed, null, [.. changed.Parts], scope);
                    break;
                case "Value":
                    SetValue(child, draft, main, scope);
                    break;
                default:
                    // Any other name is a child object, so a misspelled `With` shows up as a fault
                    // from ReadPart.
                    draft.Children.Add(ReadObject(child, scope));
                    break;
            }
        }
    }

    // Returns the object that an `In` or `Change` element names, or `around`, the object that it is in, when it names none.
    private ObjectDraft? Target(XElement element, ObjectDraft around, IdScope scope)
    {
        if (element.Attribute("id") is not { } id)
            return around;
        // Looked up at once, not after reading, so the object must stand earlier in the file, be
        // around this element or come from a template.
        var target = scope.Find(id.Value);
        if (target is null)
            reader.Fault(source, id, $"nothing is called '{id.Value}' here");
        return target?.Object;
    }

    // Adds the component, or returns the one that the object has from its template: of the same class, or of a base or derived one. A base
    // class becomes the class named here, and keeps what was set.
    private PartDraft? ReadPart(XElement element, ObjectDraft draft, List<PartDraft> inherited)
    {
        if (TemplateTypes.Named(element.Name.LocalName, out var cause) is not { } type || !type.Type.IsAssignableTo(typeof(Component)))
        {
            reader.Fault(source, element, cause.Length > 0 ? cause : $"{element.Name.LocalName} is no component");
            return null;
        }
        // The exact class goes first. If the object has a Base and then a Derived, an element
        // `Derived` must not take the Base just because it is found earlier.
        var part =
            inherited.Find(one => one.Type == type)
            ?? inherited.Find(one => type.Type.IsSubclassOf(one.Type.Type) || one.Type.Type.IsSubclassOf(type.Type));
        if (part is not null)
        {
            // A second element of the same class must describe another component, not this one again.
            inherited.Remove(part);
            // Only ever narrows the class: an element that names a base class leaves the derived
            // component as it is.
            if (type.Type.IsSubclassOf(part.Type.Type))
                part.Type = type;
            // A required member that is still missing at the end is then reported at this element,
            // not in the template.
            part.Where = (source, element);
        }
        else
        {
            part = new PartDraft(draft, type, source, element);
            draft.Parts.Add(part);
        }
        if (type.Type.IsAbstract && !source.IsPart)
            reader.Fault(source, element, $"{type} is abstract: only a template that others start from can have one");
        return part;
    }

    private void SetMembers(XElement element, ObjectDraft draft, PartDraft? main, IdScope scope)
    {
        var values = new ValueReader(reader, source, scope);
        foreach (var attribute in element.Attributes())
        {
            var name = attribute.Name.LocalName;
            if (attribute.IsNamespaceDeclaration || ReservedAttributes.Contains(name))
                continue;
            try
            {
                // The object's own settings win over a component's member of the same name. A
                // `Value` element skips this step and asks only the components.
                if (draft.Set(name, attribute.Value))
                    continue;
            }
            catch (FormatException e)
            {
                reader.Fault(source, attribute, e.Message);
                continue;
            }
            if (Member(attribute, name, draft, main) is var (part, member))
                part.Set(member, values.ReadText(member, attribute, attribute.Value));
        }
    }

    private void SetValue(XElement element, ObjectDraft draft, PartDraft? main, IdScope scope)
    {
        if (element.Attribute("of") is not { } of)
            reader.Fault(source, element, "Value needs 'of', the member that it sets");
        else if (Member(of, of.Value, draft, main) is var (part, member))
            part.Set(member, new ValueReader(reader, source, scope).ReadElement(member, element));
    }

    // Returns the component that has the member, and the member: first `main`, the component that the element is named after, then the
    // object's others. `Class.member` names the component's class.
    private (PartDraft, TemplateMember)? Member(XObject where, string name, ObjectDraft draft, PartDraft? main)
    {
        // "Door.speed" gives "Door" and "speed"; a name without a dot leaves the class open.
        var dot = name.LastIndexOf('.');
        var (className, memberName) = dot < 0 ? (null, name) : (name[..dot], name[(dot + 1)..]);
        foreach (var part in main is null ? draft.Parts : draft.Parts.Where(one => one != main).Prepend(main))
            if ((className is null || IsNamed(part.Type.Type, className)) && part.Type.Member(memberName) is { } member)
                return (part, member);
        // The main component's reason comes first whatever the number of components, since a plain
        // name is looked for there first.
        var cause = draft.Parts.Count switch
        {
            _ when main is not null => main.Type.WhyNot(memberName),
            0 => $"an object without components has no '{name}'",
            1 => draft.Parts[0].Type.WhyNot(memberName),
            _ => $"none of {string.Join(", ", draft.Parts.Select(part => part.Type))} has '{name}'",
        };
        reader.Fault(source, where, cause);
        return null;
    }

    /// <summary>
    /// Base classes count, too: with Derived based on Base, "Base.size" also finds a member of a
    /// Derived component.
    /// </summary>
    private static bool IsNamed(Type type, string name)
    {
        for (var one = type; one is not null; one = one.BaseType)
            if (one.Name == name)
                return true;
        return false;
    }
}
