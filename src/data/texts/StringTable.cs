namespace DataCenter;

/// <summary>Finds texts by their ids, in the language that is shown now. Returns null for a text that is missing.</summary>
public static partial class StringTable
{
    // The tables of texts, each with its last prefix in the order of `EStringPrefix`.
    private static readonly (EStringPrefix Last, string Name, Func<DataLoaders, IStringRoot?> Table)[] Routes =
    [
        (EStringPrefix.DispatchRarityCondition, "StringItems", loaders => loaders.StringItemsLoader.Root),
        (EStringPrefix.SpecialShop_Master, "StringSystem", loaders => loaders.StringSystemLoader.Root),
        (EStringPrefix.FieldSearchDesc, "StringUI", loaders => loaders.StringUILoader.Root),
        (EStringPrefix.TroopInfo, "StringMessage", loaders => loaders.StringMessageLoader.Root),
        (EStringPrefix.BuiltIn, "StringBuiltInUI", loaders => loaders.StringBuiltInUILoader.Root),
        (EStringPrefix.EventDailyOpenQuestGroupTabName, "StringQuest", loaders => loaders.StringQuestLoader.Root),
        (EStringPrefix.Prefix, "StringMail", loaders => loaders.StringMailLoader.Root),
        (EStringPrefix.AttainmentDesc, "StringAttainment", loaders => loaders.StringAttainmentLoader.Root),
        (EStringPrefix.Start_Tutorial, "StringStory", loaders => loaders.StringStoryLoader.Root),
    ];

    private static readonly string[] Names = Enum.GetNames<EStringPrefix>();

    private static readonly Dictionary<string, EStringPrefix> Prefixes = Names.Zip(Enum.GetValues<EStringPrefix>()).ToDictionary();

    /// <summary>Returns a text about a thing, as in `GetString(EStringPrefix.ItemName, "Food_10")`.</summary>
    public static string? GetString(EStringPrefix prefix, string? id)
    {
        if (!Enum.IsDefined(prefix))
            return "";

        if (id is null)
            return null;

        var name = Names[(int)prefix];
        var length = name.Length + 1 + id.Length;
        var key = length <= 256 ? stackalloc char[length] : new char[length];
        name.CopyTo(key);
        key[name.Length] = '_';
        id.CopyTo(key[(name.Length + 1)..]);
        return Find(prefix, key);
    }

    /// <summary>
    /// Returns the text with this whole id, whose prefix tells in which table it is; empty for an id without an underscore. An id with an
    /// unknown prefix is searched in `StringItems`.
    /// </summary>
    public static string? GetString([RowOf("Text")] string rawId)
    {
        if (!rawId.Contains('_'))
            return "";

        var prefix = PrefixOf(rawId);
        return Enum.IsDefined(prefix) ? Find(prefix, rawId) : "";
    }

    /// <summary>Returns a text of the interface. Its id has no prefix.</summary>
    public static string? GetUIString([RowOf("StringUI")] string id) => GetLanguageString(DataContext.Tables.StringUI?.GetDataNode(id));

    /// <summary>Returns a text of the interface that can be shown before the other texts are loaded. Its id has no prefix.</summary>
    public static string? GetBuiltInUIString([RowOf("StringBuiltInUI")] string id) =>
        GetLanguageString(DataContext.Tables.StringBuiltInUI?.GetDataNode(id));

    public static string? GetLanguageString(StringRow? row) => row?.Text(TextLanguages.ColumnOf(DataContext.Language));

    /// <summary>Returns the row with this whole id from the table that belongs to the prefix.</summary>
    internal static StringRow? RowOf(DataLoaders loaders, EStringPrefix prefix, ReadOnlySpan<char> id)
    {
        foreach (var (last, _, table) in Routes)
        {
            if (prefix <= last)
                return table(loaders)?.Find(id);
        }

        return null;
    }

    /// <summary>Returns the name of the table that has the texts with this prefix.</summary>
    internal static string TableOf(EStringPrefix prefix) => Routes.First(route => prefix <= route.Last).Name;

    internal static EStringPrefix PrefixOf(string rawId)
    {
        // Some prefixes contain an underscore themselves, so the longest one that fits is taken.
        var prefixes = Prefixes.GetAlternateLookup<ReadOnlySpan<char>>();
        for (var end = rawId.LastIndexOf('_'); end > 0; end = rawId.LastIndexOf('_', end - 1))
        {
            if (prefixes.TryGetValue(rawId.AsSpan(0, end), out var prefix))
                return prefix;
        }

        return int.TryParse(rawId.AsSpan(0, rawId.IndexOf('_')), out var number) ? (EStringPrefix)number : default;
    }

    private static string? Find(EStringPrefix prefix, ReadOnlySpan<char> id) =>
        GetLanguageString(RowOf(DataContext.Tables.CustomLoaders.Loaders, prefix, id));
}

/// <summary>The root of a text table.</summary>
internal interface IStringRoot
{
    StringRow? Find(ReadOnlySpan<char> key);
}
