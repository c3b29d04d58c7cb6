namespace DataCenter.AllianceBuildingType;

/// Kinds of alliance buildings: territory, number, places for members.
[Table(94)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("AllianceBuildingTypeName", "AllianceBuildingTypeDesc")]
public sealed partial class DataNode
{
    [Key] public EAllianceBuildingType Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int TerritorySize { get; private set; }
    public bool TerritoryAlwaysActive { get; private set; }
    public int BuildingTypeLimit { get; private set; }
    public bool ShowBuildingCardAtStart { get; private set; }
    public float AddMemberLimitCount { get; private set; }
    public bool DisplayInFilterView { get; private set; }
    public EWorldType? VisibleWorldType { get; private set; }
}
