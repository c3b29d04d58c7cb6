/*
 * Sends troops, raiders, spies, rallies and cities over the map and checks what the players and
 * the map have afterwards. A test opens a realm on its own file, gives orders as a client, and
 * often reads the realm's features directly to see the result. Time passes only when the test
 * advances the clock. In loops a command follows each step, because its answer comes after the
 * realm has done what was due. Two realms in one test share the file and the clock, so the second
 * continues the world of the first.
 */
using System.Numerics;
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// xUnit runs the tests of one collection one after another, so these do not run beside others that
/// belong to the same one.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class MarchTests : IDisposable
{
    /// <summary>
    /// The file has a folder of its own, because the realm puts further files beside it. `Dispose`
    /// removes the folder as a whole.
    /// </summary>
    private readonly string _file = Path.Combine(Directory.CreateTempSubdirectory("marches").FullName, "realm.db");
    private readonly SteppedClock _clock = new();
    private readonly RealmFaults _faults = new();

    public void Dispose()
    {
        // Before the check for faults, which may throw.
        Directory.Delete(Path.GetDirectoryName(_file)!, recursive: true);
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// With `grown` the realm starts with the grown city, otherwise with a new one. Clock, file and
    /// faults are shared by all realms of a test.
    /// </summary>
    private RealmHost Open(bool grown = false) =>
        new(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                KeepFile = _file,
                Grown = grown,
            }
        );

    /// <summary>
    /// Returns the realm's answer without judging it, as some tests expect a refusal.
    /// </summary>
    private static EResultCS Send(Client client, Player player, int commanderId, long amount, FieldObjectData? target = null)
    {
        Order(client, player, commanderId, amount, target);
        return client.Await<SC_TROOP_MAKE>().result;
    }

    /// <summary>
    /// Sends the order and leaves the answer unread. It uses the first kind of soldier that is
    /// alive. Without a target the troop goes to an open place 30 to the right of the city.
    /// </summary>
    private static void Order(Client client, Player player, int commanderId, long amount, FieldObjectData? target)
    {
        var kind = player.Part<Army>().Soldiers.Keys.First(kind => kind.State == ESoldierState.Alive).TemplateId;
        client.Send(
            new CS_TROOP_MAKE
            {
                commanderId = commanderId,
                soldierList = [new SoldierData { templateId = kind, amount = amount }],
                targetData = new()
                {
                    targetObjectId = target?.objectId ?? 0,
                    targetPosition = target?.position ?? player.Part<Character>().Position + new Vector2(30, 0),
                },
            }
        );
    }

    /// <summary>
    /// Adds up the soldiers in each state, so the sum also counts those who could not march.
    /// </summary>
    private static long AtHome(Player player) => player.Part<Army>().Soldiers.Values.Sum();

    [Fact]
    public void Only_what_the_player_has_marches_and_it_is_still_out_after_a_restart()
    {
        long soldiers;
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var player = realm.Players.Single();
            soldiers = AtHome(player);
            // Nobody, fewer than nobody, one more than there are, and a commander who cannot lead
            // them. All are refused.
            foreach (var (commander, amount) in new[] { (1, 0L), (1, -5), (1, soldiers + 1), (8, 10) })
                Assert.NotEqual(EResultCS.Success, Send(client, player, commander, amount));
            // Succeeds with the same commander, so the refused orders have not bound him. Right
            // after it he is out and is refused again.
            Assert.Equal(EResultCS.Success, Send(client, player, 1, 10));
            Assert.NotEqual(EResultCS.Success, Send(client, player, 1, 10));
        }

        _clock.Advance(TimeSpan.FromHours(1));
        using (var realm = Open())
        using (Client.Login(realm, 7))
        {
            var player = realm.Players.Single();
            var march = Assert.Single(realm.Feature<MapFeature>().Marches.OwnedBy(player));
            // The march has its ten, and exactly these are missing at home: nobody is lost or
            // doubled by the restart.
            Assert.Equal((10, soldiers - 10), (march.Troop.troop.soldierData.Sum(group => group.amount), AtHome(player)));
            Assert.Equal(ECommanderStateType.InField, player.Part<Army>().Commanders[1].state);
        }
    }

    [Fact]
    public void A_gatherer_who_still_walked_when_the_realm_ended_is_home_with_a_full_load_the_next_day()
    {
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var player = realm.Players.Single();
            var home = player.Part<Character>().Position;
            // Only points at which no other troop is gathering.
            var points = realm.Feature<MapFeature>().Objects.OfType<GatherObjectData>().Where(static one => one.troopObjectId == 0);
            var near = points
                .Where(static one => one.gatherType == EGatherObjectType.Woodland)
                .MinBy(one => System.Numerics.Vector2.Distance(one.position, home));
            Assert.Equal(EResultCS.Success, Send(client, player, 1, 10, near));
        }

        // The whole way, the gathering and the way home lie in the time in which the realm is
        // closed.
        _clock.Advance(TimeSpan.FromHours(10));
        // Nobody logs in, so the start itself must have worked through what was missed.
        using (var realm = Open())
        {
            var player = realm.Players.Single();
            Assert.Empty(realm.Feature<MapFeature>().Marches.OwnedBy(player));
            // The empty list of marches alone could also mean a lost troop. The report shows that
            // it has gathered.
            Assert.Contains(player.Part<Mailbox>().Mails, static mail => mail.contentsType == EMailContentsType.GatherReport);
        }
    }

    [Fact]
    public void A_neighbours_troop_is_no_larger_than_a_players_temple_lets_march()
    {
        using var realm = Open();
        var marches = realm.Feature<MapFeature>().Marches;
        // `Assert.All` accepts an empty list, so there must be marches to check.
        Assert.NotEmpty(marches.All);
        // One percent is allowed on top: with a capacity of 1000, a troop may have up to 1010.
        Assert.All(
            marches.All,
            march => Assert.InRange(march.Troop.battleData.curSoldierAmount, 1, (long)(1.01 * marches.CapacityOf(march.Home)))
        );
    }

    /// <summary>Passes join the areas of the map. The settlement lies in another area than the player's city.</summary>
    [Fact]
    public void Only_its_holders_march_through_a_pass_and_everybody_comes_home()
    {
        using var realm = Open(grown: true);
        using var client = Client.Login(realm, 7);
        var map = realm.Feature<MapFeature>();
        var home = map.CityOf(realm.Players.Single());
        var outpost = map.Outposts.First();
        var passes = realm.Feature<ConquestFeature>().All.Where(static one => one.Kind == EFieldObjectType.Pass).ToList();
        // The passes belong to nobody, then to the player's alliance, then to another one. The
        // last number just has to differ from the player's.
        foreach (var (holder, isOpen) in new[] { (0, true), (home.allianceId, true), (home.allianceId + 1, false) })
        {
            passes.ForEach(pass => pass.AllianceId = holder);
            Assert.Equal(isOpen, map.Marches.FindWay(home, home.position, outpost) is not null);
            // The way back is open in all three cases, so a troop is not locked out when a pass
            // changes hands while it is away.
            Assert.NotNull(map.Marches.FindWay(home, outpost, home.position));
        }
    }

    [Fact]
    public void An_army_goes_below_the_city_that_stands_beside_the_dragon()
    {
        using var realm = Open(grown: true);
        using var client = Client.Login(realm, 7);
        realm.Do(() =>
        {
            var map = realm.Feature<MapFeature>();
            var home = map.CityOf(realm.Players.Single());
            var dragon = map.Objects.OfType<RaidBossData>().Single().position;
            // Clears the ground around the dragon, so that the first way has nothing to avoid.
            // `ToArray` is needed because `Remove` changes the objects that are being listed.
            foreach (
                var one in map
                    .Objects.Where(one => one is not (RaidBossData or UserTroopData) && Vector2.Distance(one.position, dragon) < 90)
                    .ToArray()
            )
                map.Remove(one.objectId);
            var from = dragon - new Vector2(100, 0);
            // Two points are a straight line without a bend.
            Assert.Equal([from, dragon], map.Marches.FindWay(home, from, dragon));
            // The city now stands 43 to the left of the dragon and 12 above the line, so the
            // shorter way round it is below.
            map.MoveCity(map.Objects.OfType<CityData>().First(city => city != home), dragon + new Vector2(-43, 12), ETeleportType.Random);
            // Exactly one bend, to the left of the dragon and lower than it.
            Assert.True(map.Marches.FindWay(home, from, dragon) is [_, var last, _] && last.X < dragon.X && last.Y < dragon.Y);
        });
    }

    [Fact]
    public void Raiders_carry_off_a_part_of_what_the_storehouse_does_not_protect()
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        var player = realm.Players.Single();
        for (var level = 2; level < 8; level++)
            client.Command("BuildingUpgradeByType", "Temple");
        // With no soldiers at home, the raiders meet none of the player's own.
        player.Part<Army>().Soldiers.Clear();
        // Far more food than the storehouse protects, and so little wood that all of it is
        // protected.
        var stores = player.Part<Wallet>().Currencies;
        (stores[ECurrencyType.Food], stores[ECurrencyType.Wood]) = (1_000_000, 100);
        BattleRecord? battle = null;
        // Battles of others may end meanwhile. They leave the variable as it is.
        realm.Feature<BattleFeature>().Ended += record => battle = record.Defender.Owner == player ? record : battle;
        client.Command("NeighbourWar", "Attack");
        // At most 500 steps of 5 seconds, about 42 minutes of the world's time, so a raid that
        // never arrives ends the loop and fails below.
        for (var step = 0; step < 500 && battle is null; step++)
        {
            _clock.Advance(TimeSpan.FromSeconds(5));
            client.Command("FogAllClear");
        }
        var taken = Assert.Single(battle!.Plunder, static one => one.currencyType == ECurrencyType.Food).amount;
        // Something is taken, but no more than a fifth of the million.
        Assert.InRange(taken, 1, 200_000);
        // What the record names is exactly what the store has lost, and the protected wood is
        // untouched.
        Assert.Equal((1_000_000 - taken, 100), (stores[ECurrencyType.Food], stores[ECurrencyType.Wood]));
    }

    [Fact]
    public void A_spy_tells_of_another_players_soldiers_and_stores()
    {
        using var realm = Open(grown: true);
        using var watched = Client.Login(realm, 7);
        using var client = Client.Login(realm, 8);
        var (victim, spy) = (realm.Players.Single(one => one.AccountId == 7), realm.Players.Single(one => one.AccountId == 8));
        // So much that a part of it lies above what is protected and the report has something to
        // name.
        victim.Part<Wallet>().Currencies[ECurrencyType.Gold] = 1_000_000_000;
        client.Send(new CS_SCOUT_RECON { targetObjectId = victim.Part<Character>().CityId.objectId });
        Assert.Equal(EResultCS.Success, client.Await<SC_SCOUT_RECON>().result);
        // The spy needs time to get there. The loop ends with the report or after 500 steps.
        for (var step = 0; step < 500 && Report() is null; step++)
        {
            _clock.Advance(TimeSpan.FromSeconds(5));
            client.Command("FogAllClear");
        }
        // The mail itself is only the cover. The details lie in a document that is kept under the
        // mail's id.
        var papers = spy.Part<Mailbox>().Papers[Report()!.mailId];
        Assert.True(SchemaJson.TryRead<ReconSuccessDetailSchema>(papers.Documents["detail.json"], out var report, out _));
        // The report counts those who are able to fight, so other states are left out here.
        var able = victim.Part<Army>().Soldiers.Where(static one => one.Key.State == ESoldierState.Alive).Sum(static one => one.Value);
        Assert.Equal(able, report.soldiers.Sum(static group => group.amount));
        Assert.NotEmpty(report.commanders);
        Assert.Contains(report.lootableCurrency, static one => one.type == ECurrencyType.Gold);

        MailData? Report() => spy.Part<Mailbox>().Mails.Find(static mail => mail.contentsType == EMailContentsType.ScoutSuccessReport);
    }

    [Fact]
    public void Far_land_has_all_its_monsters_when_a_player_first_sees_it()
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        // From both places the same land is in view.
        var first = CountMonsters(2350);
        // If monsters were added only after the land had been shown, the second view would have
        // more. The first number must not be zero, or nothing would be compared.
        Assert.Equal((true, first), (first > 0, CountMonsters(2450)));

        int CountMonsters(int x)
        {
            client.Send(new CS_LOAD_NEIGHBORS { x = x, y = 3100 });
            return client.Await<SC_LOAD_NEIGHBORS>().fieldObjects.Count(static one => one is NPCData);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_sees_a_place_hears_who_sets_off_for_it_from_afar(bool isGuest)
    {
        using var realm = Open(grown: true);
        using var client = Client.Login(realm, 7);
        // A connection that has no player. It only introduces itself as a guest and can still look
        // at the map.
        using var guest = new Client(realm.GamePort, MessagePrefix.SC);
        guest.Send(new CS_GUEST_AUTH());
        var onlooker = isGuest ? guest : client;
        var home = realm.Players.Single().Part<Character>().Position;
        var map = realm.Feature<MapFeature>();
        // More than 600 away from the player's city, so the troop sets off far from the place that
        // is watched.
        var place = map.Objects.OfType<CityData>().First(city => System.Numerics.Vector2.Distance(city.position, home) > 600);
        onlooker.Send(new CS_LOAD_NEIGHBORS { x = (int)place.position.X, y = (int)place.position.Y });
        // The view must be in place before the troop sets off, otherwise the message could go out
        // while nobody watches.
        onlooker.Await<SC_LOAD_NEIGHBORS>();
        // `Order` and not `Send`, since this test looks for the update on the onlooker's
        // connection and not for the answer to the order.
        Order(client, realm.Players.Single(), 1, 10, place);
        UpdateTargetOnMeData? told = null;
        // Passes over updates about other objects. Another kind of update becomes null, whose id
        // equals no object's, so the loop goes on.
        while (told?.objectId != place.objectId)
            told = onlooker.Await<SC_UPDATE_FIELD_OBJECT_OPTIMIZED>().updatedOptimized[0] as UpdateTargetOnMeData;
        // A path of several points lets the onlooker draw where the troop comes from.
        Assert.Contains(told!.targetOnMeList, static one => one.path.Count > 1);
    }

    [Fact]
    public void Others_see_the_fire_go_out_in_the_city_of_a_player_who_is_away()
    {
        using var realm = Open();
        using (Client.Login(realm, 7))
            realm.Post(() => realm.Feature<WallFeature>().Strike(realm.Players.Single(), 1));
        // The struck player has left by now, and the second one is somebody who can see his city.
        using var other = Client.Login(realm, 8);
        var city = realm.Feature<MapFeature>().CityOf(realm.PlayerOf(7)!);
        Assert.Equal(ESocialBuildingState.Burning, city.buildingState);
        // Up to two hours in steps of five minutes. The commands come from the other player, so
        // the owner has no part in putting out the fire.
        for (var minutes = 0; minutes < 120; minutes += 5)
        {
            _clock.Advance(TimeSpan.FromMinutes(5));
            other.Command("FogAllClear");
        }
        Assert.Equal(ESocialBuildingState.Normal, city.buildingState);
    }

    [Fact]
    public void A_city_moves_while_its_troop_stays_with_friends_but_not_while_it_marches()
    {
        using var realm = Open(grown: true);
        using var client = Client.Login(realm, 7);
        client.Command("AllianceJoin");
        var player = realm.Players.Single();
        var map = realm.Feature<MapFeature>();
        var home = (CityData)map.Find(player.Part<Character>().CityId.objectId)!;
        var friend = map.Objects.OfType<CityData>().First(city => city != home && city.allianceId == home.allianceId);
        Assert.Equal(EResultCS.Success, Send(client, player, 1, 10, friend));
        // The troop is on its way, so the city must stay where it is.
        Assert.Equal(EResultCS.FailedTeleportStartOrExecute, Teleport());

        var troop = map.Marches.OwnedBy(player).Single().Troop;
        // `stayAt` is zero until the troop has arrived at the friend's city.
        for (var step = 0; step < 500 && troop.stayAt == 0; step++)
        {
            _clock.Advance(TimeSpan.FromSeconds(5));
            client.Command("FogAllClear");
        }
        Assert.Equal(EResultCS.Success, Teleport());
        // The move has not called the troop back: it still stays with the friend.
        Assert.Equal(friend.objectId, troop.stayAt);

        EResultCS Teleport()
        {
            var item = realm.Tables.ItemNormal.GetDataNode("Material_Teleport_Random")!;
            client.Send(new CS_TELEPORT_ITEM_USE { itemTemplateId = item.TemplateId });
            return client.Await<SC_TELEPORT_ITEM_USE>().result;
        }
    }

    [Fact]
    public void A_city_moves_through_the_fog_only_to_what_its_alliance_sees()
    {
        using var realm = Open(grown: true);
        using var client = Client.Login(realm, 7);
        client.Command("AllianceJoin");
        var player = realm.Players.Single();
        var home = realm.Feature<MapFeature>().CityOf(player);
        var friend = realm.Feature<MapFeature>().Objects.OfType<CityData>().First(one => one != home && one.allianceId == home.allianceId);
        var item = realm.Tables.ItemNormal.DataList.First(static row => row.TeleportInfoNode?.TeleportType == ETeleportType.Targeted);
        // These places lie at the edge of what the friend's city sees, which is farther to the sides than up and down.
        var places = Enumerable.Range(-19, 39).Select(step => friend.position + new System.Numerics.Vector2(390, step * 20)).ToList();

        // Takes away what the player has explored himself, so that only the sight of the alliance
        // can open a place.
        player.Part<Explored>().Chunks.Clear();
        // `ConvertAll` asks at once and keeps the answers. A lazy `Select` would send the requests
        // again for each of the two checks.
        var answers = places.ConvertAll(Teleport);
        Assert.Contains(EResultCS.Success, answers);
        // Places may be refused for another reason, such as being taken, but not because of the
        // fog.
        Assert.DoesNotContain(EResultCS.FailedTeleportFog, answers);

        client.Command("AllianceLeave");
        // Cleared once more, so nothing that was uncovered by the moves above helps now.
        player.Part<Explored>().Chunks.Clear();
        Assert.DoesNotContain(EResultCS.Success, places.Select(Teleport));

        EResultCS Teleport(System.Numerics.Vector2 place)
        {
            client.Send(new CS_TELEPORT_ITEM_USE { itemTemplateId = item.TemplateId, position = place });
            return client.Await<SC_TELEPORT_ITEM_USE>().result;
        }
    }

    [Fact]
    public void Monsters_keep_the_ground_that_the_table_gives_them()
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        var map = realm.Feature<MapFeature>();
        var ogre = map.Objects.OfType<RallyNPCData>().First();
        var size = GroundRules.FindSize(realm.Tables, EFieldObjectType.RallyNPC, null, EFieldObjectSizeType.Collision)!.Size;
        // A circle of radius 4 touches the monster's ground up to the sum of both sizes. If the
        // table gave 10, 13.9 would be taken and 14.1 free.
        Assert.Equal((true, false), (IsTaken(size + 3.9f), IsTaken(size + 4.1f)));

        bool IsTaken(float distance) => map.IsTaken(ogre.position + new System.Numerics.Vector2(distance, 0), radius: 4);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_rally_gathers_anew_after_a_restart_and_its_troop_is_whole(bool hasSetOut)
    {
        long soldiers;
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var player = realm.Players.Single();
            client.Command("AllianceJoin");
            client.Command("RallyBuildingPreset");
            // Counted after the two commands that prepare the rally, as they may change what is at
            // home.
            soldiers = AtHome(player);
            client.Send(
                new CS_RALLY_START
                {
                    targetObjectId = realm.Feature<MapFeature>().Objects.OfType<MonsterNestData>().First().objectId,
                    commanderId = 1,
                    readyTime = realm.Tables.RallyBasic.RallyReadyMinuteList[0].Minute,
                    soldierList = [new SoldierData { templateId = player.Part<Army>().Soldiers.Keys.First().TemplateId, amount = 100 }],
                }
            );
            Assert.Equal(EResultCS.Success, client.Await<SC_RALLY_START>().result);
            // In one case the rally is still gathering when the realm ends, in the other it is
            // already marching.
            if (hasSetOut)
                client.Command("RallyMoveStart");
            // The hundred have left the city in both cases.
            Assert.Equal(soldiers - 100, AtHome(player));
        }

        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var player = realm.Players.Single();
            var rally = realm.Feature<RallyFeature>().All.Single(one => one.Leader.Owner == player);
            // Without an army the rally is gathering, also when it had set out before the restart.
            Assert.Null(rally.Army);
            // Ending the rally must send the troop home, whichever state it was saved in.
            client.Send(new CS_RALLY_DISPERSE { rallyObjectId = rally.Id });
            Assert.Equal(EResultCS.Success, client.Await<SC_RALLY_DISPERSE>().result);
            _clock.Advance(TimeSpan.FromMinutes(1));
            // The command's answer comes after the realm has done all that was due.
            client.Command("FogAllClear");
            Assert.Empty(realm.Feature<MapFeature>().Marches.OwnedBy(player));
            // The number from before the rally: the hundred came back once, and their commander is
            // free again.
            Assert.Equal((soldiers, ECommanderStateType.InCity), (AtHome(player), player.Part<Army>().Commanders[1].state));
        }
    }
}
