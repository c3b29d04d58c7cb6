namespace DataCenter.StatueExchange;

/// What surplus statues of commanders are exchanged for.
[Table(111)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public long NeedCommonStatue { get; private set; }
    public ReturnDataNode[] ReturnDataList { get; private set; }
}

[Row]
public sealed partial class ReturnDataNode
{
    [Key] public int Index { get; private set; }
    public int Prob { get; private set; }
    public long ReturnStatue { get; private set; }
    [Asset] public string? EffectTemplate { get; private set; }
}
