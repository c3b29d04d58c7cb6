namespace DataCenter.AllianceGift;

/// Gifts that the members of an alliance receive.
[Table(142)]
public sealed partial class Root
{
    public CommonNode CommonNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    public string AllianceGiftPointIcon { get; private set; }
    public string AllianceCrystalChestPointIcon { get; private set; }
}

[Row, Texts("ItemName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string Icon { get; private set; }
    public EAllianceGiftType AllianceGiftType { get; private set; }
    public ConstantRewardNode ConstantRewardNode { get; private set; }
    public RandomRewardNode[] RandomRewardList { get; private set; }
}

[Row]
public sealed partial class ConstantRewardNode
{
    public int AllianceGiftPoint { get; private set; }
    public int AllianceCrystalChestPoint { get; private set; }
}

[Row]
public sealed partial class RandomRewardNode
{
    public int LevelMin { get; private set; }
    public int LevelMax { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
