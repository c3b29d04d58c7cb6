/*
 * Runs orders of one player's client against a grown realm while their targets change or turn out
 * to be forbidden, and checks what comes back. A test picks or prepares a target with FindTarget,
 * FindFreePlace or LetGather, and gives the order with Send or Ask. It then alters the world
 * through Make or InRealm and waits with Until before it asserts. Targets must be picked before
 * they are spoiled, because the pickers skip shielded cities and occupied gathering points. Realm,
 * client, clock and fault list are built anew for each test case, and Dispose raises the faults
 * that the realm reported along the way.
 */
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests what happens when a target changes while a troop is on the way or fights: the troop goes home, nobody is harmed, and its owner is
/// told.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class ErrandTests : IDisposable
{
    /// <summary>
    /// Send gives the same troop order for Attack, Fight, FightGatherer, Support and Guard; the
    /// target makes the difference. For the two Fight kinds the test also holds the change back
    /// until the target has lost soldiers, while for the others it comes when the order has been
    /// accepted.
    /// </summary>
    public enum Kind
    {
        Attack,
        Fight,
        FightGatherer,
        Support,
        Guard,
        Carriage,
        Spy,
        Rally,
    }

    /// <summary>
    /// "Other" is whoever owns the target city or, when the target is a gathering point, the city
    /// whose troop gathers there. Make resolves this before it applies the change.
    /// </summary>
    public enum Change
    {
        CityMoves,
        OtherLeaves,
        PlayerLeaves,
        OtherJoins,
        ShieldGoesUp,
    }

    private readonly SteppedClock _clock = new();
    /// <summary>
    /// Filled by the realm through its Failed callback, and thrown only in Dispose, so a test can
    /// fail there although its own assertions have passed.
    /// </summary>
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;
    private readonly Client _client;

    public ErrandTests()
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
        _client = Client.Login(_realm, 7);
    }

    /// <summary>
    /// The faults come last, so that what goes wrong while the client and the realm are being
    /// closed is reported too, and both are closed before anything is thrown.
    /// </summary>
    public void Dispose()
    {
        _client.Dispose();
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// Single also enforces that these tests run with exactly one player; the owners of the other
    /// cities are neighbours, whom the realm plays itself.
    /// </summary>
    private Player Player => _realm.Players.Single();
    private MapFeature Map => _realm.Feature<MapFeature>();
    private CityData Home => Map.CityOf(Player);
    /// <summary>
    /// Looked up anew on each use. After Change.PlayerLeaves there is nothing left to find, so code
    /// that needs the alliance has to read it before that.
    /// </summary>
    private Alliance Alliance => _realm.Alliances.Of(Player)!;

    [Theory]
    [InlineData(Kind.Attack, Change.CityMoves, EMailContentsType.FailReportAttack)]
    [InlineData(Kind.Attack, Change.ShieldGoesUp, EMailContentsType.FailReportAttack)]
    [InlineData(Kind.Attack, Change.OtherJoins, EMailContentsType.FailReportAttack)]
    [InlineData(Kind.Fight, Change.CityMoves, EMailContentsType.BattleReport)]
    [InlineData(Kind.Fight, Change.ShieldGoesUp, EMailContentsType.BattleReport)]
    [InlineData(Kind.FightGatherer, Change.OtherJoins, EMailContentsType.BattleReport)]
    [InlineData(Kind.Support, Change.CityMoves, EMailContentsType.AssistFail)]
    [InlineData(Kind.Support, Change.OtherLeaves, EMailContentsType.AssistFail)]
    [InlineData(Kind.Support, Change.PlayerLeaves, EMailContentsType.AssistFail)]
    [InlineData(Kind.Guard, Change.PlayerLeaves, EMailContentsType.AssistFail)]
    [InlineData(Kind.Carriage, Change.CityMoves, EMailContentsType.AssistFail)]
    [InlineData(Kind.Carriage, Change.OtherLeaves, EMailContentsType.AssistFail)]
    [InlineData(Kind.Spy, Change.CityMoves, EMailContentsType.FailReportScout)]
    [InlineData(Kind.Spy, Change.ShieldGoesUp, EMailContentsType.ScoutFailedReport)]
    [InlineData(Kind.Rally, Change.CityMoves, null)]
    [InlineData(Kind.Rally, Change.OtherJoins, null)]
    [InlineData(Kind.Rally, Change.ShieldGoesUp, null)]
    public void Who_is_no_longer_welcome_goes_home(Kind kind, Change change, EMailContentsType? news)
    {
        FieldObjectData target = null!;
        var soldiers = 0L;
        List<BattleRecord> fights = [];
        InRealm(() =>
        {
            // Counted before the order goes out, to be compared with the number after the troop's
            // return.
            soldiers = AtHome();
            // A guard goes to a building of the player's own alliance, and for a building
            // FindTarget ignores isFriend. Support and carriages need an ally's city, all other
            // kinds a stranger's.
            target = FindTarget(isFriend: kind is Kind.Support or Kind.Carriage, isBuilding: kind == Kind.Guard);
            if (kind == Kind.FightGatherer)
                target = LetGather((CityData)target);
            // Other fights may end in the realm meanwhile, so only records whose defender is this
            // very target object are kept.
            _realm.Feature<BattleFeature>().Ended += record => fights.AddRange(record.Defender.Shown == target ? [record] : []);
        });
        Send(kind, target);
        // Makes the rally set out now; otherwise it would still gather for the minutes of
        // readyTime that Send asked for.
        if (kind == Kind.Rally)
            _client.Command("RallyMoveStart");
        var isFight = kind is Kind.Fight or Kind.FightGatherer;
        // The first losses prove that the fight is under way, so the change interrupts it rather
        // than the march.
        if (isFight)
            Until(() => target.battleData.curSoldierAmount < target.battleData.maxSoldierAmount);
        InRealm(() => Make(change, target));
        // Troops, carriages and scouts are counted in three different places, and the errand is
        // over only when the player has none of them outside.
        Until(() =>
            Map.Marches.OwnedBy(Player).Count + _realm.Feature<CarriageFeature>().CountOf(Player) == 0
            && !Map.Objects.Any(one => one is ScoutObjectData scout && scout.characterId == Player.CharacterId)
        );
        // A change during a fight must end that one fight without starting another, and a change
        // on the way must prevent the fight altogether.
        Assert.Equal(isFight ? 1 : 0, fights.Count);
        Assert.DoesNotContain(fights, static fight => fight.Attacker.HasWon);
        // Only a city has this state. For a gathering point or an alliance building the fallback
        // equals the expected value, so the line checks nothing there.
        Assert.Equal(ESocialBuildingState.Normal, (target as CityData)?.buildingState ?? ESocialBuildingState.Normal);
        // A fight may cost soldiers, so the number has to be the same only where none took place.
        if (!isFight)
            Assert.Equal(soldiers, AtHome());
        // A carriage that comes back with its load must not use up the amount that the player may
        // send in a day.
        Assert.Equal(0, Player.Part<CarriageBook>().SentToday);
        // The rally rows pass null, and for them no mail is checked.
        if (news is not null)
            Assert.Contains(Player.Part<Mailbox>().Mails, mail => mail.contentsType == news);
    }

    [Theory]
    [InlineData(EFieldObjectType.AllianceBuilding, EResultCS.FailedTroopMoveInvalidTarget)]
    [InlineData(EFieldObjectType.Crack, EResultCS.FailedTroopMoveInvalidTarget)]
    [InlineData(EFieldObjectType.City, EResultCS.FailedTargetUsedPeaceShield)]
    public void An_attack_that_can_only_come_to_nothing_is_refused_and_costs_no_shield(EFieldObjectType kind, EResultCS refusal)
    {
        FieldObjectData target = null!;
        InRealm(() =>
        {
            // The pattern both excludes places without an alliance, whose id is 0, and captures
            // the id, so that it can be compared with the player's own.
            target = Map.Objects.First(one => one.type == kind && StationFeature.AllianceOf(one) is not 0 and var id && id != Alliance.Id);
            // Each kind of target is made unassailable in its own way: a city gets a shield, an
            // alliance building is set on fire, and a crack is closed.
            if (target is CityData city)
                city.usingPeaceShield = true;
            else if (target is AllianceBuildingData building)
                _realm.Feature<HoldingFeature>().Ignite(building, _realm.People.Describe(Player));
            else
                _realm.Feature<ConquestFeature>().All.First(one => one.ObjectId == target.objectId).State = EOccupiedBuildingState.Closed;
        });
        // The player gets a shield of his own, so that the last assertion can show that a refused
        // attack leaves it in place.
        _client.Command("BuffAdd", "PeaceShield_8H");
        var soldiers = Player.Part<Army>().Soldiers.First(static one => one.Key.State == ESoldierState.Alive && one.Value > 0).Key;
        // A single living soldier is enough, because the order should fail on account of its
        // target and not of its troop.
        var order = new CS_TROOP_MAKE
        {
            commanderId = 1,
            soldierList = [new SoldierData { templateId = soldiers.TemplateId, amount = 1 }],
            targetData = new MoveTargetData { targetObjectId = target.objectId, targetPosition = target.position },
        };
        Assert.Equal(refusal, Ask<SC_TROOP_MAKE>(order).result);
        Assert.True(_realm.Feature<BuffFeature>().Has(Player, EBuffType.PeaceShield));
    }

    [Theory]
    [InlineData(EFieldObjectType.GatherObject)]
    [InlineData(EFieldObjectType.NPC)]
    public void A_neighbour_who_is_there_first_leaves_the_player_his_target(EFieldObjectType kind)
    {
        // FindFreePlace only returns objects more than 100 from the player's home, so a rival who
        // starts 30 from the target has by far the shorter way.
        const float Head = 30;
        FieldObjectData target = null!;
        March rival = null!;
        var isSnatched = false;
        InRealm(() =>
        {
            target = FindFreePlace(kind);
            // The rival belongs to the nearest stranger's city, but is set down beside the target
            // before Go, so that his march starts from there.
            rival = Map.Marches.MakeForNeighbour((CityData)FindTarget(isFriend: false, isBuilding: false), target.position)!;
            rival.Troop.position = target.position + new System.Numerics.Vector2(Head, 0);
            Map.Marches.Go(rival, target.position, target.objectId);
        });
        Send(Kind.Attack, target);
        Until(() =>
        {
            // Gathering and fighting are passing states, so they are noted at each check; looking
            // only at the end could miss a rival who came and went.
            isSnatched |= rival.Gathering is not null || _realm.Feature<BattleFeature>().Attacks(rival, target.objectId);
            return Map.Marches.OwnedBy(Player).Count == 0;
        });
        Assert.False(isSnatched);
    }

    [Fact]
    public void A_stranger_neither_moves_away_nor_becomes_an_ally_while_a_rally_gathers_against_him()
    {
        CityData target = null!;
        InRealm(() =>
        {
            // The stranger is brought close to the player's home and loses his shield, so that a
            // rally against him is accepted.
            var place = Map.FreePlace(50, _realm.Random, Home.position);
            target = (CityData)
                Map.Find(
                    _realm.People.Neighbours.First(one => one.SettledFor == 0 && _realm.Alliances.Of(one.CharacterId) is null).CityId
                )!;
            target.usingPeaceShield = false;
            Map.MoveCity(target, place, ETeleportType.Random);
            // With instant joining nobody has to approve a newcomer, so nothing but the rally
            // itself keeps the target out of the player's alliance.
            Alliance.JoinType = EAllianceJoinType.Instant;
        });
        Send(Kind.Rally, target);
        var position = target.position;
        // Each command may pick some other neighbour, so both are repeated a hundred times to give
        // this one ample chance to be chosen.
        for (var turn = 0; turn < 100; turn++)
        {
            _client.Command("NeighbourMove");
            _client.Command("AllianceNewcomer");
        }
        // Alliance id 0 means that he still belongs to none. The tuple checks place and alliance
        // at once and shows both when it fails.
        Assert.Equal((position, 0L), (target.position, target.allianceId));
    }

    [Fact]
    public void An_order_that_can_only_come_to_nothing_is_refused_before_anything_is_paid()
    {
        FieldObjectData ownPoint = null!,
            alliesPoint = null!,
            shielded = null!,
            fort = null!;
        var (asleep, ruined) = (0, 0);
        InRealm(() =>
        {
            // The ally has to occupy his point first. FindFreePlace then skips it, whereas in the
            // other order both variables would hold the same nearest point.
            alliesPoint = LetGather((CityData)FindTarget(isFriend: true, isBuilding: false));
            ownPoint = FindFreePlace(EFieldObjectType.GatherObject);
            // Picked before its shield goes up, because FindTarget only returns cities without
            // one.
            shielded = FindTarget(isFriend: false, isBuilding: false);
            fort = FindTarget(isFriend: true, isBuilding: true);
            ((CityData)shielded).usingPeaceShield = true;
            var memorials = Player.Part<Memorials>().States;
            asleep = memorials.First(static one => one.Value == EMemorialState.Deactive).Key;
            ruined = memorials.First(static one => one.Value == EMemorialState.Restorable).Key;
        });
        // The first order of each sort must succeed. This shows that the later refusals come from
        // the changed situation and not from a malformed order.
        Assert.Equal(EResultCS.Success, March(ownPoint));
        Assert.Equal(EResultCS.Success, March(fort));
        // The point counts as taken by the player only once his troop has arrived and gathers.
        Until(() => ((GatherObjectData)ownPoint).troopObjectId != 0);
        // Scouts 0 and 1 are sent out here and scout 2 stays idle, so the refusals below can't be
        // due to a busy scout.
        Assert.Equal(EResultCS.Success, Restore(scout: 0));
        Assert.Equal(EResultCS.Success, Wake(scout: 1));

        (string Order, Func<EResultCS> Give, EResultCS Refusal)[] orders =
        [
            ("gather where an own troop gathers", () => March(ownPoint), EResultCS.FailedTroopMoveInvalidTarget),
            ("gather where an ally gathers", () => March(alliesPoint), EResultCS.FailedTroopMoveInvalidTarget),
            ("send a second troop to a fort", () => March(fort), EResultCS.FailedStationAlreadyExistStationedTroop),
            ("spy on a city under a shield", () => Spy(shielded), EResultCS.FailedScoutProtectionByPeaceShield),
            ("restore what a scout is on its way to", () => Restore(scout: 2), EResultCS.FailedScoutFogAlreadyStart),
            ("wake what a scout is on its way to", () => Wake(scout: 2), EResultCS.FailedScoutFogAlreadyStart),
        ];
        foreach (var (order, give, refusal) in orders)
        {
            // The snapshot is taken anew for each order, so a cost is blamed on the order that
            // caused it. The order's text stands in both tuples only to name the case when an
            // assertion fails.
            var before = Owned();
            Assert.Equal((order, refusal), (order, give()));
            Assert.Equal((order, before), (order, Owned()));
        }

        EResultCS March(FieldObjectData target)
        {
            var army = Player.Part<Army>();
            // Takes a commander who is in the city at this moment, so that a second march isn't
            // refused because its commander is away.
            var order = new CS_TROOP_MAKE
            {
                commanderId = army.Commanders.Values.First(static one => one.state == ECommanderStateType.InCity).templateId,
                soldierList = [SoldierData.Of(army.Soldiers.First(static one => one.Key.State == ESoldierState.Alive).Key.TemplateId, 10)],
                targetData = new MoveTargetData { targetObjectId = target.objectId, targetPosition = target.position },
            };
            return Ask<SC_TROOP_MAKE>(order).result;
        }

        EResultCS Spy(FieldObjectData target) =>
            Ask<SC_SCOUT_RECON>(new CS_SCOUT_RECON { scoutIndex = 2, targetObjectId = target.objectId }).result;

        EResultCS Restore(int scout) =>
            Ask<SC_MEMORIAL_RESTORE>(new CS_MEMORIAL_RESTORE { scoutIndex = scout, spawnTemplateId = ruined }).result;

        EResultCS Wake(int scout) =>
            Ask<SC_MEMORIAL_ACTIVATE>(new CS_MEMORIAL_ACTIVATE { scoutIndex = scout, spawnTemplateId = asleep }).result;

        (long, long, long, int) Owned()
        {
            // Sums up what an order could use: currencies, points, soldiers, and the troops and
            // scouts that are out. If a refused order took payment or sent somebody off, one of
            // the four numbers would differ.
            var wallet = Player.Part<Wallet>();
            var isOut = Map.Objects.Count(one => one is ScoutObjectData scout && scout.characterId == Player.CharacterId);
            return (
                wallet.Currencies.Values.Sum(),
                wallet.Points.Values.Sum(static one => one.amount),
                AtHome(),
                Map.Marches.OwnedBy(Player).Count + isOut
            );
        }
    }

    // Returns the nearest free object of this kind that is so far away that another troop can be there first.
    private FieldObjectData FindFreePlace(EFieldObjectType kind) =>
        Map
            .Objects.Where(one => one.type == kind && one is not GatherObjectData { troopObjectId: not 0 })
            .Where(one => System.Numerics.Vector2.Distance(one.position, Home.position) > 100)
            .MinBy(one => System.Numerics.Vector2.Distance(one.position, Home.position))!;

    /// <summary>
    /// Sets a troop of this city, with at most 900 soldiers, straight to gathering, without a march
    /// that the test would have to wait for. Returns the point that it occupies, which
    /// FindFreePlace no longer offers afterwards.
    /// </summary>
    private GatherObjectData LetGather(CityData home)
    {
        var point = (GatherObjectData)FindFreePlace(EFieldObjectType.GatherObject);
        var march = Map.Marches.MakeForNeighbour(home, point.position, mostSoldiers: 900)!;
        Assert.True(Map.Marches.Gather(march, point));
        return point;
    }

    /// <summary>
    /// Adds up all states, as the state is part of the key; a soldier who changes from one state to
    /// another still counts.
    /// </summary>
    private long AtHome() => Player.Part<Army>().Soldiers.Values.Sum();

    /// <summary>
    /// For a city, the comparison reads as (same alliance) == isFriend. With the home in alliance
    /// 3, a city of alliance 3 fits isFriend: true, and one of alliance 4 gives false == false and
    /// fits isFriend: false. The player's own city is left out, as it would otherwise be the
    /// nearest friend.
    /// </summary>
    private FieldObjectData FindTarget(bool isFriend, bool isBuilding) =>
        isBuilding
            ? Map.Find(Alliance.Buildings[0].objectId)!
            : Map
                .Objects.OfType<CityData>()
                .Where(city =>
                    city is { usingPeaceShield: false, buildingState: ESocialBuildingState.Normal, templeLevel: > 5 } && city != Home
                )
                .Where(city => city.allianceId == Home.allianceId == isFriend)
                .MinBy(city => System.Numerics.Vector2.Distance(city.position, Home.position))!;

    /// <summary>
    /// Gives the order that belongs to the kind and asserts that it is accepted, so a test that
    /// goes on from here knows that the errand has begun.
    /// </summary>
    private void Send(Kind kind, FieldObjectData target)
    {
        var goal = new MoveTargetData { targetObjectId = target.objectId, targetPosition = target.position };
        var soldiers = Player.Part<Army>().Soldiers.First(static one => one.Key.State == ESoldierState.Alive && one.Value >= 1000).Key;
        List<SoldierData> troop = [new SoldierData { templateId = soldiers.TemplateId, amount = 1000 }];
        switch (kind)
        {
            case Kind.Spy:
                Assert.Equal(EResultCS.Success, Ask<SC_SCOUT_RECON>(new CS_SCOUT_RECON { targetObjectId = target.objectId }).result);
                break;
            case Kind.Carriage:
                var load = new CS_ASSIST_REQUEST
                {
                    index = _realm.Tables.FieldObjectAssistCarriage.DataList[0].Index,
                    targetId = ((CityData)target).characterId,
                    data = [new CurrencyData { type = ECurrencyType.Food, amount = 100 }],
                };
                // Fills the store well beyond the 100 food of the load, so that the request can't
                // fail for want of food.
                InRealm(() => Player.Part<Wallet>().Currencies[ECurrencyType.Food] = 1_000_000_000);
                Assert.Equal(EResultCS.Success, Ask<SC_ASSIST_RESPONSE>(load).result);
                break;
            case Kind.Rally:
                var call = new CS_RALLY_START
                {
                    targetObjectId = target.objectId,
                    commanderId = 1,
                    readyTime = _realm.Tables.RallyBasic.RallyReadyMinuteList[0].Minute,
                    soldierList = troop,
                };
                Assert.Equal(EResultCS.Success, Ask<SC_RALLY_START>(call).result);
                break;
            // Covers attacks, support and guards alike: the client only names a target, and the
            // realm derives from it what the troop is to do there.
            default:
                var march = new CS_TROOP_MAKE
                {
                    commanderId = 1,
                    soldierList = troop,
                    targetData = goal,
                    returnOnNPCBattleEnd = true,
                };
                Assert.Equal(EResultCS.Success, Ask<SC_TROOP_MAKE>(march).result);
                break;
        }
    }

    /// <summary>
    /// Sends a request and returns the answer of type T that the client receives, so T has to be
    /// the answer that belongs to this request.
    /// </summary>
    private T Ask<T>(OBase.Network.INetworkSerializable request)
        where T : OBase.Network.INetworkSerializable
    {
        _client.Send(request);
        return _client.Await<T>();
    }

    private void Make(Change change, FieldObjectData target)
    {
        var alliances = _realm.Alliances;
        // A gathering point leads to the march that occupies it and from there to its home city.
        // For an alliance building this stays null, which is why Guard is only combined with
        // PlayerLeaves, the one change that needs no city.
        var city = target as CityData ?? Map.Marches.Find((target as GatherObjectData)?.troopObjectId ?? 0)?.Home;
        switch (change)
        {
            case Change.CityMoves:
                // Looks for the new place around a point 500 away from the old one, so that the
                // troop can't find the city where it was sent.
                Map.MoveCity(
                    city!,
                    Map.FreePlace(300, _realm.Random, city!.position + new System.Numerics.Vector2(500, 0)),
                    ETeleportType.Random
                );
                break;
            case Change.OtherLeaves:
                alliances.Leave(alliances.Of(city!.characterId)!, city.characterId);
                break;
            case Change.PlayerLeaves:
                alliances.Leave(Alliance, Player.CharacterId);
                break;
            case Change.OtherJoins:
                // He has to leave his former alliance before he can join another.
                if (alliances.Of(city!.characterId) is { } former)
                    alliances.Leave(former, city.characterId);
                // Makes room for the newcomer by removing everybody but the player and the leader;
                // in a full alliance the Join below would be refused.
                Alliance.Members.RemoveAll(one => one.CharacterId != Player.CharacterId && one.CharacterId != Alliance.LeaderId);
                Assert.Equal(EResultCS.Success, alliances.Join(Alliance, city.characterId));
                break;
            case Change.ShieldGoesUp:
                city!.usingPeaceShield = true;
                Map.ShowCity(city);
                break;
        }
    }

    private void Until(Func<bool> isSo) => _realm.Until(isSo);

    private void InRealm(Action action) => _realm.Do(action);
}
