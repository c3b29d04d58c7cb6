/*
 * Fills each table with an invented sheet, loads it, sends it through MessagePack and compares
 * what comes back with the sheet; a second test pins the order of the tables and their spread over
 * the blobs. SheetMaker builds the XML by reflection over a loader's root type, and Compare walks
 * the same types by the same rules. IsStored and Text serve both sides, so a change to either
 * alters what is written and what is expected at once.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Xml.Linq;
using DataCenter;
using MessagePack;
using Xunit;

namespace Tests.Data;

/// <summary>What must hold for each table alike.</summary>
public class CatalogueTests
{
    /// <summary>
    /// Asked only for its list of loaders; no sheet is loaded into it, and each case makes loaders
    /// of its own.
    /// </summary>
    private static readonly DataTables Tables = new();

    public static TheoryData<string> AllTables => [.. Tables.GetLoaders().Select(loader => loader.Table)];

    [Theory, MemberData(nameof(AllTables))]
    public void A_table_reads_back_from_its_blob_as_its_sheet_says(string table)
    {
        var loader = new DataTables().GetLoaders().Single(loader => loader.Table == table);
        var sheet = new SheetMaker(table).Root(loader.RootType, table);
        // A table may be spread over several sheets. The first gets all the rows and the others an
        // empty root, so the result can be compared with one XML tree.
        using var folder = new SheetFolder([
            .. loader.DataSheetList.Select((name, i) => (name, i == 0 ? sheet.ToString() : $"<{table}/>")),
        ]);
        Assert.True(loader.Load(folder), loader.ErrorMessage);

        var bytes = Serialize(loader.AnyRoot!);
        var back = Deserialize(bytes, loader.RootType);

        Compare(sheet, back, table);
        // Equal bytes on a second pass show that the first trip lost nothing the serializer
        // writes.
        Assert.Equal(bytes, Serialize(back));
    }

    [Fact]
    public void The_tables_stand_in_one_order_and_in_three_blobs()
    {
        var loaders = Tables.GetLoaders();
        Assert.Equal(loaders.Count, loaders.DistinctBy(static loader => loader.Table).Count());
        // Positions are pinned by samples at the start and by index, so a table inserted ahead of
        // index 187 moves that one and fails here.
        Assert.Equal(["FormulaTemplate", "StatCalculator", "CheatData"], loaders.Take(3).Select(loader => loader.Table));
        // A new table comes behind these.
        Assert.Equal("WeekAttendanceBook", loaders[187].Table);
        Assert.Equal(
            ["UIPopupBuiltIn", "StringBuiltInUI", "LanguageSetting"],
            loaders.Where(loader => loader.Blob == Blob.BuiltIn).Select(loader => loader.Table)
        );
        // This index counts within the Cooked blob alone, not over all loaders.
        Assert.Equal("SubtitleSetting", loaders.Where(loader => loader.Blob == Blob.Cooked).ElementAt(152).Table);
        Assert.Equal(
            ["StringItems", "StringSystem", "StringUI", "StringMessage", "StringQuest", "StringMail", "StringAttainment", "StringStory"],
            loaders.Where(loader => loader.Blob == Blob.String).Select(loader => loader.Table)
        );
    }

    /// <summary>
    /// The runtime type is passed because the static type is only Node.
    /// </summary>
    private static byte[] Serialize(Node root) =>
        MessagePackSerializer.Serialize(root.GetType(), root, DataSerializer.Options, TestContext.Current.CancellationToken);

    private static Node Deserialize(byte[] bytes, Type type) =>
        (Node)MessagePackSerializer.Deserialize(type, bytes, DataSerializer.Options, TestContext.Current.CancellationToken)!;

    /// <summary>
    /// Checks both ways: each stored member must match the sheet, and the count of matched
    /// attributes and elements must come to all that the sheet holds, so a column no member took up
    /// fails as well.
    /// </summary>
    private static void Compare(XElement sheet, Node node, string path)
    {
        var seen = 0;
        foreach (var member in node.GetType().GetProperties().Where(SheetMaker.IsStored))
        {
            var value = member.GetValue(node);
            var place = $"{path}.{member.Name}";
            if (value is Node child)
            {
                // Cuts the ending "Node", or "List" below, both four letters long: CostNode is
                // read from the element Cost.
                Compare(sheet.Element(member.Name[..^4])!, child, place);
                seen++;
            }
            else if (value is Node[] rows)
            {
                var elements = sheet.Elements(member.Name[..^4]).ToList();
                Assert.Equal(elements.Count, rows.Length);
                for (var i = 0; i < rows.Length; i++)
                    Compare(elements[i], rows[i], $"{place}[{i}]");

                seen += rows.Length;
                CompareMaps(node, member.Name[..^4], rows);
            }
            else
            {
                // Case is ignored because Root writes most names with a small first letter.
                var attribute = sheet
                    .Attributes()
                    .SingleOrDefault(attribute => attribute.Name.LocalName.Equals(member.Name, StringComparison.OrdinalIgnoreCase));
                // The place stands on both sides only so that a failure names the member. A
                // missing attribute is null and matches a null value.
                Assert.Equal((place, attribute?.Value), (place, SheetMaker.Text(value)));
                seen += attribute is null ? 0 : 1;
            }
        }

        Assert.Equal(sheet.Attributes().Count() + sheet.Elements().Count(), seen);
    }

    // Every row stands in the maps over its list, as the very same object.
    private static void CompareMaps(Node node, string name, Node[] rows)
    {
        // A list may have either map, both or none. Two rows under one key would leave fewer
        // values than rows and fail.
        foreach (var map in (string[])[name + "Map", name + "IndexMap"])
        {
            if (node.GetType().GetProperty(map)?.GetValue(node) is IDictionary found)
                Assert.Equal(rows, found.Values.Cast<Node>());
        }
    }
}

/// <summary>Makes up a sheet with every column filled, no two values alike.</summary>
internal sealed class SheetMaker(string seed)
{
    /// <summary>
    /// The seed is summed from the letters, since string hash codes differ from run to run: "Box"
    /// gives 593, 18494, then 573434. Each table thus gets the same sheet every time.
    /// </summary>
    private readonly Random _random = new(seed.Aggregate(17, (sum, letter) => sum * 31 + letter));
    /// <summary>
    /// Runs on through the whole tree, so numbers and texts differ between rows and levels too.
    /// </summary>
    private int _next = 1;

    /// <summary>The members that a sheet gives; keys, maps and bound names follow from them.</summary>
    public static bool IsStored(PropertyInfo member) =>
        member.Name != "Key" && !member.Name.EndsWith("_Id") && !typeof(IDictionary).IsAssignableFrom(member.PropertyType);

    /// <summary>
    /// The order of cases matters: Vector3 is itself IFormattable and must come first, and a bool
    /// would otherwise read "True". Enums come out by name.
    /// </summary>
    public static string? Text(object? value) =>
        value switch
        {
            null => null,
            Vector3 v => string.Create(CultureInfo.InvariantCulture, $"x={v.X}, y={v.Y}, z={v.Z}"),
            bool b => b ? "true" : "false",
            IFormattable f => f.ToString(null, CultureInfo.InvariantCulture),
            _ => value.ToString(),
        };

    public XElement Root(Type type, string element, int depth = 0, int row = 0)
    {
        var made = new XElement(element);
        foreach (var member in type.GetProperties().Where(IsStored))
        {
            if (member.PropertyType.IsArray)
            {
                // Lists stop at depth 6, or a row type that holds a list of itself would never
                // end.
                for (var i = 0; i < RowsOf(member.PropertyType.GetElementType()!) && depth < 6; i++)
                    made.Add(Root(member.PropertyType.GetElementType()!, member.Name[..^4], depth + 1, i));
            }
            else if (member.PropertyType.IsSubclassOf(typeof(Node)))
                made.Add(Root(member.PropertyType, member.Name[..^4], depth + 1));
            else
            {
                var name = !member.GetCustomAttributesData().Any(mark => mark.AttributeType.Name == "CapitalAttribute")
                    ? char.ToLowerInvariant(member.Name[0]) + member.Name[1..]
                    : member.Name;
                made.Add(
                    new XAttribute(
                        name,
                        Text(Value(Nullable.GetUnderlyingType(member.PropertyType) ?? member.PropertyType, member.Name.Length + row))!
                    )
                );
            }
        }

        return made;
    }

    /// <summary>
    /// Rows keyed by an enum need different keys, so an enum with a single value gets one row
    /// instead of two.
    /// </summary>
    private static int RowsOf(Type row) =>
        row.GetProperty("Key")?.PropertyType is { IsEnum: true } key ? Math.Min(2, Enum.GetValues(key).Length) : 2;

    private object Value(Type type, int choice)
    {
        var number = _next++;
        if (type.IsEnum)
            return Member(type, choice);
        if (type == typeof(string))
            return $"text {number} é한";
        // Large negative numbers are mixed in: number 3 becomes 3 or -210000.
        if (type == typeof(int))
            return number * (_random.Next(2) == 0 ? 1 : -70_000);
        if (type == typeof(long))
            return number * 10_000_000_000L;
        // Eighths are exact in binary, as 3 gives 0.375; the thirds below need all the digits of a
        // double to read back.
        if (type == typeof(float))
            return number / 8f;
        if (type == typeof(double))
            return number / 3d;
        return type == typeof(bool) ? _random.Next(2) == 0 : new Vector3(number, -number / 4f, 0.5f);
    }

    // Neighbouring rows get neighbouring members, since many lists are keyed by one.
    private static object Member(Type type, int choice)
    {
        // GetValues repeats a value that has two names, hence Distinct.
        var values = Enum.GetValues(type)
            .Cast<object>()
            .Where(value => Convert.ToInt64(value) is >= short.MinValue and <= short.MaxValue)
            .Distinct()
            .ToList();
        // Wraps around: with three values, choice 7 takes index 1 and the next row, choice 8,
        // index 2.
        return values[choice % values.Count];
    }
}
