namespace DataCenter;

/// <summary>
/// Makes dictionaries of a list's rows. If two rows have the same key, the first one is kept, and the other is reported to `fault`, or
/// logged without it.
/// </summary>
internal static class Maps
{
    public static Dictionary<TKey, T> ByKey<TKey, T>(T[] rows, Action<int, string>? fault = null)
        where TKey : notnull
        where T : Node, IKeyed<TKey>
    {
        var map = new Dictionary<TKey, T>(rows.Length);
        for (var i = 0; i < rows.Length; i++)
        {
            var key = rows[i].Key;
            if (key is null || !map.TryAdd(key, rows[i]))
                ReportDuplicate(i, rows[i], key, fault);
        }

        return map;
    }

    public static Dictionary<TKey, T> ByIndex<TKey, T>(T[] rows, Action<int, string>? fault = null)
        where TKey : notnull
        where T : Node, IIndexed<TKey>
    {
        var map = new Dictionary<TKey, T>(rows.Length);
        for (var i = 0; i < rows.Length; i++)
        {
            var key = rows[i].Index;
            if (key is null || !map.TryAdd(key, rows[i]))
                ReportDuplicate(i, rows[i], key, fault);
        }

        return map;
    }

    public static Dictionary<TKey, T> ByColumns<TKey, T>(T[] rows, Func<T, TKey> columns, Action<int, string>? fault = null)
        where TKey : notnull
        where T : Node
    {
        var map = new Dictionary<TKey, T>(rows.Length);
        for (var i = 0; i < rows.Length; i++)
        {
            var key = columns(rows[i]);
            if (!map.TryAdd(key, rows[i]))
                ReportDuplicate(i, rows[i], key, fault);
        }

        return map;
    }

    public static T? Find<TKey, T>(Dictionary<TKey, T> map, TKey key)
        where TKey : notnull
        where T : Node => key is not null && map.TryGetValue(key, out var row) ? row : null;

    // Reports a row whose key is taken. The message names the row by its main key, also when another column is meant.
    private static void ReportDuplicate(int position, Node row, object? taken, Action<int, string>? fault)
    {
        var type = row.GetType();
        var key = type.GetProperty("Key")?.GetValue(row) ?? taken;
        var detail = Equals(key, taken) ? "" : $" (another row has {taken})";
        var cause = $"{type.Name[..^"Node".Length]}Tag has duplicated key:{key}{detail}";
        if (fault is null)
            DataContext.LogError($"{type.Namespace}: {cause}");
        else
            fault(position, cause);
    }
}
