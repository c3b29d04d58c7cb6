/*
 * Pairs each goal with the kind of achievement, the alliance condition that is counted and the
 * amount to reach; details that vary by condition travel as a list of texts in ParameterList.
 */
namespace DataCenter.ChronicleAllianceCondition;

/// <summary>Goals of chronicle stages that alliances reach.</summary>
[Table(99)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EQuestAchieveType AchieveType { get; }
    public partial EChronicleAllianceAchieveConditionType AchieveCondition { get; }
    public partial long GoalAmount { get; }
    public partial ParameterNode[] ParameterList { get; }
}

[Row]
public sealed partial class ParameterNode
{
    public partial string Value { get; }
}
