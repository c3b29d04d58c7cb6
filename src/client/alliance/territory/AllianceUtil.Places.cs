using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>Why a building of the alliance cannot be put up.</summary>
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

// What only members may do on the map, and where their buildings may stand.
public static partial class AllianceUtil
{
    /// <summary>Buildings of alliances can only be attacked by alliances; the player is told so.</summary>
    public static bool CanAttackAllianceJoin(bool isRally)
    {
        if (!AllianceManager.Instance.IsJoined)
            FieldGame.Current.ShowToast(isRally ? "FailedNotAllianceJoin" : "FailedNotAttackAllianceJoin");
        return AllianceManager.Instance.IsJoined;
    }

    /// <summary>The reasons that do not depend on the place.</summary>
    public static EConstructUnavailableReason GetConstructUnavailableReasonPrecalculated(
        DataCenter.AllianceBuilding.DataNode row,
        bool ignoreCostCheck = false
    ) => AllianceManager.Instance.Info.GetConstructUnavailableReason(row.TemplateId, ignoreCostCheck);

    /// <summary>The reasons that lie in the place.</summary>
    public static EConstructUnavailableReason CanConstructionAllianceBuilding(
        DataCenter.AllianceBuilding.DataNode row,
        long allianceId,
        Vector2 place,
        FieldObjectCommon preview
    )
    {
        var terrain = TerrainManager.Instance;
        var radius = preview.GetSize(EFieldObjectSizeType.Collision);
        EConstructUnavailableReason reasons = 0;
        if (
            FieldObjectCollision.MarkTouched(place, radius, preview)
            || terrain.IsCollidingWithNavigationBlockArea(preview.FieldObjectType, place, radius)
        )
            reasons |= EConstructUnavailableReason.CantBatchObject;
        if (!terrain.CheckSettleable(terrain.GetTerritories(place, radius), EConstructionModeType.AllianceBuilding))
            reasons |= EConstructUnavailableReason.OffLimitArea;
        if (!FogManager.Instance.FogData.IsAreaVisible(place, 0))
            reasons |= EConstructUnavailableReason.FailedAllianceBuildingFog;
        var ground = terrain.GetOriginTerritory(place);
        if (ground is { IsNeutral: true })
            reasons |= EConstructUnavailableReason.NeutralOccupiedObject;
        if (ground is { IsAllianced: true } held && held.OwnAllianceId != allianceId)
            reasons |= EConstructUnavailableReason.OtherAllianceTerritoryAlreadyOccupied;
        return reasons;
    }
}
