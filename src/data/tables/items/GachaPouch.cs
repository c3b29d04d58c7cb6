namespace DataCenter.GachaPouch;

/// What a draw can bring, and its chances.
[Table(63)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public GachaPouchDataNode[] GachaPouchDataList { get; private set; }
}

[Row]
public sealed partial class GachaPouchDataNode
{
    public int Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
    public int Prob { get; private set; }
}
