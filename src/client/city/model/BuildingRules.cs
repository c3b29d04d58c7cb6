using DataCenter;
using BuildingLevelRow = DataCenter.BuildingLevel.DataNode;

namespace Verdanth;

/// <summary>The rules for a building's levels: their names, their looks and their conditions.</summary>
public static class BuildingUtils
{
    /// <summary>
    /// Returns the mission of the story whose reward must be collected before this level can be begun; null when none is left.
    /// </summary>
    public static GuideMissionAttainmentData? OpenMissionOf(BuildingLevelRow level)
    {
        if (level.GuideMissionConditionNode?.NeedGuideMissionClearId is not { } id)
            return null;
        return QuestManager.Instance.GetGuideMissions().GetGuideMissionAttainmentData(id) is { IsRewareded: false } mission
            ? mission
            : null;
    }

    /// <summary>Returns a building's name, with its level if it has levels.</summary>
    public static string GetLevelName(DataCenter.BuildingBasic.DataNode row, int level)
    {
        var name = StringTable.GetBuildingNameString(row.Id.ToString()) ?? "";
        return row.IsUpgradable && level > 0 ? StringUtil.FormatUI("Building_LevelName", level, name) : name;
    }

    public static string? GetNextLevelId(EBuildingType type, int level) => GetNextLevelNode(type, level)?.Id;

    /// <summary>Returns the row of the next level; null for a building at its last level.</summary>
    public static BuildingLevelRow? GetNextLevelNode(EBuildingType type, int level) =>
        DataContext.Tables.BuildingLevel.GetDataNode(type, level + 1);

    /// <summary>Returns what it costs to begin this level.</summary>
    public static IReadOnlyList<(EStuffType Type, string Id, long Amount)> CostsOf(BuildingLevelRow level) =>
        [.. level.BuildCostList.Select(static cost => (cost.StuffType, cost.StuffId, cost.StuffAmount))];

    /// <summary>Returns the value of a level's stat; null when the level has no such stat.</summary>
    public static string? StatOf(BuildingLevelRow level, string stat) =>
        Array.Find(level.StatDataList, one => one.StatId == stat)?.StatValue;

    /// <summary>Returns the row for a building's look. A civilization without a look of its own shares the common one.</summary>
    public static DataCenter.BuildingResource.DataNode? LookOf(EBuildingType type, ECivilizationType civilization, EAge age)
    {
        var looks = DataContext.Tables.BuildingResource;
        return looks.GetDataNode(civilization, type, age) ?? looks.GetDataNode(ECivilizationType.Common, type, age);
    }

    /// <summary>Whether there is a next level, and the player has all buildings and has finished the mission that it needs.</summary>
    public static bool IsUpgradableBuild(EBuildingType type, int level) =>
        GetNextLevelNode(type, level) is { } next && GetMissingLevels(next).Count == 0 && OpenMissionOf(next) is null;

    /// <summary>Returns the levels of other buildings that the player must reach before this level can be begun.</summary>
    public static List<BuildingLevelRow> GetMissingLevels(BuildingLevelRow level) =>
        [
            .. level
                .BuildConditionList.Select(static one => one.RefNodeBy_NeedBuildingLevelId())
                .OfType<BuildingLevelRow>()
                .Where(static need => !IsBuilt(need)),
        ];

    /// <summary>
    /// Returns the player's building that is nearest to the needed level: the highest of its kind, where one that is being upgraded counts
    /// with its next level. Null when there is no such building.
    /// </summary>
    public static Building? FindNearestTo(BuildingLevelRow need) =>
        ConstructionManager.Instance.FindBuildings(need.BuildingType).MaxBy(static one => one.IsUpgrading ? one.Level + 1 : one.Level);

    /// <summary>Returns what the player must still do before this level can be begun.</summary>
    public static List<Prerequisite> GetUnmetPrerequisites(BuildingLevelRow level)
    {
        var needs = GetMissingLevels(level).ConvertAll(Prerequisite.Of);
        if (OpenMissionOf(level) is { } mission)
            needs.Add(Prerequisite.Of(mission));
        return needs;
    }

    /// <summary>Whether the player has a building of this kind with this level or a higher one.</summary>
    public static bool IsBuilt(BuildingLevelRow need) =>
        ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>().Any(building => building.IsGELevel(need.BuildingType, need.Level))
        == true;
}

public static class BuildingExtensions
{
    [Listed]
    public static string? GetNextLevelId(this Building building) => BuildingUtils.GetNextLevelId(building.BuildingType, building.Level);

    public static BuildingLevelRow? GetNextLevelNode(this Building building) =>
        BuildingUtils.GetNextLevelNode(building.BuildingType, building.Level);
}

/// <summary>Tells which kinds of buildings train which soldiers or produce which goods.</summary>
public static class EnumExtensions
{
    public static bool IsTrainingBuilding(this EBuildingType type) =>
        type is >= EBuildingType.InfantryTraining and <= EBuildingType.SiegeMaker;

    public static EUnitCategory GetTrainingUnitCategory(this EBuildingType type) =>
        type.IsTrainingBuilding() ? (EUnitCategory)(type - EBuildingType.InfantryTraining + 1) : EUnitCategory.None;

    public static bool IsProductionBuilding(this EBuildingType type) => type is >= EBuildingType.Orchard and <= EBuildingType.GoldMining;

    public static ECurrencyType GetProductionCurrencyType(this EBuildingType type) =>
        type.IsProductionBuilding() ? (ECurrencyType)(type - EBuildingType.Orchard) : ECurrencyType.Food;

    [Listed]
    public static string GetTrainingSpeedUpStatId(this EUnitCategory category) =>
        category switch
        {
            EUnitCategory.Infantry => "SpeedUp_Training_Infantry",
            EUnitCategory.Archery => "SpeedUp_Training_Archery",
            EUnitCategory.Cavalry => "SpeedUp_Training_Cavalry",
            EUnitCategory.Siege => "SpeedUp_Training_Siege",
            _ => "",
        };
}
