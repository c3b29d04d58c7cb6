using DataCenter;
using NetworkMessage;

namespace Verdanth;

// How many buildings of a kind there may be, and which of them is meant.
public sealed partial class ConstructionManager
{
    private const int NoFurtherLevel = 25;

    private SortedDictionary<int, Dictionary<EBuildingType, int>>? _possiblieBuildCountMapAllLevel;

    // By the temple's level. The last row up to a level says how many of a kind there may be.
    private SortedDictionary<int, Dictionary<EBuildingType, int>> Limits =>
        _possiblieBuildCountMapAllLevel ??= GeneratePossibleBuildCountMap();

    private int TempleLevel => Tiler?.MainBuilding?.Level ?? 0;

    /// <summary>How many there are and may be at the temple's level; true when there is room for another.</summary>
    public bool CheckBuildBuildingOfTypeStatus(EBuildingType type, out int current, out int most)
    {
        current = most = 0;
        if (!Limits.TryGetValue(TempleLevel, out var limits) || !limits.TryGetValue(type, out most))
            return false;
        current = Tiler!.GetBuildings(type).Count();
        return current < most;
    }

    public bool CanBuildBuildingOfType(EBuildingType type) => CheckBuildBuildingOfTypeStatus(type, out _, out _);

    /// <summary>The temple's level from which on there may be more than that.</summary>
    public int GetNextLevelForMoreBuild(EBuildingType type, int current)
    {
        foreach (var (level, limits) in Limits)
            if (limits.GetValueOrDefault(type) > current)
                return level;
        return NoFurtherLevel;
    }

    /// <summary>The one with the highest level.</summary>
    public Building? FindBuilding(EBuildingType type) => FindBuildings(type).FirstOrDefault();

    public IEnumerable<Building> FindBuildings(EBuildingType type) =>
        Tiler?.GetBuildings(type).OrderByDescending(static one => one.Level).ThenBy(static one => one.ObjectId.objectId)
        ?? Enumerable.Empty<Building>();

    /// <summary>The next one to upgrade, if possible one without a builder; null when none can grow any more.</summary>
    public Building? FindLowestLevelBuilding() =>
        Tiler
            ?.GetVillageObjects<Building>()
            .Where(static one => !one.IsMaxLevel)
            .OrderByDescending(static one => one.OffersUpgrade)
            .ThenBy(static one => one.Level)
            .ThenBy(static one => one.TemplateId)
            .FirstOrDefault();

    /// <summary>A building of that kind can be put up now, and the player can pay for it.</summary>
    public bool HasReddotFromBuildingType(EBuildingType type) =>
        CanBuildBuildingOfType(type)
        && DataContext.Tables.BuildingLevel.GetDataNode(type, 1) is { } row
        && row.BuildCostList.All(static cost => StuffUtil.IsEnoughStuff(cost.StuffType, cost.StuffId, cost.StuffAmount));

    /// <summary>How many kinds of that category are worth a look.</summary>
    public int HasReddotFromBuildingCategory(EBuildingCategory category) =>
        DataContext.Tables.BuildingBasic.DataList.Count(row => row.Category == category && HasReddotFromBuildingType(row.Id));

    private static SortedDictionary<int, Dictionary<EBuildingType, int>> GeneratePossibleBuildCountMap()
    {
        var all = new SortedDictionary<int, Dictionary<EBuildingType, int>>();
        var temple = DataContext.Tables.BuildingTemple.DataList;
        for (var level = temple.Select(static row => row.Level).DefaultIfEmpty().Max(); level > 0; level--)
        {
            var limits = all[level] = [];
            foreach (var open in temple.Where(row => row.Level <= level).SelectMany(static row => row.OpenBuildingList))
                limits[open.OpenBuildingId] = open.OpenBuildingAmount;
        }
        return all;
    }
}
