/*
 * Runs a realm on a clock that the tests move, with its state in a keep file in a temporary folder
 * of each test's own. Rest is the centre: it moves the clock while the realm runs, or closes the
 * realm first and then opens a new one from the same file, so one test can cover both cases. The
 * properties look everything up in the current realm. Objects fetched before a closing belong to
 * the old realm, so tests that close it find them again by id.
 */
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests what happens to an alliance's land and goods while the game is closed or the computer sleeps.</summary>
[Collection(nameof(RealmHost))]
public sealed class HoldingTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("holdings").FullName;
    private readonly SteppedClock _clock = new();
    private readonly RealmFaults _faults = new();
    private RealmHost _realm;
    private Client _client;
    /// <summary>
    /// Only Open reads this, so a change takes effect at the next Rest that closes the realm.
    /// </summary>
    private bool _isLively;

    public HoldingTests()
    {
        _realm = Open();
        _client = Client.Login(_realm, 7);
    }

    /// <summary>
    /// The order matters: the client leaves before its realm ends, and the realm ends before the
    /// folder with its keep file is deleted. Faults are thrown last, so that they cannot keep the
    /// rest from being cleaned up.
    /// </summary>
    public void Dispose()
    {
        _client.Dispose();
        _realm.Dispose();
        Directory.Delete(_folder, recursive: true);
        _faults.ThrowIfAny();
    }

    private Player Player => _realm.Players.First();
    private Alliance Own => _realm.Alliances.Of(Player)!;
    private HoldingFeature Holdings => _realm.Feature<HoldingFeature>();

    /// <summary>
    /// The keep file has the same path each time, which is how a reopened realm carries on from the
    /// one before it.
    /// </summary>
    private RealmHost Open() =>
        new(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                Grown = true,
                IsLively = _isLively,
                KeepFile = Path.Combine(_folder, "realm.db"),
            }
        );

    /// <summary>
    /// When closed, the clock moves between the end of the old realm and the start of the new one,
    /// which therefore meets the whole time as one gap. In both cases a command follows, so the
    /// realm has handled a request at the new time before the caller looks.
    /// </summary>
    private void Rest(TimeSpan time, bool isClosed)
    {
        if (isClosed)
        {
            _client.Dispose();
            _realm.Dispose();
        }
        _clock.Advance(time);
        if (isClosed)
        {
            _realm = Open();
            _client = Client.Login(_realm, 7);
        }
        _client.Command("RefreshAllianceList");
    }

    private void InRealm(Action action) => _realm.Do(action);

    private AllianceBuildingData Fort => Own.Buildings[0];

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_burning_fort_stops_burning_and_repairs_itself(bool isClosed)
    {
        // The one who sets the fire may also be without an alliance, since null differs from Own
        // too.
        InRealm(() => Holdings.Ignite(Fort, _realm.People.All.First(one => _realm.Alliances.Of(one.CharacterId) != Own)));
        Rest(TimeSpan.FromMinutes(59), isClosed);
        Assert.Equal(EAllianceBuildingState.Burning, Fort.buildingState);
        Assert.InRange(Fort.hp, 1, Fort.maxHp * 0.6);
        Rest(TimeSpan.FromHours(10), isClosed);
        Assert.Equal((EAllianceBuildingState.Activate, Fort.maxHp), (Fort.buildingState, Fort.hp));
    }

    [Fact]
    public void A_realm_that_ended_just_after_a_fire_starts_again()
    {
        InRealm(() =>
        {
            Holdings.Ignite(Fort, _realm.People.All.First(one => _realm.Alliances.Of(one.CharacterId) != Own));
            // Puts the start of the fire back by its burning time and 1.5 seconds more. The fire
            // is thus already over when the realm closes, though the building is still marked as
            // burning, and the next realm has to start from that state.
            Fort.buildingStateUpdatetime = _realm.Now.UtcDateTime.AddSeconds(-Holdings.RowOf(Fort).IntegrityNode.BurningTime - 1.5);
        });
        Rest(TimeSpan.FromSeconds(5), isClosed: true);
        Assert.Equal(EAllianceBuildingState.Activate, Fort.buildingState);
    }

    [Fact]
    public void Allies_put_out_all_fires_however_often_the_game_is_closed()
    {
        _isLively = true;
        // Reopens the realm without letting time pass, only to apply the changed option. The
        // buildings must be listed after this.
        Rest(TimeSpan.Zero, isClosed: true);
        var buildings = _realm.Alliances.All.SelectMany(static one => one.Buildings.Take(4)).ToList();
        InRealm(() => buildings.ForEach(one => Holdings.Ignite(one, _realm.People.All.First())));
        for (var closings = 0; closings < 4; closings++)
            Rest(TimeSpan.FromMinutes(15), isClosed: true);
        // These objects are from a realm that has since been closed four times, so only their ids
        // are of use in the present map.
        Assert.All(buildings, one => Assert.NotNull(_realm.Feature<MapFeature>().Find(one.objectId)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Fields_fill_the_storage(bool isClosed)
    {
        // Emptied storages make sure that whatever is found later came in during the ten hours.
        InRealm(() => _realm.Alliances.All.ToList().ForEach(static one => one.Currencies.Clear()));
        Rest(TimeSpan.FromHours(10), isClosed);
        // Looks at the richest alliance only. The lower bound shows that goods came in, the upper
        // one that they did not grow without limit.
        Assert.InRange(_realm.Alliances.All.Max(static one => one.Currencies.Values.Sum()), 10_000, 1_000_000);
    }

    [Fact]
    public void Carriages_arrive_and_come_home()
    {
        var ally = Own.Members.First(one => one.CharacterId != Player.CharacterId).CharacterId;
        var before = Food;
        _client.Send(
            new CS_ASSIST_REQUEST
            {
                targetId = ally,
                index = _realm.Tables.FieldObjectAssistCarriage.DataList[0].Index,
                data = [new() { type = ECurrencyType.Food, amount = 1000 }],
            }
        );
        Assert.Equal(EResultCS.Success, _client.Await<SC_ASSIST_RESPONSE>().result);
        // A closing of one second, while the carriage is still out, shows that it is kept in the
        // file. The three hours after it cover the arrival and the way home.
        Rest(TimeSpan.FromSeconds(1), isClosed: true);
        Assert.Equal(1, _realm.Feature<CarriageFeature>().CountOf(Player));
        Rest(TimeSpan.FromHours(3), isClosed: true);
        Assert.Equal(0, _realm.Feature<CarriageFeature>().CountOf(Player));
        // The amount must match exactly, so the goods are paid for once, and neither closing may
        // charge them again or give them back.
        Assert.Equal(before - 1000, Food);
        Assert.Contains(Player.Part<Mailbox>().Mails, static mail => mail.contentsType == EMailContentsType.AssistSuccess);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Builders_go_on_until_the_flag_stands(bool isClosed)
    {
        var site = BeginFlag();
        // Closes the realm once just after the troop has set out, so that the long rest starts
        // from a march read back from the file.
        Rest(TimeSpan.FromSeconds(1), isClosed);
        Rest(TimeSpan.FromHours(3), isClosed);
        Assert.Equal(EConstructState.Complete, Own.Buildings.Single(one => one.objectId == site.objectId).constructState);
        var letter = Player.Part<Mailbox>().Mails.Single(static mail => mail.contentsType == EMailContentsType.AllianceBuilding);
        // The letter must bear the time when the flag was finished, not when the realm opened
        // again. It has to be two to three hours old after a rest of three, so the work ended
        // within about the first hour. A letter dated at the opening would be close to zero hours
        // old and fail.
        Assert.InRange(_realm.Now.UtcDateTime - letter.sendTime, TimeSpan.FromHours(2), TimeSpan.FromHours(3));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Work_before_midnight_counts_for_the_Flag_Day_that_ends_then(bool isClosed)
    {
        var end = _realm.Timetable.Running(EScheduleContentsType.EventAllianceRankingFlag).Single().endDate;
        // Leaves nine minutes of the event. The 20 minutes that follow end 11 minutes after it,
        // and the troop has up to three minutes to arrive if it is to work for six.
        Rest(end - _realm.Now.UtcDateTime - TimeSpan.FromMinutes(9), isClosed: false);
        BeginFlag();
        Rest(TimeSpan.FromMinutes(20), isClosed);
        // The three rewards are for one, three and six minutes of work.
        Assert.Equal(3, Player.Part<Mailbox>().Mails.Count(static mail => mail.contentsType == EMailContentsType.AllianceEventPointReward));
    }

    [Fact]
    public void Builders_are_paid_for_each_second_however_often_the_game_is_closed()
    {
        BeginFlag();
        // Gives the troop time to arrive, so that work is under way when the credit is first read.
        Rest(TimeSpan.FromMinutes(5), isClosed: false);
        var before = Credit();
        for (var closings = 0; closings < 5; closings++)
            Rest(TimeSpan.FromSeconds(4), isClosed: true);
        // Five closings of four seconds make 20 seconds, at one credit each. Time lost or counted
        // twice at a closing would change the sum.
        Assert.Equal(before + 20, Credit());

        long Credit() => Player.Part<AllianceShare>().CreditToday[EIndividualCreditAchieveReason.Building];
    }

    // Founds a flag, and sends a small troop of the player's to build it.
    private AllianceBuildingData BeginFlag()
    {
        _client.Command("AllianceRank", "Leader");
        var flag = _realm.Tables.AllianceBuilding.DataList.First(static row => row.BuildingType == EAllianceBuildingType.AllianceFlag);
        var home = _realm.Feature<MapFeature>().CityOf(Player).position;
        var land = _realm.Feature<TerritoryFeature>();
        AllianceBuildingData site = null!;
        InRealm(() =>
        {
            // Turns each cell the alliance holds into the position of its centre: cell (3, 5)
            // becomes (3.5, 5.5) times the cell size. The nearest one to the player's city that
            // has room is taken, which keeps the march short; First throws if none has.
            var place = Own
                .Buildings.SelectMany(static one => one.occupationFlags.GetIndexes())
                .Select(static cell =>
                    (new System.Numerics.Vector2(cell.x, cell.y) + new System.Numerics.Vector2(0.5f)) * TerritoryFeature.CellSize
                )
                .OrderBy(one => System.Numerics.Vector2.Distance(one, home))
                .First(one => Holdings.HasRoom(flag, one));
            site = land.Build(Own, flag, place);
            Holdings.BeginSite(Own, site, new Site { FounderId = Player.CharacterId });
        });
        var kind = Player.Part<Army>().Soldiers.Keys.First(static kind => kind.State == ESoldierState.Alive).TemplateId;
        _client.Send(
            new CS_TROOP_MAKE
            {
                commanderId = Player.Part<Army>().Commanders.Keys.First(),
                soldierList = [new SoldierData { templateId = kind, amount = 10 }],
                targetData = new() { targetObjectId = site.objectId, targetPosition = site.position },
            }
        );
        // Fails here if the troop was refused, rather than later in a test that waits for its
        // work.
        Assert.Equal(EResultCS.Success, _client.Await<SC_TROOP_MAKE>().result);
        return site;
    }

    [Fact]
    public void On_Flag_Day_each_site_makes_room_for_the_next_and_all_other_flags_stay()
    {
        // Goes on by the hour until both hold: the event is running and the alliance has more than
        // 20 buildings.
        while (!_realm.Timetable.Running(EScheduleContentsType.EventAllianceRankingFlag).Any() || Own.Buildings.Count <= 20)
            Rest(TimeSpan.FromHours(1), isClosed: false);
        Rest(TimeSpan.FromHours(1), isClosed: false);
        // The last building is left out because it is the site that will give way to the next. The
        // objects stay comparable, as the realm is not closed in this test.
        var before = Own.Buildings.SkipLast(1).ToArray();
        var sites = new HashSet<long>();
        while (sites.Count < 10)
        {
            Rest(TimeSpan.FromMinutes(10), isClosed: false);
            // The set counts different sites, so one that is still last after ten minutes is not
            // counted again.
            sites.Add(Own.Buildings[^1].objectId);
        }
        Assert.Equal(before, Own.Buildings.Take(before.Length));
        // Ten sites have come by then, yet at most two may stand beyond the earlier buildings.
        Assert.InRange(Own.Buildings.Count, before.Length, before.Length + 2);
    }

    private long Food => Player.Part<Wallet>().Currencies[ECurrencyType.Food];

    [Fact]
    public void Neighbours_take_the_open_crack_but_not_from_players_or_while_a_rally_gathers_against_it()
    {
        var cracks = _realm.Feature<ConquestFeature>().All.Where(static one => one.Kind == EFieldObjectType.Crack).ToList();
        var map = _realm.Feature<MapFeature>();
        var rallies = _realm.Feature<RallyFeature>();
        InRealm(() =>
        {
            // Neighbours never take the first crack, which is left to players.
            cracks.ForEach(static one => one.State = EOccupiedBuildingState.Locked);
            // Opens just two cracks, so the second is the only one that neighbours could take. It
            // first belongs to the player's alliance.
            cracks[0].State = cracks[1].State = EOccupiedBuildingState.Opened;
            cracks[1].AllianceId = Own.Id;
        });
        Pass(25);
        Assert.Equal((EOccupiedBuildingState.Opened, Own.Id), (cracks[1].State, cracks[1].AllianceId));
        InRealm(() =>
        {
            cracks[1].AllianceId = 0;
            var leader = map.Marches.MakeForNeighbour((CityData)map.Find(_realm.People.Neighbours[0].CityId)!, default)!;
            // The crack now has no owner, but the rally gathers for an hour, well beyond the 25
            // minutes that pass. Once it is ended below, the same span must be enough for the
            // crack to be taken.
            rallies.Found(leader, map.Find(cracks[1].ObjectId)!, TimeSpan.FromHours(1), default, long.MaxValue);
        });
        Pass(25);
        Assert.Equal((EOccupiedBuildingState.Opened, 0), (cracks[1].State, cracks[1].AllianceId));
        InRealm(() => rallies.EndAll(static _ => true));
        Pass(25);
        Assert.NotEqual(0, cracks[1].AllianceId);

        // Moves in steps of a minute, each with an empty action, so that the realm gets a turn at
        // each minute instead of one leap.
        void Pass(int minutes)
        {
            for (; minutes > 0; minutes--)
            {
                _clock.Advance(TimeSpan.FromMinutes(1));
                InRealm(static () => { });
            }
        }
    }
}
