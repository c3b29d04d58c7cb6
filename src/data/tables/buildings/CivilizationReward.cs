/*
 * Lets one reward id stand for different stuff: find the row by id, then the entry in `RewardList`
 * by the player's civilization.
 */
namespace DataCenter.CivilizationReward;

/// <summary>Rewards that differ by the player's civilization.</summary>
[Table(158)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    [Key] public partial ECivilizationType CivilizationType { get; }
    public partial StuffNode StuffNode { get; }
}

[Row]
public sealed partial class StuffNode
{
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// No amount stands beside it, unlike in the cost nodes, so the amount has to come from
    /// elsewhere.
    /// </summary>
    public partial string StuffId { get; }
}
