namespace DataCenter;

/// A table of texts. Root and row are declared in each table's namespace and add nothing.
public abstract class StringRoot<TRow> : Node, IStringRoot where TRow : StringRow, new()
{
    public TRow[] DataList { get; private set; } = [];

    public Dictionary<string, TRow> DataMap { get; private set; } = [];

    public TRow? GetDataNode(string key) => DataMap.GetValueOrDefault(key);

    StringRow? IStringRoot.Find(ReadOnlySpan<char> key) =>
        DataMap.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(key, out var row) ? row : null;

    internal override void Read(ref RowReader row)
    {
        DataList = row.List<TRow>();
        DataMap = row.Map<string, TRow>(DataList);
    }

    internal override void Write(ref RowWriter row)
    {
        row.Row(2);
        row.List(DataList);
        row.Map(DataMap);
    }

    internal override void Read(SheetReader row)
    {
        DataList = row.List<TRow>("Data");
        DataMap = row.Map<string, TRow>(DataList);
    }
}
