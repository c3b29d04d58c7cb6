namespace DataCenter;

/// <summary>A table of texts. Root and row are declared in each table's namespace and add nothing.</summary>
public abstract class StringRoot<TRow> : TableRoot<string, TRow>, IStringRoot
    where TRow : StringRow, new()
{
    StringRow? IStringRoot.Find(ReadOnlySpan<char> key) =>
        DataMap.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(key, out var row) ? row : null;
}
