using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

/// <summary>Writes the methods that add a record or message to the log of messages.</summary>
internal sealed class TextWriter(WireSet set, WireModel type)
{
    public IEnumerable<string> Write()
    {
        if (type.IsMessage)
        {
            yield return $"void INetworkSerializable.AppendFields(LogText t) {{ {Fields(type)} }}";
            yield return "public override string ToString() => LogText.Of(this);";
            yield break;
        }
        yield return $"protected internal override void AppendFields(LogText t) {{ {(type.Base == null ? "" : "base.AppendFields(t); ")}{Fields(type)} }}";
        if (set.HasDerived(type))
            yield return $"internal void AppendDeclared(LogText t) {{ {string.Join(" ", Chain(type).Select(Fields))} }}";
    }

    private IEnumerable<WireModel> Chain(WireModel record) => set.BaseOf(record) is { } parent ? Chain(parent).Append(record) : [record];

    private string Fields(WireModel of) => string.Join(" ", of.Fields.Select(Field));

    private string Field(WireField field)
    {
        var value = field.Secret ? $"LogText.Hide({field.Name})" : field.Name;
        if (field.Type.IsList || field.Type.Kind == WireKind.Array)
            return $"t.List(\"{field.Name}\", {value}{(ShowsWhenAbsent(field.Type.Item) ? ", \"{},\"" : "")});";
        if (type.IsMessage)
            return $"t.Block(\"{field.Name}\", {value});";
        if (field.Type.Kind == WireKind.ObjectId)
            return $"t.Block(\"{field.Name}\", {value});";
        if (field.Type.Kind == WireKind.Bytes)
            return $"t.List(\"{field.Name}\", {value});";
        if (field.Type.Kind != WireKind.Record)
            return $"t.Plain(\"{field.Name}\", {value});";

        // A record in a field of another record is logged only with the fields of its declared class, not with those of a derived one.
        if (ShowsWhenAbsent(field.Type))
            return $"t.Block(\"{field.Name}\", null, \"{{}},\");";
        if (!set.HasDerived(set.Record(field.Type)))
            return $"t.Block(\"{field.Name}\", {value});";
        return $"t.OpenBlock(\"{field.Name}\"); if ({field.Name} != null) {{ t.Open(); {field.Name}.AppendDeclared(t); t.Close(); }} t.End();";
    }

    // Within a record, a nested record without fields is logged in the same way whether it is null or not.
    private bool ShowsWhenAbsent(WireType? nested) =>
        !type.IsMessage && nested is { Kind: WireKind.Record } && !set.Fields(set.Record(nested)).Any();
}
