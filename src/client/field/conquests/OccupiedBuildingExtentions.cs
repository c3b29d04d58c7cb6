using DataCenter;

namespace Verdanth;

/// <summary>
/// A crack, a pass or the sanctuary: either the full object, or only a summary if the building is too far away to be loaded.
/// </summary>
public interface IOccupiedBuilding : IFieldObjectStayable, IHasAlliance
{
    int TemplateId { get; }
}

/// <summary>Looks up the names of cracks, passes and the sanctuary, and checks whether troops may march to them.</summary>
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

    /// <summary>
    /// Returns the building's state. If only a summary of the building is known, it counts as open, since summaries don't contain the
    /// state.
    /// </summary>
    public static EOccupiedBuildingState GetBuildingState(this IOccupiedBuilding building) =>
        (building as FieldObjectOccupiedBuilding)?.BuildingState ?? EOccupiedBuildingState.Opened;

    /// <summary>Returns why the building cannot be attacked; null if the client knows of no reason.</summary>
    public static Refusal? GetAttackRefusal(this IOccupiedBuilding building, bool isRally)
    {
        if (building is FieldObjectOccupiedBuilding { IsCurrentProtectState: true })
            return new Refusal("FailedOccupiedBuildingProtect");
        if (AllianceUtil.GetAttackRefusal(isRally) is { } refusal)
            return refusal;
        if (building.IsOccupiedAlly())
            return new Refusal("FailedAttackAndRallyTargetAlly");
        return building.IsInBattleArea() ? null : new Refusal("ServerError_FailedPassNotAttackAndRallyArea");
    }

    /// <summary>
    /// Returns why troops cannot march to the building; null when they can. For an attack the server is asked whether the alliance's
    /// territory touches the building.
    /// </summary>
    public static async Task<Refusal?> GetMoveRefusal(this IOccupiedBuilding building, ETargetType type)
    {
        if (type == ETargetType.Stay)
            return building.IsStayableStateOneTroopPerUser() ? null : new Refusal("OneTroopPerOneUser");
        var isRally = type == ETargetType.Rally;
        var refusal = building.GetAttackRefusal(isRally) ?? building.GetRallyRefusal(isRally);
        if (refusal is not null)
            return refusal;
        return await building.IsTerritoryConnected() ? null : Refusal.Silent;
    }

    // Whether the player may attack the building from the area in which the player's city lies. While a pass is only partly open, only
    // cities in certain areas may attack it.
    private static bool IsInBattleArea(this IOccupiedBuilding building)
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
        return map
            .StageDataList.SelectMany(static stage => stage.AreaDataList)
            .Where(area => area.AreaId == home)
            .SelectMany(static area => area.PassDataList)
            .Any(pass => pass.PassTemplateId == spot.TemplateId && pass.PartOpenedBattleArea);
    }
}
