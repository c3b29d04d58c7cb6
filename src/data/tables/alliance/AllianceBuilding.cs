namespace DataCenter.AllianceBuilding;

/// What an alliance can build on the map: conditions, fire, repair and garrison.
[Table(95)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("AllianceBuildingName", "AllianceBuildingDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("AllianceBuildingType.Data@id")] public EAllianceBuildingType BuildingType { get; private set; }
    public int SortOrder { get; private set; }
    public int BuildTimeCost { get; private set; }
    public int BuildSpeedConstant { get; private set; }
    public int Hp { get; private set; }
    public bool ShowActiveBuildingCard { get; private set; }
    public bool ShowBuildingImage { get; private set; }
    [Reference("FieldObjectAsset.Data@id")] public string AssetId { get; private set; }
    [Reference("AllianceBuildingCost.CostGroup@id")] public string CostGroupId { get; private set; }
    public ConditionNode ConditionNode { get; private set; }
    public IntegrityNode IntegrityNode { get; private set; }
    public StationNode StationNode { get; private set; }
}

[Row]
public sealed partial class ConditionNode
{
    public int AllianceMember { get; private set; }
    public int AllianceGodPower { get; private set; }
    public int BuildingLimit { get; private set; }
    public bool TerritoryConnect { get; private set; }
    public EWorldType? BuildableWorldType { get; private set; }
    public BuildingTypeCountNode[] BuildingTypeCountList { get; private set; }
}

[Row]
public sealed partial class BuildingTypeCountNode
{
    [Reference("AllianceBuildingType.Data@id")] public EAllianceBuildingType BuildingType { get; private set; }
    public int Count { get; private set; }
}

[Row]
public sealed partial class IntegrityNode
{
    public int BurningTime { get; private set; }
    public double AllianceBuildingRepairSpeed { get; private set; }
    public double AllianceBuildingBurningSpeed { get; private set; }
    public int ExtinguishSpecialHPBonusRatio { get; private set; }
    public int ExtinguishCooltime { get; private set; }
    public ExtinguishCostNode[] ExtinguishCostList { get; private set; }
    public ExtinguishSpecialCostNode[] ExtinguishSpecialCostList { get; private set; }
}

[Row]
public sealed partial class ExtinguishCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class ExtinguishSpecialCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class StationNode
{
    public bool IsOneTroopPerUser { get; private set; }
    public int MaxTroopSize { get; private set; }
}
