/*
 * Lets troops, rallies and sieges fight in a grown realm and checks losses, plunder, fame, mail
 * and what the troops do next. Most tests log in players with Enter, raise troops with Muster,
 * send them through the features for marches, rallies or battles, and wait with Until for a state
 * or for a record from the battle feature's Ended event. Handlers for that event are attached
 * before the troops set out, so that no result is missed. Two tests build Fighter and Fight
 * objects themselves, with an Arena in place of the map, and advance the clock by hand. The number
 * of a client matches the place of its player in the realm's list, so the order of the Enter calls
 * matters.
 */
using System.Numerics;
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests what a fight brings to each troop that took part, and what the troops do afterwards.</summary>
[Collection(nameof(RealmHost))]
public sealed class FightTests : IDisposable
{
    private readonly SteppedClock _clock = new();
    /// <summary>
    /// Collects what the realm reports as failed; Dispose throws it at the end, after the clients
    /// and the realm are closed.
    /// </summary>
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;
    /// <summary>
    /// In the order of the Enter calls. Join uses one number for both this list and the realm's
    /// players, so the two must stay in step.
    /// </summary>
    private readonly List<Client> _clients = [];

    public FightTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                Grown = true,
            }
        );
        // Every test starts with this player; further ones enter only where a test needs them.
        Enter(7);
    }

    public void Dispose()
    {
        _clients.ForEach(static client => client.Dispose());
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// Logs in and then orders plenty of soldiers of all kinds, since Muster and Join need a single
    /// kind that covers the whole amount.
    /// </summary>
    private void Enter(long account)
    {
        _clients.Add(Client.Login(_realm, account));
        _clients[^1].Command("AllSoldierCreate", "100000");
    }

    /// <summary>
    /// The one who entered first, even after others have logged in. Tests reach the others through
    /// Last, Skip or ElementAt.
    /// </summary>
    private Player Player => _realm.Players.First();
    private MapFeature Map => _realm.Feature<MapFeature>();
    private CityData Home => Map.CityOf(Player);

    [Fact]
    public void A_rallys_members_share_plunder_and_fame_by_what_they_brought_and_no_wounds_of_earlier_rounds()
    {
        Enter(8);
        Enter(9);
        BattleRecord? battle = null;
        Rally rally = null!;
        CityData city = null!;
        March[] members = [];
        long[] kills = [];
        InRealm(() =>
        {
            // Only members of one alliance can join the same rally, so the other two are brought
            // into the leader's alliance first.
            foreach (var other in _realm.Players.Skip(1))
                Ally(other);
            // The city lies beside the member who joins last, and is strong enough to hold out until then.
            var last = Map.CityOf(_realm.Players.Last());
            // Must be a neighbour's city, because its soldiers are set through NeighbourOf below,
            // and its temple level lies between 6 and 9.
            city = Map
                .Objects.OfType<CityData>()
                .Where(one => one is { usingPeaceShield: false, templeLevel: > 5 and < 10 } && one.allianceId != Home.allianceId)
                .Where(one => _realm.People.PlayerOf(one.characterId) is null)
                .MinBy(one => Vector2.Distance(one.position, last.position))!;
            // From 50 away the third player's troop can arrive while the fight is still going on.
            Map.MoveCity(last, city.position + new Vector2(50, 0), ETeleportType.Random);
            _realm.People.NeighbourOf(city.characterId)!.Soldiers.ForEach(static group => group.amount = 4_000);
            // Keeps the record of this city's fight and passes over all others that end in the
            // meantime.
            _realm.Feature<BattleFeature>().Ended += record => battle = record.Defender.Shown == city ? record : battle;
            // With an hour to gather, the rally doesn't leave before the test tells it to, and its
            // limit of a million never turns anybody away.
            rally = _realm.Feature<RallyFeature>().Found(Muster(Player, 8_000), city, TimeSpan.FromHours(1), default, 1_000_000);
            // The players may have kills already, so the fame of this fight is measured as the
            // difference from these numbers.
            kills = [.. _realm.Players.Select(static one => one.Part<Character>().Kills)];
        });
        Join(rally, 1, 4_000);
        // Neighbours may join as well. They have no Owner, so the two are the leader's own troop
        // and that of the second player.
        Until(() => rally.Arrived.Count(static member => member.Owner is not null) == 2);
        _clients[0].Command("RallyMoveStart");
        // Waits for real losses on the city's side, so that rounds have been fought before the
        // third player joins.
        Until(() => rally.Army?.Move.state == EMoveState.StopBattle && city.battleData.curSoldierAmount < city.battleData.maxSoldierAmount);
        // The last member joins in the middle of the fight.
        Join(rally, 2, 20_000);
        // The players' troops in the order in which they joined: 0 is the leader, 1 brought 4,000
        // and 2 is the latecomer. The assertions below rely on this order.
        InRealm(() => members = [.. rally.Members.Where(static member => member.Owner is not null)]);
        // The second condition ends the wait if the city falls before the latecomer arrives.
        Until(() => rally.Arrived.Contains(members[2]) || battle is not null);
        // Compares the shares that still stand, not the numbers. If the leader has 7,600 of 8,000
        // left, that is 0.95, and the latecomer must be above it, as he took no part in the
        // earlier rounds.
        InRealm(() => Assert.True(Standing(members[2]) / 20_000 > Standing(members[0]) / 8_000));
        // By now the leader's client has been told that some of the leader's soldiers have fallen.
        while (
            !_clients[0]
                .Await<SC_CHANGE_CHARACTER_OBJECT_DATA>()
                .updated.Exists(static one => one.battleData.curSoldierAmount is > 0 and < 8_000)
        ) { }
        Until(() => battle is not null);
        InRealm(() =>
        {
            var troops = battle!.Attacker.Troops;
            Assert.True(battle.Attacker.HasWon);
            Assert.All(
                members,
                member =>
                {
                    // The record has to agree with what the troop itself carries and with the
                    // soldiers it has left, member by member.
                    var own = troops.Find(troop => troop.March == member)!;
                    Assert.NotEmpty(member.Troop.troopCurrency);
                    Assert.Equal(member.Troop.troopCurrency.Sum(static one => one.amount), own.Plunder.Sum(static one => one.amount));
                    Assert.Equal(member.Able.Sum(static group => group.amount), own.Soldiers.Sum(static kind => kind.end));
                }
            );
            // Pairs each player with his earlier number by place, which works because nobody has
            // entered since.
            var felled = _realm.Players.Select((one, place) => one.Part<Character>().Kills - kills[place]).ToArray();
            Assert.All(felled, static count => Assert.True(count > 0));
            // Neighbours in the rally may have felled some too, so the players' sum can stay below
            // the total but must not exceed it.
            Assert.True(felled.Sum() <= battle.Attacker.Felled);
            // The leader brought 8,000 and the second player 4,000, and both fought from the
            // start, so the leader should get about twice the fame. The range allows for rounding
            // and unequal losses.
            Assert.InRange((double)felled[0] / felled[1], 1.8, 2.2);
        });
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(10)]
    public void A_rally_that_its_leader_has_all_but_filled_sets_out(long room)
    {
        const long Soldiers = 1_000;
        Rally rally = null!;
        InRealm(() =>
        {
            var nest = Map.Objects.OfType<MonsterNestData>().First();
            var leader = Muster(Player, Soldiers);
            // The last argument limits the whole rally. The leader fills all of it but the given
            // room, which only neighbours can take here.
            rally = _realm.Feature<RallyFeature>().Found(leader, nest, TimeSpan.FromMinutes(1), default, Soldiers + room);
        });
        Until(() => rally.Army is not null);
        // With room 0 the difference must be 0, with room 1 exactly 1, and with room 10 anything
        // from 1 to 10. So somebody joins where there is room, the limit holds, and the rally
        // leaves even if it isn't full.
        InRealm(() => Assert.InRange(rally.Soldiers - Soldiers, Math.Min(room, 1), room));
    }

    [Fact]
    public void Who_leaves_a_rally_in_the_middle_of_its_fight_reads_of_it()
    {
        Enter(8);
        Rally rally = null!;
        InRealm(() =>
        {
            Ally(_realm.Players.Last());
            var nest = Map.Objects.OfType<MonsterNestData>().MinBy(one => Vector2.Distance(one.position, Home.position))!;
            rally = _realm.Feature<RallyFeature>().Found(Muster(Player, 30_000), nest, TimeSpan.FromMinutes(1), default, 100_000);
        });
        Join(rally, 1, 20_000);
        // Read while the troop is still on its way to the leader, as it leaves Following on
        // arrival. Members without an Owner are neighbours.
        var member = rally.Following.Single(static one => one.Owner is not null);
        // The troop joined with one group of soldiers. A second group appears only when the fight
        // has changed the state of some of them, so by now he is in the middle of it.
        Until(() => member.Troop.troop.soldierData.Count > 1);
        _clients[1].Send(new CS_RALLY_UNJOIN { unjoinObjectId = member.Troop.objectId });
        // Waits until the leader's troop is back as well, so that a second report sent at the end
        // of the fight would be in the mailbox too.
        Until(() => Map.Marches.OwnedBy(Player).Count == 0);
        var mails = _realm.Players.Last().Part<Mailbox>().Mails.Where(static mail => mail.category == EMailCategory.Report);
        // Single makes sure that he gets exactly one report, for the part of the fight that he
        // saw.
        Assert.Equal(EMailContentsType.BattleReport, mails.Single().contentsType);
    }

    /// <summary>
    /// Returns the soldiers who can still fight as a double, so that the shares computed from it
    /// aren't cut off by integer division.
    /// </summary>
    private static double Standing(March march) => march.Able.Sum(static group => group.amount);

    /// <summary>
    /// What the troop is about when it is attacked: fighting a band of monsters, walking to an
    /// empty spot, or going home.
    /// </summary>
    public enum Errand
    {
        Band,
        Ground,
        Home,
    }

    [Theory]
    [InlineData(Errand.Band)]
    [InlineData(Errand.Ground)]
    [InlineData(Errand.Home)]
    public void Who_is_fallen_upon_goes_on_afterwards_with_what_he_was_about(Errand errand)
    {
        March march = null!;
        var goal = Vector2.Zero;
        InRealm(() =>
        {
            // Bands that another march is heading for are left out, since somebody else could beat
            // them first.
            var band = Map
                .Objects.OfType<NPCData>()
                .Where(one => one.npcLevel > 8 && Map.Marches.All.All(other => other.Move.targetObjectId != one.objectId))
                .MinBy(one => Vector2.Distance(one.position, Home.position))!;
            // Twice the band's number, so that the troop can bear a second enemy and still finish
            // its errand.
            march = Muster(Player, 2 * band.battleData.curSoldierAmount);
            // Four fifths of the way to the band: if the band stands 100 away, the spot lies at
            // 80. When the band is the errand, its object id is passed along as the target.
            goal = Home.position + 4 * (band.position - Home.position) / 5;
            Map.Marches.Go(march, goal, errand == Errand.Band ? band.objectId : 0);
        });
        // On the errand against the band the attack should hit a troop that already fights; on the
        // others one that has left its starting point.
        Until(() => errand == Errand.Band ? march.Move.state == EMoveState.StopBattle : march.Troop.position != march.Move.path[0]);
        InRealm(() =>
        {
            // Has to come before FallUpon, which puts the attacker between the troop and its
            // current target, and that must be the home by then.
            if (errand == Errand.Home)
                Map.Marches.GoHome(march);
            FallUpon(march);
        });
        // Needs both waits: before the attacker arrives nobody fights, and the second alone would
        // be over at once.
        Until(() => _realm.Feature<BattleFeature>().IsFighting(march.Troop));
        Until(() => !_realm.Feature<BattleFeature>().IsFighting(march.Troop));
        // Who was on his way to a spot must arrive and stay there, to within 1. The other two
        // errands end at home, where the march disappears.
        if (errand == Errand.Ground)
            Until(() => Vector2.Distance(Map.Marches.Present(march.Troop).position, goal) < 1);
        else
            Until(() => Map.Marches.OwnedBy(Player).Count == 0);
    }

    [Fact]
    public void Who_is_caught_on_the_way_home_can_flee_there()
    {
        March march = null!;
        InRealm(() =>
        {
            march = Muster(Player, 5_000);
            Map.Marches.Go(march, Home.position + new Vector2(200, 0), 0);
        });
        // Far enough out that the troop can't be home before the attacker reaches it.
        Until(() => Vector2.Distance(Map.Marches.Present(march.Troop).position, Home.position) > 60);
        InRealm(() =>
        {
            Map.Marches.GoHome(march);
            FallUpon(march);
        });
        Until(() => _realm.Feature<BattleFeature>().IsFighting(march.Troop));
        // The same order that a client gives to move a troop, here aimed at the player's own city
        // in the middle of a fight.
        _clients[0]
            .Send(
                new CS_TROOP_MOVE
                {
                    objectId = march.Troop.objectId,
                    targetData = new MoveTargetData { targetObjectId = Home.objectId },
                }
            );
        Assert.Equal(EResultCS.Success, _clients[0].Await<SC_TROOP_MOVE_OBJECT>().result);
        // Checked as soon as the answer is there, since fleeing must end the fight with the order
        // and not on arrival.
        InRealm(() => Assert.False(_realm.Feature<BattleFeature>().IsFighting(march.Troop)));
    }

    [Fact]
    public void A_rally_gathers_wherever_its_leaders_city_is_and_who_joins_or_leaves_it_comes_out_of_a_gate()
    {
        Enter(8);
        Rally rally = null!;
        March guest = null!;
        InRealm(() =>
        {
            Ally(_realm.Players.Last());
            var nest = Map.Objects.OfType<MonsterNestData>().First();
            // An hour to gather keeps the rally in place while the leader's city moves and the
            // guest arrives.
            rally = _realm.Feature<RallyFeature>().Found(Muster(Player, 1_000), nest, TimeSpan.FromHours(1), default, 1_000_000);
        });
        Join(rally, 1, 1_000);
        InRealm(() =>
        {
            // The guest is on his way to the leader now; the same march is looked at again when he
            // leaves.
            guest = Assert.Single(rally.Following);
            AssertBeginsBefore(guest.Home);
            // The city moves while the guest is walking. His target has to move along, to within
            // 20 of the city's new centre.
            Map.MoveCity(Home, Home.position + new Vector2(300, 0), ETeleportType.Random);
            Assert.InRange(Vector2.Distance(guest.Move.targetPosition, Home.position), 0, 20);
        });
        // He must have arrived before the rally is dissolved, so that his way home starts at the
        // leader's city.
        Until(() => rally.Following.Count == 0 && rally.Arrived.Count > 1);
        _clients[0].Send(new CS_RALLY_DISPERSE { rallyObjectId = rally.Id });
        Assert.Equal(EResultCS.Success, _clients[0].Await<SC_RALLY_DISPERSE>().result);
        InRealm(() => AssertBeginsBefore(Home));

        // A way that begins at a gate starts on the city's edge, so the distance from its first
        // point to the centre equals the radius, not 0.
        void AssertBeginsBefore(CityData city) =>
            Assert.Equal(city.radius, Vector2.Distance(guest.Move.path[0], city.position), tolerance: 0.1f);
    }

    [Fact]
    public void A_rally_marches_with_its_leaders_bonuses_and_those_for_rallies()
    {
        Enter(8);
        Rally rally = null!;
        var (alone, bonus) = (0f, 0f);
        InRealm(() =>
        {
            Ally(_realm.Players.Last());
            // Gives the alliance the first level of each research, which includes the one that
            // speeds up rallies. The level row only refers to its research, so IdOf looks up the
            // id that the alliance stores it under.
            foreach (var level in _realm.Tables.AllianceResearchLevel.DataList.Where(static row => row.Level == 1))
                _realm.Alliances.Of(Player)!.Researches[IdOf(level)] = new AllianceResearchData { templateId = IdOf(level), level = 1 };
            bonus = _realm.Stats.Of(Player).GetTotal(EStatType.RallyMoveSpeedUp);
            var nest = Map.Objects.OfType<MonsterNestData>().First();
            var leader = Muster(Player, 1_000);
            // Sends the leader off alone for a moment, only to read the speed that he has with his
            // own bonuses; the same march then founds the rally.
            Map.Marches.Go(leader, nest.position, 0);
            alone = leader.Move.speed;
            rally = _realm.Feature<RallyFeature>().Found(leader, nest, TimeSpan.FromHours(1), default, 1_000_000);
        });
        Join(rally, 1, 1_000);
        Until(() => rally.Following.Count == 0 && rally.Arrived.Count > 1);
        // Removes the neighbours' troops, so that only the leader's soldiers decide on the rally's speed.
        InRealm(() => rally.Arrived.RemoveAll(static member => member.Owner is null));
        _clients[0].Command("RallyMoveStart");
        // Without a bonus the comparison of the two speeds would say nothing about rallies, so it
        // is checked first.
        Assert.True(bonus > 0);
        Assert.True(rally.Army!.Move.speed > alone);

        int IdOf(DataCenter.AllianceResearchLevel.DataNode level) =>
            _realm.Tables.AllianceResearch.GetDataNode(level.ResearchId)!.TemplateId;
    }

    [Fact]
    public void Of_a_guard_that_several_troops_attack_at_once_those_who_stand_are_there_for_the_next()
    {
        var conquests = _realm.Feature<ConquestFeature>();
        Conquest crack = null!;
        var (standing, before) = (0L, 0L);
        InRealm(() =>
        {
            crack = conquests
                .All.Where(static one => one is { Kind: EFieldObjectType.Crack, State: EOccupiedBuildingState.FirstOpened })
                .MinBy(one => Vector2.Distance(conquests.PlaceOf(one), Home.position))!;
            // Counted before the first attack, as a measure for both the size of the attackers and
            // the losses at the end.
            before = Guard();
            // Several fights end one after another, and each overwrites the number, so the last
            // one remains; fights at other places leave it unchanged.
            _realm.Feature<BattleFeature>().Ended += fight =>
                standing = fight.Defender.Shown.objectId == crack.ObjectId ? fight.Defender.Standing : standing;
            // Four troops under different commanders, each with an eighth of the guard: against
            // 80,000 these are four times 10,000. Together they are half as strong, so they hurt
            // the guard but lose.
            for (var leader = 1; leader < 5; leader++)
                Map.Marches.Go(Muster(Player, before / 8, leader), default, crack.ObjectId);
        });
        Until(() => standing > 0 && Map.Marches.OwnedBy(Player).TrueForAll(static march => march.IsDefeated));
        // The guard that the next attacker would meet must match those who stood at the end of the
        // last fight, apart from small deviations.
        InRealm(() => Assert.InRange((double)Guard() / standing, 0.99, 1.02));
        // Proves that the attacks did cost something; otherwise a guard restored to full strength
        // could pass the check above.
        Assert.InRange((double)standing / before, 0.3, 0.95);

        long Guard() => _realm.Feature<SiegeFeature>().WatchOf(Map.Find(crack.ObjectId)!).Sum(static group => group.amount);
    }

    [Theory]
    [InlineData(EFieldObjectType.City, false)]
    [InlineData(EFieldObjectType.City, true)]
    [InlineData(EFieldObjectType.AllianceBuilding, false)]
    [InlineData(EFieldObjectType.AllianceBuilding, true)]
    [InlineData(EFieldObjectType.Crack, true)]
    [InlineData(EFieldObjectType.Pass, false)]
    [InlineData(EFieldObjectType.LokiSanctuary, false)]
    [InlineData(EFieldObjectType.LokiSanctuary, true)]
    public void Who_comes_to_help_while_a_place_fights_is_beaten_before_it_falls(EFieldObjectType kind, bool isRally)
    {
        FieldObjectData place = null!;
        March helper = null!;
        List<BattleRecord.Side> defenders = [];
        // Comes before the place is chosen and besieged, because some of these kinds can only be
        // fought for in an open season.
        _clients[0].Command("SeasonState", "Open");
        InRealm(() =>
        {
            place = FindOwn(kind);
            // Keeps the defending side of each fight at this place, in the order in which the
            // fights end.
            _realm.Feature<BattleFeature>().Ended += fight =>
            {
                if (fight.Defender.Shown.objectId == place.objectId)
                    defenders.Add(fight.Defender);
            };
            Besiege(place, isRally);
        });
        Until(() => _realm.Feature<BattleFeature>().IsFighting(place));
        InRealm(() =>
        {
            // A quarter of the place's own soldiers: too few to save it, but enough for a fight of
            // their own.
            helper = Muster(Player, OwnSoldiersOf(place) / 4);
            // Puts the troop on the map without a target, so that it can be moved to the place
            // itself and arrives while the first fight is going on.
            Map.Marches.Stand(helper, EMoveState.StopNormal);
            helper.Troop.position = place.position;
            Map.Marches.Go(helper, default, place.objectId);
        });
        Until(() => helper.Troop.stayAt == place.objectId);
        Until(HasFallen);
        // Three fights are expected: against the place's own soldiers, who have no march, then
        // against the helper, and last against the place again before it falls.
        Assert.Equal([null, helper, null], defenders.Select(static side => side.Troops.Single().March));
        Assert.True(helper.IsDefeated);
        // The place's own soldiers, who were beaten once, are not back for another fight.
        var own = defenders.ConvertAll(static side => side.Troops.Sum(static troop => troop.Met));
        // If the first fight met 10,000 of the place's own soldiers, the last may meet between 1
        // and 1,000.
        Assert.InRange(own[2], 1, own[0] / 10);

        // What it means to fall depends on the kind: a city is sacked, an alliance building burns,
        // and a conquered place passes to another alliance.
        bool HasFallen() =>
            Map.Find(place.objectId) switch
            {
                CityData city => _realm.Feature<BattleFeature>().IsSacked(city.objectId),
                AllianceBuildingData building => building.buildingState == EAllianceBuildingState.Burning,
                var conquest => StationFeature.AllianceOf(conquest) != Home.allianceId,
            };
    }

    [Fact]
    public void Soldiers_who_come_home_while_their_city_fights_join_in()
    {
        March march = null!;
        InRealm(() =>
        {
            // These 50,000 leave the city before the army is emptied, so they are outside while it
            // keeps only 1,000.
            march = Muster(Player, 50_000);
            Map.Marches.Stand(march, EMoveState.StopNormal);
            // Has to come before Besiege, which sizes the attacker by the soldiers at home. He is
            // thus made for 1,000 defenders and not for the 50,000 who return.
            Player.Part<Army>().Soldiers.Clear();
            Player.Part<Army>().Soldiers[(march.Troop.troop.soldierData[0].templateId, ESoldierState.Alive)] = 1_000;
            Home.usingPeaceShield = false;
            Besiege(Home, isRally: false);
        });
        Until(() => _realm.Feature<BattleFeature>().IsFighting(Home));
        InRealm(() =>
        {
            Map.Marches.GoHome(march);
            // Soldiers who go out and come back during the fight don't count twice.
            Map.Marches.GoHome(Muster(Player, 500, leader: 2));
        });
        Until(() => !_realm.Feature<BattleFeature>().IsFighting(Home));
        // 1,000 at home and 50,000 who returned make 51,000. If the 500 were counted twice, it
        // would be 51,500.
        Assert.Equal(51_000, Home.battleData.maxSoldierAmount);
        Assert.InRange(Home.battleData.curSoldierAmount, 49_000, 51_000);
        // The city would have lost with its 1,000 alone, so an intact wall shows that those who
        // came home did fight.
        Assert.Equal(ESocialBuildingState.Normal, Player.Part<Wall>().State);
    }

    // Returns a place of this kind that belongs to the player's alliance, and can be attacked.
    private FieldObjectData FindOwn(EFieldObjectType kind)
    {
        // Places to be conquered don't belong to an alliance from the start, so one is taken,
        // weakened and opened for the test. Cities and alliance buildings aren't found here and
        // are searched for on the map below.
        if (_realm.Feature<ConquestFeature>().All.FirstOrDefault(one => one.Kind == kind) is { } conquest)
        {
            _realm.Feature<ConquestFeature>().Take(conquest, Home.allianceId);
            _realm.Feature<ConquestFeature>().Weaken(conquest, 1);
            conquest.State = EOccupiedBuildingState.Opened;
            return Map.Find(conquest.ObjectId)!;
        }
        // Leaves out the player's own city, so that for the kind City the place belongs to an
        // ally.
        return Map.Objects.First(one => one.type == kind && one != Home && StationFeature.AllianceOf(one) == Home.allianceId);
    }

    /// <summary>
    /// Cities keep their defenders with their owner and all other places have a watch, so the
    /// number comes from two different features. Besiege and the helper's size depend on it.
    /// </summary>
    private long OwnSoldiersOf(FieldObjectData place)
    {
        var own = place is CityData city
            ? _realm.Feature<BattleFeature>().DefendersOf(city.characterId).Soldiers
            : _realm.Feature<SiegeFeature>().WatchOf(place);
        return own.Sum(static group => group.amount);
    }

    // Sends a neighbour against the place, with three times as many soldiers as it has.
    private void Besiege(FieldObjectData place, bool isRally)
    {
        // Must be a neighbour in another alliance, as his soldiers are set below; the nearest one
        // shortens the way.
        var city = Map
            .Objects.OfType<CityData>()
            .Where(one => one.allianceId != 0 && one.allianceId != Home.allianceId && _realm.People.PlayerOf(one.characterId) is null)
            .MinBy(one => Vector2.Distance(one.position, place.position))!;
        // Gives him enough of every kind for the march below, which asks for three times the
        // place's number.
        _realm.People.NeighbourOf(city.characterId)!.Soldiers.ForEach(static group => group.amount = 500_000);
        // Only cities on the battlefield can attack the citadel.
        if (place is LokiSanctuaryObjectData)
            _realm.Part<Season>().Homes[city.characterId] = city.position;
        var march = Map.Marches.MakeForNeighbour(city, city.position, 3 * OwnSoldiersOf(place))!;
        march.IsOneOff = march.IsRaid = true;
        // A rally that doesn't wait and whose limit equals the founder's own soldiers: it leaves
        // at once, and nobody else finds room in it.
        if (isRally)
            _realm.Feature<RallyFeature>().Found(march, place, TimeSpan.Zero, default, march.Troop.battleData.curSoldierAmount);
        else
            Map.Marches.Go(march, default, place.objectId);
    }

    [Fact]
    public void The_alliance_sees_what_a_lost_fight_has_cost()
    {
        var (told, isOver) = (0L, false);
        InRealm(() =>
        {
            // Twist sees the messages to this player and hands each on unchanged. The test only
            // reads the player's power from the alliance's updates and keeps the latest.
            Player.Twist = message =>
            {
                if (message is SC_ALLIANCE_MEMBER_UPDATE { allianceMemberData: var member } && member.characterId == Player.CharacterId)
                    told = member.godPower;
                return message;
            };
            var battles = _realm.Feature<BattleFeature>();
            // The monster of the highest level, against which 500 soldiers have no chance.
            var monster = Map.Objects.OfType<NPCData>().MaxBy(static one => one.npcLevel)!;
            battles.Ended += fight => isOver |= fight.Defender.Shown == monster;
            Assert.True(battles.Engage(Muster(Player, 500), battles.MonsterOf(monster, monster.troop, leader: null)));
        });
        Until(() => isOver);
        // The last number told to the alliance has to be the power after the losses, computed anew
        // here.
        InRealm(() => Assert.Equal(_realm.People.Describe(Player).Power, told));
    }

    /// <summary>Several troops may attack one monster: the game proposes two against a strong camp, and neighbours hunt, too.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_stands_when_a_monster_falls_has_beaten_it(bool isWithNeighbour)
    {
        var battles = _realm.Feature<BattleFeature>();
        var troops = new List<BattleRecord.Troop>();
        var beaten = 0L;
        InRealm(() =>
        {
            var monster = Map.Objects.OfType<NPCData>().First(static one => one.npcLevel == 8);
            // Each attacker fights the monster in a fight of its own, so the troops of all records
            // are collected.
            battles.Ended += fight => troops.AddRange(fight.Defender.Shown == monster ? fight.Attacker.Troops : []);
            beaten = Beaten();
            // The first troop is the strong one, either a neighbour's or the player's own under a
            // second commander; the 4,000 attack along with it.
            var ally = isWithNeighbour ? MusterNeighbour() : Muster(Player, 60_000, leader: 2);
            foreach (var march in new[] { ally, Muster(Player, 4_000) })
                Assert.True(battles.Engage(march, battles.MonsterOf(monster, monster.troop, leader: null)));
        });
        // Both fights have to end, also that of the troop which didn't strike the last blow.
        Until(() => troops.Count == 2);
        InRealm(() =>
        {
            // One troop when the ally is a neighbour, two when both belong to the player. Each of
            // them gains experience.
            var own = troops.FindAll(troop => troop.March!.Owner == Player);
            Assert.All(own, static troop => Assert.True(troop.Experience > 0));
            // Only one troop gets the treasure.
            Assert.Single(own, static troop => troop.Loot.Count > 0);
            // The player's count rises by one for one monster, even if two of his troops fought
            // it.
            Assert.Equal(beaten + 1, Beaten());
        });

        long Beaten() => Player.Part<Statistics>().Counts.GetValueOrDefault(ECharacterStatisticType.MonsterKillSuccess);

        // Takes the city with the highest temple level, whose troop is likely to be strong.
        March MusterNeighbour()
        {
            var city = Map
                .Objects.OfType<CityData>()
                .Where(one => one.characterId != Player.CharacterId)
                .MaxBy(static one => one.templeLevel)!;
            return Map.Marches.MakeForNeighbour(city, city.position)!;
        }
    }

    [Fact]
    public void Of_two_fights_at_once_only_the_one_that_goes_on_is_kept_as_if_it_had_cost_nothing()
    {
        const int Amount = 60_000;
        var battles = _realm.Feature<BattleFeature>();
        March march = null!;
        var cost = 0L;
        InRealm(() =>
        {
            // Adds up the losses of the fights that have ended. A fight that still goes on isn't
            // in it.
            battles.Ended += fight =>
                cost += fight.Attacker.Troops.Sum(static troop => troop.Soldiers.Sum(static kind => kind.start - kind.end));
            march = Muster(Player, Amount);
            // Bands of different strength, so that the fight against level 5 ends while that
            // against level 9 is still going on.
            foreach (var level in new[] { 5, 9 })
            {
                var monster = Map.Objects.OfType<NPCData>().First(one => one.npcLevel == level);
                Assert.True(battles.Engage(march, battles.MonsterOf(monster, monster.troop, leader: null)));
            }
        });
        Until(() => cost > 0);
        InRealm(() =>
        {
            // Stores the player's troops now, while one fight is over and the other isn't.
            _realm.Feature<MarchFeature>().Keep(Player);
            var kept = Player.Part<TroopsAway>().All.Single().Soldiers.Where(static group => group.state == ESoldierState.Alive);
            // Example: if the finished fight cost 400 and the running one 900 so far, 59,600 are
            // kept and 58,700 stand. The finished loss is final, and the running one is left out.
            Assert.Equal(Amount - cost, kept.Sum(static group => group.amount));
            // Makes sure that the running fight has indeed cost something; otherwise the check
            // before it would prove nothing.
            Assert.True(Standing(march) < Amount - cost);
        });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_troops_that_take_a_city_together_both_carry_plunder(bool isPlayers)
    {
        if (isPlayers)
            Enter(8);
        var troops = new List<BattleRecord.Troop>();
        var savings = 0L;
        InRealm(() =>
        {
            var city = isPlayers ? ExposeSecondPlayer() : FindNeighbour();
            // Read before the fight, since the plunder reduces the stores.
            savings = _realm.Feature<BattleFeature>().StoresOf(city).Sum(static store => store.Amount);
            _realm.Feature<BattleFeature>().Ended += fight => troops.AddRange(fight.Defender.Shown == city ? fight.Attacker.Troops : []);
            foreach (var leader in new[] { 1, 2 })
            {
                var march = Muster(Player, 12_000, leader);
                // Both troops start 30 from the city, so that they arrive together and share the
                // victory.
                march.Troop.position = city.position + new Vector2(30, 0);
                Map.Marches.Go(march, default, city.objectId);
            }
        });
        Until(() => troops.Count == 2);
        InRealm(() =>
        {
            Assert.All(troops, static troop => Assert.NotEmpty(troop.Plunder));
            // Each gets something, but together no more than there was: the same stores must not
            // be given out twice.
            Assert.True(troops.Sum(static troop => troop.Plunder.Sum(static one => one.amount)) <= savings);
        });

        CityData FindNeighbour()
        {
            var city = Map
                .Objects.OfType<CityData>()
                .First(one => one is { usingPeaceShield: false, templeLevel: > 10 } && one.allianceId != Home.allianceId);
            // Leaves so few in each group that two troops of 12,000 win easily.
            _realm.People.NeighbourOf(city.characterId)!.Soldiers.ForEach(static group => group.amount = 1_000);
            return city;
        }

        CityData ExposeSecondPlayer()
        {
            var player = _realm.PlayerOf(8)!;
            // He can't be attacked as long as he shares an alliance with the attacker, and a
            // shield would protect him too, so both are taken away, along with most of his
            // soldiers.
            _realm.Alliances.Leave(_realm.Alliances.Of(player)!, player.CharacterId);
            player.Part<Army>().Soldiers.Clear();
            player.Part<Army>().Soldiers[(Player.Part<Army>().Soldiers.Keys.First().TemplateId, ESoldierState.Alive)] = 1_000;
            // Gives him stores large enough that there is plunder for both troops.
            player.Part<Wallet>().Currencies[ECurrencyType.Food] = 1_000_000_000;
            Map.CityOf(player).usingPeaceShield = false;
            return Map.CityOf(player);
        }
    }

    [Fact]
    public void A_skill_with_a_range_strikes_all_whom_its_caster_fights_and_what_it_takes_adds_to_others()
    {
        var arena = new Arena();
        InRealm(() =>
        {
            var commander = _realm.Tables.CommanderBasic.GetDataNode("Guoheng")!;
            var caster = Fighter(default, _realm.Feature<CommanderFeature>().Make(commander));
            // Two stand 10 away from the caster on opposite sides, and the third stands 90 away,
            // outside the skill's range.
            var others = new[] { Fighter(new Vector2(10, 0)), Fighter(new Vector2(-10, 0)), Fighter(new Vector2(90, 0)) };
            // Enough rage to cast the skill right at the start, within the single second that the
            // test lets pass.
            caster.Battle.ragePoint = 10_000;
            foreach (var other in others)
            {
                // Three fights share the one caster. Each has to be listed with both of its
                // fighters, because the skill finds its targets through the caster's fights.
                var fight = new Fight(_realm, arena, caster, other);
                caster.Fights.Add(fight);
                other.Fights.Add(fight);
            }
            var attack = others[0].Attack;
            // Lowers the attack by 10 percent before the fight starts, so that the skill's own
            // weakening meets a fighter who already has such an effect.
            others[0].AddEffect(-1, "TroopsAttackDown", 10, 5);
            Assert.Equal(0.9 * attack, others[0].Attack, 1);
            // Only the first fight is started, yet the skill must also strike the enemy of the
            // second.
            caster.Fights[0].Start();
        });
        _clock.Advance(TimeSpan.FromSeconds(1));
        InRealm(() =>
        {
            var struck = arena
                .Told.OfType<SC_TROOP_SKILL_DAMAGE>()
                .SelectMany(static one => one.data)
                .Select(static one => one.targetId.objectId);
            // The ids are 1000 plus the x position: 1010 and 990 are the two near ones, and 1090,
            // the far one, must be missing.
            Assert.Equal([1010, 990], struck);
            var weakened = arena
                .Told.OfType<SC_ADD_SKILL_EFFECT>()
                .SelectMany(static one => one.data)
                .Select(static one => one.ownerObjectId);
            Assert.Equal([1010, 990], weakened);
        });

        // Builds a fighter of 10,000 soldiers of one trainable kind who exists only for this test
        // and not on the map. Its id is derived from its place, so it must not share its x with
        // another fighter.
        Fighter Fighter(Vector2 place, params CommanderData[] commanders)
        {
            var kind = _realm.Tables.Soldier.DataList.First(static row => row.IsTrainable);
            var shown = new NPCData
            {
                objectId = 1000 + (long)place.X,
                position = place,
                radius = 4,
                battleData = new FieldObjectBattleData { curSoldierAmount = 10_000, maxSoldierAmount = 10_000 },
            };
            shown.battleData.commanderId = commanders.FirstOrDefault()?.templateId ?? 0;
            return new(_realm, shown, [new SoldierData { templateId = kind.TemplateId, amount = 10_000 }]) { Commanders = commanders };
        }
    }

    /// <summary>
    /// A client knows the soldiers of both sides and what the player's bonuses and commanders are worth. From these alone it must be able
    /// to tell who will win.
    /// </summary>
    [Theory]
    [InlineData(0.75, false)]
    [InlineData(1.25, true)]
    public void A_fight_with_a_band_ends_as_the_worth_of_the_troop_foretells(double strength, bool isWon)
    {
        List<Fight> fights = [];
        InRealm(() =>
        {
            // The two commanders of the highest level; the first leads and the second assists. The
            // same two go into the forecast and into the fight, otherwise the two couldn't agree.
            var leaders = Player.Part<Army>().Commanders.Values.OrderByDescending(static one => one.level).Take(2).ToList();
            var (main, sub) = (CommanderStats.Of(_realm.Tables, leaders[0]), CommanderStats.Of(_realm.Tables, leaders[1]));
            // One band of each level above 7 is enough, as each gets a fight of its own.
            foreach (var band in Map.Objects.OfType<NPCData>().Where(static one => one.npcLevel > 7).DistinctBy(static one => one.npcLevel))
            {
                // The troop has the same kinds of soldiers as the enemy, so that only their number and the commanders make a difference.
                var kinds = band.troop.soldierData.ConvertAll(group =>
                    (_realm.Tables.Soldier.GetDataNodeByIndex(group.templateId), group.amount)
                );
                // The edge says how much more the player's soldiers are worth than the enemy's.
                // With an edge of 1.5, a strength of 0.75 gives half the enemy's number: 500
                // against 1,000. A strength of 1.25 gives 833, which should win although it is
                // fewer.
                var share = strength / FightRules.GetEdge(_realm.Tables, _realm.Stats.Of(Player), kinds, main, sub);
                var soldiers = band.troop.soldierData.ConvertAll(group => new SoldierData
                {
                    templateId = group.templateId,
                    amount = (long)(share * group.amount),
                });
                var count = soldiers.Sum(static group => group.amount);
                // Exists only for this fight. The negative id keeps it apart from the band and
                // from the troops of the other fights.
                var troop = new UserTroopData
                {
                    objectId = -band.objectId,
                    battleData = new FieldObjectBattleData
                    {
                        commanderId = leaders[0].templateId,
                        curSoldierAmount = count,
                        maxSoldierAmount = count,
                        ragePoint = BattleFeature.FirstRage,
                    },
                };
                var attacker = new Fighter(_realm, troop, soldiers) { Owner = Player, Commanders = leaders };
                var leader = _realm.Tables.NpcLevel.GetDataNodeByIndex(band.npcTemplateId)!.RefNodeBy_TroopPreset()!;
                var battles = _realm.Feature<BattleFeature>();
                // The band fights under the main commander of its preset, which is looked up by
                // its template.
                var defender = battles.MonsterOf(band, band.troop, leader.RefNodeBy_MainCommanderBasicSet());
                fights.Add(new Fight(_realm, new Arena(), attacker, defender));
                attacker.Fights.Add(fights[^1]);
                defender.Fights.Add(fights[^1]);
                fights[^1].Start();
            }
        });
        // Goes second by second, so that the rounds of all fights are played in turn.
        for (var round = 0; round < 100; round++)
            _clock.Advance(TimeSpan.FromSeconds(1));
        // Assert.All passes on an empty list, so a realm without such bands has to fail here.
        Assert.NotEmpty(fights);
        Assert.All(fights, fight => Assert.Equal(isWon, fight.Winner == fight.Attacker));
    }

    /// <summary>
    /// Stands in for the map around a fight: it keeps the messages for the test to read and ignores
    /// everything else, so the end of a fight has no consequences in the realm.
    /// </summary>
    private sealed class Arena : IArena
    {
        public List<OBase.Network.INetworkSerializable> Told { get; } = [];

        public void Show(Fighter one) { }

        public void Tell(Fighter about, OBase.Network.INetworkSerializable message) => Told.Add(message);

        public void Played(Fight fight) { }

        public void Decide(Fight fight) { }
    }

    // Lets a neighbour with few soldiers attack the troop from ahead.
    private void FallUpon(March victim)
    {
        var neighbour = Map
            .Objects.OfType<CityData>()
            .First(one => one.templeLevel > 5 && _realm.People.PlayerOf(one.characterId) is null && one.allianceId != Home.allianceId);
        // Asks for the troop's present position, as it may be on its way.
        var place = Map.Marches.Present(victim.Troop).position;
        // A quarter of the victim's number, so that the victim survives the fight and can go on.
        var attacker = Map.Marches.MakeForNeighbour(neighbour, place, victim.Troop.battleData.curSoldierAmount / 4)!;
        // A fifth of the way from the victim to its target: if it stands at 0 and goes to 100, the
        // attacker waits at 20. The victim therefore needs its target before this is called.
        attacker.Troop.position = Vector2.Lerp(place, victim.Move.targetPosition, 0.2f);
        attacker.IsOneOff = true;
        Map.Marches.Go(attacker, victim.Troop.position, victim.Troop.objectId);
    }

    /// <summary>
    /// Brings another player into the first player's alliance. Only neighbours who don't lead it
    /// are removed to make room, so players who joined through an earlier call stay.
    /// </summary>
    private void Ally(Player other)
    {
        if (_realm.Alliances.Of(other) is { } former)
            _realm.Alliances.Leave(former, other.CharacterId);
        var alliance = _realm.Alliances.Of(Player)!;
        alliance.Members.RemoveAll(one => one.Rank != EAllianceMemberRank.Leader && _realm.People.PlayerOf(one.CharacterId) is null);
        Assert.Equal(EResultCS.Success, _realm.Alliances.Join(alliance, other.CharacterId));
    }

    /// <summary>
    /// Joins through the client's own request and asserts that it is accepted; afterwards the troop
    /// is still on its way. The number selects both player and client.
    /// </summary>
    private void Join(Rally rally, int client, long amount)
    {
        var soldiers = _realm.Players.ElementAt(client).Part<Army>().Soldiers.First(one => one.Value >= amount).Key;
        _clients[client]
            .Send(
                new CS_RALLY_PARTICIPATION
                {
                    rallyObjectId = rally.Id,
                    commanderId = 1,
                    soldierList = [new SoldierData { templateId = soldiers.TemplateId, amount = amount }],
                }
            );
        Assert.Equal(EResultCS.Success, _clients[client].Await<SC_RALLY_PARTICIPATION>().result);
    }

    /// <summary>
    /// Takes the soldiers from the army and returns a march that has no target yet; the caller
    /// sends it off, founds a rally with it or puts it into a fight. Needs one living kind that
    /// covers the whole amount, and another leader for each march that is out at the same time.
    /// </summary>
    private March Muster(Player player, long amount, int leader = 1)
    {
        var kind = player.Part<Army>().Soldiers.First(one => one.Key.State == ESoldierState.Alive && one.Value >= amount).Key;
        return _realm
            .Feature<MarchFeature>()
            .Muster(player, leader, 0, [new SoldierData { templateId = kind.TemplateId, amount = amount }], new MoveTargetData());
    }

    private void Until(Func<bool> isSo) => _realm.Until(isSo);

    private void InRealm(Action action) => _realm.Do(action);
}
