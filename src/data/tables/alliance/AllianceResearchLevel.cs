namespace DataCenter.AllianceResearchLevel;

/// Every level of every alliance research.
[Table(139)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(ResearchId), nameof(Level)), Texts("AllianceResearchLevelName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("AllianceResearch.Data@id")] public string ResearchId { get; private set; }
    public int Level { get; private set; }
    public int NeedFundingPoint { get; private set; }
    public int ResearchTimeHour { get; private set; }
    [Reference("SkillCore.Data@id")] public string? SkillId { get; private set; }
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
    [Reference("AllianceResearchLevel.Data@id")] public string ResearchLevelId { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public string StatValue { get; private set; }
    public EStatRange StatRange { get; private set; }
    public EStatReason StatReason { get; private set; }
}
