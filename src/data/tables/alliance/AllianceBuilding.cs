/*
 * Describes each alliance building as one row, found by its text Id or its numeric TemplateId. The
 * row holds its plain figures itself and groups the rest in three child nodes: what must be met
 * before building, how it burns and is repaired, and who may be stationed there. Its kind, asset
 * and price live in other tables, to which it refers by key.
 */
namespace DataCenter.AllianceBuilding;

/// <summary>What an alliance can build on the map: conditions, fire, repair and garrison.</summary>
[Table(95)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("AllianceBuildingName", "AllianceBuildingDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// The target reads as table, element and column: the `id` of a `Data` element in
    /// AllianceBuildingType. SheetReader builds the paths of keys in the same form, so the two must
    /// match exactly.
    /// </summary>
    [Reference("AllianceBuildingType.Data@id")] public partial EAllianceBuildingType BuildingType { get; }
    public partial int SortOrder { get; }
    public partial int BuildTimeCost { get; }
    public partial int BuildSpeedConstant { get; }
    public partial int Hp { get; }
    public partial bool ShowActiveBuildingCard { get; }
    public partial bool ShowBuildingImage { get; }
    [Reference("FieldObjectAsset.Data@id")] public partial string AssetId { get; }
    /// <summary>
    /// Names a whole group of prices, since the cost depends on the number of buildings.
    /// </summary>
    [Reference("AllianceBuildingCost.CostGroup@id")] public partial string CostGroupId { get; }
    public partial ConditionNode ConditionNode { get; }
    public partial IntegrityNode IntegrityNode { get; }
    public partial StationNode StationNode { get; }
}

[Row]
public sealed partial class ConditionNode
{
    public partial int AllianceMember { get; }
    public partial int AllianceGodPower { get; }
    public partial int BuildingLimit { get; }
    public partial bool TerritoryConnect { get; }
    /// <summary>
    /// Nullable, unlike its neighbours, so a row can go without a value here.
    /// </summary>
    public partial EWorldType? BuildableWorldType { get; }
    public partial BuildingTypeCountNode[] BuildingTypeCountList { get; }
}

[Row]
public sealed partial class BuildingTypeCountNode
{
    [Reference("AllianceBuildingType.Data@id")] public partial EAllianceBuildingType BuildingType { get; }
    public partial int Count { get; }
}

[Row]
public sealed partial class IntegrityNode
{
    public partial int BurningTime { get; }
    public partial double AllianceBuildingRepairSpeed { get; }
    public partial double AllianceBuildingBurningSpeed { get; }
    public partial int ExtinguishSpecialHPBonusRatio { get; }
    public partial int ExtinguishCooltime { get; }
    public partial ExtinguishCostNode[] ExtinguishCostList { get; }
    public partial ExtinguishSpecialCostNode[] ExtinguishSpecialCostList { get; }
}

[Row]
public sealed partial class ExtinguishCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    /// <summary>
    /// An int, while the amounts in AllianceBuildingCost are long, so a cost here cannot exceed
    /// 2,147,483,647.
    /// </summary>
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class ExtinguishSpecialCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class StationNode
{
    public partial bool IsOneTroopPerUser { get; }
    public partial int MaxTroopSize { get; }
}
