/*
 * Grows the simulated city: it chooses, pays for and times building and research work, and
 * harvests what the buildings make. Build, Study and Hurry are deeds that the play loop tries in
 * turn, and each returns whether it did something. A started job waits in _jobs until the loop
 * moves _now to its end; then FinishJobs runs its Done action, which for a building or research
 * changes the stored rows and clears _bonuses. The goods in _lacking, set by Build, hold back
 * Study while the builder saves up.
 */
using System.Globalization;
using DataCenter;
using NetworkMessage;
using Realm;
using BuildingRow = DataCenter.BuildingLevel.DataNode;
using ResearchRow = DataCenter.ResearchLevel.DataNode;

namespace Tests.Balance;

/// <summary>The simulated player's buildings and research, and the work on them.</summary>
internal sealed partial class KeenPlayer
{
    /// <summary>
    /// End is in seconds on the same clock as _now. Hourglasses and gems move it earlier, and
    /// FinishJobs runs Done once it is reached.
    /// </summary>
    private sealed record Job(EItemAccelerateType Hourglass, Action Done)
    {
        public double End { get; set; }
    }

    private const string Builder = "builder";
    private const string Scholar = "scholar";

    // Waits up to this length are not worth an hourglass or gems.
    private const int MaxWaitSeconds = 45;
    private const int MaxLevelsBehindTemple = 2;

    /// <summary>The buildings of a new player's city.</summary>
    public static readonly EBuildingType[] FirstBuildings =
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

    private readonly List<BuildingRow> _city;
    private readonly Dictionary<string, ResearchRow> _research = [];
    private readonly Dictionary<string, Job> _jobs = [];

    // Bonuses that have been added up since the city or the research last changed.
    private readonly Dictionary<string, double> _bonuses = [];

    // The goods that the builder lacks. Training and research spend nothing until they are there.
    private string[] _lacking = [];

    public int LevelOf(EBuildingType type) =>
        _city.Where(one => one.BuildingType == type).Select(static one => one.Level).DefaultIfEmpty().Max();

    private double Power =>
        _city.Sum(static one => one.GodPower)
        + _research.Values.Sum(static one => one.GodPower)
        + _soldiers.Sum(static one => one.Key.Tier * one.Value);

    /// <summary>
    /// Adds up one stat over all buildings and the reached level of each research. The sum stays
    /// cached, so whatever changes _city or _research must clear _bonuses.
    /// </summary>
    private double BonusOf(string stat)
    {
        if (_bonuses.TryGetValue(stat, out var known))
            return known;
        var ofBuildings = _city.SelectMany(static one => one.StatDataList).Where(one => one.StatId == stat);
        var ofResearch = _research.Values.SelectMany(static one => one.StatDataList).Where(one => one.StatId == stat);
        return _bonuses[stat] = ofBuildings.Sum(static one => Number(one.StatValue)) + ofResearch.Sum(static one => Number(one.StatValue));
    }

    private double StatOf(EBuildingType type, string stat) =>
        _tables
            .BuildingLevel.GetDataNode(type, LevelOf(type))
            ?.StatDataList.Where(one => one.StatId == stat)
            .Sum(static one => Number(one.StatValue))
        ?? 0;

    // Returns 0 for a value that is no number, such as an age.
    private static double Number(string text) => double.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>
    /// Pass calls this after FinishJobs, so a building finished during the step yields for the
    /// whole step at its new level.
    /// </summary>
    private void Harvest(double seconds)
    {
        foreach (var building in _city)
        foreach (var made in building.StatDataList.Where(static one => one.StatId.StartsWith("Production_", StringComparison.Ordinal)))
        {
            var good = made.StatId["Production_".Length..];
            var hourly = Number(made.StatValue) * (1 + BonusOf($"ProductionUp_{good}") / 100);
            // The Collect stat caps each call, which matters for long gaps between sittings: nine
            // hours at 1200 would be 10800, but a room of 5000 leaves 5000.
            var room = building.StatDataList.First(one => one.StatId == $"Collect_{good}");
            var amount = Math.Min(hourly * seconds / Hour, Number(room.StatValue));
            Ledger.Earn("fields", good, amount);
            _quests.Count(DeedKind.Collected, amount);
        }
    }

    private bool Build()
    {
        // Cleared even when the builder is busy, because research has to wait only while the
        // builder lacks goods.
        _lacking = [];
        if (_jobs.ContainsKey(Builder) || NextBuilding() is not { } row)
            return false;
        if (Build(row))
            return true;
        // While a good is missing, the builder raises a field that makes it.
        _lacking = [.. row.BuildCostList.Where(one => Ledger[one.StuffId] < one.StuffAmount).Select(static one => one.StuffId)];
        // Takes the lowest field for a missing good that is still below the temple's level. If it
        // cannot be paid either, _lacking stays set.
        var field = _city
            .Where(one => _lacking.Any(good => MakerOf(good) == one.BuildingType) && one.Level < LevelOf(EBuildingType.Temple))
            .MinBy(static one => one.Level);
        if (field is null || !Build(_tables.BuildingLevel.GetDataNode(field.BuildingType, field.Level + 1)!))
            return false;
        _lacking = [];
        return true;
    }

    /// <summary>The kind of field that makes this good.</summary>
    public static EBuildingType MakerOf(string good) =>
        good switch
        {
            "Food" => EBuildingType.Orchard,
            "Wood" => EBuildingType.LumberMill,
            "Stone" => EBuildingType.Quarry,
            _ => EBuildingType.GoldMining,
        };

    private bool Build(BuildingRow row)
    {
        if (!Ledger.Pay("building", [.. row.BuildCostList.Select(static one => (one.StuffId, (double)one.StuffAmount))]))
            return false;
        // A speed bonus divides the time: 3600 seconds with a bonus of 20 become 3000. Later
        // bonuses do not alter a running job.
        var seconds = row.BuildTime / (1 + BonusOf("SpeedUp_Building") / 100);
        Begin(Builder, EItemAccelerateType.Build, seconds, () => Finish(row));
        return true;
    }

    private void Finish(BuildingRow row)
    {
        // Raising a building swaps out one row of the level below, which must still be there or
        // First throws. A new building of level 1 replaces nothing.
        if (row.Level > 1)
            _city.Remove(_city.First(one => one.BuildingType == row.BuildingType && one.Level == row.Level - 1));
        _city.Add(row);
        _bonuses.Clear();
        if (row.BuildingType == EBuildingType.Temple)
            EarnFund(row.Level);
        _quests.Count(DeedKind.Built, 1, level: row.Level);
    }

    // Earns the growth fund's free rewards for this level of the temple.
    private void EarnFund(int temple)
    {
        var quests = _tables.GrowthFundQuest.DataList.SelectMany(static fund => fund.QuestList);
        foreach (var quest in quests.Where(one => one.GoalAmount == temple))
            Ledger.Earn("gifts", quest.FreeRewardList);
    }

    // Returns what to build next: first what the story asks for, then new kinds of buildings and those far behind the temple, and after
    // the story the temple itself; null for nothing.
    private BuildingRow? NextBuilding()
    {
        var temple = LevelOf(EBuildingType.Temple);
        // The first unmet goal that counts a building decides, even if the result is null. A goal
        // for a level asks for one level more, a goal for a number asks for another building of
        // level 1.
        foreach (var mission in OpenMissions())
            if (_quests.BuildingOf(mission.AttainmentId) is var (type, isLevel))
                return TowardsLevel(type, isLevel ? LevelOf(type) + 1 : 1);
        if (NewKind(temple) is { } open)
            return _tables.BuildingLevel.GetDataNode(open, 1);
        // With the temple at 10, buildings of level 7 or lower qualify, lowest first. Those with
        // no further level in the tables are passed over.
        var last = _city
            .Where(one => one.Level < temple - MaxLevelsBehindTemple)
            .OrderBy(static one => one.Level)
            .Select(one => _tables.BuildingLevel.GetDataNode(one.BuildingType, one.Level + 1))
            .FirstOrDefault(static one => one is not null);
        if (last is not null)
            return last;
        // Claim raises _chapter past the last chapter when the story ends. Until then the temple
        // rises only if a mission leads to it.
        var isStoryOver = _chapter == _tables.GuideMission.ChapterList.Length;
        return isStoryOver ? TowardsLevel(EBuildingType.Temple, temple + 1) : null;
    }

    private EBuildingType? NewKind(int temple)
    {
        foreach (var (type, count) in CityGround.MostBuildings(_tables, temple))
            if (_city.Count(one => one.BuildingType == type) < count)
                return type;
        return null;
    }

    // Returns this level, or the next level of a building that it needs first.
    private BuildingRow? TowardsLevel(EBuildingType type, int level)
    {
        var row = _tables.BuildingLevel.GetDataNode(type, level);
        // Follows the first unmet condition down. If level 5 of the temple needs a wall of 4 and
        // the wall is at 2, the result is the wall's level 3, or what that needs in turn. A level
        // without a row gives null.
        var missing = row
            ?.BuildConditionList.Select(condition => _tables.BuildingLevel.GetDataNode(condition.NeedBuildingLevelId)!)
            .FirstOrDefault(need => LevelOf(need.BuildingType) < need.Level);
        return missing is null ? row : TowardsLevel(missing.BuildingType, LevelOf(missing.BuildingType) + 1);
    }

    // Begins the shortest research, unless the builder lacks goods.
    private bool Study()
    {
        if (_lacking.Length > 0 || _jobs.ContainsKey(Scholar) || LevelOf(EBuildingType.Academy) == 0)
            return false;
        // If the shortest research is too dear, no other is tried, and the loop goes on to the
        // next deed.
        var next = Researchable(_tables, LevelOf, _research).MinBy(static row => row.ResearchTime);
        if (
            next is null
            || !Ledger.Pay("research", [.. next.ResearchCostList.Select(static one => (one.StuffId, (double)one.StuffAmount))])
        )
            return false;
        var seconds = next.ResearchTime / (1 + BonusOf("SpeedUp_Research") / 100);
        Begin(
            Scholar,
            EItemAccelerateType.Research,
            seconds,
            () =>
            {
                // Overwrites the level below, so the bonuses of two levels of one research never
                // add up.
                _research[next.ResearchId] = next;
                _bonuses.Clear();
                _quests.Count(DeedKind.Researched, 1, level: next.Level);
            }
        );
        return true;
    }

    /// <summary>The next levels of research whose conditions are met.</summary>
    internal static IEnumerable<ResearchRow> Researchable(
        DataTables tables,
        Func<EBuildingType, int> levelOf,
        IReadOnlyDictionary<string, ResearchRow> known
    )
    {
        // Only the level right after the known one qualifies, and an unknown research counts as
        // level 0. Conditions of any type but Research are read as building levels.
        return tables.ResearchLevel.DataList.Where(row =>
            row.Level == (known.GetValueOrDefault(row.ResearchId)?.Level ?? 0) + 1
            && row.ResearchConditionList.All(need =>
                need.ConditionType == EResearchConditionType.Research
                    ? Knows(tables, known, need.ConditionLevelId)
                    : Stands(need.ConditionLevelId)
            )
        );

        bool Stands(string buildingLevel) =>
            tables.BuildingLevel.GetDataNode(buildingLevel) is { } house && levelOf(house.BuildingType) >= house.Level;
    }

    private bool Knows(string researchLevel) => Knows(_tables, _research, researchLevel);

    private static bool Knows(DataTables tables, IReadOnlyDictionary<string, ResearchRow> known, string researchLevel) =>
        tables.ResearchLevel.GetDataNode(researchLevel) is { } row
        && known.TryGetValue(row.ResearchId, out var best)
        && best.Level >= row.Level;

    private void Begin(string place, EItemAccelerateType hourglass, double seconds, Action done)
    {
        Ledger.Note("waits", $"{hourglass}", seconds);
        if (hourglass != EItemAccelerateType.Training && _isAllied)
        {
            var helps = Math.Max(Setting(EAllianceSetting.AllySupport_MinRequestNum), StatOf(EBuildingType.SupportCenter, "SupportAmount"));
            var each = Math.Max(
                Setting(EAllianceSetting.AllySupport_MinimumTime) / 1000,
                seconds * Setting(EAllianceSetting.AllySupport_SupportRate) / 100
            );
            // Help comes off at the start. With ten helps, a floor of 60 seconds and a rate of 1,
            // a job of 36000 seconds loses 10 times 360, while one of 300 would lose 600 and is
            // capped at 300.
            var helped = Math.Min(seconds, helps * each);
            Ledger.Note("helped", $"{hourglass}", helped);
            seconds -= helped;
        }
        _jobs[place] = new Job(hourglass, done) { End = _now + seconds };

        double Setting(EAllianceSetting setting) => _tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(setting);
    }

    private void FinishJobs()
    {
        // The copy lets jobs be removed, and new ones begin, while the loop runs.
        foreach (var (place, job) in _jobs.Where(one => one.Value.End <= _now).ToList())
        {
            _jobs.Remove(place);
            job.Done();
        }
    }

    /// <summary>
    /// Any stops at the first success, so one call shortens one job once. Gems serve building jobs
    /// alone, after hourglasses have failed.
    /// </summary>
    private bool Hurry() => _jobs.Values.Any(job => UseHourglasses(job) || job.Hourglass == EItemAccelerateType.Build && UseGems(job));

    private bool UseHourglasses(Job job)
    {
        const int Usual = 15 * Minute;
        foreach (var kind in (EItemAccelerateType[])[job.Hourglass, EItemAccelerateType.All])
        {
            // Hourglasses are owned in seconds. Of 1800 owned and 5000 still to wait, 1800 are
            // used and 3200 remain for a later call.
            var used = Math.Min(job.End - _now, Ledger[Worth.Hourglass + kind]);
            if (job.End - _now <= MaxWaitSeconds || used <= 0)
                continue;
            Ledger.Take("time", Worth.Hourglass + kind, used);
            // Counts in pieces of 15 minutes, rounded up: 1000 seconds count as 2.
            _quests.Count(DeedKind.Accelerated, Math.Ceiling(used / Usual));
            job.End -= used;
            return true;
        }
        return false;
    }

    private bool UseGems(Job job)
    {
        if (job.End - _now <= MaxWaitSeconds)
            return false;
        var price = InstantPacks.PriceOfTime(_tables, (long)(job.End - _now));
        if (!Ledger.Pay("time", [("Gem", price)]))
            return false;
        job.End = _now;
        return true;
    }
}
