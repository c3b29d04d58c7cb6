using System.Numerics;
using DataCenter;
using NetworkMessage;
using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Verdanth;

/// <summary>Why the city cannot land at a place. The toast of each is "ServerError_" and its name.</summary>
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

/// <summary>Where each kind of teleport may take the city, and which item fits a place.</summary>
public static class TeleportRules
{
    /// <summary>The ground that the player's city keeps free around its middle, wherever it stands.</summary>
    public static float CityRadius => Me.MyCityData?.GetSize(EFieldObjectSizeType.Collision) ?? 0;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// <summary>The server alone moves a city that has burnt down.</summary>
    public static bool CanStartTeleport(ETeleportType type) => type != ETeleportType.BurnDown && TroopManager.Instance.CanTeleport();

    /// <summary>The first thing that speaks against the place, apart from the objects that stand there.</summary>
    public static ETeleportFailReason CheckGround(ETeleportType type, Vector2 place)
    {
        var terrain = TerrainManager.Instance;
        // Asked in any case: each building colours its square by its answer.
        var isSettleable = terrain.CheckSettleable(terrain.GetTerritories(place, CityRadius), EConstructionModeType.CityMove);
        if (!WorldUtil.IsInWorld(place) || terrain.IsCollidingWithNavigationBlockArea(EFieldObjectType.City, place, CityRadius))
            return ETeleportFailReason.FailedFieldObjectInvalidPosition;
        // A city that has gone to the war comes home by another way.
        var isAway = Me.InSvSServer() && terrain.GetAreaId(place) != terrain.GetAreaId(Me.CityPosition);
        if (isAway || !isSettleable)
            return ETeleportFailReason.FailedFieldObjectOffLimitArea;
        var reason = CheckKind(type, place);
        if (reason == ETeleportFailReason.None && !FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(place)))
            return ETeleportFailReason.FailedTeleportFog;
        return reason;
    }

    /// <summary>The first item, in their order of use, whose kind reaches the place and that the player has or can buy.</summary>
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

    // An area's id is "area", its stage and its number.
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

    // Once the kingdoms of a war have their colours, land belongs to kingdoms and not to alliances.
    private static bool IsOurs(Territory cell) =>
        Me.InSvSServer() && SVSInfoManager.Instance.IsSvsServerColorSettingFinished(Me.ServerOriginId)
            ? cell.OwnKingdomServerId == Me.ServerOriginId
            : AllianceManager.IsMyAlliance(cell.OwnAllianceId);
}
