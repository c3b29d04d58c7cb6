using DataCenter;
using NetworkMessage;
using BuildingLevelRow = DataCenter.BuildingLevel.DataNode;

namespace Verdanth;

/// <summary>What comes after a building's level, and whether it may come now.</summary>
public static class BuildingUtils
{
    /// <summary>The story's mission that the level still waits for; null when there is none.</summary>
    public static GuideMissionAttainmentData? OpenMissionOf(BuildingLevelRow level)
    {
        if (level.GuideMissionConditionNode?.NeedGuideMissionClearId is not { } id)
            return null;
        return QuestManager.Instance.GetGuideMissions().GetGuideMissionAttainmentData(id) is { IsRewareded: false } mission
            ? mission
            : null;
    }

    /// <summary>What a building is called, with its level if it has levels.</summary>
    public static string GetLevelName(DataCenter.BuildingBasic.DataNode row, int level)
    {
        var name = StringTable.GetBuildingNameString(row.Id.ToString()) ?? "";
        return row.IsUpgradable && level > 0 ? StringUtil.FormatUI("Building_LevelName", level, name) : name;
    }

    public static string? GetNextLevelId(EBuildingType type, int level) => GetNextLevelNode(type, level)?.Id;

    /// <summary>Null for a building at its last level.</summary>
    public static BuildingLevelRow? GetNextLevelNode(EBuildingType type, int level) =>
        DataContext.Tables.BuildingLevel.GetDataNode(type, level + 1);

    /// <summary>What it costs to begin that level.</summary>
    public static IReadOnlyList<(EStuffType Type, string Id, long Amount)> CostsOf(BuildingLevelRow level) =>
        [.. level.BuildCostList.Select(static cost => (cost.StuffType, cost.StuffId, cost.StuffAmount))];

    /// <summary>Null when the level has no such stat.</summary>
    public static string? StatOf(BuildingLevelRow level, string stat) =>
        Array.Find(level.StatDataList, one => one.StatId == stat)?.StatValue;

    /// <summary>The age of a city whose temple has that level; null when the level does not tell.</summary>
    public static EAge? AgeOf(BuildingLevelRow? temple) =>
        temple is not null && Enum.TryParse<EAge>(StatOf(temple, "Age"), ignoreCase: true, out var age) ? age : null;

    /// <summary>A civilization without a look of its own shares the common one.</summary>
    public static DataCenter.BuildingResource.DataNode? LookOf(EBuildingType type, ECivilizationType civilization, EAge age)
    {
        var looks = DataContext.Tables.BuildingResource;
        return looks.GetDataNode(civilization, type, age) ?? looks.GetDataNode(ECivilizationType.Common, type, age);
    }

    /// <summary>All that the next level needs stands in the player's city.</summary>
    public static bool IsUpgradableBuild(EBuildingType type, int level)
    {
        if (GetNextLevelNode(type, level) is not { } next)
            return false;
        foreach (var condition in next.BuildConditionList)
            if (condition.RefNodeBy_NeedBuildingLevelId() is { } need && !IsBuilt(need))
                return false;
        return OpenMissionOf(next) is null;
    }

    /// <summary>What has to be done before a level can be begun.</summary>
    public static List<Prerequisite> GetUnmetPrerequisites(BuildingLevelRow level)
    {
        var needs = level
            .BuildConditionList.Select(static one => one.RefNodeBy_NeedBuildingLevelId())
            .OfType<BuildingLevelRow>()
            .Where(static need => !IsBuilt(need))
            .Select(Prerequisite.Of)
            .ToList();
        if (OpenMissionOf(level) is { } mission)
            needs.Add(Prerequisite.Of(mission));
        return needs;
    }

    /// <summary>The player has such a building, of that level at least.</summary>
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

/// <summary>What kinds of buildings are for.</summary>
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
