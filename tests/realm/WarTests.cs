/*
 * Runs a realm with wars switched on, logs a client in as account 7 and checks what a war changes
 * for that player, his allies and the rulers around him. Tests act in two ways: they send messages
 * and commands through the client and await the answers, or they reach into the realm's features,
 * mostly through InRealm. The realm runs on a stepped clock, so a test moves time with Advance or
 * waits with Until for a condition. War tests begin with GoToWar, which replaces the client by a
 * new one, and the fights are mostly started by SendBest. Faults that the realm reports are
 * gathered and thrown in Dispose.
 */
using System.Numerics;
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests what neighbours and rulers of other kingdoms do to a grown city that goes to war.</summary>
[Collection(nameof(RealmHost))]
public sealed class WarTests : IDisposable
{
    /// <summary>
    /// The realm gets this as its clock, so a test can let seconds or days pass without waiting for
    /// them.
    /// </summary>
    private readonly SteppedClock _clock = new();
    /// <summary>
    /// Collects what the realm hands to Failed. Nothing is thrown until Dispose, so a test body
    /// runs to its end even if the realm has reported a fault meanwhile.
    /// </summary>
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;
    /// <summary>
    /// Not readonly, because LogInAnew puts a new connection here. Local functions that use the
    /// field therefore speak through whichever client is current.
    /// </summary>
    private Client _client;

    public WarTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                Grown = true,
                HasWars = true,
                IsTrueToLife = true,
            }
        );
        // LogInAnew uses the same account number, which brings back the same player.
        _client = Client.Login(_realm, 7);
    }

    public void Dispose()
    {
        // The realm goes after its client, and the faults come last, so that those reported while
        // the realm closes count too and a throw leaves nothing open.
        _client.Dispose();
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// Takes the first and not the only player, since one test logs in a second account and fetches
    /// that one with Last.
    /// </summary>
    private Player Player => _realm.Players.First();
    private MapFeature Map => _realm.Feature<MapFeature>();
    /// <summary>
    /// Looked up anew at each use, so its state and owner are the present ones. Single makes a test
    /// fail if there were no such place or two of them.
    /// </summary>
    private Conquest Citadel => _realm.Feature<ConquestFeature>().All.Single(static one => one.Kind == EFieldObjectType.LokiSanctuary);
    private double Watch => _realm.Feature<ConquestFeature>().WatchOf(Citadel);

    /// <summary>
    /// Must be called with a client that is logged in. Afterwards _client is another connection,
    /// while objects taken from the realm before, such as an alliance or a march, can still be
    /// compared with what the realm holds.
    /// </summary>
    private void GoToWar()
    {
        _client.Command("SeasonState", "Open");
        // Refund serves as a gift here: the player gets just what the entry to the first season in
        // the table costs, so the move cannot fail for want of means.
        InRealm(() => _realm.Wallet.Refund(Player, _realm.Wallet.Price([_realm.Tables.SvSSeason.DataList[0].EnterCostNode])));
        _client.Send(new CS_MOVE_SERVER { worldType = EWorldType.SvS });
        Assert.Equal(EResultCS.Success, _client.Await<SC_MOVE_SERVER>().result);
        LogInAnew();
    }

    /// <summary>
    /// Closes the old connection before the new login. Messages not yet read from the old one are
    /// gone, so a test must await what it needs first.
    /// </summary>
    private void LogInAnew()
    {
        _client.Dispose();
        _client = Client.Login(_realm, 7);
    }

    /// <summary>
    /// Checks the three stages in turn: locked in peace, open but out of reach for a player at
    /// home, and open to attack for one who has moved to the war.
    /// </summary>
    [Fact]
    public void The_citadel_opens_with_the_war_for_those_who_go_there_and_pays_its_first_prize_once()
    {
        // Three days pass to show that time alone does not open the citadel.
        _clock.Advance(TimeSpan.FromDays(3));
        InRealm(() => Assert.Equal(EOccupiedBuildingState.Locked, Citadel.State));
        _client.Command("SeasonState", "Open");
        // The season is open, but the player has not moved yet, so the attack is refused because
        // of where he stands.
        InRealm(() => Assert.Equal(EResultCS.FailedPassNotAttackAndRallyArea, CheckAttack()));
        GoToWar();
        InRealm(() =>
        {
            Assert.Equal(EResultCS.Success, CheckAttack());
            // Each turn takes the citadel for the player's alliance and disbands that alliance,
            // which must leave the citadel without an owner but still open. Joining another
            // alliance at the end is needed, because the next turn takes the player's alliance for
            // granted.
            for (var turn = 0; turn < 2; turn++)
            {
                _realm.Feature<ConquestFeature>().Take(Citadel, _realm.Alliances.Of(Player)!.Id);
                _realm.Alliances.Disband(_realm.Alliances.Of(Player)!);
                Assert.Equal((0L, EOccupiedBuildingState.Opened), (Citadel.AllianceId, Citadel.State));
                _realm.Alliances.Join(_realm.Alliances.All[^1], Player.CharacterId);
            }
            // The player has now conquered twice, with two alliances, and still has one letter
            // with the first prize. The prize goes by player and not by conquest.
            Assert.Single(Player.Part<Mailbox>().Mails, static mail => mail.contentsType == EMailContentsType.RewardFirstOccupy);
        });

        // Citadel is the record of the conquest, so the object that can be attacked has to be
        // found on the map by its id.
        EResultCS CheckAttack() => _realm.Feature<SiegeFeature>().CheckAttack(Player, Map.Find(Citadel.ObjectId)!);
    }

    [Fact]
    public void The_war_ends_when_its_countdown_does()
    {
        // The season message that follows the command carries finishTime, the end as the client is
        // told it. The rest of the test measures against that.
        _client.Send(new CS_CMD { cmd = "SeasonState", arg = "Open" });
        var end = _client.Await<SC_SVS_SEASON_INFO>().season.finishTime;
        // Another alliance takes the citadel early in the war. The check below then shows that
        // this does not shift the time from which its open state is counted: Since plus the
        // minutes of that state is still the war's end.
        InRealm(() => _realm.Feature<ConquestFeature>().Take(Citadel, _realm.Alliances.All[^1].Id));
        _clock.Advance(TimeSpan.FromMinutes(5));
        var row = _realm.Tables.FieldObjectOccupiedBuilding.GetDataNode(EFieldObjectType.LokiSanctuary)!;
        InRealm(() =>
            Assert.Equal(
                (EOccupiedBuildingState.Opened, end),
                (Citadel.State, Citadel.Since.AddMinutes(row.OccupiedBuildingStateSettingList[0].OpenedMinute!.Value))
            )
        );
        // Stops two seconds before the end, where the war must still be on. Three more seconds
        // lead to one second after it, so the end is pinned to within three seconds.
        _clock.Advance(end - _clock.GetUtcNow().UtcDateTime - TimeSpan.FromSeconds(2));
        InRealm(() => Assert.True(_realm.Feature<SeasonFeature>().IsWar));
        _clock.Advance(TimeSpan.FromSeconds(3));
        InRealm(() => Assert.False(_realm.Feature<SeasonFeature>().IsWar));
    }

    /// <summary>
    /// Goes through a war, the peace after it and the next war. The first war is left with a rally,
    /// a march and rivals still there, so that its end has something to clear away.
    /// </summary>
    [Fact]
    public void With_the_war_all_that_belongs_to_it_ends_and_its_rulers_come_back_stronger()
    {
        // Read before the war, because the city stands elsewhere during it and must come back to
        // exactly this place.
        var home = Map.CityOf(Player).position;
        var hillfolk = MapFeature.HillfolkOf(_realm.Tables).First().TemplateId;
        // A camp may be as near to a city as this.
        InRealm(() => Map.Monster(hillfolk, at: home + new Vector2(16.1f, 0)));
        // The first camp was put beside the city while it still stood at home. The second attempt
        // comes after the city has left, when its ground looks free.
        GoToWar();
        // The player's city will come back to this place, so no camp may be put here.
        InRealm(() => Map.Monster(hillfolk, home, reach: 0));
        _client.Command("NeighbourWar", "RallyOnMe");
        var march = SendBest(Citadel.ObjectId);
        List<Neighbour> rivals = [];
        // Rivals is a query that runs anew each time. The copy keeps the people of the first war
        // for the comparisons after they have left the map.
        InRealm(() => rivals = [.. Rivals]);
        Assert.NotEmpty(rivals);
        // After 27 hours the war is over, and the next one has not been announced.
        _clock.Advance(TimeSpan.FromHours(27));
        // Checked before the player logs in again, so the return must not depend on a login.
        InRealm(() => Assert.Empty(_realm.Part<Season>().Homes));
        LogInAnew();
        InRealm(() =>
        {
            Assert.Equal(home, Map.CityOf(Player).position);
            Assert.Empty(_realm.Feature<RallyFeature>().All);
            Assert.Null(Map.Marches.Find(march.Troop.objectId));
            Assert.Empty(Rivals);
            // Looks for the rival's alliance first and for his city only if there is none. The
            // result is null only when both are gone.
            Assert.All(rivals, rival => Assert.Null(_realm.Alliances.Of(rival.CharacterId) ?? (object?)Map.Find(rival.CityId)));
            // Lowers the old rivals to level 1, so that the next war cannot pass the check on
            // levels with what was left over from this one.
            rivals.ForEach(static rival => rival.TempleLevel = 1);
        });
        GoToWar();
        InRealm(() =>
        {
            // The same people come back, whatever their order. With a city of level 20 each must
            // have at least level 16, so the 1 set above would not do.
            Assert.Equal(rivals.Select(static one => one.Name).Order(), Rivals.Select(static one => one.Name).Order());
            Assert.All(Rivals, rival => Assert.InRange(rival.TempleLevel, Map.CityOf(Player).templeLevel - 4, 99));
        });
    }

    /// <summary>
    /// A friend with account 8 joins the player's alliance and sends a guard to an allied
    /// neighbour. The guard must stay where it is when the player goes to war, and nothing of the
    /// player's on the battlefield may be a target for it.
    /// </summary>
    [Fact]
    public void Who_goes_to_war_leaves_the_ally_whom_another_player_guards_and_is_out_of_that_ones_reach()
    {
        using var other = Client.Login(_realm, 8);
        March guard = null!;
        InRealm(() =>
        {
            var alliance = _realm.Alliances.Of(Player)!;
            var friend = _realm.Players.Last();
            // The friend may already belong to an alliance, which he has to leave before he joins
            // the player's.
            if (_realm.Alliances.Of(friend) is { } former)
                _realm.Alliances.Leave(former, friend.CharacterId);
            _realm.Alliances.Join(alliance, friend.CharacterId);
            // The ally nearest to the player's city.
            var ally = _realm.Alliances.NeighboursOf(alliance).MinBy(Distance)!;
            // A hundred soldiers are sent, so one living group must have that many. If none has,
            // First throws and the test ends here.
            var kind = friend.Part<Army>().Soldiers.First(static one => one.Key.State == ESoldierState.Alive && one.Value >= 100).Key;
            var goal = new MoveTargetData { targetObjectId = ally.CityId };
            guard = _realm
                .Feature<MarchFeature>()
                .Muster(friend, 1, 0, [new SoldierData { templateId = kind.TemplateId, amount = 100 }], goal);
        });
        // stayAt turns from zero when the guard has arrived and stays with the ally. Going to war
        // earlier would test a troop still on its way.
        Until(() => guard.Troop.stayAt != 0);
        GoToWar();
        InRealm(() =>
        {
            Assert.NotEqual(0, guard.Troop.stayAt);
            // Takes a gathering point that nobody holds and puts a troop of the player's there by
            // hand. That gives three kinds of target to try: his city, his troop, and the point
            // that the troop holds.
            var point = Map.Objects.OfType<GatherObjectData>().First(static one => one.troopObjectId == 0);
            point.troopObjectId = Map.Marches.Make(Map.CityOf(Player), point.position, null, null, []).Troop.objectId;
            foreach (var id in new[] { Map.CityOf(Player).objectId, point.troopObjectId, point.objectId })
                Assert.Equal(EResultCS.FailedTroopMoveInvalidTarget, _realm.Feature<MarchFeature>().Pay(guard.Owner!, id, 1, 0, 0, out _));
        });

        float Distance(Neighbour one) => System.Numerics.Vector2.Distance(one.Position, Map.CityOf(Player).position);
    }

    /// <summary>
    /// Each kind of flag is tried in the wrong world and the war flag also on the wrong land,
    /// before one is planted properly and must vanish later.
    /// </summary>
    [Fact]
    public void War_flags_are_planted_on_the_battlefield_alone_and_come_down_with_the_wars_end()
    {
        var own = _realm.Alliances.Of(Player)!;
        // The cells that the alliance's buildings hold at home, so a refusal there cannot come
        // from foreign ground.
        var home = own.Buildings.SelectMany(static one => one.occupationFlags.GetIndexes()).ToArray();
        var citadel = Map.Find(Citadel.ObjectId)!.position;
        // Cells of the larger square that are not in the smaller one. What remains is a narrow
        // ring around the citadel, near it but off the ground closest to it.
        var besideCitadel = TerritoryFeature
            .SquareAround(citadel, 17)
            .GetIndexes()
            .Except(TerritoryFeature.SquareAround(citadel, 15).GetIndexes())
            .ToArray();
        _client.Command("FogAllClear");
        Assert.Equal(EResultCS.FailedAllianceBuildingInvalidWorldType, Plant(EAllianceBuildingType.AllianceFlagSvS, home));
        GoToWar();
        InRealm(() => _realm.Feature<ConquestFeature>().Take(Citadel, own.Id));
        Assert.Equal(EResultCS.FailedAllianceBuildingInvalidWorldType, Plant(EAllianceBuildingType.AllianceFlag, besideCitadel));
        // Read just before a request that is refused and compared right after it: a refusal must
        // cost the alliance nothing.
        var funds = own.Currencies.Values.Sum();
        Assert.Equal(EResultCS.FailedFieldObjectOffLimitArea, Plant(EAllianceBuildingType.AllianceFlagSvS, home));
        Assert.Equal(funds, own.Currencies.Values.Sum());
        Assert.Equal(EResultCS.Success, Plant(EAllianceBuildingType.AllianceFlagSvS, besideCitadel));
        // The new building is the last in the list. It is kept as an object, since after the war
        // the check asks for this very flag and not for a place in the list.
        var flag = own.Buildings[^1];
        _clock.Advance(TimeSpan.FromHours(3));
        InRealm(() => Assert.DoesNotContain(flag, own.Buildings));
    }

    /// <summary>
    /// The player tries to move his city onto a strange alliance's land on the battlefield. It is
    /// refused until his kingdom has a colour, and then the same request for the same place
    /// succeeds.
    /// </summary>
    [Fact]
    public void A_kingdom_that_has_its_colour_shares_its_land_in_the_war()
    {
        _client.Command("FogAllClear");
        GoToWar();
        // Chosen by what it does and not by its id, so the test holds if the table's ids change.
        var item = _realm.Tables.ItemNormal.DataList.First(static row => row.TeleportInfoNode?.TeleportType == ETeleportType.Targeted);
        _client.Command("ItemCreate", $"{item.Id} 1");
        var stranger = _realm.Alliances.All.First(one => one != _realm.Alliances.Of(Player));
        // During the war, this item does not bring the city back to its own kingdom's land.
        Assert.Equal(
            EResultCS.FailedFieldObjectOffLimitArea,
            Teleport(stranger.Buildings[0].position + new System.Numerics.Vector2(30, 0))
        );
        List<System.Numerics.Vector2> land = [];
        InRealm(() =>
        {
            var flag = _realm.Tables.AllianceBuilding.DataList.First(static row => row.BuildingType == EAllianceBuildingType.AllianceFlag);
            // Builds the flag at the player's present city without a request, as no client speaks
            // for the strange alliance. Build only makes it, and Put brings it onto the map.
            var planted = _realm.Feature<TerritoryFeature>().Build(stranger, flag, Map.CityOf(Player).position);
            Map.Put(planted, planted.objectId, planted.position);
            land = [.. planted.occupationFlags.GetIndexes().Select(MiddleOf)];
        });
        // Tries the cells one by one with real requests until one is refused only because the land
        // belongs to others. Cells with some other answer are passed over. The refused tries must
        // not use up the item, because the player has been given one and needs it at the end.
        var place = land.First(one => Teleport(one) == EResultCS.FailedFieldObjectNotAllyTerritory);
        _client.Command("KingdomTitle", "King");
        var colours = _realm.Tables.ColorSetting;
        // The war's list of colours names a colour by its id, while the request wants the template
        // id, so the row has to be looked up in the general list.
        var colour = colours.ColorList.First(one => one.Id == colours.SvSKingdomColorList[^1].ColorId);
        _client.Send(new CS_SERVER_COLOR_REGISTER { colorTId = colour.TemplateId });
        Assert.Equal(EResultCS.Success, _client.Await<SC_SERVER_COLOR_REGISTER>().result);
        Assert.Equal(EResultCS.Success, Teleport(place));

        EResultCS Teleport(System.Numerics.Vector2 place)
        {
            _client.Send(new CS_TELEPORT_ITEM_USE { itemTemplateId = item.TemplateId, position = place });
            return _client.Await<SC_TELEPORT_ITEM_USE>().result;
        }
    }

    /// <summary>
    /// Turns a cell's index into a point on the map. Cell (3, 5) gives (3.5, 5.5) times the cell
    /// size, which lies half a cell from each border and so clearly within that cell.
    /// </summary>
    private static System.Numerics.Vector2 MiddleOf(TerritoryIndex cell) =>
        (new System.Numerics.Vector2(cell.x, cell.y) + new System.Numerics.Vector2(0.5f)) * TerritoryFeature.CellSize;

    // Builds at the first of the cells that has room.
    private EResultCS Plant(EAllianceBuildingType type, IEnumerable<TerritoryIndex> cells)
    {
        var row = _realm.Tables.AllianceBuilding.DataList.First(row => row.BuildingType == type);
        System.Numerics.Vector2 place = default;
        // If no cell has room, First throws. A refusal that a caller sees is therefore about the
        // kind of flag or the land, not about a lack of space.
        InRealm(() => place = cells.Select(MiddleOf).First(one => _realm.Feature<HoldingFeature>().HasRoom(row, one)));
        _client.Send(new CS_ALLIANCE_BUILDING_CREATE_REQUEST { templateId = row.TemplateId, position = place });
        return _client.Await<SC_ALLIANCE_BUILDING_CREATE_REQUEST>().result;
    }

    /// <summary>
    /// Reads the same board before and after the move to war, once for single players and once for
    /// alliances.
    /// </summary>
    [Theory]
    [InlineData(ERankingBasicType.IndividualGodPower)]
    [InlineData(ERankingBasicType.AllianceGodPower)]
    public void Rulers_of_other_kingdoms_change_nothing_in_the_rankings_of_this_one(ERankingBasicType type)
    {
        var before = Board();
        GoToWar();
        // Without rivals the two boards would be equal for no reason, so the test first makes sure
        // that there are some.
        Assert.NotEmpty(Rivals);
        Assert.Equal(before, Board());

        List<(int, long)> Board()
        {
            _client.Send(new CS_RANKING_DETAIL_POPUP_OPEN { type = type });
            // Pairs of rank and value compare by content, so two answers can be equal although
            // they are separate messages.
            return _client.Await<SC_RANKING_DETAIL_POPUP_OPEN>().rankData.ConvertAll(static row => (row.rank, row.value));
        }
    }

    /// <summary>
    /// Rulers with a kingdom above zero are strangers, while zero marks those of the player's own
    /// kingdom. The query runs at each use, so copy it to keep the people of one moment.
    /// </summary>
    private IEnumerable<Neighbour> Rivals => _realm.People.Neighbours.Where(static one => one.Kingdom > 0);

    /// <summary>
    /// Fixes the balance of the fight from both sides: the first troop must fail, and three
    /// together must be enough.
    /// </summary>
    [Fact]
    public void The_citadel_is_too_much_for_one_troop_whom_rivals_meet_there_and_falls_to_the_third()
    {
        GoToWar();
        var first = SendBest(Citadel.ObjectId);
        // Waits for a march without a player behind it that is aimed at the first troop, which
        // proves that rivals really come out to meet it.
        Until(() => Comes(first.Troop.objectId));
        Until(() => first.Move.state == EMoveState.DeathMove);
        Assert.Equal(0, Citadel.AllianceId);
        // A change that makes a single troop much stronger or weaker would move this value out of
        // the range.
        Assert.InRange(Watch, 0.25, 0.8);

        // Sends two more troops at most, three in all, and stops early if the second one succeeds.
        // SendBest takes only commanders who are at home, so those still out are not sent twice.
        for (var more = 0; more < 2 && Citadel.AllianceId == 0; more++)
        {
            var next = SendBest(Citadel.ObjectId);
            // Either outcome ends the wait. Waiting for defeat alone would go on in vain after a
            // victory.
            Until(() => next.IsDefeated || Citadel.AllianceId != 0);
        }
        Assert.Equal(_realm.Alliances.Of(Player)?.Id, Citadel.AllianceId);
        // Fights that left the player no soldiers must all be reported as lost, even though the
        // citadel fell in the end.
        Assert.All(WipedOut(), static report => Assert.Equal(EBattleResult.Lose, report.result));
    }

    [Fact]
    public void The_king_keeps_the_crown_without_the_citadel_and_gives_no_titles_to_other_kingdoms()
    {
        GoToWar();
        var mine = _realm.Alliances.Of(Player)!;
        var leader = _realm.People.Find(mine.LeaderId)!.Name;
        InRealm(() =>
        {
            // Takes the citadel for the alliance and then removes the alliance, so the crown has
            // no owner of the citadel to rest on. The old leader must still be shown as king.
            _realm.Feature<ConquestFeature>().Take(Citadel, mine.Id);
            _realm.Alliances.Disband(mine);
        });
        Assert.Equal(leader, KingAtCitadel());
        _client.Command("KingdomTitle", "King");
        // The citadel on the map is given six seconds to show the new king's name.
        _clock.Advance(TimeSpan.FromSeconds(6));
        Assert.Equal(Player.Name, KingAtCitadel());

        var title = _realm.Tables.KingdomTitle.DataList.First(static row => row.KingdomTitleTier == EKingdomTitleTier.K2).TemplateId;
        // Any refusal will do here. The next line gives the same title to somebody of the player's
        // own kingdom, which shows that neither the title nor the king's right to give it was the
        // obstacle.
        Assert.NotEqual(EResultCS.Success, Appoint(Rivals.First()));
        Assert.Equal(EResultCS.Success, Appoint(_realm.People.Neighbours.Last(static one => one.Kingdom == 0)));

        string KingAtCitadel() => ((LokiSanctuaryObjectData)Map.Find(Citadel.ObjectId)!).allianceLeaderName;

        EResultCS Appoint(Neighbour one)
        {
            _client.Send(new CS_KINGDOMTITLE_UPDATE_TIER { templateId = title, characterDbId = one.CharacterId });
            return _client.Await<SC_KINGDOMTITLE_UPDATE_TIER>().result;
        }
    }

    /// <summary>
    /// Hands the report a made-up fight in which the player's troop holds the citadel. The report
    /// must name the troop and its owner, but give the citadel's position.
    /// </summary>
    [Fact]
    public void The_report_of_a_stronghold_s_defence_names_the_troop_and_the_place()
    {
        // Any camp will do as a goal, since only the march itself is needed, with its commanders
        // and its troop.
        var march = SendBest(Map.Objects.OfType<NPCData>().First().objectId);
        InRealm(() =>
        {
            var place = Map.Find(Citadel.ObjectId)!;
            // All 50 soldiers of the player survive, while the 50 of the other side are all hurt.
            // The other side is passed to the record first, as the attacker, and the player
            // second, as the defender.
            BattleRecord.Troop troop = new(march, [new SoldierDetailSchema { start = 50, end = 50 }]);
            BattleRecord.Side mine = new(place, Player, Player.CharacterId, march.Commanders, [troop], Felled: 50, HasWon: true);
            BattleRecord.Troop fallen = new(null, [new SoldierDetailSchema { start = 50, slightDamaged = 50 }]);
            BattleRecord.Side theirs = new(new NPCData(), null, 0, [], [fallen], Felled: 0, HasWon: false);
            _realm.Feature<BattleReportFeature>().Report(new BattleRecord(_realm.Now, place.position, Rounds: 3, theirs, mine));
            var me = Reports().Last().localSummaryLogs[0].me;
            Assert.Equal((EFieldObjectType.UserTroop, Player.Name), (me.objectType, me.name));
            Assert.Equal(place.position, (Vector2)me.position);
        });
    }

    /// <summary>
    /// Reads the report stored with each battle letter, anew at each use. A document that cannot be
    /// read gives null, on which the callers' next access throws, so a broken report does not go
    /// unnoticed.
    /// </summary>
    private IEnumerable<GlobalLogSchema> Reports()
    {
        var mailbox = Player.Part<Mailbox>();
        return mailbox
            .Mails.Where(static mail => mail.contentsType == EMailContentsType.BattleReport)
            .Select(mail =>
                SchemaJson.TryRead<GlobalLogSchema>(mailbox.Papers[mail.mailId].Documents["battle.json"], out var log, out _) ? log : null!
            );
    }

    // Returns the reports of fights, with the citadel or with rivals, after which none of the player's soldiers was left.
    private List<GlobalLogSchema> WipedOut()
    {
        var reports = Reports().Where(static log => log.localSummaryLogs[0].me.end == 0).ToList();
        // Assert.All passes on an empty list, so callers could succeed without a single lost fight
        // if this were not checked here.
        Assert.NotEmpty(reports);
        return reports;
    }

    /// <summary>
    /// The record says that the player has won, yet his 50 soldiers all fell, as did the enemy's
    /// 50. With nobody left the report must call it a defeat.
    /// </summary>
    [Fact]
    public void Who_falls_a_moment_after_his_enemy_has_not_won()
    {
        InRealm(() =>
        {
            var city = Map.CityOf(Player);
            BattleRecord.Troop fallen = new(null, [new SoldierDetailSchema { start = 50, slightDamaged = 50 }]);
            BattleRecord.Side mine = new(city, Player, Player.CharacterId, [], [fallen], Felled: 50, HasWon: true);
            BattleRecord.Side theirs = new(new NPCData(), null, 0, [], [fallen], Felled: 50, HasWon: false);
            _realm.Feature<BattleReportFeature>().Report(new BattleRecord(_realm.Now, city.position, Rounds: 3, mine, theirs));
        });
        Assert.Equal(EBattleResult.Lose, Assert.Single(WipedOut()).result);
    }

    /// <summary>
    /// Follows one feud from the burning through the ruler's letter and his raid to peace by
    /// letter, then breaks that peace with a new attack and makes it again by chat.
    /// </summary>
    [Fact]
    public void Whose_city_was_burnt_comes_back_the_same_evening_unless_he_makes_peace()
    {
        var home = Map.CityOf(Player);
        // Looks for a city without a shield, of another alliance, with a temple of level 6 to 11.
        // Of those more than 300 away it takes the nearest, which keeps the march short.
        var victim = Map
            .Objects.OfType<CityData>()
            .Where(city => city != home && !city.usingPeaceShield && city.allianceId != home.allianceId && city.templeLevel is > 5 and < 12)
            // The city is so far away that its ruler's letter comes before the soldiers.
            .Where(city => System.Numerics.Vector2.Distance(city.position, home.position) > 300)
            .MinBy(city => System.Numerics.Vector2.Distance(city.position, home.position))!;
        SendBest(victim.objectId);
        Until(() => Player.Part<Feud>().CharacterId == victim.characterId);
        // A ruler whose city has no defenders left sends out no troops.
        InRealm(() => Assert.Null(Map.Marches.MakeForNeighbour(victim, home.position)));
        // The ruler writes a letter at once, which the main screen counts as unread.
        Assert.Contains(
            Player.Part<Mailbox>().Mails,
            mail =>
                mail is { category: EMailCategory.Personal, isRead: false }
                && SchemaJson.TryRead<PersonalMailSchema>(mail.contents, out var letter, out _)
                && letter.sender.characterId == victim.characterId
        );
        // Burning the city once more only delays its ruler's revenge.
        Until(() => !_realm.Feature<BattleFeature>().IsSacked(victim.objectId));
        // The first burning has to be over by now, as the line above waits for. Otherwise the next
        // wait would see the old state and end at once, before this troop arrives.
        SendBest(victim.objectId);
        Until(() => _realm.Feature<BattleFeature>().IsSacked(victim.objectId));
        Until(() => Player.Part<Feud>().IsAnnounced);
        // The raid is really on its way before the player asks for peace, so the letter has to
        // call it back and not just prevent it.
        Until(() => Avenger() is not null);

        // Personal letters go over a connection of their own, with another prefix and a key from
        // the realm's accounts. The login there must be answered before the letter is sent.
        using var letters = new Client(_realm.UtilityPort, MessagePrefix.UC);
        letters.Send(new CU_AUTH { publisherId = 7, oneTimeKey = _realm.Accounts.UtilityKey(7) });
        letters.Await<UC_AUTH>();
        letters.Send(
            new CU_PERSONAL_MAIL_SEND
            {
                receiveCharacterIdList = [victim.characterId],
                title = "Peace",
                contents = "Thank you for your letter! Sorry about your city.",
            }
        );
        letters.Await<UC_PERSONAL_MAIL_SEND>();
        Until(() => Avenger() is null);
        // Peace ends the feud itself, not only this raid, and the wall was never set on fire.
        InRealm(() => Assert.Equal((0, ESocialBuildingState.Normal), (Player.Part<Feud>().CharacterId, Player.Part<Wall>().State)));
        Assert.True(_realm.Feature<RivalFeature>().HasPeace(Player, victim.characterId));
        // A new attack on the same city breaks the peace that was just made.
        SendBest(victim.objectId);
        Until(() => !_realm.Feature<RivalFeature>().HasPeace(Player, victim.characterId));
        _client.Send(new CS_PRIVATE_CHAT { listenerId = victim.characterId, message = "I'll send you food. Let's make peace!" });
        Until(() => _realm.Feature<RivalFeature>().HasPeace(Player, victim.characterId));

        // Counts only a raid that starts from the burnt city and is aimed at the player's city, so
        // other marches do not disturb the waits.
        March? Avenger() =>
            Map.Marches.All.FirstOrDefault(march => march.Home == victim && march.IsRaid && march.Move.targetObjectId == home.objectId);
    }

    [Fact]
    public void The_best_commander_at_home_leads_the_citys_defence_until_the_player_chooses_one()
    {
        var commanders = Player.Part<Army>().Commanders;
        var strength = _realm.Feature<CommanderFeature>();
        // Template ids from the strongest to the weakest, copied once. The order stays fixed while
        // the test changes who is at home.
        var best = commanders.Values.OrderByDescending(strength.PowerOf).Select(static one => one.templateId).ToList();
        Assert.Equal(best[0], Defender());
        var march = SendBest(Map.Objects.OfType<NPCData>().First().objectId);
        // SendBest picks by level and this list goes by power, so the test makes sure that the
        // strongest commander has really left before it looks for his deputy.
        Assert.Contains(best[0], march.Commanders.Select(static one => one.templateId));
        Assert.Equal(best.Find(one => commanders[one].state == ECommanderStateType.InCity), Defender());

        // Chooses the weakest, who would not be picked by strength. If he leads, it can only be
        // because of the choice.
        _client.Send(new CS_WALL_STAY_COMMANDER_CHANGE { roleType = ECommanderRoleType.Main, commanderTemplateId = best[^1] });
        Assert.Equal(EResultCS.Success, _client.Await<SC_WALL_STAY_COMMANDER_CHANGE>().result);
        // Brings the strongest commander home again, and the choice must still hold against him.
        InRealm(() => Map.Marches.Dissolve(march));
        Assert.Equal(best[^1], Defender());
        // While he is away somebody else defends the city, and he does again on his return.
        InRealm(() => strength.SetState(Player, best[^1], ECommanderStateType.InField));
        Assert.Equal(best[0], Defender());
        InRealm(() => strength.SetState(Player, best[^1], ECommanderStateType.InCity));
        Assert.Equal(best[^1], Defender());

        int Defender() => _realm.Feature<BattleFeature>().DefendersOf(Player.CharacterId).Commanders[0].templateId;
    }

    [Fact]
    public void Allies_rally_against_a_nest_that_they_can_beat_with_few_more_soldiers_than_it_has()
    {
        BattleRecord? fight = null;
        // Subscribed before the command, so the fight cannot be missed. Battles against anything
        // but a nest leave the variable as it was.
        InRealm(() => _realm.Feature<BattleFeature>().Ended += one => fight = one.Defender.Shown is MonsterNestData ? one : fight);
        _client.Command("NeighbourWar", "AllyRally");
        Until(() => fight is not null);
        var enemies = fight!.Defender.Troops.Sum(static troop => troop.Met);
        Assert.True(fight.Attacker.HasWon);
        // Against a nest of 1,000 the allies may bring from 1,000 to 3,000 soldiers: enough to
        // win, but no needless crowd.
        Assert.InRange(fight.Attacker.Troops.Sum(static troop => troop.Met), enemies, 3 * enemies);
    }

    [Fact]
    public void Who_attacks_an_enemys_rally_or_spies_on_a_fort_gives_up_the_shield()
    {
        var allianceId = Map.CityOf(Player).allianceId;
        _client.Command("NeighbourWar", "RallyOnAlly");
        var rally = _realm.Feature<RallyFeature>().All.Single(one => one.Record.allianceId != allianceId);
        // The rally has no army at first. Its soldiers are counted only once it has one.
        Until(() => rally.Army is not null);
        // The rally has no more soldiers than the friend's city can hold off, with all guests for whom it has room.
        var friend = (CityData)rally.Target;
        // With 4,000 defenders and room for 1,000 guests, the rally may have 5,000 soldiers at
        // most.
        var defenders = _realm.Feature<BattleFeature>().DefendersOf(friend.characterId).Soldiers.Sum(static group => group.amount);
        Assert.InRange(rally.Soldiers, 1, defenders + _realm.Feature<StationFeature>().FreeRoomOf(friend));
        // Only the effect on the shield matters, so the result of the order is ignored.
        AssertCostsShield(() => InRealm(() => _realm.Feature<MarchFeature>().Pay(Player, rally.Id, 0, 0, 0, out _)));

        var fort = Map.Objects.OfType<AllianceBuildingData>().First(one => one.allianceId != allianceId);
        AssertCostsShield(() =>
        {
            _client.Send(new CS_SCOUT_RECON { targetObjectId = fort.objectId });
            Assert.Equal(EResultCS.Success, _client.Await<SC_SCOUT_RECON>().result);
        });
    }

    [Fact]
    public void Hillfolk_are_seen_before_they_come_and_the_letter_tells_how_many_they_were()
    {
        var wall = Player.Part<Wall>();
        var home = Map.CityOf(Player);
        // The client loads the city's surroundings before the raid begins, because the test then
        // follows the band through spawn and despawn messages.
        _client.Send(new CS_LOAD_NEIGHBORS { x = (int)home.position.X, y = (int)home.position.Y });
        _client.Await<SC_LOAD_NEIGHBORS>();
        // Gives the wall 2,640 seconds of peace behind it, after which five more on the clock must
        // bring the band into sight.
        _realm.Do(() => wall.SecondsOfPeace = TimeSpan.FromMinutes(44).TotalSeconds);
        _clock.Advance(TimeSpan.FromSeconds(5));
        NPCData? band = null;
        // Skips spawn messages until one shows a wandering band. Camps that stand still do not
        // count.
        while (band is null)
            band = _client
                .Await<SC_SPAWN_FIELD_OBJECT>()
                .fieldObjects.OfType<NPCData>()
                .FirstOrDefault(static one => one.battleData.isWander);
        var city = _client.Await<SC_CHANGE_TROOP_TARGET_SUMMARY_DATA>().targeted.OfType<CitySummaryData>().Single();
        // Keeps the size of the band as announced before the fight, to compare it with the letter
        // at the end.
        var raiders = city.targetOnMeDetail.Single(static party => party.objectType == EFieldObjectType.NPC);
        Until(() => home.battleData.targetObjectId == band.objectId);
        // The hillfolk attack even if their camp is removed meanwhile.
        InRealm(() =>
        {
            // ToList is needed because removing a camp changes the objects that the query runs
            // over.
            foreach (var camp in Map.Objects.OfType<NPCData>().Where(one => one.npcLevel == band.npcLevel).ToList())
                Map.Remove(camp.objectId);
        });
        Assert.Equal(ESocialBuildingState.Normal, wall.State);
        Until(() => wall.State == ESocialBuildingState.Burning);
        Assert.Equal(EBattleState.Idle, home.battleData.state);
        // The work is done in the condition: it reads message after message until one takes this
        // band off the map.
        while (!_client.Await<SC_DESPAWN_FIELD_OBJECT>().objectIds.Contains(band.objectId)) { }
        var count = raiders.troopData.soldierData.Sum(static group => group.amount);
        // The amount is written with separators, such as 1,200 in an English setting, and must be
        // the number that was announced.
        Assert.Contains($"{count:N0} hillfolk", Player.Part<Mailbox>().Papers.Values.Last().Documents["body.json"]);
    }

    /// <summary>
    /// A raid may be long overdue when a shield ends or when the player logs in. In both cases the
    /// city must still be unharmed 15 seconds later.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Raiders_do_not_wait_at_the_gate_for_the_end_of_a_shield_or_for_the_player_to_come_home(bool hasShield)
    {
        Player.Part<Wall>().SecondsOfPeace = TimeSpan.FromHours(8).TotalSeconds;
        if (hasShield)
        {
            _client.Command("BuffAdd", "PeaceShield_8H");
            _clock.Advance(TimeSpan.FromSeconds(5));
            InRealm(() => _realm.Feature<BuffFeature>().End(Player, EBuffType.PeaceShield));
        }
        // Without the shield, a second login of the same account stands for the player's return.
        using var again = hasShield ? null : Client.Login(_realm, 7);
        // Three steps of five seconds and not one jump, so the realm can act at each of them.
        for (var i = 0; i < 3; i++)
            _clock.Advance(TimeSpan.FromSeconds(5));
        InRealm(() => Assert.Equal(ESocialBuildingState.Normal, Player.Part<Wall>().State));
    }

    [Fact]
    public void Raiders_do_not_follow_a_city_that_moves()
    {
        var home = Map.CityOf(Player);
        InRealm(() => Player.Part<Wall>().SecondsOfPeace = TimeSpan.FromMinutes(44).TotalSeconds);
        // The city moves away in the middle of the fight, not before the raiders have come.
        Until(() => home.battleData.state == EBattleState.Battle);
        InRealm(() => Map.MoveCity(home, Map.FreePlace(1000, _realm.Random), ETeleportType.Random));
        for (var second = 0; second < 20; second++)
            _clock.Advance(TimeSpan.FromSeconds(1));
        // Twenty seconds later the wall is whole and the city, which is the same object in its new
        // place, is no longer in battle.
        InRealm(() => Assert.Equal((ESocialBuildingState.Normal, EBattleState.Idle), (Player.Part<Wall>().State, home.battleData.state)));
    }

    /// <summary>
    /// Puts up a fresh shield and checks that it is there, so its absence afterwards can only come
    /// from the order.
    /// </summary>
    private void AssertCostsShield(Action order)
    {
        _client.Command("BuffAdd", "PeaceShield_8H");
        Assert.True(_realm.Feature<BuffFeature>().Has(Player, EBuffType.PeaceShield));
        order();
        Assert.False(_realm.Feature<BuffFeature>().Has(Player, EBuffType.PeaceShield));
    }

    /// <summary>
    /// Owner is null for marches that no player sent, such as those of neighbours.
    /// </summary>
    private bool Comes(long targetId) => Map.Marches.All.Any(march => march.Owner is null && march.Move.targetObjectId == targetId);

    private void Until(Func<bool> isSo) => _realm.Until(isSo);

    /// <summary>
    /// Callers read variables that the action has set as soon as this returns, so it must not
    /// return before the action has run.
    /// </summary>
    private void InRealm(Action action) => _realm.Do(action);

    // Sends out the two best commanders who are at home, with the best soldiers.
    private March SendBest(long targetId)
    {
        March march = null!;
        InRealm(() =>
        {
            var marches = _realm.Feature<MarchFeature>();
            var army = Player.Part<Army>();
            // Two commanders have to be at home, because both are used by index below. With fewer
            // the test stops with an exception.
            var leaders = army
                .Commanders.Values.Where(static one => one.state == ECommanderStateType.InCity)
                .OrderByDescending(static one => one.level)
                .Take(2)
                .ToList();
            var stats = leaders.ConvertAll(one => CommanderStats.Of(_realm.Tables, one));
            // How many soldiers fit depends on who leads them, so the leaders are chosen first.
            var room = marches.CapacityOf(Player, stats[0]!, stats[1]);
            List<SoldierData> soldiers = [];
            // Goes by the last digit of the template id, highest first. Soldiers are then taken
            // until the room is used up: with room for 1,000 and groups of 700 and 500, it takes
            // 700 and then 300. After that each part would be zero and is left out.
            foreach (var (kind, amount) in army.Soldiers.OrderByDescending(static one => one.Key.TemplateId % 10))
                if (kind.State == ESoldierState.Alive && Math.Min(room, amount) is > 0 and var part)
                {
                    room -= part;
                    soldiers.Add(new SoldierData { templateId = kind.TemplateId, amount = part });
                }
            var target = new MoveTargetData { targetObjectId = targetId };
            march = marches.Muster(Player, leaders[0].templateId, leaders[1].templateId, soldiers, target);
        });
        return march;
    }
}
