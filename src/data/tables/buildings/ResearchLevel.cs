namespace DataCenter.ResearchLevel;

/// Every level of every research: what it needs, costs and gives.
[Table(47)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(ResearchId), nameof(Level))]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Research.Data@id")] public string ResearchId { get; private set; }
    public int Level { get; private set; }
    public int GodPower { get; private set; }
    public int ResearchTime { get; private set; }
    public ResearchCostNode[] ResearchCostList { get; private set; }
    public ResearchConditionNode[] ResearchConditionList { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class ResearchCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class ResearchConditionNode
{
    public EResearchConditionType ConditionType { get; private set; }
    public string ConditionLevelId { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
}
