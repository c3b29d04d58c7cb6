using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Why an alliance cannot build something.</summary>
[Flags]
public enum EConstructUnavailableReason
{
    NotJoinedAlliance = 1,
    OverBuildingCount = 2,
    NotEnoughConstructionCost = 4,
    OverConstructionCount = 8,
    NotEnoughPreBuildingCount = 16,
    NotEnoughMemberCount = 32,
    NotEnoughGodPower = 64,
    FailedAllianceBuildingInvalidWorldType = 128,
    NotConnectTerritory = 256,
    OtherAllianceTerritoryAlreadyOccupied = 512,
    NeutralOccupiedObject = 1024,
    OffLimitArea = 2048,
    FailedAllianceBuildingFog = 4096,
    CantBatchObject = 8192,
}

// What only members of an alliance may do on the map, and where an alliance may build.
public static partial class AllianceUtil
{
    /// <summary>
    /// Returns why the player cannot attack a building that alliances hold: only members of an alliance can. Null when the player can.
    /// </summary>
    public static Refusal? GetAttackRefusal(bool isRally)
    {
        if (AllianceManager.Instance.IsJoined)
            return null;
        return isRally ? new Refusal("FailedNotAllianceJoin") : new Refusal("FailedNotAttackAllianceJoin");
    }

    /// <summary>Returns the main reason why the alliance cannot build this kind of building anywhere on the map; 0 for none.</summary>
    public static EConstructUnavailableReason GetConstructUnavailableReasonPrecalculated(
        DataCenter.AllianceBuilding.DataNode row,
        bool ignoreCostCheck = false
    ) => AllianceManager.Instance.Info.GetConstructUnavailableReason(row.TemplateId, ignoreCostCheck);

    /// <summary>Returns the first reason why the building cannot stand at `place`; 0 for none.</summary>
    public static EConstructUnavailableReason CanConstructionAllianceBuilding(
        DataCenter.AllianceBuilding.DataNode row,
        long allianceId,
        Vector2 place,
        FieldObjectCommon preview
    )
    {
        var terrain = TerrainManager.Instance;
        var radius = preview.GetSize(EFieldObjectSizeType.Collision);
        var cells = terrain.GetTerritories(place, radius);
        // Both checks also colour what is in the way on the map, so they run even when another reason is returned.
        var isSettleable = terrain.CheckSettleable(cells, EConstructionModeType.AllianceBuilding);
        var touchesObject = FieldObjectCollision.MarkTouched(place, radius, preview);
        if (IsInWrongWorld(row))
            return EConstructUnavailableReason.FailedAllianceBuildingInvalidWorldType;
        if (!FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(place)))
            return EConstructUnavailableReason.FailedAllianceBuildingFog;
        if (SVSInfoManager.IsBeyondBattlefield(place) || !isSettleable)
            return EConstructUnavailableReason.OffLimitArea;
        if (cells.Exists(cell => cell.OwnAllianceId != 0 && cell.OwnAllianceId != allianceId))
            return EConstructUnavailableReason.OtherAllianceTerritoryAlreadyOccupied;
        if (cells.Exists(static cell => cell.IsNeutral))
            return EConstructUnavailableReason.NeutralOccupiedObject;
        if (row.ConditionNode.TerritoryConnect && !IsConnected(row, allianceId, place))
            return EConstructUnavailableReason.NotConnectTerritory;
        var isBlocked = touchesObject || terrain.IsCollidingWithNavigationBlockArea(preview.FieldObjectType, place, radius);
        return isBlocked ? EConstructUnavailableReason.CantBatchObject : 0;
    }

    // Whether active land of the alliance lies in the building's square or along one of its sides. Land that only touches a corner does not
    // count.
    private static bool IsConnected(DataCenter.AllianceBuilding.DataNode row, long allianceId, Vector2 place)
    {
        var centre = Territory.IndexAt(place);
        var reach = (row.RefNodeBy_BuildingType()?.TerritorySize ?? 0) / 2 + 1;
        for (var x = -reach; x <= reach; x++)
        for (var y = -reach; y <= reach; y++)
        {
            var isCorner = Math.Abs(x) == reach && Math.Abs(y) == reach;
            var cell = TerrainManager.Instance.GetOriginTerritory(new TerritoryIndex(centre.x + x, centre.y + y));
            if (
                !isCorner
                && cell is { OwnAllianceBuildingId: not 0, State: ETerritoryState.Activate } held
                && held.OwnAllianceId == allianceId
            )
                return true;
        }
        return false;
    }
}
