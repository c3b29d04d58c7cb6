/*
 * Simulates a city with one builder on the real sheets. Choices lists what the conditions allow,
 * the first test picks what the stock can pay, and Pass moves production on while time goes by;
 * _stock, _city and _log carry the state from step to step. The second test walks the same Choices
 * without cost or time, to see whether every building can be finished. xunit gives each test a new
 * instance, so both begin with the same city.
 */
using DataCenter;
using NetworkMessage;
using Xunit;

namespace Tests.Data;

/// <summary>
/// Plays the first hour of a new city by the sheets alone: whoever changes costs, times or conditions learns here whether there is still
/// something to do.
/// </summary>
[Collection(nameof(DataContext))]
public sealed class FirstHourTests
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
    /// Doubles, because ten seconds of production may add a fraction. Every cost and every produced
    /// good must have its key here, or the lookup throws.
    /// </summary>
    private readonly Dictionary<string, double> _stock = new()
    {
        ["Food"] = 12_000,
        ["Wood"] = 12_000,
        ["Stone"] = 6_000,
        ["Gold"] = 3_000,
    };
    private readonly List<(EBuildingType Type, int Level)> _city = [.. First.Select(type => (type, 1))];
    private readonly List<string> _log = [];

    public FirstHourTests()
    {
        Assert.True(_tables.InitializeWithCustomLoader(SheetFolder.Content, out var faults), string.Join('\n', faults));
    }

    /// <summary>One builder, always the quickest work that can be paid, the temple first.</summary>
    [Fact]
    public void There_is_always_something_to_build()
    {
        var (now, idle, longestIdle) = (0, 0, 0);
        while (now < 3600)
        {
            // True sorts above false, so a temple that can be paid goes before anything quicker.
            // The query has finished before _city is changed below.
            var (row, place) = Choices()
                .Where(choice => choice.Row.BuildCostList.All(cost => _stock[cost.StuffId] >= cost.StuffAmount))
                .OrderByDescending(choice => choice.Row.BuildingType == EBuildingType.Temple)
                .ThenBy(choice => choice.Row.BuildTime)
                .FirstOrDefault();
            if (row is null)
            {
                // With nothing to pay for, the city waits in steps of ten seconds and only
                // produces. Idle time adds up until the next building starts: 18 steps in a row
                // make 180 s and still pass, 19 do not.
                idle += Pass(10);
                now += 10;
                longestIdle = Math.Max(longestIdle, idle);
                continue;
            }

            // Written before the payment and before idle is reset, so the line shows the stock
            // that made the choice possible and the wait that led to it.
            _log.Add(
                $"{TimeSpan.FromSeconds(now):mm\\:ss} {row.Id} {row.BuildTime} s, idle {idle} s, {string.Join(' ', _stock.Select(one => $"{one.Value:0}"))}"
            );
            idle = 0;
            foreach (var cost in row.BuildCostList)
                _stock[cost.StuffId] -= cost.StuffAmount;
            // The cost is gone before the time passes, and the new level is entered only
            // afterwards, so it produces nothing while it is being built.
            now += Pass(row.BuildTime);
            if (place < 0)
                _city.Add((row.BuildingType, 1));
            else
                _city[place] = (row.BuildingType, row.Level);
        }

        // Work begun before the hour is up is still finished: a temple started at 3590 s counts
        // with its new level.
        var templeLevel = LevelOf(EBuildingType.Temple);
        var story = string.Join('\n', _log);
        Assert.True(longestIdle <= 180, $"Nothing could be paid for {longestIdle} s.\n{story}");
        Assert.True(templeLevel is >= 4 and <= 7, $"The temple is at level {templeLevel} after an hour.\n{story}");
    }

    /// <summary>Nothing waits for something that waits for it.</summary>
    [Fact]
    public void Every_building_can_reach_its_last_level()
    {
        // Each turn raises a building by one level or adds one, so the loop ends when the rows run
        // out or conditions block the rest.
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

    private int LevelOf(EBuildingType type) =>
        _city.Where(building => building.Type == type).Select(building => building.Level).DefaultIfEmpty().Max();

    /// <summary>
    /// Production is given per hour: 3600 of "Production_Food" over 10 s adds 10 to "Food". The
    /// seconds are returned so that callers can add them to their clock in the same line.
    /// </summary>
    private int Pass(int seconds)
    {
        foreach (var (type, level) in _city)
        foreach (var stat in _tables.BuildingLevel.GetDataNode(type, level)!.StatDataList)
            if (stat.StatId.StartsWith("Production_"))
                _stock[stat.StatId["Production_".Length..]] += double.Parse(stat.StatValue) * seconds / 3600;
        return seconds;
    }

    /// <summary>Upgrades of what stands there, and what the temple's level opens; -1 is the place of a new building.</summary>
    private IEnumerable<(DataCenter.BuildingLevel.DataNode Row, int Place)> Choices()
    {
        // The highest temple row reached decides, as its amounts replace those of lower rows; this
        // needs the rows in rising order.
        var opened = new Dictionary<EBuildingType, int>();
        foreach (
            var open in _tables
                .BuildingTemple.DataList.Where(row => row.Level <= LevelOf(EBuildingType.Temple))
                .SelectMany(row => row.OpenBuildingList)
        )
            opened[open.OpenBuildingId] = open.OpenBuildingAmount;
        // Past a building's last level GetDataNode gives null, and the Where below drops it.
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
