using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

/// <summary>
/// Writes the code of a record or message that depends only on its fields: how it is read, written, measured and filled with defaults.
/// </summary>
internal sealed class CodecWriter(WireSet set, WireModel type)
{
    // The most bytes that are taken from a reader at once. When a message is too short, the reader returns a spare buffer of this length.
    private const int LongestRunBytes = 256;

    private readonly List<WireField> _fields = set.Fields(type).ToList();

    /// <summary>
    /// Returns statements that fill the object `o` from the reader `r`. Neighbouring fields of fixed width are read together.
    /// </summary>
    public IEnumerable<string> Read()
    {
        if (_fields.Any(field => field.Type.IsList && !IsValues(field.Type)))
            yield return "int n;";
        bool first = true;
        foreach (var run in Runs(0))
        {
            if (run.Width == 0)
            {
                foreach (var line in Read(run.Fields[0]))
                    yield return line;
                continue;
            }
            yield return $"{(first ? "ref byte p" : "p")} = ref r.Take({run.Width});";
            first = false;
            int at = 0;
            foreach (var field in run.Fields)
            {
                yield return $"o.{field.Name} = {Get(field.Type, at)};";
                at += field.Type.Width;
            }
        }
    }

    /// <summary>
    /// Returns statements that write this object to the writer `w`. The id of a message or a tagged record is written first.
    /// </summary>
    public IEnumerable<string> Write()
    {
        int tag = type.Tagged || type.IsMessage ? 2 : 0;
        bool first = true;
        foreach (var run in Runs(tag))
        {
            if (run.Width == 0)
            {
                yield return Write(run.Fields[0]);
                continue;
            }
            yield return $"{(first ? "ref byte p" : "p")} = ref w.Take({run.Width});";
            int at = 0;
            if (first && tag > 0)
            {
                yield return $"p.Put(0, (ushort){type.Id});";
                at = 2;
            }
            first = false;
            foreach (var field in run.Fields)
            {
                yield return $"p.Put({at}, {Put(field)});";
                at += field.Type.Width;
            }
        }
    }

    /// <summary>Returns the body of the method that measures this object in bytes.</summary>
    public string Length()
    {
        int sum = type.Tagged || type.IsMessage ? 2 : 0;
        var terms = new List<string>();
        var loops = "";
        foreach (var field in _fields)
        {
            var item = field.Type.IsList ? field.Type.Item : null;
            if (set.Width(field.Type) is { } width)
                sum += width;
            else if (field.Type.Kind == WireKind.Record)
                terms.Add($"{field.Name}.GetLength()");
            else if (item == null || item.Kind == WireKind.Text)
                terms.Add($"LengthCalculator.GetLength({field.Name})");
            else if (set.Width(item) is { } each)
                terms.Add($"LengthCalculator.GetLength({field.Name}, {each})");
            else
            {
                sum += 4;
                loops += $" foreach (var x in CollectionsMarshal.AsSpan({field.Name})) n += x.GetLength();";
            }
        }
        var total = string.Join(" + ", terms.Prepend(sum.ToString()));
        return loops == "" ? $"=> {total};" : $"{{ int n = {total};{loops} return n; }}";
    }

    /// <summary>Returns statements that give each text, list and record field an empty value in place of null.</summary>
    public IEnumerable<string> Defaults() =>
        from field in type.Fields
        where
            field.Type.Width == 0
            && field.Type.Kind != WireKind.Array
            && !(field.Type.Kind == WireKind.Record && set.Record(field.Type).IsStruct)
        select field.Type.Kind switch
        {
            WireKind.Text => $"{field.Name} = \"\";",
            WireKind.Bytes => $"{field.Name} = [];",
            _ => $"{field.Name} = new();",
        };

    private IEnumerable<(int Width, List<WireField> Fields)> Runs(int width)
    {
        var run = new List<WireField>();
        foreach (var field in _fields)
        {
            if (width > 0 && (field.Type.Width == 0 || width + field.Type.Width > LongestRunBytes))
            {
                yield return (width, run);
                (width, run) = (0, []);
            }
            if (field.Type.Width == 0)
                yield return (0, [field]);
            else
            {
                run.Add(field);
                width += field.Type.Width;
            }
        }
        if (width > 0)
            yield return (width, run);
    }

    // Whether the reader and the writer have a method for the whole list, as for texts and for items of fixed width.
    private static bool IsValues(WireType list) => list.Item!.Width > 0 || list.Item.Kind == WireKind.Text;

    private static string Get(WireType type, int at)
    {
        var value = type.Kind switch
        {
            WireKind.Date => $"r.Date(p.Int64({at}))",
            WireKind.ObjectId => $"new(p.Int64({at}))",
            WireKind.Position => $"p.Vector({at})",
            _ => $"p.{type.Kind}({at})",
        };
        return type.Cast == null ? value : $"({type.Name}){value}";
    }

    private static string Put(WireField field) =>
        field.Type.Kind switch
        {
            WireKind.ObjectId => field.Name + ".objectId",
            WireKind.Position => $"(Vector2){field.Name}",
            _ => field.Type.Cast == null ? field.Name : $"({field.Type.Cast}){field.Name}",
        };

    private IEnumerable<string> Read(WireField field)
    {
        var (name, kind, item) = (field.Name, field.Type.Kind, field.Type.Item);
        if (kind == WireKind.Record)
            yield return $"o.{name} = {field.Type.Name}.Read(ref r);";
        else if (!field.Type.IsList)
            yield return $"o.{name} = r.{kind}();";
        else if (IsValues(field.Type))
        {
            yield return item!.Kind switch
            {
                WireKind.Text => $"o.{name} = r.Texts();",
                WireKind.Date => $"o.{name} = r.Dates();",
                _ => $"o.{name} = r.Values<{item.Name}>();",
            };
        }
        else
        {
            var add = kind == WireKind.SharedList ? "AddOwn" : "Add";
            yield return $"n = r.Count({set.Least(item!)}); o.{name} = new(n);";
            yield return set.Record(item!).Tagged
                ? $"while (n-- > 0) if ({item!.Name}.Read(ref r) is {{ }} x{name}) o.{name}.{add}(x{name});"
                : $"while (n-- > 0) o.{name}.{add}({item!.Name}.Read(ref r));";
        }
    }

    private string Write(WireField field)
    {
        var (name, kind) = (field.Name, field.Type.Kind);
        if (kind == WireKind.Record)
            return $"{name}.Write(ref w);";
        if (!field.Type.IsList)
            return $"w.{kind}({name});";
        return field.Type.Item!.Kind switch
        {
            WireKind.Record => $"foreach (var x in w.Items({name})) x.Write(ref w);",
            WireKind.Text => $"w.Texts({name});",
            WireKind.Date => $"w.Dates({name});",
            _ => $"w.Values({name});",
        };
    }
}
