using System.Numerics;
using DataCenter;
using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Verdanth;

/// <summary>
/// Why the player's city cannot be teleported to a position. The toast for each reason has the id "ServerError_" followed by the reason's
/// name.
/// </summary>
public enum ETeleportFailReason
{
    None,
    FailedTeleportAllyTerritoryConditionNotMet,
    FailedFieldObjectNotAllyTerritory,
    FailedTeleportFog,
    FailedFieldObjectCollision,
    FailedFieldObjectOffLimitArea,
    FailedFieldObjectInvalidPosition,
    FailedTeleportNotBeginnerTeleportStage,
    FailedTeleportInvalidServer,
}

/// <summary>Checks where each kind of teleport may take the player's city, and finds the teleport item for a position.</summary>
public static class TeleportRules
{
    /// <summary>Radius of the ground around the player's city that must be free of other objects, in map units.</summary>
    public static float CityRadius => Me.MyCityData?.GetSize(EFieldObjectSizeType.Collision) ?? 0;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// <summary>
    /// Whether the player can use a teleport of this kind now. `BurnDown` is used only by the server, for a city that has burnt down.
    /// </summary>
    public static bool CanStartTeleport(ETeleportType type) => type != ETeleportType.BurnDown && TroopManager.Instance.CanTeleport();

    /// <summary>Returns the first reason against the position. Other objects at the position are not checked here.</summary>
    public static ETeleportFailReason CheckGround(ETeleportType type, Vector2 place)
    {
        var terrain = TerrainManager.Instance;
        // Called even if another check fails, since the call also colours the squares that buildings keep free around them.
        var isSettleable = terrain.CheckSettleable(terrain.GetTerritories(place, CityRadius), EConstructionModeType.CityMove);
        if (!WorldUtil.IsInWorld(place) || terrain.IsCollidingWithNavigationBlockArea(EFieldObjectType.City, place, CityRadius))
            return ETeleportFailReason.FailedFieldObjectInvalidPosition;
        if (SVSInfoManager.IsBeyondBattlefield(place) || !isSettleable)
            return ETeleportFailReason.FailedFieldObjectOffLimitArea;
        var reason = CheckKind(type, place);
        if (reason == ETeleportFailReason.None && !FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(place)))
            return ETeleportFailReason.FailedTeleportFog;
        return reason;
    }

    /// <summary>
    /// Returns the teleport item to use for the position: the first one that fits and that the player owns or can buy; null when there is
    /// none. `Targeted` and `Random` fit everywhere, even where the city may not go: the preview then tells why.
    /// </summary>
    public static ItemRow? GetBestItem(Vector2 place) =>
        DataContext
            .Tables.ItemNormal.DataList.Where(static row => row is { ItemType: EItemType.Teleport, TeleportInfoNode.UseOrder: not null })
            .OrderBy(static row => row.TeleportInfoNode!.UseOrder)
            .FirstOrDefault(row => CanMinCondition(row.TeleportInfoNode!.TeleportType, place) && IsAtHand(row));

    private static bool IsAtHand(ItemRow row) =>
        InventoryManager.Instance.GetItemHaveAmount(row.Id) > 0 || DataContext.Tables.StoreNormal.GetDataNode(row.Id) is not null;

    private static bool CanMinCondition(ETeleportType type, Vector2 place) =>
        type is ETeleportType.Targeted or ETeleportType.Random
        || type != ETeleportType.BurnDown && CheckKind(type, place) == ETeleportFailReason.None;

    private static ETeleportFailReason CheckKind(ETeleportType type, Vector2 place) =>
        type switch
        {
            ETeleportType.Beginner when Me.InSvSServer() => ETeleportFailReason.FailedTeleportInvalidServer,
            ETeleportType.Beginner when !IsValidBeginnerStage(place) => ETeleportFailReason.FailedTeleportNotBeginnerTeleportStage,
            ETeleportType.Territorial when !IsActivatedAllianceTerritory(place) =>
                ETeleportFailReason.FailedTeleportAllyTerritoryConditionNotMet,
            ETeleportType.Targeted when IsForeignTerritory(place) => ETeleportFailReason.FailedFieldObjectNotAllyTerritory,
            _ => ETeleportFailReason.None,
        };

    // The id of an area is "area", the number of its stage and its own number, joined by underscores.
    private static bool IsValidBeginnerStage(Vector2 place) =>
        TerrainManager.Instance.GetAreaId(place).Split('_') is [_, var stage, _, ..]
        && Util.TryParse(stage, out int number)
        && number == FieldMapResource.Instance.BeginnerStageNumber;

    private static bool IsActivatedAllianceTerritory(Vector2 place) =>
        AllianceManager.Instance.IsJoined
        && TerrainManager.Instance.GetOriginTerritory(place) is { TerritoryMainState: EClientTerritoryMainState.Active } cell
        && IsOurs(cell);

    private static bool IsForeignTerritory(Vector2 place) =>
        TerrainManager.Instance.GetOriginTerritory(place) is { TerritoryMainState: not EClientTerritoryMainState.None } cell
        && (cell.TerritoryMainState == EClientTerritoryMainState.Neutral || !IsOurs(cell));

    // In the war of the kingdoms, territory belongs to kingdoms instead of alliances, as soon as each kingdom has its colour.
    private static bool IsOurs(Territory cell) =>
        Me.InSvSServer() && SVSInfoManager.Instance.IsSvsServerColorSettingFinished(Me.ServerOriginId)
            ? cell.OwnKingdomServerId == Me.ServerOriginId
            : AllianceManager.IsMyAlliance(cell.OwnAllianceId);
}
