/*
 * Checks that camps, ogres, the boss, nests and gathering points outlast a restart, and that those
 * beaten or grown old are replaced in the right number and place. The realm keeps its state in a
 * file, and Restart closes realm and client and opens both again from it, while the clock runs on.
 * Tests mostly beat a target through SendAgainst or take it away with Replace, move the clock, and
 * compare what stands on the map before and after. A few look at neighbours, at random numbers and
 * at the search in the same way.
 */
using System.Numerics;
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests that the realm saves everything on the map that belongs to nobody: where it stands, who has called it, how long it stays, and
/// where its successor appears.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class WildsTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so each has a folder and a saved realm of its own.
    /// </summary>
    private readonly string _file = Path.Combine(Directory.CreateTempSubdirectory("wilds").FullName, "realm.db");
    /// <summary>
    /// Shared by all realms that a test opens, so a restart does not set the time back.
    /// </summary>
    private readonly SteppedClock _clock = new();
    private readonly RealmFaults _faults = new();
    /// <summary>
    /// Realm and client are replaced together by Restart. Objects taken from the old realm do not
    /// follow the changes in the new one.
    /// </summary>
    private RealmHost _realm;
    private Client _client;

    /// <summary>
    /// Field initializers run before this body, so the file, the clock and the faults are ready
    /// when Open uses them.
    /// </summary>
    public WildsTests() => (_realm, _client) = Open();

    public void Dispose()
    {
        _client.Dispose();
        // The realm has to close before its folder can go. The faults come last, so the folder is
        // removed even if they throw.
        _realm.Dispose();
        Directory.Delete(Path.GetDirectoryName(_file)!, recursive: true);
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// Goes through _realm, as Map does, and so gives the new realm's player after a restart.
    /// </summary>
    private Player Player => _realm.Players.Single();
    private MapFeature Map => _realm.Feature<MapFeature>();

    /// <summary>
    /// Serves the first start and each restart alike. What the file holds makes the difference
    /// between a new world and an old one.
    /// </summary>
    private (RealmHost, Client) Open()
    {
        var realm = new RealmHost(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                KeepFile = _file,
                Grown = true,
            }
        );
        return (realm, Client.Login(realm, 7));
    }

    private void Restart()
    {
        // The old realm must be closed before the next one opens the same file.
        _client.Dispose();
        _realm.Dispose();
        (_realm, _client) = Open();
    }

    private void InRealm(Action action) => _realm.Do(action);

    /// <summary>
    /// Takes plain values and not the objects, so that the state before a restart can be compared
    /// with the one after it. They are sorted because the order on the map is not what is tested,
    /// and the number of soldiers shows the wounds.
    /// </summary>
    private List<(EFieldObjectType, Vector2, long)> Standing() =>
        [
            .. Map
                .Objects.Where(static one => one is NPCData or RallyNPCData or RaidBossData or MonsterNestData or GatherObjectData)
                .Select(static one => (one.type, one.position, one.battleData.curSoldierAmount))
                .OrderBy(static one => (one.type, one.position.X, one.position.Y)),
        ];

    [Fact]
    public void A_restart_finds_all_as_it_was_with_its_wounds()
    {
        InRealm(() =>
        {
            var dragon = Map.Objects.OfType<RaidBossData>().Single();
            // Boss, ogre and band get different numbers, so a mix-up between them would show.
            MapFeature.Weaken(dragon, dragon.troop, 123_456);
            var ogre = Map.Objects.OfType<RallyNPCData>().First();
            MapFeature.Weaken(ogre, ogre.troop, 7);
            var band = Map.Objects.OfType<NPCData>().First();
            MapFeature.Weaken(band, band.troop, 5);
            // The wounds were dealt by hand and not in a fight, so the map is told here that
            // something has changed.
            Map.WildChanged();
        });
        var before = Standing();
        Restart();
        Assert.Equal(before, Standing());
    }

    /// <summary>
    /// Camps are back in full number right after the restart, while a boss or an ogre is still
    /// missing then. After 11 minutes each kind must be back at its old count, neither lost nor
    /// doubled.
    /// </summary>
    [Theory]
    [InlineData(EFieldObjectType.RaidBoss)]
    [InlineData(EFieldObjectType.RallyNPC)]
    [InlineData(EFieldObjectType.NPC)]
    public void Who_is_beaten_comes_back_once(EFieldObjectType kind)
    {
        var before = Count();
        InRealm(() => SendAgainst(Map.Objects.First(one => one.type == kind)));
        Until(() => Count() < before);
        // Noted before the restart, to tell a newcomer from one that stood there already.
        var closed = _realm.Now.UtcDateTime;
        Restart();
        Assert.Equal(kind == EFieldObjectType.NPC, Count() == before);
        _clock.Advance(TimeSpan.FromMinutes(11));
        // Does nothing itself, but gives the realm a turn after the clock has moved, before the
        // map is read.
        InRealm(static () => { });
        Assert.Equal(before, Count());
        // A beaten boss is replaced by a new one in another place.
        Assert.Equal(kind != EFieldObjectType.NPC, Map.Objects.Any(one => one.type == kind && Map.GuestOf(one).Since > closed));

        int Count() => Map.Objects.Count(one => one.type == kind);
    }

    [Fact]
    public void A_burnt_city_has_nothing_for_ten_minutes_also_after_a_restart()
    {
        var neighbour = _realm.People.Neighbours[0];
        // Only the time of the burning is set. The new realm has to work out from it that the city
        // is still sacked, and that 11 minutes later it is not.
        InRealm(() => neighbour.BurntAt = _realm.Now.UtcDateTime);
        Restart();
        Assert.True(_realm.Feature<BattleFeature>().IsSacked(neighbour.CityId));
        _clock.Advance(TimeSpan.FromMinutes(11));
        InRealm(static () => { });
        Assert.False(_realm.Feature<BattleFeature>().IsSacked(neighbour.CityId));
    }

    [Fact]
    public void Neighbours_next_door_have_different_faces()
    {
        var all = _realm.People.Neighbours;
        // Pairs each neighbour with the others who have the same picture. If all pictures
        // differed, Min would throw, so the test needs some that are shared.
        var pairs = all.SelectMany(one => all.Where(other => other != one && other.Image == one.Image).Select(other => (one, other)));
        Assert.True(pairs.Min(static pair => Vector2.Distance(pair.one.Position, pair.other.Position)) > 120);
    }

    [Fact]
    public void Who_settles_takes_no_name_that_an_older_world_has_given_to_somebody() =>
        InRealm(() =>
        {
            var all = _realm.Part<Neighbourhood>().All;
            // Finds out which name comes next by settling somebody. He is then removed and his
            // name given to the first neighbour, as if an older world had done so, and the next
            // newcomer must get another.
            var next = _realm.People.Add(Vector2.Zero).Name;
            all.RemoveAt(all.Count - 1);
            all[0].Name = next;
            Assert.NotEqual(next, _realm.People.Add(Vector2.Zero).Name);
        });

    [Fact]
    public void A_restart_does_not_repeat_the_luck_of_the_last_run()
    {
        // Each roll follows a restart and takes three numbers, so that two equal results by mere
        // chance are next to impossible.
        var last = Roll();
        _clock.Advance(TimeSpan.FromHours(1));
        Assert.NotEqual(last, Roll());

        int[] Roll()
        {
            Restart();
            var rolls = new int[3];
            InRealm(() => rolls = [.. rolls.Select(_ => _realm.Random.Next())]);
            return rolls;
        }
    }

    [Fact]
    public void Beaten_hillfolk_camp_elsewhere_near_the_same_city()
    {
        var beaten = CampsWithin(130);
        Assert.NotEmpty(beaten);
        // Kept as positions, because the camps themselves are about to be replaced.
        var known = beaten.Select(static one => one.position).ToHashSet();
        InRealm(() => beaten.ForEach(Map.Replace));
        _clock.Advance(TimeSpan.FromMinutes(1));
        InRealm(static () => { });
        Assert.DoesNotContain(CampsWithin(130), one => known.Contains(one.position));
        // If three camps were beaten within 130, at least three must stand within 260 now: they
        // have moved, but not away from the city.
        Assert.InRange(CampsWithin(260).Count, beaten.Count, int.MaxValue);

        List<NPCData> CampsWithin(float reach) =>
            [.. Map.Objects.OfType<NPCData>().Where(one => Vector2.Distance(one.position, Map.CityOf(Player).position) < reach)];
    }

    /// <summary>
    /// The camp stands 700 away but was placed for the player's city. The restart in between means
    /// that this bond has to come from the file.
    /// </summary>
    [Fact]
    public void Beaten_hillfolk_return_from_afar_to_the_city_that_they_were_placed_for()
    {
        var home = Map.CityOf(Player).position;
        var (afar, last) = (home + new Vector2(700, 0), 0L);
        var strongest = MapFeature.HillfolkOf(_realm.Tables).Last().TemplateId;
        InRealm(() => Map.Monster(strongest, home, afar));
        Restart();
        InRealm(() =>
        {
            var camp = Map.Objects.OfType<NPCData>().Single(one => one.position == afar);
            // A fresh id that is higher than those given before, so any camp with a greater one
            // has come afterwards.
            last = _realm.NextId().objectId;
            Map.Replace(camp);
        });
        _clock.Advance(TimeSpan.FromMinutes(1));
        InRealm(() =>
        {
            var next = Map.Objects.OfType<NPCData>().Where(one => one.objectId > last && one.npcTemplateId == strongest);
            // The newcomer must be within 400 of the city, though the beaten camp was 700 away. If
            // none came, Min throws.
            Assert.InRange(next.Min(one => Vector2.Distance(one.position, home)), 0, 400);
        });
    }

    [Fact]
    public void Hillfolk_who_are_beaten_elsewhere_do_not_gather_at_a_players_gates()
    {
        var home = Map.CityOf(Player).position;
        var before = Count(130);
        var row = MapFeature.HillfolkOf(_realm.Tables).First(static row => row.Level == 1);
        InRealm(() =>
        {
            // Puts eight camps 250 away, spaced 4 apart, and beats each at once. The number within
            // 130 of the city must stay the same.
            for (var i = 0; i < 8; i++)
                Map.Replace(Map.Monster(row.TemplateId, at: home + new Vector2(250, 4 * i))!);
        });
        _clock.Advance(TimeSpan.FromMinutes(1));
        InRealm(() => Assert.Equal(before, Count(130)));

        int Count(float reach) => Map.Objects.OfType<NPCData>().Count(one => Vector2.Distance(one.position, home) < reach);
    }

    [Fact]
    public void A_beaten_band_pitches_its_camp_near_the_city_but_neither_on_the_battlefield_nor_beside_an_army()
    {
        var home = Map.CityOf(Player).position;
        for (var wins = 0; wins < 5; wins++)
        {
            var beaten = Map
                .Objects.OfType<NPCData>()
                .Where(static one => one.npcLevel == 1)
                .MinBy(one => Vector2.Distance(one.position, home))!;
            var last = 0L;
            var calledAt = Vector2.Zero;
            InRealm(() =>
            {
                // A monster that a player has called does not come back, and no other camp appears in its place at once.
                var called = Map.Monster(beaten.npcTemplateId, home)!;
                // Marks the monster as called by the player. Without this it would count as a
                // common camp and be replaced like one.
                Map.Host(called, new Wild { Kind = called.type, CallerId = Player.CharacterId });
                (last, calledAt) = (called.objectId, called.position);
                Map.Replace(called);
                Map.Replace(beaten);
            });
            NPCData? next = null;
            IEnumerable<Vector2> armies = [];
            // Camp and armies are read in the same look, because the armies march on and their
            // distance counts at the moment when the camp is found.
            Until(() =>
            {
                next = Map
                    .Objects.OfType<NPCData>()
                    .Where(one => one.objectId > last && one.npcTemplateId == beaten.npcTemplateId)
                    .FirstOrDefault(one => Vector2.Distance(one.position, home) < 200);
                // Takes only troops that are out on the map, not those that stay with somebody.
                var marches = Map.Marches.All.Where(static march => march.Troop.stayAt == 0);
                armies = [.. marches.Select(march => Map.Marches.Present(march.Troop).position)];
                return next is not null;
            });
            Assert.All(
                armies.Append(beaten.position).Append(calledAt),
                place => Assert.True(Vector2.Distance(place, next!.position) >= MapFeature.FromArmies)
            );
        }
    }

    [Fact]
    public void The_search_leads_away_from_a_strong_strangers_walls()
    {
        // Needs a kind of search that finds at least two things, the first a gathering point,
        // since the second must take the first place later.
        var kind = _realm.Tables.FieldObjectSearch.DataList.First(row => Search(row) is [GatherObjectData, _, ..]);
        var finds = Search(kind);
        var home = Map.CityOf(Player);
        var stranger = Map.Objects.OfType<CityData>().First(city => city != home && city.allianceId != home.allianceId);
        // Moves the stranger's city to within 30 of the best find and makes it as strong as the
        // player's own. The search must then lead to the second find.
        InRealm(() => (stranger.position, stranger.templeLevel) = (finds[0].position + new Vector2(30, 0), home.templeLevel));
        Assert.Equal(finds[1].objectId, Search(kind)[0].objectId);

        List<FieldObjectData> Search(DataCenter.FieldObjectSearch.DataNode row)
        {
            _client.Send(new CS_SEARCH_FIELD { searchTemplateId = row.TemplateId });
            return _client.Await<SC_SEARCH_FIELD>().data;
        }
    }

    [Fact]
    public void A_neighbours_city_is_worth_more_than_a_camp_of_its_level()
    {
        foreach (var camp in MapFeature.HillfolkOf(_realm.Tables))
        {
            var loot = camp.DisplayRewardList.Where(static one => one.StuffType == EStuffType.Currency);
            // A camp without a level is compared with a city of level 1.
            var stores = _realm.Feature<BattleFeature>().StoresOf(new CityData { templeLevel = camp.Level ?? 1 });
            Assert.True(stores.Sum(static one => one.Amount) > loot.Sum(static one => one.StuffAmount), camp.Id);
        }
    }

    [Fact]
    public void A_called_monster_waits_for_its_caller_and_goes_for_good_when_it_is_beaten()
    {
        var schedule = _realm.Timetable.Running(EScheduleContentsType.EventSpawnVozizid).Single().templateId;
        var level = ((NPCData)Call().objectData).npcLevel;
        Restart();
        // The restarted realm still counts the first monster against the limit, so it was saved
        // together with its caller.
        Assert.Equal(EResultCS.FailedEventSpawnVozizidUserLimit, Call().result);
        InRealm(() => SendAgainst(Called()!));
        Until(() => Called() is null);
        Restart();
        Assert.Null(Called());
        // The level goes up by one for each victory, and this too must outlast the restart.
        Assert.Equal(level + 1, ((NPCData)Call().objectData).npcLevel);

        SC_EVENT_SPAWN_VOZIZID_SPAWN Call()
        {
            _client.Send(new CS_EVENT_SPAWN_VOZIZID_SPAWN { scheduleTId = schedule });
            return _client.Await<SC_EVENT_SPAWN_VOZIZID_SPAWN>();
        }

        NPCData? Called() => Map.Objects.OfType<NPCData>().SingleOrDefault(one => one.ownerName == Player.Name);
    }

    [Fact]
    public void A_called_ogre_that_was_beaten_is_not_there_after_a_restart()
    {
        _client.Command("ItemCreate", "Material_OgreHorn 1");
        var horn = _realm.Tables.ItemNormal.GetDataNode("Material_OgreHorn")!.TemplateId;
        // Using an item needs the id of that very item in the wallet, not that of its kind.
        var id = Player.Part<Wallet>().Items.Values.First(one => one.templateId == horn).itemObjectId;
        _client.Send(new CS_NPCSPAWN_ITEM_USE { itemObjectId = id });
        Assert.Equal(EResultCS.Success, _client.Await<SC_NPCSPAWN_ITEM_USE>().result);
        InRealm(() => SendAgainst(Called()!));
        Until(() => Called() is null);
        Restart();
        Assert.Null(Called());

        // Recognised by having a caller, as the ogres that come by themselves have none.
        RallyNPCData? Called() => Map.Objects.OfType<RallyNPCData>().SingleOrDefault(one => Map.GuestOf(one).CallerId != 0);
    }

    [Fact]
    public void An_ogre_leaves_when_its_time_is_up_and_another_comes_near_the_same_place()
    {
        var places = Places();
        // One restart a day for five days, so the ogres' time runs out again and again while the
        // realm is closed or just opening.
        for (var days = 0; days < 5; days++)
        {
            _clock.Advance(TimeSpan.FromHours(24));
            Restart();
        }
        Assert.Equal(places, Places());
        // An ogre left over from the first day would be 120 hours old. None may be older than two.
        Assert.All(Ogres(), one => Assert.InRange((_realm.Now.UtcDateTime - one.spawnTime).TotalHours, 0, 2));

        IEnumerable<RallyNPCData> Ogres() => Map.Objects.OfType<RallyNPCData>();

        // The places around which the next ogres will appear.
        HashSet<Vector2> Places() => [.. Ogres().Select(one => Map.GuestOf(one).Around)];
    }

    [Fact]
    public void A_city_that_is_carried_off_finds_its_nest_before_its_gate_and_the_world_gets_no_fuller()
    {
        var before = CountNests(float.MaxValue);
        var targets = CountTargets();
        for (var turn = 0; turn < 3; turn++)
        {
            _client.Command("CityBurnDown");
            // The reach is measured from where the city stands now, after it was carried off, so a
            // nest near its old place does not help.
            Assert.NotEqual(0, CountNests(reach: 360));
        }
        // Three moves must leave the number of nests, and that of camps and gathering points, as
        // it was.
        Assert.Equal((before, targets), (CountNests(float.MaxValue), CountTargets()));

        int CountTargets() => Map.Objects.Count(static one => one is NPCData or GatherObjectData);

        int CountNests(float reach) =>
            Map.Objects.Count(one => one is MonsterNestData && Vector2.Distance(one.position, Map.CityOf(Player).position) < reach);
    }

    // Sends a troop against the target, which is weakened so that any troop beats it.
    private void SendAgainst(FieldObjectData target)
    {
        // Boss, ogre and camp each keep their troop in a field of their own, so it is picked by
        // kind. Anything else fails at the cast. Ten soldiers against the thousand sent make the
        // outcome certain.
        MapFeature.Weaken(
            target,
            target is RaidBossData boss ? boss.troop : (target as RallyNPCData)?.troop ?? ((NPCData)target).troop,
            10
        );
        var kind = Player.Part<Army>().Soldiers.First(static one => one.Key.State == ESoldierState.Alive && one.Value >= 1000).Key;
        var goal = new MoveTargetData { targetObjectId = target.objectId };
        _realm.Feature<MarchFeature>().Muster(Player, 1, 0, [new SoldierData { templateId = kind.TemplateId, amount = 1000 }], goal);
    }

    private void Until(Func<bool> isSo) => _realm.Until(isSo);
}
