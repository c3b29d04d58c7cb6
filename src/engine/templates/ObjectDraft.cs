using System.Numerics;
using System.Xml.Linq;

namespace Engine;

/// <summary>An object as content files describe it. What later files and elements set replaces what earlier ones did.</summary>
internal sealed class ObjectDraft(string name)
{
    public string Name = name;
    public string Tag = "";
    public int Layer;
    public bool Active = true;
    public Vector3 At,
        Angle,
        Scale = Vector3.One;
    public Vector2? Size,
        Pivot;
    public Vector4? Anchor;
    public readonly List<PartDraft> Parts = [];
    public readonly List<ObjectDraft> Children = [];

    /// <summary>The object's index in the plan.</summary>
    public int Index;

    /// <summary>Sets one of the object's own attributes. Returns false when it has none of that name.</summary>
    public bool Set(string attribute, string text)
    {
        switch (attribute)
        {
            case "name":
                Name = text;
                break;
            case "active":
                Active = (bool)TextValues.Read(typeof(bool), text);
                break;
            case "tag":
                Tag = text;
                break;
            case "layer":
                Layer = Layers.Named(text);
                break;
            case "at":
                At = Place(text);
                break;
            case "angle":
                Angle = TextValues.Angles(text);
                break;
            case "scale":
                Scale = text.Trim().Contains(' ') ? Place(text, 1) : new Vector3(TextValues.Numbers(text, 1)[0]);
                break;
            case "size":
                Size = new Vector2(TextValues.Numbers(text, 2));
                break;
            case "pivot":
                Pivot = AnchorWords.Point(text) ?? new Vector2(TextValues.Numbers(text, 2));
                break;
            case "anchor":
                Anchor = AnchorWords.Span(text) ?? new Vector4(TextValues.Numbers(text, 4));
                break;
            default:
                return false;
        }
        return true;
    }

    // Reads two or three numbers. With two, `z` is the third.
    private static Vector3 Place(string text, float z = 0) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length == 3
            ? new Vector3(TextValues.Numbers(text, 3))
            : new Vector3(new Vector2(TextValues.Numbers(text, 2)), z);
}

/// <summary>A component as content files describe it.</summary>
internal sealed class PartDraft(ObjectDraft owner, TemplateType type, TemplateSource source, XElement element)
{
    public readonly ObjectDraft Owner = owner;
    public TemplateType Type = type;

    /// <summary>The element that described the component last, for messages.</summary>
    public (TemplateSource Source, XElement Element) Where = (source, element);

    public readonly List<MemberValue> Members = [];

    /// <summary>The component's index in the plan.</summary>
    public int Index;

    public void Set(TemplateMember member, PlanValue value)
    {
        Members.RemoveAll(one => one.Member == member);
        Members.Add(new MemberValue(member, value));
    }
}

/// <summary>
/// The words for points in a rectangle, such as `top`, `bottom-left` and `middle`, and for parts of it: `fill` is all of it, `fill-top` a
/// strip along an edge.
/// </summary>
internal static class AnchorWords
{
    public static Vector2? Point(string text)
    {
        var point = new Vector2(0.5f);
        foreach (var word in text.Trim().Split('-'))
        {
            switch (word)
            {
                case "left":
                    point.X = 0;
                    break;
                case "right":
                    point.X = 1;
                    break;
                case "bottom":
                    point.Y = 0;
                    break;
                case "top":
                    point.Y = 1;
                    break;
                case "middle":
                    break;
                default:
                    return null;
            }
        }
        return point;
    }

    /// <summary>Returns the left, bottom, right and top anchor, 0 to 1, of a word such as `fill`; null for an unknown word.</summary>
    public static Vector4? Span(string text)
    {
        text = text.Trim();
        if (text == "fill")
            return new Vector4(0, 0, 1, 1);
        if (!text.StartsWith("fill-", StringComparison.Ordinal))
            return Point(text) is { } point ? new Vector4(point, point.X, point.Y) : null;
        return text["fill-".Length..] switch
        {
            "left" => new Vector4(0, 0, 0, 1),
            "right" => new Vector4(1, 0, 1, 1),
            "bottom" => new Vector4(0, 0, 1, 0),
            "top" => new Vector4(0, 1, 1, 1),
            "across" => new Vector4(0, 0.5f, 1, 0.5f),
            "down" => new Vector4(0.5f, 0, 0.5f, 1),
            _ => null,
        };
    }
}
