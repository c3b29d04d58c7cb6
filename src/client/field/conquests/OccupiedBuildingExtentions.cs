using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A crack, a pass or a sanctuary, loaded or known only in short.</summary>
public interface IOccupiedBuilding : IFieldObjectStayable, IHasAlliance
{
    int TemplateId { get; }
}

/// <summary>The names of conquered buildings, and whether troops may march there. Each rule that refuses tells the player why.</summary>
public static class OccupiedBuildingExtentions
{
    public static bool IsOccupiedBuildingType(EFieldObjectType type) =>
        type is EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.LokiSanctuary;

    public static OccupiedBuildingRow? GetRow(this IOccupiedBuilding building) =>
        OccupiedBuildingRow.Find(building.GetObjectType(), building.TemplateId);

    public static string GetOccupiedBuildingName(EFieldObjectType type, int templateId) =>
        OccupiedBuildingRow.Find(type, templateId)?.Name ?? "";

    public static string GetOccupiedBuildingSubTypeName(EFieldObjectType type, int templateId) =>
        StringTable.GetOccupiedBuildingSubTypeNameString(FieldObjectExtensions.GetSubTypeString(type, templateId) ?? "") ?? "";

    public static bool IsOccupiedAlliance(this IOccupiedBuilding building) => building.AllianceId != 0;

    public static bool IsOccupiedAlly(this IOccupiedBuilding building) =>
        building.IsOccupiedAlliance() && AllianceManager.IsMyAlliance(building.AllianceId);

    /// <summary>A summary does not tell its state, and counts as open.</summary>
    public static EOccupiedBuildingState GetBuildingState(this IOccupiedBuilding building) =>
        (building as FieldObjectOccupiedBuilding)?.BuildingState ?? EOccupiedBuildingState.Opened;

    /// <summary>All that the client can tell without asking the server.</summary>
    public static bool CanAttack(this IOccupiedBuilding building, bool isRally) =>
        building.CanAttackProtectState()
        && AllianceUtil.CanAttackAllianceJoin(isRally)
        && building.CanAttackOccupiedAlly()
        && building.CanAttackArea()
        && (!isRally || !building.IsAlreadyRallyTargeted());

    /// <summary>The server is asked too whether the alliance's land touches the building.</summary>
    public static async Task<bool> CanAttackAsync(this IOccupiedBuilding building, bool isRally) =>
        building.CanAttack(isRally) && await building.IsTerritoryConnected();

    public static async Task<bool> CanMove(this IOccupiedBuilding building, ETargetType type)
    {
        if (type != ETargetType.Stay)
            return await building.CanAttackAsync(isRally: type == ETargetType.Rally);
        return building.IsStayableStateOneTroopPerUser() || Refuse("OneTroopPerOneUser");
    }

    public static bool CanAttackProtectState(this IOccupiedBuilding building) =>
        building is not FieldObjectOccupiedBuilding { IsCurrentProtectState: true } || Refuse("FailedOccupiedBuildingProtect");

    public static bool CanAttackOccupiedAlly(this IOccupiedBuilding building) =>
        !building.IsOccupiedAlly() || Refuse("FailedAttackAndRallyTargetAlly");

    /// <summary>A pass that is partly open can only be attacked by cities of the areas that the stage table names for it.</summary>
    public static bool CanAttackArea(this IOccupiedBuilding building)
    {
        var isPartlyOpen = building.GetBuildingState() is EOccupiedBuildingState.PartOpened or EOccupiedBuildingState.FullOpenWait;
        if (building.GetObjectType() != EFieldObjectType.Pass || !isPartlyOpen)
            return true;
        var me = MyCharacterContextManager.Instance;
        var place = building.GetWorldPosition();
        var spots = FieldMapResource.GetStaticSpotGroupNode(EFieldObjectType.Pass)?.SpotDataList ?? [];
        var spot = Array.Find(spots, one => one.Position.X == place.X && one.Position.Y == place.Y);
        if (spot is null || DataContext.Tables.FieldStage.GetDataNode(me.ServerInfo.MapIndex) is not { } map)
            return true;
        var home = TerrainManager.Instance.GetAreaId(me.CityPosition);
        var isInBattleArea = map
            .StageDataList.SelectMany(static stage => stage.AreaDataList)
            .Where(area => area.AreaId == home)
            .SelectMany(static area => area.PassDataList)
            .Any(pass => pass.PassTemplateId == spot.TemplateId && pass.PartOpenedBattleArea);
        return isInBattleArea || Refuse("ServerError_FailedPassNotAttackAndRallyArea");
    }

    private static bool Refuse([RowOf("UIToast")] string toast)
    {
        FieldGame.Current.ShowToast(toast);
        return false;
    }
}
