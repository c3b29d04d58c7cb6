using System.Collections;
using DataCenter;

namespace Cook.Templates;

/// The keys of all design tables, as the sheets' step has written them.
public sealed class RowKeys
{
    /// Stands for all tables of texts together.
    public const string Text = "Text";

    private readonly ILookup<string, IDictionary>? _tables;

    public RowKeys(string folder)
    {
        // After a fault in the very first sheets there is nothing to compare with.
        if (!Directory.Exists(folder) || Directory.GetFiles(folder).Length == 0) return;
        _tables = DataTables.Load(folder).GetLoaders()
            .Select(loader => (loader.Table, Rows: loader.AnyRoot?.GetType().GetProperty("DataMap")?.GetValue(loader.AnyRoot) as IDictionary))
            .Where(table => table.Rows is not null)
            .SelectMany(table => new[] { table, (Table: table.Table.StartsWith("String") ? Text : "", table.Rows) })
            .ToLookup(table => table.Table, table => table.Rows!);
    }

    public bool Has(string table, string key) => _tables is null || _tables[table].Any(rows => rows.Contains(key) || KeyOf(rows, key) is { } other && rows.Contains(other));

    // Some tables are keyed by an enumeration or a number.
    private static object? KeyOf(IDictionary rows, string key)
    {
        var type = rows.GetType().GetGenericArguments()[0];
        return type.IsEnum && Enum.TryParse(type, key, out var member) ? member : type == typeof(int) && int.TryParse(key, out var number) ? number : null;
    }
}
