namespace DataCenter.BuildingPub;

/// <summary>Chests of the pub: the key that opens each, its picture, and the row of `Gacha` from which its content is drawn.</summary>
[Table(91)]
public sealed class Root : TableRoot<EChestType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EChestType ChestType { get; }
    [Reference("ItemNormal.Data@id")] public partial string KeyItem { get; }
    public partial int Order { get; }
    [Asset] public partial string TemplatePath { get; }
    public partial RewardDataNode RewardDataNode { get; }
}

[Row]
public sealed partial class RewardDataNode
{
    public partial string StuffId { get; }
}
