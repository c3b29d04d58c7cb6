namespace DataCenter;

/// <summary>The root of a table that is only a list of rows with a key. Other roots declare their own members.</summary>
public abstract class TableRoot<TKey, TRow> : Node
    where TKey : notnull
    where TRow : Node, IKeyed<TKey>, new()
{
    public TRow[] DataList { get; private set; }

    public Dictionary<TKey, TRow> DataMap { get; private set; }

    public TRow? GetDataNode(TKey key) => Maps.Find(DataMap, key);

    internal override void Read(ref RowReader row)
    {
        DataList = row.List<TRow>();
        DataMap = row.Map<TKey, TRow>(DataList);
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
        DataMap = row.Map<TKey, TRow>(DataList);
    }
}

/// <summary>The root of a table that is only a list of rows with two keys.</summary>
public abstract class TableRoot<TKey, TIndex, TRow> : TableRoot<TKey, TRow>
    where TKey : notnull
    where TIndex : notnull
    where TRow : Node, IKeyed<TKey>, IIndexed<TIndex>, new()
{
    public Dictionary<TIndex, TRow> DataIndexMap { get; private set; }

    public TRow? GetDataNodeByIndex(TIndex key) => Maps.Find(DataIndexMap, key);

    internal override void Read(ref RowReader row)
    {
        base.Read(ref row);
        DataIndexMap = row.IndexMap<TIndex, TRow>(DataList);
    }

    internal override void Write(ref RowWriter row)
    {
        row.Row(3);
        row.List(DataList);
        row.Map(DataMap);
        row.Map(DataIndexMap);
    }

    internal override void Read(SheetReader row)
    {
        base.Read(row);
        DataIndexMap = row.IndexMap<TIndex, TRow>(DataList);
    }
}
