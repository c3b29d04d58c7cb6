/*
 * Turns one marked class into the text of its other partial half, and into a schema line that goes
 * into the catalogue's hash. Of makes a Column of each partial property and hands the list to a
 * row of steps, which append members to one shared body; Keys and Interfaces also add to the list
 * of base types. The generated Read and Write must go through columns and maps in the same order,
 * because the blob has no names to find them by. ReadSheet fills the same fields by name from a
 * sheet instead.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Generators.Tables;

/// <summary>
/// The code that is generated for one class of a table. Compared by value, so that an edit only generates the classes anew whose code
/// changes.
/// </summary>
internal record struct RowSource(string Name, string Source, string Schema, TableEntry Table)
{
    private const string DataCenter = "global::DataCenter.";

    public static RowSource Of(GeneratorAttributeSyntaxContext context)
    {
        var type = (INamedTypeSymbol)context.TargetSymbol;
        var name = type.ToDisplayString();
        var table = TableEntry.Of(type);
        // A class derived from another class gets no source, and the generator adds no file for an
        // empty one. Its schema line still names the base class, so a change of base changes the
        // hash.
        if (type.BaseType is { SpecialType: not SpecialType.System_Object })
            return new RowSource(name, "", $"{name}:{type.BaseType.ToDisplayString()}", table);

        // The order of this list becomes the order of columns in the blob and in the schema.
        var members = type.GetMembers()
            .OfType<IPropertySymbol>()
            .Where(property => property.IsPartialDefinition)
            .Select(property => new Column(property))
            .ToList();
        var body = new StringBuilder();
        var bases = new List<string> { DataCenter + "Node" };
        Properties(members, body);
        Keys(members, bases, body);
        Interfaces(members, bases, body);
        Maps(members, body);
        References(members, body, context.SemanticModel.Compilation);
        Read(members, body);
        Write(members, body);
        ReadSheet(type, members, body);

        // The header can only be written now, since Keys and Interfaces have just added to the
        // bases.
        var source =
            $"#nullable enable\nnamespace {type.ContainingNamespace.ToDisplayString()};\npartial class {type.Name} : {string.Join(", ", bases)}\n{{\n{body}}}\n";
        // Lists the types in order, without names, for example
        // "DataCenter.Quest.Row(string,int?)".
        return new RowSource(name, source, name + "(" + string.Join(",", members.Select(member => member.Type)) + ")", table);
    }

    // The generated readers set the fields and not the properties, which is fast even before the runtime has optimised the code.
    private static void Properties(List<Column> members, StringBuilder body)
    {
        // Uses Declared and not Type, because the implementing half of a partial property must
        // repeat its type exactly, and Type drops the `?` of a `string?`.
        foreach (var member in members)
        {
            body.Append(
                $"    private {member.Declared} {member.Field};\n    public partial {member.Declared} {member.Name} => {member.Field};\n"
            );
        }
    }

    private static void Keys(List<Column> members, List<string> bases, StringBuilder body)
    {
        // The pattern doesn't match null, so a class without a key gets neither the interface nor
        // Key. With two int keys, Id and Level, the type is `(int, int)` and the value `(_id,
        // _level)`.
        if (Column.KeyOf(members) is var (keyType, key))
        {
            bases.Add($"{DataCenter}IKeyed<{keyType}>");
            body.Append($"    public {keyType} Key => {key};\n");
        }

        if (members.FirstOrDefault(member => member.IsIndex) is { } index)
        {
            bases.Add($"{DataCenter}IIndexed<{index.Type}>");
            body.Append($"    {index.Type} {DataCenter}IIndexed<{index.Type}>.Index => {index.Field};\n");
        }
    }

    private static void Interfaces(List<Column> members, List<string> bases, StringBuilder body)
    {
        // Types are full names, so the leading dot in ".EStuffType" makes the whole class name
        // match. An optional enum ends with `?` and fails the test, while `string?` passes, as its
        // Type is plain `string`.
        bool Has(string name, string type) => members.Exists(member => member.Name == name && member.Type.EndsWith(type));

        if (
            Has("StuffType", ".EStuffType")
            && Has("StuffId", "string")
            && members.Find(member => member.Name == "StuffAmount") is { Type: "int" or "long" } amount
        )
        {
            bases.Add(DataCenter + "IStuff");
            // An int property can't implement the interface's long one, so an explicit member
            // widens it. A long property fits as it is.
            if (amount.Type == "int")
                body.Append($"    long {DataCenter}IStuff.StuffAmount => StuffAmount;\n");
        }

        if (Has("StatId", "string") && Has("StatValue", "string") && Has("StatRange", ".EStatRange") && Has("StatReason", ".EStatReason"))
            bases.Add(DataCenter + "IStatEntry");
    }

    private static void Maps(List<Column> members, StringBuilder body)
    {
        foreach (var list in members.Where(member => member.Kind == "List"))
        {
            // For a list named StageList the stem is "Stage", which gives StageMap and
            // GetStageNode.
            if (list.RowKey is { } key)
            {
                MapProperty(key, list, "Map", body);
                body.Append($"    public {list.Node}? Get{list.Stem}Node({key} key) => {DataCenter}Maps.Find({list.Stem}Map, key);\n");
            }

            if (list.RowIndex is { } index)
            {
                MapProperty(index, list, "IndexMap", body);
                body.Append(
                    $"    public {list.Node}? Get{list.Stem}NodeByIndex({index} key) => {DataCenter}Maps.Find({list.Stem}IndexMap, key);\n"
                );
            }

            if (list.RowLookup.Length > 0)
            {
                var types = string.Join(", ", list.RowLookup.Select(column => column.Type));
                // With several columns the method shares its name with the one that finds by key,
                // and differs from it by the number of parameters. With one column the name says
                // which, as in GetStageNodeByLevel.
                var name = list.RowLookup.Length == 1 ? $"Get{list.Stem}NodeBy{list.RowLookup[0].Name}" : $"Get{list.Stem}Node";
                var parameters = string.Join(", ", list.RowLookup.Select(column => $"{column.Type} {column.Parameter}"));
                body.Append(
                    $"    private global::System.Collections.Generic.Dictionary<{Tuple(types, list)}, {list.Node}>? {LookupField(list)};\n"
                );
                // The dictionary is built on the first call and then kept. Rows read from a sheet
                // already have it, since ReadSheet sets the same field.
                body.Append(
                    $"    public {list.Node}? {name}({parameters}) => {DataCenter}Maps.Find({LookupField(list)} ??= {DataCenter}Maps.ByColumns({list.Name}, {LookupColumns(list)}), {Tuple(string.Join(", ", list.RowLookup.Select(column => column.Parameter)), list)});\n"
                );
            }
        }
    }

    /// <summary>
    /// The field gets no initial value here; the lines from MapReads fill it while a row is read.
    /// </summary>
    private static void MapProperty(string key, Column list, string kind, StringBuilder body)
    {
        var type = $"global::System.Collections.Generic.Dictionary<{key}, {list.Node}>";
        body.Append($"    private {type} {MapField(list, kind)};\n    public {type} {list.Stem}{kind} => {MapField(list, kind)};\n");
    }

    private static string MapField(Column list, string kind) => $"_{char.ToLowerInvariant(list.Stem[0])}{list.Stem.Substring(1)}{kind}";

    private static string LookupField(Column list) => $"_{char.ToLowerInvariant(list.Stem[0])}{list.Stem.Substring(1)}Lookup";

    /// <summary>
    /// Used both for the lazy lookup and for the one in ReadSheet, so that both build the same
    /// keys.
    /// </summary>
    private static string LookupColumns(Column list) =>
        $"static row => {Tuple(string.Join(", ", list.RowLookup.Select(column => "row." + column.Name)), list)}";

    /// <summary>
    /// C# has no literal for a tuple of one element, so a single column stands without parentheses.
    /// </summary>
    private static string Tuple(string parts, Column list) => list.RowLookup.Length == 1 ? parts : $"({parts})";

    private static void References(List<Column> members, StringBuilder body, Compilation compilation)
    {
        foreach (var member in members.Where(member => member.Reference is not null))
        {
            var found = ReferencePath.Find(member.Reference!, compilation);
            if (found is null)
            {
                // The directive makes the build fail with this message, at the class whose
                // reference leads nowhere.
                body.Append($"#error {member.Name} refers to {member.Reference}, which is no column of a table\n");
                continue;
            }

            // The path is valid, but no dictionary finds rows by its column, so no method is
            // written. ReadSheet still passes the reference on.
            if (found.Map is null)
                continue;

            // An `int?` needs `.Value` to serve as a key, which the null check written below makes
            // possible; a `string?` has no such member.
            var key = member.IsOptional && member.Type != "string" ? member.Name + ".Value" : member.Name;
            body.Append($"    public {found.Node}? RefNodeBy_{member.Name}()\n    {{\n");
            if (member.IsOptional)
                body.Append($"        if ({member.Name} is null) return null;\n");

            body.Append(found.Search(key)).Append("    }\n");
        }
    }

    private static void Read(List<Column> members, StringBuilder body)
    {
        body.Append($"    internal override void Read(ref {DataCenter}RowReader row)\n    {{\n");
        foreach (var member in members)
        {
            // Gives lines such as `_level = row.Int();`. Only enums have a cast, and only nodes
            // and lists have a type argument.
            body.Append($"        {member.Field} = {member.Cast}row.{member.Kind}{member.Generic}();\n");
            MapReads(member, body);
        }

        body.Append("    }\n");
    }

    private static void Write(List<Column> members, StringBuilder body)
    {
        // Counts the values written below: one for each column and one for each map. An int and a
        // list whose rows have both a key and an index make 1 + 3 = 4. A new kind of value must be
        // added here too.
        var count = members.Sum(member => 1 + (member.RowKey is null ? 0 : 1) + (member.RowIndex is null ? 0 : 1));
        body.Append($"    internal override void Write(ref {DataCenter}RowWriter row)\n    {{\n        row.Row({count});\n");
        foreach (var member in members)
        {
            // Enums are written as short, so their values must fit into that range.
            var cast = member.Kind switch
            {
                "Enum" => "(short)",
                "EnumOrNull" => "(short?)",
                _ => "",
            };
            body.Append($"        row.{member.Kind}({cast}{member.Name});\n");
            // The maps follow their list directly, Map before IndexMap, which is the order in
            // which MapReads takes them.
            if (member.RowKey is not null)
                body.Append($"        row.Map({member.Stem}Map);\n");

            if (member.RowIndex is not null)
                body.Append($"        row.Map({member.Stem}IndexMap);\n");
        }

        body.Append("    }\n");
    }

    private static void ReadSheet(INamedTypeSymbol type, List<Column> members, StringBuilder body)
    {
        body.Append($"    internal override void Read({DataCenter}SheetReader row)\n    {{\n");
        foreach (var member in members)
        {
            // Nodes and lists are found by their stem, so RewardList reads "Reward"; plain values
            // are found by attribute name. Optional value types already have "OrNull" in their
            // Kind, but text and nodes don't, so it is added here.
            var value = member.Node is not null
                ? $"row.{member.Kind}{(member.IsOptional ? "OrNull" : "")}<{member.Node}>(\"{member.Stem}\")"
                : $"row.{member.Kind}{(member.Kind == "Text" && member.IsOptional ? "OrNull" : member.Generic)}{member.EnumGeneric}(\"{member.Attribute}\")";
            // The wrappers nest from the inside out: Key, then Reference, then Asset. A text
            // column with all three gives `row.Asset(row.Reference(row.Key(row.Text("id")),
            // "..."))`.
            value = member.IsKey || member.IsIndex || member.Name == "Id" ? $"row.Key({value})" : value;
            value = member.Reference is null ? value : $"row.Reference({value}, \"{member.Reference}\")";
            body.Append(
                $"        {member.Field} = {(member.IsAsset ? $"row.Asset({value})" : value)}{(member.Node is not null && member.IsOptional ? "!" : "")};\n"
            );
            MapReads(member, body);
            if (member.RowLookup.Length > 0)
                body.Append($"        {LookupField(member)} = row.Lookup({member.Name}, {LookupColumns(member)});\n");

            // The result isn't kept; the call is made only for what Lookup does with the rows'
            // values.
            foreach (var column in member.RowUnique)
                body.Append($"        row.Lookup({member.Name}, static row => row.{column});\n");
        }

        // Has to come after the loop, because the generated line reads both properties.
        if (members.Exists(member => member.Name == "StuffType") && members.Exists(member => member is { Name: "StuffId", Type: "string" }))
            body.Append("        row.NeedStuff(StuffType, StuffId);\n");

        var texts = type.GetAttributes().FirstOrDefault(mark => mark.AttributeClass?.Name == "TextsAttribute");
        if (texts is not null)
        {
            // A class without a key must have an Id, or the generated line won't compile. The
            // prefix "Name" gives `"Name_" + Key` or `"Name_" + Id`.
            foreach (var prefix in texts.ConstructorArguments[0].Values)
                body.Append($"        row.NeedText(\"{prefix.Value}_\" + {(Column.KeyOf(members) is null ? "Id" : "Key")});\n");
        }

        body.Append("    }\n");
    }

    /// <summary>
    /// Serves Read and ReadSheet alike, which works because both name their parameter `row`. The
    /// list's field must be set before these lines, as they pass it on.
    /// </summary>
    private static void MapReads(Column member, StringBuilder body)
    {
        if (member.RowKey is not null)
            body.Append($"        {MapField(member, "Map")} = row.Map<{member.RowKey}, {member.Node}>({member.Field});\n");

        if (member.RowIndex is not null)
            body.Append($"        {MapField(member, "IndexMap")} = row.IndexMap<{member.RowIndex}, {member.Node}>({member.Field});\n");
    }
}
