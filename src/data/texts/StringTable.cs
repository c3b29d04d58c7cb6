namespace DataCenter;

/// Turns text ids into texts of the current language. A text that is missing is null.
public static partial class StringTable
{
    // The last prefix of each table, in the order of the enumeration.
    private static readonly (EStringPrefix Last, Func<DataTables, IStringRoot?> Table)[] Routes =
    [
        (EStringPrefix.DispatchRarityCondition, tables => tables.StringItems),
        (EStringPrefix.SpecialShop_Master, tables => tables.StringSystem),
        (EStringPrefix.FieldSearchDesc, tables => tables.StringUI),
        (EStringPrefix.TroopInfo, tables => tables.StringMessage),
        (EStringPrefix.BuiltIn, tables => tables.StringBuiltInUI),
        (EStringPrefix.EventDailyOpenQuestGroupTabName, tables => tables.StringQuest),
        (EStringPrefix.Prefix, tables => tables.StringMail),
        (EStringPrefix.AttainmentDesc, tables => tables.StringAttainment),
        (EStringPrefix.Start_Tutorial, tables => tables.StringStory),
    ];

    private static readonly string[] Names = Enum.GetNames<EStringPrefix>();

    private static readonly Dictionary<string, EStringPrefix> Prefixes = Names.Zip(Enum.GetValues<EStringPrefix>()).ToDictionary();

    /// The text of a thing: `GetString(EStringPrefix.ItemName, "Food_10")`.
    public static string? GetString(EStringPrefix prefix, string id)
    {
        if (!Enum.IsDefined(prefix))
        {
            return "";
        }

        var name = Names[(int)prefix];
        var length = name.Length + 1 + id.Length;
        var key = length <= 256 ? stackalloc char[length] : new char[length];
        name.CopyTo(key);
        key[name.Length] = '_';
        id.CopyTo(key[(name.Length + 1)..]);
        return Find(prefix, key);
    }

    /// The text of a whole id, which names its table by its own prefix. Ids with a prefix that is none stand with the items.
    public static string? GetString(string rawId) =>
        rawId.Contains('_') && PrefixOf(rawId) is var prefix && Enum.IsDefined(prefix) ? Find(prefix, rawId) : "";

    /// The text of an id without a prefix, as buttons and labels have.
    public static string? GetUIString(string id) => GetLanguageString(DataContext.Tables.StringUI?.GetDataNode(id));

    /// Like `GetUIString`, for what shows before the other texts are loaded.
    public static string? GetBuiltInUIString(string id) => GetLanguageString(DataContext.Tables.StringBuiltInUI?.GetDataNode(id));

    public static string? GetLanguageString(StringRow? row) => row?.Text(TextLanguages.ColumnOf(DataContext.Language));

    /// The row of a whole id in the table that its prefix names.
    internal static StringRow? RowOf(DataTables tables, EStringPrefix prefix, ReadOnlySpan<char> id)
    {
        foreach (var (last, table) in Routes)
        {
            if (prefix <= last)
            {
                return table(tables)?.Find(id);
            }
        }

        return null;
    }

    internal static EStringPrefix PrefixOf(string rawId)
    {
        // Some prefixes hold an underscore themselves: the longest one that fits is meant.
        var prefixes = Prefixes.GetAlternateLookup<ReadOnlySpan<char>>();
        for (var end = rawId.LastIndexOf('_'); end > 0; end = rawId.LastIndexOf('_', end - 1))
        {
            if (prefixes.TryGetValue(rawId.AsSpan(0, end), out var prefix))
            {
                return prefix;
            }
        }

        return int.TryParse(rawId.AsSpan(0, rawId.IndexOf('_')), out var number) ? (EStringPrefix)number : default;
    }

    private static string? Find(EStringPrefix prefix, ReadOnlySpan<char> id) => GetLanguageString(RowOf(DataContext.Tables, prefix, id));
}

/// The root of a text table.
internal interface IStringRoot
{
    StringRow? Find(ReadOnlySpan<char> key);
}
