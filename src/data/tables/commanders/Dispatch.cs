namespace DataCenter.Dispatch;

/// Missions that commanders are sent on.
[Table(186)]
public sealed partial class Root
{
    public CommonNode CommonNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    public int DispatchOpenTempleLevel { get; private set; }
    public CommanderRarityDataNode[] CommanderRarityDataList { get; private set; }
}

[Row]
public sealed partial class CommanderRarityDataNode
{
    [Key] public ERarityType Rarity { get; private set; }
    [Asset] public string Icon { get; private set; }
}

[Row, Texts("DispatchAreaName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int DispatchNumber { get; private set; }
    public ERarityType Rarity { get; private set; }
    public int Order { get; private set; }
    public ERarityType MinCommanderRarity { get; private set; }
    public int MinCommanderGrade { get; private set; }
    public int CommanderCount { get; private set; }
    public int DispatchTime { get; private set; }
    public DispatchCostNode DispatchCostNode { get; private set; }
    public RewardDataNode RewardDataNode { get; private set; }
}

[Row]
public sealed partial class DispatchCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class RewardDataNode
{
    public FixedRewardNode FixedRewardNode { get; private set; }
    public RandomRewardNode RandomRewardNode { get; private set; }
}

[Row]
public sealed partial class FixedRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class RandomRewardNode
{
    public int RewardCount { get; private set; }
    [Asset] public string Icon { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public int Order { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public int DropRate { get; private set; }
}
