namespace DataCenter.ChronicleKingdomCondition;

/// Goals of chronicle stages that a kingdom reaches.
[Table(101)]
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
    public EChronicleKingdomAchieveConditionType AchieveCondition { get; private set; }
    public long GoalAmount { get; private set; }
    public ParameterNode[] ParameterList { get; private set; }
}

[Row]
public sealed partial class ParameterNode
{
    public string Value { get; private set; }
}
