using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

/// Clone and CopyTo, for the records that ask for them.
internal sealed class CopyWriter(WireSet set, WireModel record, bool blank)
{
    public IEnumerable<string> Write()
    {
        if (!set.HasClone(record)) yield break;
        var name = record.Name;
        bool isFirst = !set.HasClone(set.BaseOf(record));
        if (isFirst) yield return "object ICustomCloneable.Clone() => Clone();";
        var how = !isFirst ? "override " : set.HasDerived(record) ? "virtual " : "";
        var copies = string.Join(" ", set.Fields(record).Where(field => field.Copy != FieldCopy.Left).Select(field => $"o.{field.Name} = {Copy(field)};"));
        if (record.Copy != CopyKind.CloneAndCopyTo)
        {
            bool keepsDefaults = set.Fields(record).Any(field => field.Copy == FieldCopy.Left);
            yield return $"public {how}{name} Clone() {{ var o = new {name}({(blank && !keepsDefaults ? "default(Blank)" : "")}); {copies} return o; }}";
            yield break;
        }
        yield return $"public {how}{name} Clone() {{ var o = new {name}(); CopyTo(o); return o; }}";
        yield return $"public void CopyTo({name} o) {{ if (ReferenceEquals(this, o)) return; {copies} }}";
    }

    private string Copy(WireField field)
    {
        var (name, type) = (field.Name, field.Type);
        if (type.Width > 0 || type.Kind == WireKind.Text || field.Copy == FieldCopy.Shared) return name;
        if (type.Kind == WireKind.Record)
        {
            var nested = set.Record(type);
            return set.HasClone(nested) ? $"{name}?.Clone()" : name;
        }
        if (type.Kind == WireKind.SharedList) return $"Copies.Into(o.{name}, {name})";
        return field.Copy == FieldCopy.Cloned ? $"Copies.OfItems({name})" : $"Copies.Of({name})";
    }
}
