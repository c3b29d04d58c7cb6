/*
 * Drives one small city through a logged-in client: a test sends requests, awaits the replies and
 * the changes that the realm reports, and checks both. xUnit makes a new object for each test, so
 * each has its own realm, clock and client. Where a rule needs gems, VIP points or a long job, the
 * tests write them straight into the player's parts on the server. Time stands still until a test
 * advances `_clock` or a command moves the realm's own time.
 */
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

// Table rows look up one another in the tables that were loaded last, so tests must not run side by side.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Tests.Realm;

/// <summary>Tests the city's rules with requests as a client sends them.</summary>
[Collection(nameof(RealmHost))]
public sealed class CityTests : IDisposable
{
    private readonly TrafficMeter _meter = new();
    private readonly HeldClock _clock = new();
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;
    private readonly Client _client;

    public CityTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                Meter = _meter,
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
            }
        );
        _client = Client.Login(_realm, 7);
    }

    /// <summary>
    /// Faults are thrown last, so that those which arise while client and realm close are reported
    /// too.
    /// </summary>
    public void Dispose()
    {
        _client.Dispose();
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    [Fact]
    public void A_command_brings_midnight_and_the_end_of_all_work_before_it()
    {
        var temple = _client.Buildings.Single(building => building.templateId == TemplateOf(EBuildingType.Temple));
        _client.Send(new CS_BUILDING_UPGRADE { objectId = temple.objectId });
        var job = _client.Await<SC_CHANGE_TIME_JOB_DATA>().added.Single();
        // Must be read before the command, which moves `_realm.Now` on although `_clock` stays
        // where it is.
        var today = _realm.Now.Date;

        _client.Send(new CS_CMD { cmd = "NewDay", arg = "" });
        // The temple's new level is awaited ahead of the command's own reply: work that ends
        // before midnight is finished as part of the command.
        Assert.Equal(2, _client.Await<SC_CHANGE_BUILDING_DATA>().updated.Single().data.level);
        _client.Await<SC_CMD>();
        // The command stops three seconds short of midnight, at 23:59:57, so the new day is yet to
        // begin.
        Assert.Equal(today.AddDays(1).AddSeconds(-3), _realm.Now.DateTime);
        // The client notices only now that the time is over.
        _client.Send(new CS_TIME_JOB_FINISH { data = [job.jobObjectId] });
        Assert.Equal(EResultCS.Success, _client.Await<SC_TIME_JOB_FINISH>().result);
    }

    [Fact]
    public void An_upgrade_runs_from_the_request_to_the_new_level()
    {
        var temple = _client.Buildings.Single(building => building.templateId == TemplateOf(EBuildingType.Temple));
        _client.Send(new CS_BUILDING_UPGRADE { objectId = temple.objectId });
        var job = _client.Await<SC_CHANGE_TIME_JOB_DATA>().added.Single();
        Assert.Equal((2, temple.objectId), (job.level, job.buildingObjectId));
        Assert.Equal(EResultCS.Success, _client.Await<SC_BUILDING_UPGRADE>().result);

        // While the job runs, a second upgrade of the same building is refused, and so is
        // finishing before the time is over.
        _client.Send(new CS_BUILDING_UPGRADE { objectId = temple.objectId });
        Assert.Equal(EResultCS.FailedBuildingUpgradeBeInProgress, _client.Await<SC_BUILDING_UPGRADE>().result);
        _client.Send(new CS_TIME_JOB_FINISH { data = [job.jobObjectId] });
        Assert.Equal(EResultCS.FailedTimeJobFinish, _client.Await<SC_TIME_JOB_FINISH>().result);

        _clock.Advance(TimeSpan.FromSeconds(job.needTime));
        // The same job is named twice on purpose. It must count once: the level rises to 2 and not
        // to 3, and one job is deleted.
        _client.Send(new CS_TIME_JOB_FINISH { data = [job.jobObjectId, job.jobObjectId] });
        Assert.Equal(2, _client.Await<SC_CHANGE_BUILDING_DATA>().updated.Single().data.level);
        Assert.Equal(EResultCS.Success, _client.Await<SC_TIME_JOB_FINISH>().result);
        Assert.Equal(job.jobObjectId, _client.Await<SC_CHANGE_TIME_JOB_DATA>().deleted.Single());
    }

    [Fact]
    public void Builders_get_faster_with_their_hall()
    {
        Raise(EBuildingType.Temple);
        Assert.Equal(EResultCS.Success, _client.Await<SC_BUILDING_UPGRADE>().result);
        Raise(EBuildingType.BuildCenter);
        var change = _client.Await<SC_CHANGE_STAT_DATA>();
        // The changed stat comes as a new entry and a deleted one, not as an update, with its
        // values as text: "0" goes and "2" takes its place.
        Assert.Equal(
            (_realm.Tables.Stat.GetDataNode("SpeedUp_Building")!.TemplateId, "0", "2"),
            (change.added.Single().templateId, change.deleted.Single().value, change.added.Single().value)
        );

        // Only sends the request, so the caller has to await what comes of it. `byInstant`
        // finishes the work at once, without a job to wait for.
        void Raise(EBuildingType type) =>
            _client.Send(
                new CS_BUILDING_UPGRADE
                {
                    objectId = _client.Buildings.Single(building => building.templateId == TemplateOf(type)).objectId,
                    byInstant = true,
                }
            );
    }

    [Fact]
    public void A_recruiting_drum_serves_the_first_training_that_is_larger_than_the_barracks_takes()
    {
        var player = _realm.Players.Single();
        player.Part<Wallet>().Currencies[ECurrencyType.Gem] = 100_000;
        _client.Command("BuffAdd", TrainingOrder.AmountUpStat);
        var barracks = _client.Buildings.Single(building => building.templateId == TemplateOf(EBuildingType.InfantryTraining));
        var limit = TrainingOrder.LimitOf(_realm.Tables.BuildingLevel.GetDataNode(EBuildingType.InfantryTraining, barracks.level));
        // `Drums` counts the active buffs. A training at the limit leaves the drum alone, one
        // soldier more uses it up, and the same order again is refused because nothing raises the
        // limit any longer.
        Assert.Equal((EResultCS.Success, 1), Train(limit));
        Assert.Equal((EResultCS.Success, 0), Train(limit + 1));
        Assert.Equal((EResultCS.FailedSoldierTraining, 0), Train(limit + 1));

        (EResultCS Result, int Drums) Train(int amount)
        {
            // Instant training leaves no job behind in the barracks that could stand in the way of
            // the next call.
            _client.Send(
                new CS_SOLDIER_TRANINING
                {
                    objectId = barracks.objectId,
                    templateId = _realm.Tables.Soldier.GetDataNode("Infantry_1")!.TemplateId,
                    amount = amount,
                    byInstant = true,
                }
            );
            return (_client.Await<SC_SOLDIER_TRAINING>().result, player.Part<Buffs>().Active.Count);
        }
    }

    [Fact]
    public void A_second_builder_is_hired_for_a_time_and_comes_for_good_with_a_high_VIP_level()
    {
        var player = _realm.Players.Single();
        player.Part<Wallet>().Currencies[ECurrencyType.Gem] = 100_000;
        var start = _clock.GetUtcNow().UtcDateTime;
        // One unit is worth two days: two units end after 4 days, and one more moves the same end
        // to day 6. It lengthens the hire and does not bring another builder, as the count of one
        // hired shows.
        Assert.Equal((EResultCS.Success, start.AddDays(4)), Hire(2));
        Assert.Equal((EResultCS.Success, start.AddDays(6)), Hire(1));
        Assert.Equal((1, 1), Count());

        // The last row asks for the most points. The second builder is then the city's own, and
        // the hired one drops out of the count although his six days have not passed.
        player.Part<Vip>().Points = _realm.Tables.Vip.DataList[^1].RequirePoint;
        Assert.Equal((2, 0), Count());
        Assert.Equal(EResultCS.FailedAlreadyMaxConstructionWorker, Hire(1).Result);

        (EResultCS Result, DateTime End) Hire(int amount)
        {
            _client.Send(new CS_CONSTRUCTION_WORKER_HIRE { amount = amount, useGem = true });
            var reply = _client.Await<SC_CONSTRUCTION_WORKER_HIRE>();
            return (reply.result, reply.data.expiredTime);
        }

        (int Own, int Hired) Count()
        {
            _client.Send(new CS_CONSTRUCTION_WORKER_INFO());
            var workers = _client.Await<SC_CONSTRUCTION_WORKER_INFO>();
            return (workers.defaultCount, workers.hiredWorkers.Count);
        }
    }

    [Fact]
    public void The_citys_own_builder_is_free_while_a_hired_one_ends_his_last_work()
    {
        var player = _realm.Players.Single();
        player.Part<Wallet>().Currencies[ECurrencyType.Gem] = 100_000;
        _client.Send(new CS_CONSTRUCTION_WORKER_HIRE { amount = 1, useGem = true });
        var end = _client.Await<SC_CONSTRUCTION_WORKER_HIRE>().data.expiredTime;
        // Leaves one second of the hire, enough for both upgrades to start while the clock stands
        // still.
        _clock.Advance(end - _clock.GetUtcNow().UtcDateTime - TimeSpan.FromSeconds(1));
        _client.Command("BuildingUpgradeByType", "Temple");
        // The order matters: the first upgrade takes the city's own builder and the second is left
        // for the hired one.
        var own = Upgrade(EBuildingType.Storehouse);
        var hired = Upgrade(EBuildingType.LumberMill);
        // 100,000 seconds are more than 27 hours, so this work outlasts the hour below and with it
        // the hire. The storehouse has to be done within that hour.
        player.Part<TimeJobs>().Running[hired].needTime = 100_000;
        _clock.Advance(TimeSpan.FromHours(1));
        _client.Send(new CS_TIME_JOB_FINISH { data = [own] });
        Assert.Equal(EResultCS.Success, _client.Await<SC_TIME_JOB_FINISH>().result);
        // This is the actual check, made inside `Upgrade`: the hired builder's job still runs
        // after his time is over, and must not take up the city's own builder.
        Upgrade(EBuildingType.Orchard);

        ObjectIdType Upgrade(EBuildingType type)
        {
            _client.Send(
                new CS_BUILDING_UPGRADE { objectId = _client.Buildings.First(building => building.templateId == TemplateOf(type)).objectId }
            );
            Assert.Equal(EResultCS.Success, _client.Await<SC_BUILDING_UPGRADE>().result);
            // Takes the last key as the job just started. The third call ignores the result, so
            // this only has to hold while jobs are added and none has been removed.
            return player.Part<TimeJobs>().Running.Keys.Last();
        }
    }

    /// <summary>
    /// Plays the tables through without time or cost. Starting from the first city's buildings, it
    /// goes over all levels again and again, strikes out those whose conditions are met and notes
    /// them as reached. Whatever remains when a pass strikes out nothing can never be reached.
    /// </summary>
    [Fact]
    public void Every_building_research_and_soldier_can_be_reached_from_the_first_city()
    {
        var tables = _realm.Tables;
        // `ToDictionary` throws on a key that comes twice, so this relies on the first city having
        // no two buildings of one type.
        var buildings = _client.Buildings.ToDictionary(
            one => tables.BuildingBasic.GetDataNodeByIndex(one.templateId)!.Id,
            one => one.level
        );
        Dictionary<string, int> known = [];
        var levels = tables.BuildingLevel.DataList.ToList();
        var researches = tables.ResearchLevel.DataList.ToList();
        while (
            levels.RemoveAll(row =>
                row.Level <= LevelOf(row.BuildingType) || MayBuild(row) && Reach(buildings, row.BuildingType, row.Level)
            ) + researches.RemoveAll(row => MayLearn(row) && Reach(known, row.ResearchId, row.Level))
            > 0
        ) { }
        // Compares ids instead of rows, so that a failure names the levels that are out of reach.
        Assert.Empty(levels.Select(static row => row.Id));
        Assert.Empty(researches.Select(static row => row.Id));
        Assert.DoesNotContain(
            tables.Soldier.DataList.Where(static row => row.IsTrainable),
            row => !row.TrainingConditionList.All(one => HasBuilding(one.ConditionLevelId) || HasResearch(one.ConditionLevelId))
        );

        int LevelOf(EBuildingType type) => buildings.GetValueOrDefault(type);
        // An id that is not in this table gives false, not an error. Callers can therefore try a
        // condition's id as a building and then as a research.
        bool HasBuilding(string id) => tables.BuildingLevel.GetDataNode(id) is { } need && LevelOf(need.BuildingType) >= need.Level;
        bool HasResearch(string id) =>
            tables.ResearchLevel.GetDataNode(id) is { } need && known.GetValueOrDefault(need.ResearchId) >= need.Level;

        // Levels come one by one, with no gaps. Level 1 must also be opened by the temple: with a
        // temple of level 3, the lists of its levels 1 to 3 count.
        bool MayBuild(DataCenter.BuildingLevel.DataNode row) =>
            row.Level == LevelOf(row.BuildingType) + 1
            && row.BuildConditionList.All(one => HasBuilding(one.NeedBuildingLevelId))
            && (
                row.Level > 1
                || tables
                    .BuildingTemple.DataList.Where(temple => temple.Level <= LevelOf(EBuildingType.Temple))
                    .SelectMany(static temple => temple.OpenBuildingList)
                    .Any(open => open.OpenBuildingId == row.BuildingType)
            );

        // The research's own conditions ask only that another research is known at some level,
        // while those of the row ask for a certain level.
        bool MayLearn(DataCenter.ResearchLevel.DataNode row) =>
            row.Level == known.GetValueOrDefault(row.ResearchId) + 1
            && tables.Research.GetDataNode(row.ResearchId)!.ResearchConditionList.All(one => known.ContainsKey(one.ResearchId))
            && row.ResearchConditionList.All(one => HasBuilding(one.ConditionLevelId) || HasResearch(one.ConditionLevelId));

        // Always true, so it can stand at the end of a condition. It must stay the last operand,
        // or levels would be noted that may not be built.
        static bool Reach<T>(Dictionary<T, int> reached, T what, int level)
            where T : notnull
        {
            reached[what] = level;
            return true;
        }
    }

    [Fact]
    public void Before_there_is_a_hospital_the_badly_wounded_wait_for_it_and_raiders_hurt_nobody()
    {
        var player = _realm.Players.Single();
        var soldiers = player.Part<Army>().Soldiers;
        var kind = soldiers.Keys.First().TemplateId;
        // `Post` does not hand back a result. The command that follows goes through the realm as
        // well, and the books are read only after it.
        _realm.Post(() => _realm.Feature<HospitalFeature>().Admit(player, [(kind, 50)]));
        _client.Command("CityRaid");
        // Still exactly 50: none has died or been healed for want of a hospital, and the raid has
        // added none.
        Assert.Equal(50, soldiers[(kind, ESoldierState.HeavyDamaged)]);
        var letter = player.Part<Mailbox>().Papers.Values.Last().Documents["body.json"];
        Assert.Contains("hillfolk came over the wall", letter);
        Assert.DoesNotContain("wounded", letter);
    }

    [Fact]
    public void The_first_commander_out_of_a_chest_is_somebody_new()
    {
        _client.Command("CityPreset", "8");
        // With these four in the city already, the draw must bring a commander who is not among
        // them.
        foreach (var known in (string[])["Seojin", "Kagemori", "Guoheng", "Nefira"])
            _client.Command("CommanderCreate", $"{_realm.Tables.CommanderBasic.GetDataNode(known)!.TemplateId}");
        _client.Command("ItemCreate", "Material_GoldenKey 1000");
        StuffData? drawn = null;
        // Buys ten chests at a time until a commander turns up. Should a purchase be refused, say
        // for want of keys, the check for success ends the loop.
        while (drawn is null)
        {
            _client.Send(new CS_PUB_CHEST_BUY { type = EChestType.GoldChest, count = 10 });
            var reply = _client.Await<SC_PUB_CHEST_BUY>();
            Assert.Equal(EResultCS.Success, reply.result);
            drawn = reply.stuffs.Find(static one => one.type == EStuffType.Commander);
        }
        Assert.Equal(_realm.Tables.CommanderBasic.GetDataNode("Devran")!.TemplateId, drawn.templateId);
    }

    [Fact]
    public void Fields_fill_up_and_are_emptied_once()
    {
        var orchard = _client.Buildings.Single(building => building.templateId == TemplateOf(EBuildingType.Orchard));
        _clock.Advance(TimeSpan.FromMinutes(30));
        _client.Send(new CS_MATERIAL_COLLECT { buildingObjectIds = [orchard.objectId] });
        Assert.True(_client.Await<SC_MATERIAL_COLLECT>().data.Single().amount > 0);
        // The clock has not moved since the first harvest, so nothing has grown again and the
        // field is left out of the reply.
        _client.Send(new CS_MATERIAL_COLLECT { buildingObjectIds = [orchard.objectId] });
        Assert.Empty(_client.Await<SC_MATERIAL_COLLECT>().data);
    }

    [Fact]
    public void A_building_needs_free_ground_out_of_a_gates_way()
    {
        var temple = _client.Buildings.Single(building => building.templateId == TemplateOf(EBuildingType.Temple));
        Assert.Equal(EResultCS.FailedBuildingInvalidPostion, Build(temple.x, temple.y));
        // Occupied ground and a gate's way get the same answer. These three places must therefore
        // stay clear of buildings, or the loop no longer tests the gates.
        foreach (var (x, y) in ((int, int)[])[(0, -9), (-3, 6), (-8, -1)])
            Assert.Equal(EResultCS.FailedBuildingInvalidPostion, Build(x, y));

        EResultCS Build(int x, int y)
        {
            _client.Send(
                new CS_BUILDING_CREATE
                {
                    templateId = TemplateOf(EBuildingType.Orchard),
                    x = x,
                    y = y,
                }
            );
            return _client.Await<SC_BUILDING_CREATE>().result;
        }
    }

    [Fact]
    public void A_road_is_paid_for_once_keeps_its_cell_and_comes_back_out_of_the_store()
    {
        var road = _realm.Tables.Decoration.GetDataNode("Road_Earth")!.TemplateId;
        // With the temple at its first level no road may be placed at all, which is why the temple
        // is raised next.
        Assert.Equal(EResultCS.FailedDecorationExceedMaxCount, Place(Cell(-9, -9)));
        _client.Send(
            new CS_BUILDING_UPGRADE
            {
                objectId = _client.Buildings.Single(building => building.templateId == TemplateOf(EBuildingType.Temple)).objectId,
                byInstant = true,
            }
        );
        Assert.Equal(EResultCS.Success, _client.Await<SC_BUILDING_UPGRADE>().result);

        _client.Send(new CS_DECORATION_CREATE { templateId = road, posIndex = Cell(-9, -9) });
        Assert.Equal(1, _client.Await<SC_CHANGE_DECORATION_HOLDING_DATA>().updated.Single().count);
        Assert.Equal([Cell(-9, -9)], _client.Await<SC_CHANGE_DECORATION_LAYOUT_DATA>().added.Single().posIndex);
        Assert.Equal(EResultCS.Success, _client.Await<SC_DECORATION_CREATE>().result);
        // A cell that holds a road and cells that are taken otherwise are refused with the same
        // result.
        Assert.Equal(EResultCS.FaieldDecorationIndexDuplicated, Place(Cell(-9, -9)));
        Assert.Equal(EResultCS.FaieldDecorationIndexDuplicated, Place(Cell(-10, 0)));
        Assert.Equal(EResultCS.FaieldDecorationIndexDuplicated, Place(Cell(0, 0)));
        Assert.Equal(EResultCS.Success, Place(Cell(-8, -9)));

        // A row of roads can move onto its own cells, but two pieces cannot move onto one cell.
        Assert.Equal(EResultCS.Success, Move((Cell(-9, -9), Cell(-8, -9)), (Cell(-8, -9), Cell(-7, -9))));
        Assert.Equal(EResultCS.FailedDecorationMoveOverlapped, Move((Cell(-8, -9), Cell(-5, -9)), (Cell(-7, -9), Cell(-5, -9))));
        // The first move has emptied this cell, so there is no road left to move. The roads now
        // lie at x = -8 and x = -7.
        Assert.Equal(EResultCS.FailedDecorationNotPlaced, Move((Cell(-9, -9), Cell(-5, -9))));
        _client.Send(
            new CS_BUILDING_CREATE
            {
                templateId = TemplateOf(EBuildingType.Orchard),
                x = -8,
                y = -9,
            }
        );
        Assert.Equal(EResultCS.FailedBuildingInvalidPostion, _client.Await<SC_BUILDING_CREATE>().result);

        _client.Send(new CS_DECORATION_RETURN { posIndex = [Cell(-8, -9)] });
        Assert.Equal([Cell(-8, -9)], _client.Await<SC_CHANGE_DECORATION_LAYOUT_DATA>().deleted);
        // Placing from the store uses the same request as buying. The second login below shows the
        // difference: two roads are held and not three, so the returned one was used again.
        _client.Send(new CS_DECORATION_CREATE { templateId = road, posIndex = Cell(-9, 8) });
        Assert.Equal(EResultCS.Success, _client.Await<SC_DECORATION_CREATE>().result);
        using var again = Client.Login(_realm, 7, out var held, out var placed);
        Assert.Equal(2, held.holdingData.Single().count);
        // Sorted by cell number: (-7, -9) is 4184 and (-9, 8) is 5899.
        Assert.Equal([Cell(-7, -9), Cell(-9, 8)], placed.layoutData.Single().posIndex.Order());

        EResultCS Place(short cell)
        {
            _client.Send(new CS_DECORATION_CREATE { templateId = road, posIndex = cell });
            return _client.Await<SC_DECORATION_CREATE>().result;
        }

        EResultCS Move(params (short From, short To)[] moves)
        {
            _client.Send(
                new CS_DECORATION_MOVE
                {
                    data = [.. moves.Select(move => new DecorationMoveData { fromIndex = move.From, toIndex = move.To })],
                }
            );
            return _client.Await<SC_DECORATION_MOVE>().result;
        }

        // Numbers the cells row by row, 101 to a row, with both coordinates from -50 to 50: (-9,
        // -9) gives 41 + 101 * 41 = 4182, and (50, 50) gives 10,200, which fits a short. Beyond
        // that range numbers collide: (51, 0) and (-50, 1) are both 5151.
        static short Cell(int x, int y) => (short)(x + 50 + 101 * (y + 50));
    }

    [Fact]
    public void An_offer_whose_goal_is_reached_while_its_player_is_away_opens_when_he_is_back()
    {
        _client.Command("CityPreset", "10");
        _realm.Post(() =>
        {
            // Both steps run in one action, so the player is surely away when the deed is counted.
            var player = _realm.Players.Single();
            _realm.SendAway(player);
            _realm.Raise(player, DeedKind.Built, 40);
        });
        // Waits until the posted action and its messages are through. Otherwise the clock could
        // move on before the goal is reached.
        _meter.WaitForQuiet();
        _clock.Advance(TimeSpan.FromHours(3));
        using var again = Client.Login(_realm, 7);
        var offer = again.Await<SC_REWARDED_PAKAGEQUEST_DATA>().rewardedPackageQuests.Single();
        // The offer bears the time of the return, three hours after the deed. The clock stands
        // still from the login to this line, so the two times can be equal to the tick.
        Assert.Equal(_realm.Now.UtcDateTime, offer.achieveTime);
    }

    /// <summary>
    /// Buildings carry a template id on the wire and not their type, so tests translate the type
    /// through the table.
    /// </summary>
    private int TemplateOf(EBuildingType type) => _realm.Tables.BuildingBasic.GetDataNode(type)!.TemplateId;
}
