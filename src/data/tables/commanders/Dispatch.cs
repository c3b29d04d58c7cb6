/*
 * The root holds one node of common settings beside the list of missions. A mission row joins what
 * is asked of the commanders, a time, a cost and a reward, and the reward splits into a fixed and
 * a random part. Costs and rewards alike name their stuff by type, id and amount.
 */
namespace DataCenter.Dispatch;

/// <summary>Missions that commanders are sent on.</summary>
[Table(186)]
public sealed partial class Root
{
    public partial CommonNode CommonNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class CommonNode
{
    public partial int DispatchOpenTempleLevel { get; }
    public partial CommanderRarityDataNode[] CommanderRarityDataList { get; }
}

[Row]
public sealed partial class CommanderRarityDataNode
{
    /// <summary>
    /// Rarity itself is the key, so an icon is found without a separate id.
    /// </summary>
    [Key] public partial ERarityType Rarity { get; }
    [Asset] public partial string Icon { get; }
}

[Row, Texts("DispatchAreaName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int DispatchNumber { get; }
    /// <summary>
    /// The mission's own rarity. What it asks of commanders stands apart in `MinCommanderRarity`,
    /// so changing one leaves the other as it was.
    /// </summary>
    public partial ERarityType Rarity { get; }
    public partial int Order { get; }
    public partial ERarityType MinCommanderRarity { get; }
    public partial int MinCommanderGrade { get; }
    public partial int CommanderCount { get; }
    public partial int DispatchTime { get; }
    public partial DispatchCostNode DispatchCostNode { get; }
    /// <summary>
    /// Neither this node nor its two parts are nullable, so a mission without one of the parts
    /// can't be expressed by null.
    /// </summary>
    public partial RewardDataNode RewardDataNode { get; }
}

[Row]
public sealed partial class DispatchCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class RewardDataNode
{
    public partial FixedRewardNode FixedRewardNode { get; }
    public partial RandomRewardNode RandomRewardNode { get; }
}

[Row]
public sealed partial class FixedRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class RandomRewardNode
{
    /// <summary>
    /// A number of its own, not the length of `RewardList`; adding an entry to the list doesn't
    /// change it.
    /// </summary>
    public partial int RewardCount { get; }
    [Asset] public partial string Icon { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial int Order { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    /// <summary>
    /// Belongs to this entry alone. Nothing in these types makes the rates of a list add up to a
    /// fixed sum.
    /// </summary>
    public partial int DropRate { get; }
}
