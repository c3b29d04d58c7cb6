namespace DataCenter.BuildingPub;

/// Chests of the pub: keys, free draws and what may be inside.
[Table(91)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EChestType ChestType { get; private set; }
    [Reference("ItemNormal.Data@id")] public string KeyItem { get; private set; }
    public int Order { get; private set; }
    [Asset] public string TemplatePath { get; private set; }
    public RewardDataNode RewardDataNode { get; private set; }
}

[Row]
public sealed partial class RewardDataNode
{
    public string StuffId { get; private set; }
}
