using DataCenter;
using Realm;
using Tests.Balance;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests the whole curve of prices, waits and rewards with a simulated keen player. Whoever changes a number learns here what it does to
/// such a player; `tools/measure balance` prints the whole course.
/// </summary>
public sealed class BalanceTests
{
    private const int LastTempleOfFirstEvening = 8;

    private static readonly DataTables Tables = DataTables.Load(new RealmOptions().DataFolder);
    private static readonly Lazy<List<Step>> Steps = new(static () => Step.PlayAll(Tables));

    [Fact]
    public void In_the_first_hour_the_builder_always_has_goods_and_the_temple_grows()
    {
        var player = new KeenPlayer(Tables);
        player.PlayUntil(TimeSpan.FromHours(1));
        Assert.Equal(0, player.Ledger.Copy().GetValueOrDefault(("short", "time")));
        Assert.InRange(player.LevelOf(NetworkMessage.EBuildingType.Temple), 5, LastTempleOfFirstEvening);
    }

    /// <summary>
    /// Whoever buys every wait runs out of gems, and whoever buys none still gets on: gifts skip one wait in two from the temple's level 3
    /// on, and one in four from level 6 on.
    /// </summary>
    [Theory]
    [InlineData(4, 6, 0.4, 0.7)]
    [InlineData(7, 8, 0.2, 0.35)]
    [InlineData(9, 9, 0.2, 0.35)]
    [InlineData(10, 11, 0.2, 0.35)]
    [InlineData(12, 16, 0.15, 0.3)]
    public void Gifts_skip_some_waits(int first, int last, double least, double most)
    {
        var steps = Steps.Value.Where(step => step.Temple >= first && step.Temple <= last).ToList();
        Assert.InRange(steps.Sum(static step => step.Gifts) / steps.Sum(static step => step.Waits - step.Helped), least, most);
    }

    /// <summary>
    /// Goods neither pile up, nor does the builder stand still for want of them. Only the last hour of the first evening saves for the next
    /// temple.
    /// </summary>
    [Fact]
    public void Prices_keep_up_with_what_comes_in()
    {
        foreach (var step in Steps.Value.Where(static step => step.Temple > LastTempleOfFirstEvening))
        {
            Assert.InRange(step.Spent("Food") / step.CameIn("Food"), 0.5, 1.5);
            var most = step.Temple == LastTempleOfFirstEvening + 1 ? 0.8 : 0.5;
            Assert.InRange(step.Of("short", "time") / step.Of("played", "time"), 0, most);
        }
    }

    /// <summary>Raids, chests and sacks make a player richer, but the story can be played without them.</summary>
    [Fact]
    public void The_story_alone_is_always_payable_at_first_and_later_never_waits_for_goods_for_half_a_day()
    {
        const int LastQuickChapter = 7;
        const int HalfDay = 12 * 3600;
        Assert.All(
            StoryTable.Play(Tables),
            static line => Assert.True(line.Lack <= (line.Chapter > LastQuickChapter ? HalfDay : 0), $"{line.What}: {line.Lack:0} s")
        );
    }

    [Fact]
    public void Nothing_that_the_temple_waits_for_takes_longer_than_the_temple()
    {
        var levels = Tables.BuildingLevel;
        foreach (var temple in levels.DataList.Where(static row => row.BuildingType == NetworkMessage.EBuildingType.Temple))
            Assert.All(
                temple.BuildConditionList,
                need =>
                    Assert.True(levels.GetDataNode(need.NeedBuildingLevelId)!.BuildTime <= temple.BuildTime, $"{need.NeedBuildingLevelId}")
            );
    }

    [Fact]
    public void No_next_level_empties_the_stores_of_a_grown_city()
    {
        const double Most = 0.7;
        var temple = Tables.BuildingTemple.DataList.Max(static row => row.Level) - 1;
        var next = Tables.BuildingLevel.DataList.Where(row =>
            row.Level <= temple || row.BuildingType == NetworkMessage.EBuildingType.Temple && row.Level == temple + 1
        );
        foreach (var (row, cost) in next.SelectMany(static row => row.BuildCostList.Select(cost => (row, cost))))
        {
            var stored = WalletFeature.GrownCurrencies.First(one => $"{one.Type}" == cost.StuffId).Amount;
            Assert.True(cost.StuffAmount <= Most * stored, $"{row.Id} takes {cost.StuffAmount} of {stored} {cost.StuffId}");
        }
    }

    /// <summary>Another ruler has beaten a full troop of the strongest soldiers.</summary>
    [Fact]
    public void The_wounded_of_a_grown_citys_lost_fight_are_well_within_two_hours()
    {
        const int Troop = 45_000;
        const int Hour = 3600;
        var strongest = Tables.Soldier.DataList.Where(static row => row.IsTrainable).MaxBy(static row => row.HospitalTime)!;
        var wounded = new CureOrder([(strongest, (long)(Troop * Fight.HeavyByPeople))]);
        var formula = StatFormula.ReadAll(Tables, static _ => 0)["SoldierCureTimeFormula"];
        Assert.InRange(wounded.GetSeconds(formula, Tables), Hour / 2, 2 * Hour);
    }

    [Fact]
    public void The_army_grows_as_the_adventure_asks()
    {
        var stages = Tables.Adventure.DataList.SelectMany(static chapter => chapter.AdventureAreaList).ToList();
        // Each stage is won at the latest when the temple is two levels above the level that opens the stage.
        Assert.All(
            Steps.Value.Where(static step => step.Temple > LastTempleOfFirstEvening),
            step => Assert.True(step.StagesWon >= stages.Count(stage => stage.TempleLevelCondition <= step.Temple - 2), $"{step.Temple}")
        );
    }

    /// <summary>In each contest a keen player ends among the first, but never as the very first, at every size of the city.</summary>
    [Fact]
    public void A_keen_player_has_somebody_to_overtake_in_each_contest()
    {
        var player = new KeenPlayer(Tables);
        player.RaiseTempleTo(16);
        // Leaves out the contest that counts training: the simulated player trains when the army has room, not when a contest asks for it.
        foreach (
            var days in player
                .Days.Where(static day => day.Temple > 9 && day.Contest != "Army")
                .GroupBy(static day => (day.Contest, day.Temple))
        )
        {
            var share = days.Average(static day => day.Points) / Scoring.KeenPerDay(days.Key.Contest, days.Key.Temple);
            var ahead = Enumerable.Range(1, Scoreboards.Rivals).Count(place => Scoreboards.ShareOf(place) > share);
            Assert.True(ahead is > 0 and < 15, $"{days.Key}: {ahead} are ahead");
        }
    }
}
