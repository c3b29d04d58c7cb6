namespace DataCenter.BuildingLevel;

/// Every level of every building: what it needs, costs and gives.
[Table(15)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(BuildingType), nameof(Level))]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("BuildingBasic.Data@id")] public EBuildingType BuildingType { get; private set; }
    public int Level { get; private set; }
    public int GodPower { get; private set; }
    public int BuildTime { get; private set; }
    public BuildCostNode[] BuildCostList { get; private set; }
    public BuildConditionNode[] BuildConditionList { get; private set; }
    public GuideMissionConditionNode? GuideMissionConditionNode { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class BuildCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class BuildConditionNode
{
    [Reference("BuildingLevel.Data@id")] public string NeedBuildingLevelId { get; private set; }
}

[Row]
public sealed partial class GuideMissionConditionNode
{
    [Reference("GuideMission.Chapter.Quest@id")] public string? NeedGuideMissionClearId { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
}
