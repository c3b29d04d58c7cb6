using System.Collections;
using Cook.Sheets;
using Cook.Sounds;

namespace Cook.Templates;

/// <summary>The keys of all rows in the tables that `SheetStep` has written, and the ids of all sounds.</summary>
public sealed class RowKeys
{
    /// <summary>The table name that stands for all tables of texts together.</summary>
    public const string Text = "Text";

    /// <summary>The table name that stands for the ids of sounds.</summary>
    public const string Sounds = "Sounds";

    private readonly ILookup<string, IDictionary>? _tables;
    private readonly HashSet<string> _sounds;

    public RowKeys(Cooking cooking)
    {
        _sounds = SoundStep.IdsIn(cooking.Output);
        // Without tables, `Has` accepts every key.
        if (CookedData.Load(cooking) is not { } tables)
            return;
        _tables = tables
            .GetLoaders()
            .Select(loader =>
                (loader.Table, Rows: loader.AnyRoot?.GetType().GetProperty("DataMap")?.GetValue(loader.AnyRoot) as IDictionary)
            )
            .Where(table => table.Rows is not null)
            .SelectMany(table =>
                new[] { table, (Table: table.Table.StartsWith("String", StringComparison.Ordinal) ? Text : "", table.Rows) }
            )
            .ToLookup(table => table.Table, table => table.Rows!);
    }

    public bool Has(string table, string key) =>
        table == Sounds
            ? _sounds.Contains(key)
            : _tables is null || _tables[table].Any(rows => rows.Contains(key) || KeyOf(rows, key) is { } other && rows.Contains(other));

    // Returns the key as an enumeration's member or a number, if the table uses these; otherwise null.
    private static object? KeyOf(IDictionary rows, string key)
    {
        var type = rows.GetType().GetGenericArguments()[0];
        if (type.IsEnum && Enum.TryParse(type, key, out var member))
            return member;
        return type == typeof(int) && int.TryParse(key, out var number) ? number : null;
    }
}
