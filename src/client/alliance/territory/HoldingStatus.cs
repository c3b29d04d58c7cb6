using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Verdanth;

/// <summary>
/// The state that the player is shown for a fort or a flag. The id of its text is "AllianceBuildingState_" and the member's name.
/// </summary>
public enum EHoldingLook
{
    Activate,
    Deactivate,
    Burning,
    Repair,
    RepairStop,
    Battle,
    Construct,
    ConstructionPending,
    ConstructionPendingByTerritory,
}

/// <summary>The state of a fort or a flag at this moment, as cards, panels and windows show it.</summary>
public readonly record struct HoldingStatus(
    BuildingRow? Row,
    ETerritoryState Land,
    EAllianceBuildingState BuildingState,
    EConstructState ConstructState,
    ConstructData? ConstructData,
    double Hp,
    double MaxHp,
    bool IsInBattle
)
{
    public bool IsSite => ConstructState is not (EConstructState.None or EConstructState.Complete);

    /// <summary>The progress of a building site, or the durability of a finished building; from 0 to 1.</summary>
    public double Ratio =>
        IsSite
            ? AllianceExtentions.GetAllianceBuildingConstructionProgressRatio(ConstructData, ConstructState, Row)
            : AllianceExtentions.GetHpRatio(Hp, MaxHp);

    public TimeSpan? RemainTime => AllianceExtentions.TryGetAllianceBuildingConstructRemainTime(ConstructData, ConstructState);

    public EHoldingLook Look =>
        this switch
        {
            { ConstructState: EConstructState.ConstructionPendingByTerritory } => EHoldingLook.ConstructionPendingByTerritory,
            { IsInBattle: true } and ({ Land: ETerritoryState.Activate } or { IsSite: true }) => EHoldingLook.Battle,
            { ConstructState: EConstructState.ConstructionPending } => EHoldingLook.ConstructionPending,
            { ConstructState: EConstructState.Construction } => EHoldingLook.Construct,
            { BuildingState: EAllianceBuildingState.RepairStop } => EHoldingLook.RepairStop,
            { Land: not ETerritoryState.Activate } or { BuildingState: EAllianceBuildingState.Deactivate } => EHoldingLook.Deactivate,
            { BuildingState: EAllianceBuildingState.Burning } => EHoldingLook.Burning,
            { BuildingState: EAllianceBuildingState.Repair } => EHoldingLook.Repair,
            _ => EHoldingLook.Activate,
        };

    public static HoldingStatus Of(FieldObjectAllianceBuilding one) =>
        new(one.Node, one.State, one.BuildingState, one.ConstructState, one.ConstructData, one.Hp, one.MaxHp, one.IsInBattle);

    /// <summary>
    /// Returns the status of a building in the alliance's list. If the building is on the loaded map, the map's data are used, since they
    /// are newer; only the dates of the work come from the list.
    /// </summary>
    public static HoldingStatus Of(AllianceObjectData one, BuildingRow row) =>
        FieldObjectContextManager.Instance.GetFieldObject<FieldObjectAllianceBuilding>(one.objectId) is { } loaded
            ? Of(loaded) with
            {
                ConstructData = one.constructData,
            }
            : new(row, one.state, one.buildingState, one.constructState, one.constructData, one.hp, one.maxHp, IsInBattle: false);
}
