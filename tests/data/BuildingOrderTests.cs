/*
 * Walks a city through the building sheets until no step is left, to show that the conditions
 * between buildings never lock one another out. The constructor loads the sheets; the test then
 * takes the first entry of Choices again and again and writes it into _city, which Choices and
 * LevelOf read afresh on the next turn. A circle among the conditions shows as a walk that ends
 * early, with a building missing or short of its last level.
 */
using DataCenter;
using NetworkMessage;
using Xunit;

namespace Tests.Data;

/// <summary>What buildings wait for. Whether they can be paid is told by the tests of the balance.</summary>
[Collection(nameof(DataContext))]
public sealed class BuildingOrderTests
{
    private static readonly EBuildingType[] First =
    [
        EBuildingType.Temple,
        EBuildingType.Wall,
        EBuildingType.GuardPost,
        EBuildingType.BuildCenter,
        EBuildingType.InfantryTraining,
        EBuildingType.Storehouse,
        EBuildingType.Orchard,
        EBuildingType.LumberMill,
    ];

    private readonly DataTables _tables = new();
    /// <summary>
    /// A building's index here is the Place that Choices hands out, so entries are replaced or
    /// appended but not removed.
    /// </summary>
    private readonly List<(EBuildingType Type, int Level)> _city = [.. First.Select(type => (type, 1))];

    public BuildingOrderTests()
    {
        Assert.True(_tables.InitializeWithCustomLoader(SheetFolder.Content, out var faults), string.Join('\n', faults));
    }

    /// <summary>Nothing waits for something that waits for it.</summary>
    [Fact]
    public void Every_building_can_reach_its_last_level()
    {
        // With nothing left, FirstOrDefault yields a tuple whose Row is null, which ends the loop.
        // Conditions ask only for minimum levels, so taking any choice first cannot bar a later
        // one.
        while (Choices().FirstOrDefault() is (not null, _) choice)
        {
            if (choice.Place < 0)
                _city.Add((choice.Row.BuildingType, 1));
            else
                _city[choice.Place] = (choice.Row.BuildingType, choice.Row.Level);
        }

        var ends = _tables
            .BuildingLevel.DataList.GroupBy(row => row.BuildingType)
            .ToDictionary(rows => rows.Key, rows => rows.Max(row => row.Level));
        Assert.Equal(ends.Keys.Order(), _city.Select(building => building.Type).Distinct().Order());
        Assert.All(_city, building => Assert.Equal(ends[building.Type], building.Level));
    }

    /// <summary>
    /// The highest level among buildings of the type, or 0 if none stands, so a condition of level
    /// 1 fails until one is built.
    /// </summary>
    private int LevelOf(EBuildingType type) =>
        _city.Where(building => building.Type == type).Select(building => building.Level).DefaultIfEmpty().Max();

    // Upgrades of what stands there, and what the temple's level opens; -1 is the place of a new building.
    private IEnumerable<(DataCenter.BuildingLevel.DataNode Row, int Place)> Choices()
    {
        // Later temple rows overwrite earlier ones: amounts are totals, not additions, and rely on
        // the rows rising by level.
        var opened = new Dictionary<EBuildingType, int>();
        foreach (
            var open in _tables
                .BuildingTemple.DataList.Where(row => row.Level <= LevelOf(EBuildingType.Temple))
                .SelectMany(row => row.OpenBuildingList)
        )
            opened[open.OpenBuildingId] = open.OpenBuildingAmount;
        return _city
            .Select((building, place) => (Row: _tables.BuildingLevel.GetDataNode(building.Type, building.Level + 1), place))
            .Concat(
                opened
                    .Where(open => _city.Count(building => building.Type == open.Key) < open.Value)
                    .Select(open => (Row: _tables.BuildingLevel.GetDataNode(open.Key, 1), place: -1))
            )
            .Where(choice =>
                choice.Row is { } row
                && row.BuildConditionList.All(condition =>
                    _tables.BuildingLevel.GetDataNode(condition.NeedBuildingLevelId) is { } need && LevelOf(need.BuildingType) >= need.Level
                )
            )
            .Select(choice => (choice.Row!, choice.place));
    }
}
