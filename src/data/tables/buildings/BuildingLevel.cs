/*
 * Lists the levels of all buildings in one flat table, where `BuildingType` and `Level` together
 * look up a row. A row brings its costs, the building levels it requires, perhaps a mission to
 * clear first, and the stats it gives. To go one level up, look up the same type with `Level` + 1
 * and read the costs from that row.
 */
namespace DataCenter.BuildingLevel;

/// <summary>Every level of every building: what it needs, costs and gives.</summary>
[Table(15)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(BuildingType), nameof(Level))]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("BuildingBasic.Data@id")] public partial EBuildingType BuildingType { get; }
    public partial int Level { get; }
    public partial int GodPower { get; }
    public partial int BuildTime { get; }
    public partial BuildCostNode[] BuildCostList { get; }
    public partial BuildConditionNode[] BuildConditionList { get; }
    public partial GuideMissionConditionNode? GuideMissionConditionNode { get; }
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class BuildCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class BuildConditionNode
{
    /// <summary>
    /// The id of a row in this same table, so one id fixes both the building and the level
    /// required.
    /// </summary>
    [Reference("BuildingLevel.Data@id")] public partial string NeedBuildingLevelId { get; }
}

[Row]
public sealed partial class GuideMissionConditionNode
{
    /// <summary>
    /// Can be null even where the node is present, so both need a check before the mission is
    /// looked up.
    /// </summary>
    [Reference("GuideMission.Chapter.Quest@id")] public partial string? NeedGuideMissionClearId { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    /// <summary>
    /// Text, not a number: parse it before adding it to other stats.
    /// </summary>
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
}
