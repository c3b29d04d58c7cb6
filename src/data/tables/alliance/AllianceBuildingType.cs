namespace DataCenter.AllianceBuildingType;

/// <summary>
/// Kinds of alliance buildings: the territory they add, how many there may be, and by how many members the alliance may grow.
/// </summary>
[Table(94)]
public sealed class Root : TableRoot<EAllianceBuildingType, int, DataNode>;

[Row, Texts("AllianceBuildingTypeName", "AllianceBuildingTypeDesc")]
public sealed partial class DataNode
{
    [Key] public partial EAllianceBuildingType Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int TerritorySize { get; }
    public partial bool TerritoryAlwaysActive { get; }
    public partial int BuildingTypeLimit { get; }
    public partial bool ShowBuildingCardAtStart { get; }
    public partial float AddMemberLimitCount { get; }
    public partial bool DisplayInFilterView { get; }
    public partial EWorldType? VisibleWorldType { get; }
}
