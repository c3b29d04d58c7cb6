using DataCenter;

namespace Verdanth;

// Tells how many buildings of a kind the city may have, and finds a building of a kind.
public sealed partial class ConstructionManager
{
    // Returned when no level of the temple allows one more building of a kind.
    private const int NoSuchLevel = 25;

    private SortedDictionary<int, Dictionary<EBuildingType, int>>? _possiblieBuildCountMapAllLevel;

    // How many buildings of each kind the city may have, by the temple's level.
    private SortedDictionary<int, Dictionary<EBuildingType, int>> Limits =>
        _possiblieBuildCountMapAllLevel ??= GeneratePossibleBuildCountMap();

    private int TempleLevel => Tiler?.MainBuilding?.Level ?? 0;

    /// <summary>
    /// Returns how many buildings of a kind there are, and how many the temple's level allows. True when one more is allowed.
    /// </summary>
    public bool CheckBuildBuildingOfTypeStatus(EBuildingType type, out int current, out int most)
    {
        current = most = 0;
        if (!Limits.TryGetValue(TempleLevel, out var limits) || !limits.TryGetValue(type, out most))
            return false;
        current = Tiler!.GetBuildings(type).Count();
        return current < most;
    }

    public bool CanBuildBuildingOfType(EBuildingType type) => CheckBuildBuildingOfTypeStatus(type, out _, out _);

    /// <summary>Returns the temple's level from which on the city may have more than `current` buildings of that kind.</summary>
    public int GetNextLevelForMoreBuild(EBuildingType type, int current)
    {
        foreach (var (level, limits) in Limits)
            if (limits.GetValueOrDefault(type) > current)
                return level;
        return NoSuchLevel;
    }

    /// <summary>Returns the building of that kind with the highest level; null for none.</summary>
    public Building? FindBuilding(EBuildingType type) => FindBuildings(type).FirstOrDefault();

    public IEnumerable<Building> FindBuildings(EBuildingType type) =>
        Tiler?.GetBuildings(type).OrderByDescending(static one => one.Level).ThenBy(static one => one.ObjectId.objectId)
        ?? Enumerable.Empty<Building>();

    /// <summary>
    /// Returns the building with the lowest level, if possible one whose next level can be begun, or else one without a builder; null when
    /// all have their highest level.
    /// </summary>
    public Building? FindLowestLevelBuilding() =>
        Tiler
            ?.GetVillageObjects<Building>()
            .Where(static one => !one.IsMaxLevel)
            .OrderByDescending(static one => one.UpgradeRefusal is null)
            .ThenByDescending(static one => one.OffersUpgrade)
            .ThenBy(static one => one.Level)
            .ThenBy(static one => one.TemplateId)
            .FirstOrDefault();

    /// <summary>Whether a building of that kind can be built now, and the player can pay for it.</summary>
    public bool HasReddotFromBuildingType(EBuildingType type) =>
        CanBuildBuildingOfType(type)
        && DataContext.Tables.BuildingLevel.GetDataNode(type, 1) is { } row
        && row.BuildCostList.All(static cost => StuffUtil.IsEnoughStuff(cost));

    /// <summary>Returns how many kinds of buildings in that category can be built and paid for now.</summary>
    public int HasReddotFromBuildingCategory(EBuildingCategory category) =>
        DataContext.Tables.BuildingBasic.DataList.Count(row => row.Category == category && HasReddotFromBuildingType(row.Id));

    private static SortedDictionary<int, Dictionary<EBuildingType, int>> GeneratePossibleBuildCountMap()
    {
        var all = new SortedDictionary<int, Dictionary<EBuildingType, int>>();
        var temple = DataContext.Tables.BuildingTemple.DataList;
        for (var level = temple.Select(static row => row.Level).DefaultIfEmpty().Max(); level > 0; level--)
            all[level] = CityGround.MostBuildings(DataContext.Tables, level);
        return all;
    }
}
