using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Finds the drawing of a map object, for the map, panels and thumbnails.</summary>
public static class FieldObjectPictures
{
    // How many successive levels of a gather point have the same drawing. The richest drawing is used for all higher levels, too.
    private const int LevelsPerLook = 2;

    // How many drawings each kind of gather point has, from a poor one to a rich one.
    private const int Looks = 3;

    private const string TokenStart = "map/mark-";
    private const string SmallStart = "small/";

    private static DataTables Tables => DataContext.Tables;

    /// <summary>Returns the address of an object's drawing; null when its rows in the tables are missing.</summary>
    public static string? GetPath(IFieldObject one) =>
        one switch
        {
            FieldObjectCity city => OfProfile(city.CharacterImage),
            CitySummary city => OfProfile(city.ProfileImageIndex),
            IFieldObjectGather { DataNode: { } row } => OfGatherPoint(row, one.GetLevel(), one.GetWorldPosition()),
            IFieldObjectMonsterNest nest => GetPath(EFieldObjectType.MonsterNest, nest.TemplateId),
            IOccupiedBuilding building => OfOccupied(building),
            IFieldObjectAllianceBuilding building => OfAllianceBuilding(building.TemplateId, building.ConstructState),
            FieldObjectAllianceResource field => field.DataNode?.RefNodeBy_AssetId()?.UiAsset,
            FieldObjectMemorial memorial => memorial
                .Node.AssetsByStateList.FirstOrDefault(look => look.State == memorial.State)
                ?.UiTemplate,
            IFieldObjectNPC npc => npc.NpcNodes?.MainCommanderBasicSetNode.ProfileImagePath,
            IFieldObjectRallyNpc npc => GetPath(EFieldObjectType.RallyNPC, npc.RallyNpcTemplateId),
            IFieldObjectRaidBoss boss => GetPath(EFieldObjectType.RaidBoss, boss.RaidBossTemplateId),
            IFieldObjectRally rally => OfCommander(rally.PrimaryCommanderId),
            IFieldObjectUserTroop troop => OfCommander(troop.PrimaryCommanderId),
            _ => GetPath(one.GetObjectType(), 0),
        };

    /// <summary>
    /// Returns the address of the drawing for an object of which only the type and the id of its row in the game's tables are known.
    /// </summary>
    public static string? GetPath(EFieldObjectType type, int templateId) =>
        type switch
        {
            EFieldObjectType.GatherObject => Tables.FieldObjectGather.GetDataNodeByIndex(templateId)?.RefNodeBy_AssetId()?.UiAsset,
            EFieldObjectType.MonsterNest => Tables.FieldObjectMonsterNest.GetDataNodeByIndex(templateId)?.RefNodeBy_AssetId()?.UiAsset,
            EFieldObjectType.AllianceBuilding => OfAllianceBuilding(templateId, EConstructState.Complete),
            EFieldObjectType.RallyNPC => Tables.FieldObjectRallyNpc.GetDataNodeByIndex(templateId)?.ProfilePath,
            EFieldObjectType.RaidBoss => Tables
                .FieldObjectRaidBoss.GetDataNodeByIndex(templateId)
                ?.RefNodeBy_TroopPresetId()
                ?.RefNodeBy_MainCommanderBasicSet()
                ?.ProfileImagePath,
            EFieldObjectType.Scout => "troops/scout-walk-3-0",
            EFieldObjectType.AssistCarriage => "troops/carriage-walk-3-0",
            EFieldObjectType.City => "icons/my-city",
            EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop or EFieldObjectType.None => "icons/troops",
            _ => OccupiedBuildingRow.Find(type, templateId)?.Asset?.UiAsset,
        };

    /// <summary>
    /// Returns the colour of an object's roofs and flags. The buildings of an alliance have the alliance's colour. For other objects, the
    /// colour shows whether the owner is the player, an ally or an opponent.
    /// </summary>
    public static Color GetBannerColor(IFieldObject one) =>
        one switch
        {
            FieldObjectOccupiedBuilding building when building.IsOccupiedAlliance() => building.GetTerritoryColor(),
            FieldObjectOccupiedBuilding => TerritoryResource.Instance.DefaultTerritoryColor,
            FieldObjectAllianceBuilding building => building.SymbolColor,
            FieldObjectAllianceResource { AllianceId: not 0 } field => AllianceUtil.GetSymbolMainColor(field.AllianceSymbol.mainColorTId),
            FieldObjectAllianceResource => TerritoryResource.Instance.DefaultTerritoryColor,
            _ when RelationshipHelper.GetShownRelationship(one) == ERelationship.None => TerritoryResource.Instance.DefaultTerritoryColor,
            _ => BuildingResource.Instance.GetBuildingRelationshipColor(RelationshipHelper.GetShownRelationship(one)),
        };

    /// <summary>
    /// Returns the address of the icon that replaces a nest, a memorial or a building when the camera is far away; null for all other
    /// objects. It is named like the icon for the map at the farthest zoom.
    /// </summary>
    public static string? GetSmallPath(FieldObjectCommon one) => GetToken(one)?.Replace(TokenStart, SmallStart);

    private static string? GetToken(FieldObjectCommon one) =>
        one switch
        {
            FieldObjectOccupiedBuilding building => building.Row?.Asset?.UiIcon,
            FieldObjectAllianceBuilding building => building.Node?.RefNodeBy_AssetId()?.UiIcon,
            FieldObjectAllianceResource field => field.DataNode?.RefNodeBy_AssetId()?.UiIcon,
            FieldObjectMonsterNest nest => nest.MonsterNestNode?.RefNodeBy_AssetId()?.UiIcon,
            FieldObjectMemorial memorial => memorial.Node.AssetsByStateList.FirstOrDefault(look => look.State == memorial.State)?.UiIcon,
            _ => null,
        };

    private static string? OfProfile(int image) => Tables.ProfileImage.GetDataNode(image)?.ImagePath;

    private static string OfCommander(int templateId) =>
        Tables.CommanderBasic.GetDataNodeByIndex(templateId)?.FacePortraitPath is { } face ? $"portraits/{face}-round" : "icons/troops";

    // The last number of the drawing's name tells how rich the gather point is.
    private static string? OfGatherPoint(DataCenter.FieldObjectGather.DataNode row, int level, Vector2 place)
    {
        var asset = row.RefNodeBy_AssetId();
        var look =
            asset?.GetObjectResourceNode(TerrainManager.Instance.GetThemeTypeToPosition(place))?.ObjectResourcePath ?? asset?.UiAsset;
        if (look is null)
            return null;
        var kind = look[..(look.LastIndexOf('-') + 1)];
        var wealth = Math.Clamp(1 + (level - 1) / LevelsPerLook, 1, Looks);
        string[] looks = [$"{kind}{GetBareLand(TerrainManager.Instance.GroundAt(place))}{wealth}", $"{kind}{wealth}"];
        return Array.Find(looks, static one => FieldSprites.Get(one) is not null) ?? look;
    }

    // Returns the part of a drawing's name that stands for sand or snow, as in "small/snow-wood"; empty for grass.
    public static string GetBareLand(GroundKind ground) =>
        ground switch
        {
            GroundKind.Sand => "sand-",
            GroundKind.Snow => "snow-",
            _ => "",
        };

    // Returns the address of a conquered building's drawing. A pass has two drawings: an open one and a closed one.
    private static string? OfOccupied(IOccupiedBuilding building)
    {
        var look = building.GetRow()?.Asset?.UiAsset;
        return building is FieldObjectOccupiedBuilding { IsCurrentProtectState: true } ? look : look?.Replace("-closed", "-open");
    }

    /// <summary>
    /// Whether the object is a pass whose road runs from the left to the right of the screen, through a ridge that runs from the bottom to
    /// the top.
    /// </summary>
    public static bool IsSidePass(IFieldObject one) =>
        one.GetObjectType() == EFieldObjectType.Pass
        && TerrainManager.Instance.MapInfo is { } map
        && map.Ridges.Exists(ridge => ridge.RunsUpAt(one.GetWorldPosition()));

    /// <summary>Returns the address of an alliance building's drawing, which is another one while it is being built.</summary>
    public static string? OfAllianceBuilding(int templateId, EConstructState state)
    {
        var asset = Tables.AllianceBuilding.GetDataNodeByIndex(templateId)?.RefNodeBy_AssetId();
        return state is EConstructState.None or EConstructState.Complete ? asset?.UiAsset : asset?.BuildBuildingAsset;
    }
}
