namespace DataCenter.SvSSeason;

/// Seasons of the war between kingdoms.
[Table(170)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int Season { get; private set; }
    public int MinTempleLevel { get; private set; }
    public EnterCostNode EnterCostNode { get; private set; }
}

[Row]
public sealed partial class EnterCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
