/*
 * Runs each named case against a grown city in a town of its own: `At_once` measures a value,
 * gives the bonus, measures again and wants more. Measuring can have side effects, since the first
 * read of `March` or `Gatherer` musters the troop or sets it gathering. So the first measure must
 * come before the bonus, which then meets a troop that is out already. State is changed inside
 * `InRealm` or by a client's command, and `AttackInNextRound` alone moves the clock.
 */
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests that each bonus counts from the moment at which it is won, also for troops and buildings that are there already. Each case
/// measures the same value before and after. `MissedTimeTests` has the bonuses of the harvest, `FightTests` those of skills and rallies.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class BonusTests : IDisposable
{
    /// <summary>
    /// The delegates take the test object as an argument, so this static table holds no realm and
    /// can serve each run with that run's own town.
    /// </summary>
    private static readonly Dictionary<string, Case> Cases = new()
    {
        ["Long Columns make troops larger"] = new(
            Measure: static test => test.Capacity,
            Give: static test => test.Learn("Research_Columns", 5)
        ),
        ["The Veterans' Table makes troops larger"] = new(
            Measure: static test => test.Capacity,
            Give: static test => test.Learn("Research_Veterans", 3)
        ),
        ["Second Sight widens the scouts' sight with its first level"] = new(
            Measure: static test => test._town.Realm.Feature<ScoutFeature>().RangeOf(test.Player),
            Give: static test => test.Learn("Research_Oracles", 1)
        ),
        ["Thicker Stones strengthen a fort that stands"] = new(
            Measure: static test => test.Own.Buildings[0].hp,
            Give: static test => test.LearnTogether("Alliance_Stones"),
            Gain: 1.05
        ),
        ["Deep Sacks hold more for a troop that is out"] = new(
            Measure: static test => test.Map.Marches.FreeLoadOf(test.March),
            Give: static test => test.TeachLeader("Ability_Harvest_02", 3)
        ),
        ["a commander who learns to gather faster hastens the troop that gathers under him"] = new(
            Measure: static test => test.Gatherer.Gathering!.speedUpGathering,
            Give: static test => test.TeachLeader("Ability_Harvest_01", 3)
        ),
        ["better carts let a troop that gathers already bring more"] = new(
            Measure: static test => test.Gatherer.Gathering!.maxLoadAmount,
            Give: static test =>
            {
                // `Learn` only writes the level. The refresh must come after it, so that it finds
                // the new level when it works out the player's stats again.
                test.Learn("Research_Carts", 5);
                test._town.InRealm(() => test._town.Realm.Stats.Refresh(test.Player));
            }
        ),
        ["a potion counts in the next round of a fight"] = new(
            Measure: static test => test.AttackInNextRound(),
            Give: static test => test._town.Client.Command("BuffAdd", "AttackUp_05p_12H")
        ),
    };

    private readonly SteppedClock _clock = new();
    private readonly RealmFaults _faults = new();
    private readonly Town _town;

    public BonusTests()
    {
        _town = new Town(
            new RealmHost(
                new RealmOptions
                {
                    Meter = new TrafficMeter(),
                    Clock = _clock,
                    Log = _ => { },
                    Failed = _faults.Add,
                    Grown = true,
                }
            )
        );
        // A grown city may know researches already. If one stood at its target level from the
        // start, both measures would agree and the strict comparison in `At_once` would fail.
        _town.InRealm(() => Player.Part<Researches>().Levels.Clear());
    }

    public void Dispose()
    {
        // The town closes first, so that faults which the realm reports while closing are still
        // collected before they are thrown.
        _town.Dispose();
        _faults.ThrowIfAny();
    }

    public static TheoryData<string> Names => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void At_once(string what)
    {
        var (measure, give, gain) = Cases[what];
        var before = measure(this);
        give(this);
        var after = measure(this);
        Assert.True(after > before, $"{before} before, {after} after");
        // A case without a `Gain` stops at "more than before". With 1.05, a fort of 1000 must have
        // 1050 afterwards, and the tolerance lets the ratio lie between 1.049 and 1.051.
        if (gain > 0)
            Assert.Equal(gain, after / before, tolerance: 0.001);
    }

    private Player Player => _town.Player;
    private MapFeature Map => _town.Realm.Feature<MapFeature>();
    private Alliance Own => _town.Realm.Alliances.Of(Player)!;
    /// <summary>
    /// `March` musters this same commander, so what `TeachLeader` adds to him concerns the troop
    /// that is out.
    /// </summary>
    private CommanderData Leader => Player.Part<Army>().Commanders.Values.First();

    private double Capacity => _town.Realm.Feature<MarchFeature>().CapacityOf(Player, CommanderStats.Of(_town.Realm.Tables, Leader)!, null);

    // The player's troop. The first call sends it to the dragon.
    private March March
    {
        get
        {
            // A troop that is out already is returned as it is. Without this, the second measure
            // would muster another troop and compare two different ones.
            if (Map.Marches.OwnedBy(Player) is [var march, ..])
                return march;
            // `First` throws if no kind has 5000 living soldiers at home, so the case fails here
            // and not with a troop that is too small.
            var kind = Player.Part<Army>().Soldiers.First(static one => one.Key.State == ESoldierState.Alive && one.Value >= 5000).Key;
            var soldiers = new SoldierData { templateId = kind.TemplateId, amount = 5000 };
            var dragon = new MoveTargetData { targetObjectId = Map.Objects.OfType<RaidBossData>().Single().objectId };
            _town.InRealm(() => _town.Realm.Feature<MarchFeature>().Muster(Player, Leader.templateId, 0, [soldiers], dragon));
            return Map.Marches.OwnedBy(Player).Single();
        }
    }

    // The player's troop while it gathers in the largest wood. The first call lets it begin.
    private March Gatherer
    {
        get
        {
            if (March.Gathering is null)
                _town.InRealm(() =>
                {
                    // Takes a wood where no troop stands (`troopObjectId` 0), and of these the one
                    // with the most left.
                    var point = Map
                        .Objects.OfType<GatherObjectData>()
                        .Where(static one => one is { troopObjectId: 0, gatherType: EGatherObjectType.Woodland })
                        .MaxBy(static one => one.amount)!;
                    // `Muster` sent the troop towards the dragon, so it is halted before it is
                    // given the wood.
                    Map.Marches.Stand(March, EMoveState.StopNormal);
                    Assert.True(Map.Marches.Gather(March, point));
                });
            return March;
        }
    }

    /// <summary>
    /// Sets the level directly, with no cost, time or conditions, and tells no other feature of it.
    /// </summary>
    private void Learn(string research, int level) =>
        _town.InRealm(() => Player.Part<Researches>().Levels[_town.Realm.Tables.Research.GetDataNode(research)!.TemplateId] = level);

    private void LearnTogether(string research)
    {
        _town.InRealm(() =>
        {
            // The finishing command names no research. Putting all others back to funding leaves
            // the wanted one as the only research in progress.
            foreach (var other in Own.Researches.Values)
                other.state = EAllianceResearchState.OnFunding;
            Own.Researches[_town.Realm.Tables.AllianceResearch.GetDataNode(research)!.TemplateId].state = EAllianceResearchState.Progress;
        });
        _town.Client.Command("AllianceResearchFinish");
    }

    private void TeachLeader(string ability, int level) =>
        _town.InRealm(() =>
        {
            var templateId = _town.Realm.Tables.CommanderAbility.GetDataNode(ability)!.TemplateId;
            Leader.abilityList.Add(new NetworkMessage.CommanderAbility { templateId = templateId, level = level });
            // The list was changed behind the feature's back, so it must be told, and only after
            // the ability is in the list.
            _town.Realm.Feature<CommanderFeature>().Changed(Player, Leader);
        });

    /// <summary>
    /// Steps the clock by one second at a time until a round of the player's own fight is played,
    /// and returns the attack bonus seen in that round. The troop may still have to reach the
    /// dragon in the first measure; in the second one the fight may be on already.
    /// </summary>
    private double AttackInNextRound()
    {
        const int MostSeconds = 600;
        var (march, battles) = (March, _town.Realm.Feature<BattleFeature>());
        float? attack = null;
        battles.RoundPlayed += Note;
        for (var second = 0; attack is null; second++)
        {
            // Gives up after 600 steps, so that a troop that never fights fails the test instead
            // of hanging it.
            Assert.True(second < MostSeconds);
            _clock.Advance(TimeSpan.FromSeconds(1));
            // `InRealm` returns once its action has run, so even an empty one lets the realm take
            // its turn before `attack` is looked at again.
            _town.InRealm(static () => { });
        }
        battles.RoundPlayed -= Note;
        return attack.Value;

        // Rounds of other fights leave `attack` as it was, so the loop goes on until the player's
        // march is the attacker.
        void Note(Fight fight) => attack = fight.Attacker.March == march ? fight.Attacker.Percent(EStatType.TroopsAttackUp) : attack;
    }

    /// <param name="Gain">How many times as large the value must be afterwards; 0 if any gain is enough.</param>
    private sealed record Case(Func<BonusTests, double> Measure, Action<BonusTests> Give, double Gain = 0);
}
