using NetworkMessage;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Verdanth;

/// <summary>What a fort or a flag is said to be doing. Each has its text, "AllianceBuildingState_" and its name.</summary>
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

/// <summary>How a fort or a flag stands at this moment, as cards, panels and windows show it.</summary>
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

    /// <summary>The progress of a site, or the durability of what is built; from 0 to 1.</summary>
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

    /// <summary>A building that stands on the loaded map is newer than its record in the list, but for the dates of its work.</summary>
    public static HoldingStatus Of(AllianceObjectData one, BuildingRow row) =>
        FieldObjectContextManager.Instance.GetFieldObject<FieldObjectAllianceBuilding>(one.objectId) is { } loaded
            ? Of(loaded) with
            {
                ConstructData = one.constructData,
            }
            : new(row, one.state, one.buildingState, one.constructState, one.constructData, one.hp, one.maxHp, IsInBattle: false);
}
