/*
 * Holds the same shape of goal as the alliance table, but AchieveCondition has an enum of its own,
 * so a condition of one table can't be assigned to the other without a cast.
 */
namespace DataCenter.ChronicleKingdomCondition;

/// <summary>Goals of chronicle stages that a kingdom reaches.</summary>
[Table(101)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EQuestAchieveType AchieveType { get; }
    public partial EChronicleKingdomAchieveConditionType AchieveCondition { get; }
    public partial long GoalAmount { get; }
    public partial ParameterNode[] ParameterList { get; }
}

[Row]
public sealed partial class ParameterNode
{
    public partial string Value { get; }
}
