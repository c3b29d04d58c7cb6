/*
 * Keeps the goals in Root.DataList, each with a condition, an amount and text parameters. The
 * setters are private, so code that uses the rows can read them but can't assign their properties.
 */
namespace DataCenter.ChronicleUserCondition;

/// Goals of chronicle stages that single players reach.
[Table(98)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EQuestAchieveType AchieveType { get; private set; }
    public EChronicleUserAchieveConditionType AchieveCondition { get; private set; }
    public long GoalAmount { get; private set; }
    public ParameterNode[] ParameterList { get; private set; }
}

[Row]
public sealed partial class ParameterNode
{
    public string Value { get; private set; }
}
