/*
 * Builds the text of the one source shared by all tables: loader classes, the partial classes that
 * hold and return them, and a hash of the row classes. TableEntry.Of turns a root's attribute into
 * ready C# fragments, and Source puts these into line templates, one line or group of lines for
 * each table. The templates rely on one sorted list, because generated code finds loaders by their
 * position in it.
 */
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Generators.Tables;

/// <summary>What the `[Table]` attribute says about a table.</summary>
internal record struct TableEntry(string Name, int Number, string Blob, string Sheets)
{
    public static TableEntry Of(INamedTypeSymbol root)
    {
        var mark = root.GetAttributes().FirstOrDefault(attribute => attribute.AttributeClass?.Name == "TableAttribute");
        // A class without the attribute gets an entry with null strings. Source reads entries only
        // from the roots.
        if (mark is null)
            return default;

        // ContainingNamespace.Name is the last part only, so a root in DataCenter.Quest gives
        // "Quest".
        var name = root.ContainingNamespace.Name;
        // If Sheets isn't given, this is a default constant whose IsNull is true, and the table
        // falls back to one sheet, such as "Quest.xml".
        var sheets = mark.NamedArguments.FirstOrDefault(argument => argument.Key == "Sheets").Value;
        return new TableEntry(
            name,
            (int)mark.ConstructorArguments[0].Value!,
            $"(Blob){mark.ConstructorArguments[1].Value}",
            sheets.IsNull ? $"\"{name}.xml\"" : string.Join(", ", sheets.Values.Select(sheet => $"\"{sheet.Value}\""))
        );
    }
}

/// <summary>
/// Writes the code that is needed once for each table: its loader, its custom loader and the properties that return them.
/// </summary>
internal static class Catalogue
{
    public static string Source(ImmutableArray<RowSource> rows, ImmutableArray<RowSource> roots)
    {
        var tables = roots.Select(root => root.Table).OrderBy(table => table.Number).ToList();
        var source = new StringBuilder("#nullable enable\nnamespace DataCenter\n{\n");

        void Each(string head, string line, string end)
        {
            source.Append(head);
            for (var i = 0; i < tables.Count; i++)
            {
                var (name, _, blob, sheets) = tables[i];
                source.Append(line.Replace("$I", i.ToString()).Replace("$N", name).Replace("$B", blob).Replace("$S", sheets)).Append('\n');
            }

            source.Append(end);
        }

        Each("", "    public sealed class $NLoader() : TableLoader<global::DataCenter.$N.Root>(\"$N\", $B, $S);", "");
        Each(
            "    partial class DataLoaders\n    {\n        public DataLoaders() => All =\n        [\n",
            "            new $NLoader(),",
            "        ];\n"
        );
        // The casts hold because All was filled from the same list in the same order. The end text
        // closes the class that the call before left open.
        Each("", "        public $NLoader $NLoader => (($NLoader)All[$I]);", "    }\n");
        Each(
            "    partial class CustomLoaders\n    {\n        private AbstractCustomLoader[] Create() =>\n        [\n",
            "            new CustomLoader.$NCustomLoader(this, ($NLoader)Loaders.All[$I]),",
            "        ];\n"
        );
        Each("", "        public CustomLoader.$NCustomLoader $NCustomLoader => (CustomLoader.$NCustomLoader)All[$I];", "    }\n");
        Each(
            "    partial class DataTables\n    {\n",
            "        public global::DataCenter.$N.Root $N { get => CustomLoaders.Loaders.$NLoader.Root; set => CustomLoaders.Loaders.$NLoader.Root = value; }\n"
                + "        public CustomLoader.$NCustomLoader $NCustomLoader => CustomLoaders.$NCustomLoader;",
            "    }\n"
        );
        Each(
            "    /// The tables by name on everything that has them.\n    public static class DataTablesAccess\n    {\n        extension(IDataTables source)\n        {\n",
            "            public global::DataCenter.$N.Root $N { get => source.Tables.$N; set => source.Tables.$N = value; }\n"
                + "            public CustomLoader.$NCustomLoader $NCustomLoader => source.Tables.$NCustomLoader;",
            "        }\n    }\n"
        );

        // Blobs have no column names. The hash tells whether a blob was written with other classes than these.
        var hash = 14695981039346656037UL;
        // Ordinal sorting keeps the hash independent of the order in which classes are found and
        // of the culture.
        foreach (
            var character in string.Join(
                "\n",
                rows.Concat(roots).Select(row => row.Schema).OrderBy(schema => schema, System.StringComparer.Ordinal)
            )
        )
        {
            // An FNV-1a step for each UTF-16 character; the product is expected to overflow and
            // wrap.
            hash = (hash ^ character) * 1099511628211UL;
        }

        // The last brace closes the DataCenter namespace, so the custom loaders below can open
        // their own.
        source.Append($"    internal static class Schema\n    {{\n        public const ulong Hash = {hash};\n    }}\n}}\n");
        Each(
            "namespace DataCenter.CustomLoader\n{\n",
            "    public sealed partial class $NCustomLoader(CustomLoaders customLoaders, $NLoader loader) : TableCustomLoader<$NLoader>(customLoaders, loader);",
            "}\n"
        );
        return source.ToString();
    }
}
