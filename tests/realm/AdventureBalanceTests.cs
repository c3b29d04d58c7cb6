/*
 * Plays adventure stages on a realm inside the test process, whose clock the tests advance in
 * quarter seconds, and checks stars, messages and who fights whom. RaiseTemple and the console
 * commands set the player's strength, Muster or MusterFirst forms an army from it, and Begin
 * resets the progress and takes the client through the start messages. Fight then lets time pass
 * until the stage is gone and reads the stars; tests that need to interfere call Begin themselves
 * and run their own loop. Orders and changes to enemies go through InRealm.
 */
using System.Numerics;
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests how hard the adventure's stages are, with armies that have no research, no buffs and no second commanders.</summary>
[Collection(nameof(RealmHost))]
public sealed class AdventureBalanceTests : IDisposable
{
    private const int StagesPerChapter = 5;

    private readonly SteppedClock _clock = new();
    /// <summary>
    /// Collects the failures that the realm reports through its options, which would otherwise not
    /// reach the test; Dispose throws them.
    /// </summary>
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;
    private readonly Client _client;
    private readonly Player _player;

    public AdventureBalanceTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
            }
        );
        _client = Client.Login(_realm, 7);
        // A fresh realm holds just the player who has logged in, and Single fails if that should
        // change.
        _player = _realm.Players.Single();
    }

    public void Dispose()
    {
        // The faults come last, so that those reported while the client and the realm shut down
        // count as well.
        _client.Dispose();
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// Looked up anew at each use. It becomes null when the stage is over, which is what the loops
    /// below wait for, so code that runs after an advance must expect null.
    /// </summary>
    private Stage? Stage => _realm.Feature<AdventureFeature>().StageOf(_player);

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whoever_leads_it_the_proposed_troop_wins_the_first_stages_without_an_order(int stage)
    {
        RaiseTemple(2);
        _client.Command("CommanderCreateAll", "1 1 1 1");
        // Begin clears the stars before each fight, so a victory of one leader cannot hide the
        // defeat of the next.
        foreach (var leader in _player.Part<Army>().Commanders.Keys)
            Assert.True(Fight(stage, [MusterFirst(leader, archers: 230)], isSteered: false) > 0, $"{leader}");
    }

    [Fact]
    public void Each_stage_is_won_by_the_army_of_the_temple_that_opens_it()
    {
        _client.Command("AllSoldierCreate", "100000");
        List<int> lost = [];
        // Index counts from 0 over the areas of all chapters in a row, so the stage number is i +
        // 1.
        foreach (var (i, area) in _realm.Tables.Adventure.DataList.SelectMany(chapter => chapter.AdventureAreaList).Index())
        {
            var temple = area.TempleLevelCondition;
            // The temple is only ever raised. The stages are thus expected in rising order of
            // their condition; one with a lower condition than its predecessor would be fought
            // with the higher temple.
            RaiseTemple(temple);
            var level = 2 * temple;
            // The second argument grows by one after each ten levels: temple 5 gives level 10 and
            // 1 + 9 / 10 = 1, temple 6 gives level 12 and 1 + 11 / 10 = 2.
            _client.Command("CommanderCreateAll", $"{level} {1 + (level - 1) / 10} 1 1");
            // Defeats are collected instead of asserted at once, so that a failure names all lost
            // stages.
            if (Fight(i + 1, Muster(tier: temple > 6 ? 2 : 1), isSteered: true) == 0)
                lost.Add(i + 1);
        }
        Assert.Empty(lost);
    }

    [Fact]
    public void The_last_warlord_beats_the_army_that_began_his_chapter()
    {
        _client.Command("AllSoldierCreate", "100000");
        RaiseTemple(13);
        // The army is formed before the temple rises further, so its troops keep the number and
        // size that temple 13 allows although the stage is fought with temple 15.
        var army = Muster(tier: 1);
        RaiseTemple(15);
        Assert.Equal(0, Fight(stage: 15, army, isSteered: true));
    }

    /// <summary>The soldiers are those of a player who does little more than the story asks for.</summary>
    [Theory]
    [InlineData(2, 2, 500, 230, 0)]
    [InlineData(3, 2, 500, 230, 0)]
    [InlineData(4, 4, 700, 500, 0)]
    [InlineData(5, 5, 600, 420, 0)]
    [InlineData(6, 6, 600, 420, 0)]
    [InlineData(7, 6, 600, 420, 200)]
    [InlineData(8, 6, 650, 450, 200)]
    [InlineData(9, 7, 900, 500, 300)]
    [InlineData(10, 7, 1000, 600, 300)]
    [InlineData(11, 8, 1300, 700, 600)]
    [InlineData(12, 8, 1300, 800, 700)]
    public void Who_follows_the_story_wins_each_stage_that_opens_and_charges_bring_the_last_star(
        int stage,
        int temple,
        long infantry,
        long archers,
        long riders
    )
    {
        _client.Command("AllSoldierCreate", "100000");
        RaiseTemple(temple);
        // In the rows up to stage 6, the riders are 0; their entry is then sent with that amount,
        // not left out.
        var troop = new AdventureAreaTroopData
        {
            slot = 1,
            commanderId = _player.Part<Army>().Commanders.Keys.First(),
            soldierList =
            [
                new SoldierData { templateId = 11, amount = infantry },
                new SoldierData { templateId = 21, amount = archers },
                new SoldierData { templateId = 31, amount = riders },
            ],
        };
        // The same troop fights twice, first left to itself and then sent at one enemy after the
        // other. Begin resets the progress in between, so the third star can come only from the
        // second fight.
        Assert.Equal((2, 3), (Fight(stage, [troop], isSteered: false), Fight(stage, [troop], isSteered: true)));
    }

    [Fact]
    public void A_chapters_boss_speaks_when_his_turn_comes_and_as_he_falls()
    {
        _client.Command("AllSoldierCreate", "100000");
        RaiseTemple(5);
        Assert.True(Fight(stage: 5, Muster(tier: 1), isSteered: true) > 0);
        var texts = _realm.Tables.BattleText;
        // The two texts are awaited one after the other, so the greeting must arrive before the
        // farewell.
        foreach (var words in (string[])["Greeting_Valley", "Farewell_Valley"])
            Assert.Equal(texts.GetDataNode(words)!.TemplateId, _client.Await<SC_BATTLE_TEXT>().battleTextTId);
    }

    [Fact]
    public void A_victory_counts_from_the_last_blow_on_though_the_line_breaks_over_the_bosss_last_words()
    {
        _client.Command("AllSoldierCreate", "100000");
        RaiseTemple(8);
        Begin(stage: 5, Muster(tier: 1));
        // Stops as soon as no enemy has soldiers left, while the stage itself is still there.
        // Waiting for it to become null would miss the moment that this test is about.
        while (Stage!.Enemies.Any(static one => one.battleData.curSoldierAmount > 0))
            _clock.Advance(TimeSpan.FromSeconds(0.25));
        // Begin has marked four stages as cleared, so the fifth entry is the one that this fight
        // has earned.
        Assert.Equal(5, _player.Part<AdventureProgress>().Stars[1].Count);
        // Calls what follows a return of the player, without cutting the connection, so that the
        // same client can read both messages.
        _realm.Post(() => _realm.Feature<AdventureFeature>().Resumed(_player));
        // In this order of the two messages, the game does not say that the fight was for nothing.
        Assert.Equal(5, _client.Await<SC_ADVENTUREAREA_CLEAR>().adventureAreaNumber);
        _client.Await<SC_ADVENTURE_RECONNECT>();
    }

    [Fact]
    public void A_troop_fights_whom_it_was_sent_at_though_others_come_in_its_way()
    {
        RaiseTemple(2);
        var field = Begin(stage: 2, [MusterFirst(_player.Part<Army>().Commanders.Keys.First(), archers: 230)]);
        var farthest = field.enemys[0].objectId;
        List<long> fighting = [];
        InRealm(() => Stage!.Order(field.userTroops[0].objectId, new MoveTargetData { targetObjectId = farthest }));
        // Ends at the first quarter second in which at least one enemy fights. Were it somebody
        // met on the way, the wanted enemy would be missing from the list.
        while (fighting.Count == 0)
        {
            _clock.Advance(TimeSpan.FromSeconds(0.25));
            // The query must run to its end inside the realm; AddRange sees to that, while a query
            // handed out would be evaluated only later.
            InRealm(() =>
                fighting.AddRange(
                    Stage!.Enemies.Where(static one => one.battleData.state == EBattleState.Battle).Select(static one => one.objectId)
                )
            );
        }
        Assert.Contains(farthest, fighting);
    }

    /// <summary>
    /// The enemies for whom the order was meant have moved on. Alone against all, the first troop would fall, so the second one must join
    /// it.
    /// </summary>
    [Fact]
    public void A_troop_that_is_dropped_beside_the_fight_joins_in()
    {
        _client.Command("AllSoldierCreate", "100000");
        _client.Command("CommanderCreateAll", "1 1 1 1");
        RaiseTemple(4);
        var leaders = _player.Part<Army>().Commanders.Keys.Take(2);
        var field = Begin(
            stage: 4,
            [
                .. leaders.Select(
                    static (leader, i) =>
                        new AdventureAreaTroopData
                        {
                            slot = i + 1,
                            commanderId = leader,
                            soldierList =
                            [
                                new SoldierData { templateId = 11, amount = 350 },
                                new SoldierData { templateId = 21, amount = 250 },
                            ],
                        }
                ),
            ]
        );
        // By now the battle is under way, so the second troop is dropped beside a fight, not ahead
        // of one.
        _clock.Advance(TimeSpan.FromSeconds(9));
        InRealm(() =>
        {
            // The spot is about 15 units from the enemy (the root of 5² + 14²). The order names a
            // position and no enemy, so joining the fight is the troop's own doing.
            var beside = Stage!.Enemies.First().position - new Vector2(5, 14);
            Stage.Order(field.userTroops[1].objectId, new MoveTargetData { targetPosition = beside });
        });
        while (Stage is not null)
            _clock.Advance(TimeSpan.FromSeconds(0.25));
        // Index 3 is the fourth area. After a defeat, there is no such entry and the value is 0,
        // so this also proves the victory.
        Assert.Equal(2, _player.Part<AdventureProgress>().Stars[1].ElementAtOrDefault(3));
    }

    // `limit` is the time in which the stage must be won, first for the star for speed. Beaten enemies are still shown for a moment, which
    // must not count.
    [Theory]
    [InlineData(26, 3)]
    [InlineData(180, 2)]
    public void A_stage_whose_last_enemy_falls_a_moment_before_the_end_is_won_in_time(int limit, int stars)
    {
        _client.Command("AllSoldierCreate", "100000");
        RaiseTemple(8);
        var troop = Muster(tier: 1)[0];
        Begin(stage: 1, [troop]);
        // Begin does not advance the clock, so the limit counts from the start of the battle.
        var end = _clock.GetUtcNow().AddSeconds(limit);
        // This many soldiers survive a blow, but hardly hurt the troop.
        var many = troop.soldierList.Sum(static kind => kind.amount) / 50;
        var last = TimeSpan.Zero;
        while (Stage is not null)
        {
            _clock.Advance(TimeSpan.FromSeconds(0.25));
            // Runs after each advance and refills the enemies that still have soldiers, so they
            // cannot fall early. From one second before the end, they get a single soldier instead
            // and the next blow fells them. Enemies already at 0 are left out, or they would rise
            // again.
            InRealm(() =>
            {
                var left = end - _clock.GetUtcNow();
                foreach (var enemy in Stage?.Enemies.OfType<NPCData>().Where(static one => one.battleData.curSoldierAmount > 0) ?? [])
                {
                    // Holds the time that was left when an enemy was last seen alive. It stops
                    // changing once all have fallen, though the stage goes on for a moment.
                    last = left;
                    enemy.battleData.curSoldierAmount = left.TotalSeconds > 1 ? many : 1;
                    enemy.troop.soldierData.ForEach(group => group.amount = many);
                }
            });
        }
        // Checks the test itself: a negative value would mean that an enemy outlived the limit,
        // one above 0.75 that the last fell too early to tell anything about the edge.
        Assert.InRange(last.TotalSeconds, 0, 0.75);
        Assert.Equal(stars, _player.Part<AdventureProgress>().Stars[1].Single());
    }

    [Fact]
    public void A_boss_stays_beaten_when_his_victor_falls_over_his_last_words()
    {
        _client.Command("AllSoldierCreate", "100000");
        _client.Command("CommanderCreateAll", "20 2 1 1");
        RaiseTemple(8);
        var field = Begin(stage: 5, [.. Muster(tier: 1).Take(2)]);
        // The boss is the first enemy of the field. Steer relies on the same order when it leaves
        // him for last.
        var bossId = field.enemys[0].objectId;
        InRealm(() =>
        {
            Stage!.Order(field.userTroops[0].objectId, new MoveTargetData { targetObjectId = bossId });
            Stage.Order(field.userTroops[1].objectId, null);
        });
        var end = _clock.GetUtcNow().AddMinutes(5);
        while (Stage is not null)
        {
            // Ends the loop after five minutes of game time, should neither side win.
            Assert.True(_clock.GetUtcNow() < end);
            _clock.Advance(TimeSpan.FromSeconds(0.25));
            InRealm(() => LetBandAvengeBoss(bossId));
        }
        Assert.Equal(5, _player.Part<AdventureProgress>().Stars[1].Count);
    }

    // Moves the largest band to the boss as soon as he fights, so that it beats the troop that has beaten him. Then leaves the band one
    // soldier, so that the other troop can win.
    private void LetBandAvengeBoss(long bossId)
    {
        var enemies = Stage?.Enemies.OfType<NPCData>().ToList() ?? [];
        // Null as soon as the boss is no longer listed, which counts as beaten below.
        var boss = enemies.Find(one => one.objectId == bossId);
        // Takes the last enemy that is not the boss, and acts only while that band is idle. Once
        // it fights, its numbers stay as they are until it is idle again.
        if (enemies.FindLast(one => one != boss) is not { battleData.state: EBattleState.Idle } band)
            return;
        // While the boss fights, he is left one soldier, and the band arrives at his place with a
        // million. Once he has none or is gone, an idle band is cut to one. If he lives but does
        // not fight yet, neither branch applies and nothing changes.
        if (boss is { battleData.state: EBattleState.Battle })
        {
            band.position = boss.position;
            Arm(boss, 1);
            Arm(band, 1_000_000);
        }
        else if (boss is not { battleData.curSoldierAmount: > 0 })
            Arm(band, 1);

        static void Arm(NPCData enemy, long soldiers)
        {
            enemy.battleData.curSoldierAmount = soldiers;
            enemy.troop.soldierData.ForEach(group => group.amount = soldiers);
        }
    }

    private void RaiseTemple(int level)
    {
        // Each command is expected to raise the temple by one, and the level is read again after
        // it. A level that is already reached changes nothing, so a test may call this repeatedly
        // with rising levels.
        while (_realm.Feature<BuildingFeature>().LevelOf(_player, EBuildingType.Temple) < level)
            _client.Command("BuildingUpgradeByType", "Temple");
    }

    // Forms the troop that the window proposes in a new city: 730 soldiers, of whom these are archers and the rest infantry.
    private static AdventureAreaTroopData MusterFirst(int leader, long archers) =>
        new()
        {
            slot = 1,
            commanderId = leader,
            soldierList =
            [
                new SoldierData { templateId = 11, amount = 730 - archers },
                new SoldierData { templateId = 21, amount = archers },
            ],
        };

    // Forms as many troops as may march. Each is full, with equal numbers of infantry, archers and, if there are any, riders.
    private List<AdventureAreaTroopData> Muster(int tier)
    {
        var marches = _realm.Feature<MarchFeature>();
        // Keeps the kinds that the player has alive, so the soldiers must have been created
        // before. With none of them, the division in Form would fail.
        var kinds = _realm
            .Tables.Soldier.DataList.Where(row => row.IsTrainable && row.UnitTier == tier && row.UnitCategory != EUnitCategory.Siege)
            .Where(row => _player.Part<Army>().Soldiers.ContainsKey((row.TemplateId, ESoldierState.Alive)))
            .ToList();
        // Takes fewer troops if there are fewer commanders than marches. The number of marches is
        // read now, so the temple must have its level before.
        var leaders = _player.Part<Army>().Commanders.Values.Take((int)marches.MostMarchesOf(_player));
        return [.. leaders.Select(Form)];

        AdventureAreaTroopData Form(CommanderData leader, int index)
        {
            // Whole division: a capacity of 1000 with three kinds gives 333 each, and one place
            // stays empty.
            var each = marches.CapacityOf(_player, CommanderStats.Of(_realm.Tables, leader)!, null) / kinds.Count;
            return new AdventureAreaTroopData
            {
                slot = index + 1,
                commanderId = leader.templateId,
                soldierList = kinds.ConvertAll(row => new SoldierData { templateId = row.TemplateId, amount = each }),
            };
        }
    }

    // Fights a stage and returns the player's stars; 0 for a defeat. With `isSteered`, all troops are sent at one enemy after the other,
    // the boss last.
    private int Fight(int stage, List<AdventureAreaTroopData> army, bool isSteered)
    {
        var field = Begin(stage, army);
        // No enemy has been chosen yet, so the first call of Steer gives an order.
        var target = 0L;
        while (Stage is not null)
        {
            _clock.Advance(TimeSpan.FromSeconds(0.25));
            if (isSteered)
                InRealm(() => target = Steer(field, target));
        }
        var (chapter, area) = Find(stage);
        // The stars are listed by area from index 0. A lost stage has no entry, which gives the 0
        // for a defeat.
        return _player.Part<AdventureProgress>().Stars[chapter].ElementAtOrDefault(area - 1);
    }

    /// <summary>
    /// Turns a running number into chapter and area, both from 1: 5 becomes (1, 5), 6 becomes (2,
    /// 1) and 15 becomes (3, 5).
    /// </summary>
    private static (int Chapter, int Area) Find(int stage) => ((stage - 1) / StagesPerChapter + 1, (stage - 1) % StagesPerChapter + 1);

    private SC_ADVENTURE_START_CHECK Begin(int stage, List<AdventureAreaTroopData> army)
    {
        var (chapter, area) = Find(stage);
        // The progress is emptied and then filled up to the stage before this one, so earlier
        // fights in the same test leave no stars behind. For stage 1, the command gets 0.
        _player.Part<AdventureProgress>().Stars.Clear();
        _client.Command("AdventureClear", $"{stage - 1}");
        _client.Send(new CS_ADVENTURE_START_CHECK { chapterId = chapter, adventureAreaNumber = area });
        // This answer carries the index that the next two messages must repeat, and the ids of
        // enemies and troops that the tests use for their orders.
        var field = _client.Await<SC_ADVENTURE_START_CHECK>();
        _client.Send(new CS_ADVENTURE_START { instanceDungeonIndex = field.instanceDungeonIndex, troopData = army });
        Assert.Equal(EResultCS.Success, _client.Await<SC_ADVENTURE_START>().result);
        _client.Send(new CS_ADVENTURE_LOADCOMPLATE { instanceDungeonIndex = field.instanceDungeonIndex });
        _client.Await<SC_ADVENTURE_INGAME_START>();
        return field;
    }

    /// <summary>
    /// Callers use what the action has set right after the call, such as the new target in Fight,
    /// so it must have run by the time this returns.
    /// </summary>
    private void InRealm(Action action) => _realm.Do(action);

    // Sends all troops at the next enemy as soon as the target has no soldiers left. Returns the new target.
    private long Steer(SC_ADVENTURE_START_CHECK field, long target)
    {
        // Takes the last enemy that still has soldiers. If the stage is over or nobody is left,
        // the old target stands, so no order is given and the missing stage is not touched.
        var enemy = Stage?.Enemies.LastOrDefault(static one => one.battleData.curSoldierAmount > 0)?.objectId ?? target;
        if (enemy != target)
            foreach (var troop in field.userTroops)
                Stage!.Order(troop.objectId, new MoveTargetData { targetObjectId = enemy });
        return enemy;
    }
}
