/*
 * Yields the copying members of one record, or nothing if the set gives it no clone. RecordWriter
 * passes in blank, which tells whether the class has a constructor that skips the default values.
 * Copy chooses the expression for each field, from plain assignment to a call that copies a list.
 */
using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

/// <summary>Writes `Clone` and `CopyTo` for the records that ask for them.</summary>
internal sealed class CopyWriter(WireSet set, WireModel record, bool blank)
{
    public IEnumerable<string> Write()
    {
        if (!set.HasClone(record))
            yield break;
        var name = record.Name;
        // The topmost class with a clone implements the interface and starts the method; classes
        // below override it with their own return type. A class without derived ones is sealed,
        // and so cannot declare a virtual method.
        bool isFirst = !set.HasClone(set.BaseOf(record));
        if (isFirst)
            yield return "object ICustomCloneable.Clone() => Clone();";
        var first = set.HasDerived(record) ? "virtual " : "";
        var how = isFirst ? first : "override ";
        var copies = string.Join(
            " ",
            set.Fields(record).Where(field => field.Copy != FieldCopy.Left).Select(field => $"o.{field.Name} = {Copy(field)};")
        );
        // A copy only needs the default values if some fields are not copied.
        bool isWhole = set.Fields(record).All(field => field.Copy != FieldCopy.Left);
        var made = $"new {name}({(blank && isWhole ? "default(Blank)" : "")})";
        if (record.Copy != CopyKind.CloneAndCopyTo)
        {
            yield return $"public {how}{name} Clone() {{ var o = {made}; {copies} return o; }}";
            yield break;
        }
        yield return $"public {how}{name} Clone() {{ var o = {made}; CopyTo(o); return o; }}";
        yield return $"public void CopyTo({name} o) {{ if (ReferenceEquals(this, o)) return; {copies} }}";
    }

    private string Copy(WireField field)
    {
        var (name, type) = (field.Name, field.Type);
        if (type.Width > 0 || type.Kind == WireKind.Text || field.Copy == FieldCopy.Shared)
            return name;
        if (type.Kind == WireKind.Record)
        {
            var nested = set.Record(type);
            // Without a clone of its own, a nested record is assigned as it is, so a class
            // instance is then shared by both objects.
            return set.HasClone(nested) ? $"{name}?.Clone()" : name;
        }
        return $"Copies.{(field.Copy == FieldCopy.Cloned ? "Clones" : "Items")}(o.{name}, {name})";
    }
}
