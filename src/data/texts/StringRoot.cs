namespace DataCenter;

/// <summary>
/// The base of all tables of texts. Each of them declares a root and a row class in its own namespace, without any members.
/// </summary>
public abstract class StringRoot<TRow> : TableRoot<string, TRow>, IStringRoot
    where TRow : StringRow, new()
{
    StringRow? IStringRoot.Find(ReadOnlySpan<char> key) =>
        DataMap.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(key, out var row) ? row : null;
}
