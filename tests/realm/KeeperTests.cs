/*
 * Opens a realm on a database in a temporary folder, mostly lets a client play, closes it, and
 * looks at what a later opening finds there. Between two openings a test moves the clock, cuts or
 * overwrites the files, or changes rows by SQL, so the closing of a realm must be finished before
 * the next step begins. `Open` and `Options` give the realms of one test the same file, clock and
 * list of faults. `Look` turns a saved city into plain numbers that can be compared before and
 * after a crash. `Witness` and `Sleeper` are features that are added to see or disturb what the
 * realm calls.
 */
using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests that the realm saves what players have achieved, and that damaged or old files cost as little as possible.</summary>
[Collection(nameof(RealmHost))]
public sealed class KeeperTests : IDisposable
{
    // A world that the realm has saved in its oldest form, as a single text file. It has a temple of level 2, and fields that are full.
    private static readonly string FirstFile = Path.Combine(AppContext.BaseDirectory, "fixtures", "first-realm.json");
    /// <summary>
    /// The runtime lies in `shared/&lt;framework&gt;/&lt;version&gt;` below the folder of the
    /// `dotnet` program, so three steps up lead to the program that belongs to the running version.
    /// </summary>
    private static readonly string Dotnet = Path.Combine(
        System.Runtime.InteropServices.RuntimeEnvironment.GetRuntimeDirectory(),
        "..",
        "..",
        "..",
        "dotnet"
    );

    /// <summary>
    /// xUnit makes a new instance of the class for each case, so no case finds the files of
    /// another.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("keeper").FullName;
    /// <summary>
    /// It outlives the realms of a test: what is added between two openings is the time for which
    /// the world was closed.
    /// </summary>
    private readonly HeldClock _clock = new();
    /// <summary>
    /// Faults inside a realm do not reach the test's own thread. They are gathered here, and
    /// `Dispose` turns them into a failure of the test.
    /// </summary>
    private readonly RealmFaults _faults = new();

    /// <summary>
    /// The log and the copies lie beside it under the same name with an ending, such as `-wal`,
    /// `.copy1` or `.damaged1`.
    /// </summary>
    private string Database => Path.Combine(_folder, "realm.db");

    // The path at which the realm saved a world before it had a database.
    private string Older => Path.Combine(_folder, "realm.json");

    /// <summary>
    /// Runs after the test's own `using` declarations have ended, so the realms have let go of
    /// their files by then.
    /// </summary>
    public void Dispose()
    {
        // The folder goes first, because `ThrowIfAny` may throw and would then leave it behind.
        Directory.Delete(_folder, recursive: true);
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// The caller must dispose the realm before the next opening, as a second realm is refused a
    /// world that is in use. The features in `more` come after the usual ones.
    /// </summary>
    private RealmHost Open(params Feature[] more) => new(Options, [.. Features.All(), .. more]);

    // A world of the grown city, whose neighbours live their lives.
    private RealmHost OpenLively(SteppedClock clock) => new(Options with { Clock = clock, Grown = true, IsLively = true });

    /// <summary>
    /// This is built anew at each use, so each realm has its own meter, while clock, faults and
    /// file are those of the test.
    /// </summary>
    private RealmOptions Options =>
        new()
        {
            Meter = new TrafficMeter(),
            Clock = _clock,
            Log = _ => { },
            Failed = _faults.Add,
            KeepFile = Database,
        };

    [Fact]
    public void What_belongs_to_nobody_stands_where_it_stood()
    {
        (EFieldObjectType, System.Numerics.Vector2)[] before;
        // Both end with this block, realm last, so the world is closed before it is opened again.
        using (var realm = Open())
        using (Client.Login(realm, 7))
        {
            // A new player's monsters are placed near the city, even if an alliance's building stands there.
            var placed = new Task(() =>
            {
                var map = realm.Feature<MapFeature>();
                var monster = map.Objects.OfType<NPCData>().First(static one => one.npcType == ENPCType.Barbarian);
                map.Monster(monster.npcTemplateId, near: map.Objects.OfType<AllianceBuildingData>().First().position);
            });
            // The task carries the outcome back: `Wait` returns when the posted work is done, and
            // throws here if the work has thrown.
            realm.Post(placed.RunSynchronously);
            placed.Wait();
            // Read after the extra monster is placed, so that the comparison includes the one that
            // stands close to a building.
            before = WildsOf(realm);
        }
        using var again = Open();
        using var client = Client.Login(again, 7);
        Assert.Equal(before, WildsOf(again));
        // Two empty lists would be equal too. Five different types show that the comparison had
        // something of each kind to compare.
        Assert.Equal(5, before.Select(static one => one.Item1).Distinct().Count());
    }

    /// <summary>
    /// Sorted by type and place, because the order in which the map lists its objects may differ
    /// between two runs. Ids are left out, so an object may come back under another one.
    /// </summary>
    private static (EFieldObjectType, System.Numerics.Vector2)[] WildsOf(RealmHost realm) =>
        [
            .. realm
                .Feature<MapFeature>()
                .Objects.Where(static one =>
                    one is NPCData { npcType: ENPCType.Barbarian } or GatherObjectData or MonsterNestData or RaidBossData or RallyNPCData
                )
                .Select(static one => (one.type, one.position))
                .OrderBy(static one => (one.type, one.position.X, one.position.Y)),
        ];

    [Fact]
    public void A_world_that_was_saved_before_its_map_had_chunks_stands_where_it_stood()
    {
        (EFieldObjectType, System.Numerics.Vector2)[] before;
        // Gathers the wilds of all chunks into one part, the form in which the older world kept
        // them.
        var whole = new Wilds();
        using (var realm = Open())
        {
            // The player logs in and leaves at once. That is enough to have the land around a city
            // filled.
            using (Client.Login(realm, 7)) { }
            before = WildsOf(realm);
            foreach (var chunk in realm.Chunks.Values.Select(static one => one.Get<Wilds>()))
            {
                whole.All.AddRange(chunk.All);
                whole.Stocked.AddRange(chunk.Stocked);
            }
        }
        // Turns the closed database into one of version 1. The rows with negative owners go first,
        // so the update puts the merged value into what remains under the name `Wilds`.
        Run("DELETE FROM parts WHERE owner < 0; UPDATE parts SET value = $value WHERE part = 'Wilds'; PRAGMA user_version = 1", whole);
        // The first round reads the old form, the second what the first has written in its place.
        for (var run = 0; run < 2; run++)
        {
            using var realm = Open();
            using var client = Client.Login(realm, 7);
            Assert.Equal(before, WildsOf(realm));
        }
    }

    [Fact]
    public void A_minute_in_which_nobody_plays_writes_little_also_when_the_whole_map_has_been_seen()
    {
        // An upper limit for the growth of the log in sixty steps of one second, in bytes.
        const int MostBytes = 500_000;
        var clock = new SteppedClock();
        using (var realm = OpenLively(clock))
        using (var client = Client.Login(realm, 7))
        {
            client.Send(new CS_LOD_CHANGE { isSimplified = true });
            // Visits the map on a grid, at 400, 1200, 2000 and so on in both directions. Each
            // answer is awaited, so the land has been handled before the next request.
            for (var x = 400; x < Ground.WorldSize; x += 800)
            for (var y = 400; y < Ground.WorldSize; y += 800)
            {
                client.Send(new CS_LOAD_NEIGHBORS { x = x, y = y });
                client.Await<SC_LOAD_NEIGHBORS>();
            }
        }
        // The map was seen in the run before. This one starts with it already saved, so the visits
        // do not count in the measured minute.
        using var again = OpenLively(clock);
        using var player = Client.Login(again, 7);
        var home = again.Players.Single().Part<Character>().Position;
        // The view is set before the length is taken, so what it causes is not counted either.
        player.Send(new CS_LOAD_NEIGHBORS { x = (int)home.X, y = (int)home.Y });
        player.Await<SC_LOAD_NEIGHBORS>();
        // While the log is shorter than 4 MB, all that is written makes it longer.
        var log = new FileInfo(Database + "-wal");
        var before = log.Length;
        for (var second = 0; second < 60; second++)
            clock.Advance(TimeSpan.FromSeconds(1));
        // `FileInfo` keeps the length that it has read once. Without this, the difference below
        // would be zero.
        log.Refresh();
        // At least one byte must have been added, otherwise the limit would be tested on a log
        // that nobody writes to.
        Assert.InRange(log.Length - before, 1, MostBytes);
    }

    [Fact]
    public void After_a_crash_nothing_gets_the_id_of_an_object_that_players_may_have_seen()
    {
        // The files as they are while the realm still runs, which is what a crash at that moment
        // would leave.
        byte[] file,
            log;
        var seen = 0L;
        using (var realm = Open())
        using (Client.Login(realm, 7))
        {
            // Nobody is told of this object, so it is not saved yet.
            realm.Do(() => seen = realm.NextId().objectId);
            (file, log) = (Read(Database), Read(Database + "-wal"));
        }
        // The orderly end of the realm has written more since. Putting the earlier bytes back
        // undoes that.
        File.WriteAllBytes(Database, file);
        File.WriteAllBytes(Database + "-wal", log);

        using var again = Open();
        // If the second start counted on from the last number in the saved file, one of its new
        // objects could get this id, and `Find` would return it.
        Assert.Null(again.Feature<MapFeature>().Find(seen));
    }

    [Fact]
    public void The_city_and_its_work_are_there_again()
    {
        List<BuildingData> before;
        ObjectIdType temple;
        long wood;
        (long Id, string Name, System.Numerics.Vector2 Place) owner;
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            before = client.Buildings;
            temple = before
                .Single(building => building.templateId == realm.Tables.BuildingBasic.GetDataNode(EBuildingType.Temple)!.TemplateId)
                .objectId;
            // The upgrade is only begun here. It has to end while the realm is closed.
            client.Send(new CS_BUILDING_UPGRADE { objectId = temple });
            Assert.Equal(EResultCS.Success, client.Await<SC_BUILDING_UPGRADE>().result);
            var player = realm.Players.Single();
            // Read after the answer, when the price of the upgrade has been paid, so it is the
            // amount that has to be there again.
            wood = player.Part<Wallet>().Currencies[ECurrencyType.Wood];
            owner = (player.CharacterId, player.Name, player.Part<Character>().Position);
        }

        // Long enough for the upgrade to end: the temple is expected one level higher below, and
        // each other building at its old level.
        _clock.Advance(TimeSpan.FromHours(1));
        using (var realm = Open())
        {
            using var client = Client.Login(realm, 7);
            Assert.Equal(
                before.Select(one => (one.objectId, one.x, one.y, one.level + (one.objectId == temple ? 1 : 0))),
                client.Buildings.Select(one => (one.objectId, one.x, one.y, one.level))
            );
            var player = realm.Players.Single();
            Assert.Equal(owner, (player.CharacterId, player.Name, player.Part<Character>().Position));
            Assert.All(player.Part<Army>().Commanders.Values, commander => Assert.NotEmpty(commander.skillLevels));
            // The hour must not change the wallet. What fields have grown is paid out when a
            // player collects it.
            Assert.Equal(wood, player.Part<Wallet>().Currencies[ECurrencyType.Wood]);
        }
    }

    [Fact]
    public void A_reward_that_an_older_world_has_among_its_notices_waits_like_all_others()
    {
        using (var realm = Open())
        using (Client.Login(realm, 7))
        {
            var reward = StuffData.Of(ECurrencyType.Gem_Free, 10);
            var summary = new MemorialRestoreRewardSchema { mapIndex = realm.MapIndex };
            // `Post` does not wait for its work, so this event holds the test until the mail has
            // been sent and the realm may be closed.
            using var isSent = new ManualResetEventSlim();
            realm.Post(() =>
            {
                realm.Mail.Send(realm.Players.Single(), EMailCategory.System, EMailContentsType.RewardMemorial, summary, rewards: [reward]);
                isSent.Set();
            });
            isSent.Wait();
        }

        // A notice may lapse in this time, but a mail that brings a reward has to be there still.
        _clock.Advance(TimeSpan.FromDays(60));
        using var later = Open();
        using var client = Client.Login(later, 7);
        Assert.Contains(later.Players.Single().Part<Mailbox>().Mails, static one => one.contentsType == EMailContentsType.RewardMemorial);
    }

    [Theory]
    [InlineData("""{"LastId":""")]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("""{"LastId":1,"Guests":0,"Accounts":{},"People":[null]}""")]
    public void Of_a_broken_file_of_the_first_form_the_player_is_told(string text)
    {
        // There is no database yet, so the start turns to this file. The cases are a text cut off,
        // an empty one, and valid JSON that holds no usable world.
        File.WriteAllText(Older, text);
        using var realm = Open();
        Assert.Equal((Older, true), (realm.Part<Damage>().Notice?.File, realm.Part<Damage>().IsAllLost));
        using var client = Client.Login(realm, 7);
        // The loss does not keep the player out: a new city stands ready.
        Assert.NotEmpty(client.Buildings);
        // The broken file is left as it was, so somebody can still try to rescue what is in it.
        Assert.Equal(text, File.ReadAllText(Older));
    }

    [Fact]
    public void A_file_of_the_first_form_that_is_cut_off_is_taken_over_as_far_as_it_goes()
    {
        var text = File.ReadAllText(FirstFile);
        // Cuts right before the name `Army`. The parts that stand earlier in the text are
        // complete, and that one and what follows are missing.
        File.WriteAllText(Older, text[..text.IndexOf("\"Army\"", StringComparison.Ordinal)]);
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        // The file has a temple of level 2, so this level shows that the buildings come from it
        // and not from a new city.
        Assert.Equal(2, client.Buildings.Max(one => one.level));
        // The lost army is replaced by a first one, so the player is not left without commanders.
        Assert.NotEmpty(realm.Players.Single().Part<Army>().Commanders);
        // `Contains` and not an exact list, because parts that stood behind the army in the text
        // are cut off as well.
        Assert.Contains(nameof(Army), realm.Part<Damage>().Lost);
        Assert.False(realm.Part<Damage>().IsAllLost);
    }

    [Fact]
    public void A_damaged_index_costs_nothing_and_nothing_is_told()
    {
        using (var realm = Open())
        using (Client.Login(realm, 7))
            realm.Players.Single().Part<Character>().Kills = 5;
        // Without copies, the number of kills can only come out of the damaged file itself.
        foreach (var copy in Directory.GetFiles(_folder, "*.copy*"))
            File.Delete(copy);
        // The database's index begins on the third page.
        const int Page = 4096;
        using (var file = File.OpenWrite(Database))
        {
            // SQLite counts pages from 1, so the third one begins at 2 × 4096 = 8192 bytes.
            file.Position = 2 * Page;
            file.Write(new byte[Page]);
        }

        using var again = Open();
        Assert.Equal(5, again.Players.Single().Part<Character>().Kills);
        // The damaged file is put aside under this name and not thrown away.
        Assert.True(File.Exists(Database + ".damaged1"));
        // An index can be built again from the table, so there is no loss to tell the player of.
        Assert.Null(again.Part<Damage>().Notice);
    }

    [Fact]
    public void A_compressed_part_with_a_damaged_header_comes_from_a_copy()
    {
        using (var realm = Open())
        using (Client.Login(realm, 7)) { }
        // Spoils this one row in the database and leaves the copies beside it alone.
        Run($"UPDATE parts SET value = X'78BB0000000000' WHERE part = '{nameof(Army)}'");
        using var again = Open();
        // `Older` names the parts that were filled from a copy. The exact list shows that the
        // other parts still come from the database.
        Assert.Equal([nameof(Army)], again.Part<Damage>().Older);
    }

    /// <summary>Either the file is cut short and only a beginning of its log is left, or the file is whole and its log is gone.</summary>
    [Theory]
    [InlineData(0.5, 0.3)]
    [InlineData(0.2, 0.1)]
    [InlineData(1, 0)]
    public void Of_a_file_that_has_lost_its_end_or_its_log_the_newest_copy_fills_the_gap(double share, double logShare)
    {
        // A whole run comes first, so there is a finished world before the one that is going to be
        // damaged.
        using (var realm = Open())
        using (Client.Login(realm, 7)) { }
        byte[] file,
            log;
        DateTime closed;
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            client.Command("FogAllClear");
            (file, log) = (Read(Database), Read(Database + "-wal"));
            // What follows is written after the two files were read above, so the five kills are
            // in neither of them.
            _clock.Advance(TimeSpan.FromHours(1));
            realm.Players.Single().Part<Character>().Kills = 5;
            client.Command("FogAllClear");
            // The moment of the last change, which the notice has to name later.
            closed = _clock.GetUtcNow().UtcDateTime;
        }
        // Puts back the earlier state and cuts it. With 0.5 and 0.3 the first half of the database
        // and the first 30 percent of the log remain, with 1 and 0 a whole database beside an
        // empty log.
        File.WriteAllBytes(Database, file[..(int)(share * file.Length)]);
        File.WriteAllBytes(Database + "-wal", log[..(int)(logShare * log.Length)]);

        using var again = Open();
        // Neither file has this number, so it must have come from a copy.
        Assert.Equal(5, again.Players.Single().Part<Character>().Kills);
        Assert.Equal(closed, again.Part<Damage>().Notice?.Since);
    }

    [Fact]
    public void A_run_whose_event_has_moved_in_the_timetable_ends_with_what_it_has_earned()
    {
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var run = RunIn(realm);
            run.Points[0] = 900_000_000;
            // The saved run now begins a day before the event in the timetable, as if the event
            // had been moved after the save.
            run.Schedule!.startDate = run.Schedule.startDate.AddDays(-1);
            client.Command("FogAllClear");
        }
        using var again = Open();
        Assert.Contains(
            again.Players.Single().Part<Mailbox>().Mails,
            static mail => mail.contentsType == EMailContentsType.EventSwitchRewardRank
        );
        // The old run has ended and been paid by mail, and the event goes on with one that has no
        // points.
        Assert.Empty(RunIn(again).Points);

        // `Single` also checks that the old run does not remain beside the new one: two of this
        // kind would throw.
        static EventRun RunIn(RealmHost realm) =>
            realm
                .Players.Single()
                .Part<EventRuns>()
                .BySchedule.Values.Single(static run => run.Schedule!.contentsType == EScheduleContentsType.EventSwitchPointQuest);
    }

    [Fact]
    public void A_run_that_has_saved_a_deed_of_an_older_game_can_be_read()
    {
        const string Saved = """{ "BySchedule": { "1": { "Rests": { "TrainingBegun": 5 } } } }""";
        var runs = JsonSerializer.Deserialize<EventRuns>(Saved, KeptForm.Options);
        // The name of the deed may be unknown by now. What counts is that reading does not fail
        // and the number is kept.
        Assert.Equal(5, runs?.BySchedule[1].Rests.Values.Single());
    }

    [Fact]
    public void Stages_of_the_chronicle_that_have_changed_places_take_their_results_along()
    {
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var ended = realm.Players.Single().Part<ChroniclePages>().Ended;
            // The two results differ in success and in the number of their `rakingInfo` entries,
            // so it can be seen when they change places.
            ended[2] = new() { isSuccess = true, rakingInfo = [new()] };
            ended[3] = new() { rakingInfo = [] };
            client.Command("FogAllClear");
        }
        // The exchange must happen once. If the second start did it again, stage 2 would have the
        // success back and this round would fail.
        for (var run = 0; run < 2; run++)
        {
            using var again = Open();
            var ended = again.Players.Single().Part<ChroniclePages>().Ended;
            Assert.Equal((false, true), (ended[2].isSuccess, ended[3].isSuccess));
        }
    }

    [Fact]
    public void A_world_that_a_newer_game_has_written_is_left_alone()
    {
        Open().Dispose();
        // Far above the version that the game writes itself, so the file counts as one from a
        // newer game.
        Run("PRAGMA user_version = 1000");
        var told = new List<string>();
        // Set from the beginning, so that `Wait` has nobody to wait for and can return.
        using var end = new ManualResetEvent(true);
        ShutDoor.Wait(
            new RealmOptions
            {
                KeepFile = Database,
                ConfigPort = 0,
                Log = told.Add,
            },
            end
        );
        // One message, and it ends with the notice for a newer world.
        Assert.EndsWith(KeepingNotice.Newer, Assert.Single(told));
    }

    [Fact]
    public void One_copy_is_from_an_earlier_day_and_a_start_without_news_makes_none()
    {
        string CopyOf(int number) => $"{Database}.copy{number}";
        // Two runs with changes are needed so that all three copies exist, as setting the time of
        // a missing file throws.
        Play();
        Play();
        // The machine's time and not the held clock, because it is compared with the times of
        // files.
        var yesterday = DateTime.UtcNow.AddDays(-1);
        foreach (var copy in (int[])[1, 2, 3])
            File.SetLastWriteTimeUtc(CopyOf(copy), yesterday);
        // Three more runs on the same day could push out all three older copies if each took a
        // place of its own.
        for (var run = 0; run < 3; run++)
            Play();
        // Copies 1 and 2 are of today and the third is still yesterday's, so a day's many starts
        // use up no more than two places.
        Assert.Equal([false, false, true], Enumerable.Range(1, 3).Select(copy => File.GetLastWriteTimeUtc(CopyOf(copy)) == yesterday));
        var newest = File.GetLastWriteTimeUtc(CopyOf(1));
        // Nothing was played, so the newest copy must keep its time.
        Open().Dispose();
        Assert.Equal(newest, File.GetLastWriteTimeUtc(CopyOf(1)));

        // The kills go up in each run, so each run has something new to save.
        void Play()
        {
            using var realm = Open();
            using var client = Client.Login(realm, 7);
            realm.Players.Single().Part<Character>().Kills++;
            client.Command("FogAllClear");
        }
    }

    [Theory]
    [InlineData("realm.json")]
    [InlineData("realm.db.copy1")]
    public void The_door_stays_shut_while_a_file_that_the_start_reads_cannot_be_opened(string name)
    {
        var path = Path.Combine(_folder, name);
        // The file has to exist to be held open. Its content plays no part while it is locked.
        File.WriteAllText(path, "{}");
        var told = new List<string>();
        var options = new RealmOptions
        {
            KeepFile = Database,
            ConfigPort = 0,
            Log = told.Add,
        };
        using var end = new ManualResetEvent(true);
        // `FileShare.None` refuses the file to others, so the start cannot read it and says so
        // once.
        using (File.Open(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            ShutDoor.Wait(options, end);
        Assert.Single(told);
        // The same call after the lock is gone adds no message, so the first one came from the
        // lock.
        ShutDoor.Wait(options, end);
        Assert.Single(told);
    }

    [Fact]
    public void The_door_stays_shut_while_another_realm_has_the_world()
    {
        var told = new List<string>();
        var options = new RealmOptions
        {
            KeepFile = Database,
            ConfigPort = 0,
            Log = told.Add,
        };
        using var end = new ManualResetEvent(true);
        // The realm keeps its world for as long as it lives, and the second start happens within
        // that time.
        using (Open())
            ShutDoor.Wait(options, end);
        Assert.EndsWith(KeepingNotice.Taken, Assert.Single(told));
        // The first realm is gone, and the world can be had without a further message.
        ShutDoor.Wait(options, end);
        Assert.Single(told);
    }

    [Theory]
    [InlineData("Wallet")]
    [InlineData("Character")]
    [InlineData("TimeJobs")]
    [InlineData("Army")]
    public void A_part_that_cannot_be_read_costs_only_itself(string part)
    {
        var world = JsonNode.Parse(File.ReadAllText(FirstFile))!;
        // The file remains valid JSON, and just this part of the first person has a text where an
        // object belongs.
        world["People"]![0]!["Parts"]![part] = "rubbish";
        File.WriteAllText(Older, world.ToJsonString());
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        Assert.Equal(2, client.Buildings.Max(one => one.level));
        // This holds for the lost wallet too, as a new one comes with first stores.
        Assert.True(realm.Players.Single().Part<Wallet>().Currencies[ECurrencyType.Food] > 0);
        // Exactly the spoilt part is named, so its neighbours in the file were read.
        Assert.Equal([part], realm.Part<Damage>().Lost);
    }

    [Fact]
    public void A_file_of_the_first_form_loads_and_a_newer_feature_gives_its_first_things_once()
    {
        File.Copy(FirstFile, Older);
        // Taken from the file itself, so the test stays right if the saved world is replaced by
        // another.
        var wood = (long)JsonNode.Parse(File.ReadAllText(Older))!["People"]![0]!["Parts"]!["Wallet"]!["Currencies"]!["Wood"]!;
        // The same witness is used in both runs, so its list covers both.
        var newer = new Witness();
        for (var run = 0; run < 2; run++)
        {
            using var realm = Open(newer);
            using var client = Client.Login(realm, 7);
            Assert.Equal(2, client.Buildings.Max(one => one.level));
            Assert.Equal(wood, realm.Players.Single().Part<Wallet>().Currencies[ECurrencyType.Wood]);
            Assert.Equal("", realm.Part<Damage>().File);
        }
        // In the first run the saved player does not know this feature and gets its first things.
        // In the second he has had them.
        Assert.Equal(["create"], newer.Seen);
    }

    [Fact]
    public void Neighbours_are_the_same_after_a_restart()
    {
        List<Person> before;
        using (var realm = Open())
        using (Client.Login(realm, 7))
            before = [.. realm.People.All];
        // Nobody logs in this time: the neighbours must be there from the start.
        using (var realm = Open())
            Assert.Equal(before, realm.People.All);
        // Names are not given twice either.
        Assert.Equal(before.Count, before.DistinctBy(one => one.Name).Count());
    }

    // In hours: by how much the machine's clock is wrong at the second start, how much later the world then is, how far the clock moves until
    // the third start, and how much later the world is then than at the first. A jump of years does not count, but time passes again after it.
    [Theory]
    [InlineData(-2, 0, 3, 1)]
    [InlineData(-19, 0, 8, 0)]
    [InlineData(-48, 0, 24, 24)]
    [InlineData(-30 * 24 - 14, 10, 30 * 24 + 15, 10)]
    [InlineData(-30 * 24 + 1, 1, 30 * 24 - 1, 1)]
    [InlineData(-20 * 365 * 24, 0, 20 * 365 * 24 + 1, 1)]
    [InlineData(10 * 365 * 24, 0, -10 * 365 * 24 + 1, 1)]
    [InlineData(2 * 365 * 24, 0, 24, 24)]
    public void A_machine_whose_clock_is_wrong_neither_takes_time_from_the_world_nor_adds_days(int wrong, int then, int on, int later)
    {
        DateTimeOffset before;
        using (var realm = Open())
            before = realm.Now;
        _clock.Advance(TimeSpan.FromHours(wrong));
        // With -734 hours the world keeps its date and takes the machine's hour. Fourteen hours
        // earlier is the same hour of the day as ten later, so the world is 10 hours on.
        using (var realm = Open())
            Assert.Equal(before.AddHours(then), realm.Now);
        _clock.Advance(TimeSpan.FromHours(on));
        // In the first case -2 + 3 = 1 hour has really passed. In the fourth -734 + 735 is also 1,
        // but the world is already 10 hours on and waits there. After a jump of 48 hours back, the
        // next 24 count in full.
        using (var realm = Open())
            Assert.Equal(before.AddHours(later), realm.Now);
    }

    [Theory]
    [InlineData("1971-01-01 17:46", "2027-01-02 07:58")]
    [InlineData("2100-01-01 15:21", "2027-01-02 07:58")]
    [InlineData("2027-01-02 07:58", "2028-06-01 03:00")]
    public void A_world_whose_date_the_machine_does_not_have_keeps_it_and_takes_the_hour(string founded, string opened)
    {
        var (first, second) = (DateTime.Parse(founded), DateTime.Parse(opened));
        // Brings the clock from wherever it starts to the day on which the world is founded.
        _clock.Advance(first - _clock.GetUtcNow().DateTime);
        Open().Dispose();
        _clock.Advance(second - first);
        DateTimeOffset now;
        using (var realm = Open())
            now = realm.Now;
        // The machine is years away, but the world moves by less than a day. Founded at 17:46 on 1
        // January 1971, it goes on at 07:58 on 2 January 1971.
        Assert.InRange(now.DateTime, first, first.AddDays(1));
        Assert.Equal(second.TimeOfDay, now.TimeOfDay);
        // After the jump, time passes as usual.
        _clock.Advance(TimeSpan.FromHours(60));
        using (var realm = Open())
            Assert.Equal(now.AddHours(60), realm.Now);
        // The machine's clock is corrected by two seconds.
        _clock.Advance(TimeSpan.FromSeconds(-2));
        // The world does not go back for such a small correction. It stands still until the clock
        // has caught up.
        using (var realm = Open())
            Assert.Equal(now.AddHours(60), realm.Now);
    }

    [Fact]
    public void Each_midnight_comes_once_also_when_it_was_missed()
    {
        var witness = new Witness();
        using (var realm = Open(witness))
        using (var client = Client.Login(realm, 7))
        {
            // Still before midnight, so the command may bring nothing but what the login has
            // caused.
            _clock.Advance(TimeSpan.FromHours(23.9));
            client.Command("ItemCreate");
            Assert.Equal(["create"], witness.Seen);
            // Makes 24.1 hours in all, and the next command finds that a midnight has passed. The
            // world's day comes before the player's.
            _clock.Advance(TimeSpan.FromHours(0.2));
            client.Command("ItemCreate");
            Assert.Equal(["create", "world's day", "day"], witness.Seen);
        }
        witness.Seen.Clear();
        // Two midnights pass while the realm is closed. The first opening makes up for both in
        // order, the second finds none left.
        _clock.Advance(TimeSpan.FromDays(2));
        Open(witness).Dispose();
        Open(witness).Dispose();
        Assert.Equal(["world's day", "day", "world's day", "day"], witness.Seen);
    }

    [Fact]
    public void A_feature_that_fails_at_midnight_costs_itself_alone()
    {
        var witness = new Witness();
        // The failures are intended here, so they are not gathered and do not fail the test in
        // `Dispose`. `Sleeper` stands before the witness, whose days come only if the realm goes
        // on after an exception.
        using var realm = new RealmHost(Options with { Failed = null }, [.. Features.All(), new Sleeper(), witness]);
        using var client = Client.Login(realm, 7);
        _clock.Advance(TimeSpan.FromHours(24.1));
        client.Command("ItemCreate");
        Assert.Equal(["create", "world's day", "day"], witness.Seen);
    }

    [Fact]
    public void A_killed_realm_has_all_that_it_has_answered()
    {
        File.Copy(FirstFile, Older);
        // The realm in the process goes by the system's time.
        _clock.Advance(DateTimeOffset.UtcNow - _clock.GetUtcNow());
        // Opening the world here also takes the first file over into the database, which the
        // process is then started with.
        var before = Look();
        var start = new ProcessStartInfo(Dotnet, [typeof(RealmHost).Assembly.Location, "--port", "0", "--keep", Database])
        {
            RedirectStandardOutput = true,
        };
        using var process = Process.Start(start)!;
        try
        {
            // Blocks until the process has written its first line, from which the next line takes
            // the first number as the port.
            var listens = process.StandardOutput.ReadLine()!;
            using var client = Client.Login(int.Parse(Regex.Match(listens, @"\d+").Value), 7);
            Work(client, before);
        }
        finally
        {
            // Gives the realm no chance to close its files properly, which is the point of the
            // test.
            process.Kill();
            // The process must have ended before `Look` opens the same database.
            process.WaitForExit();
        }
        var after = Look();
        Assert.NotEqual(before.Emptied, after.Emptied);
        // The harvest of one full field has come in, the price of the upgrade has gone out, and
        // one job more is running.
        Assert.Equal((before.Jobs + 1, before.Food + before.Full - before.Price), (after.Jobs, after.Food));
    }

    /// <summary>`share` is the part of the last write that has reached the disk.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(0.01, false)]
    [InlineData(0.5, false)]
    [InlineData(0.99, false)]
    [InlineData(1, true)]
    public void A_realm_that_dies_in_the_middle_of_a_write_has_the_request_whole_or_not_at_all(double share, bool isThere)
    {
        File.Copy(FirstFile, Older);
        var before = Look();
        byte[] file,
            earlierLog,
            log;
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            // Read after the login, so that what the log gains from here on belongs to the
            // upgrade.
            earlierLog = Read(Database + "-wal");
            client.Send(new CS_BUILDING_UPGRADE { objectId = before.Mill });
            Assert.Equal(EResultCS.Success, client.Await<SC_BUILDING_UPGRADE>().result);
            (file, log) = (Read(Database), Read(Database + "-wal"));
        }
        File.WriteAllBytes(Database, file);
        // Cuts within the new piece of the log. If it grew from 1000 to 3000 bytes, a share of 0.5
        // leaves 2000. Zero leaves the state before the request, and 1 the whole write.
        File.WriteAllBytes(Database + "-wal", log[..(int)double.Lerp(earlierLog.Length, log.Length, share)]);

        var after = Look();
        // SQLite ignores what follows the last complete commit in its log. So job and price appear
        // together or not at all, provided that the realm writes a request in one transaction.
        Assert.Equal(isThere ? (before.Jobs + 1, before.Food - before.Price) : (before.Jobs, before.Food), (after.Jobs, after.Food));
    }

    /// <summary>
    /// Both answers are awaited, so the realm has promised harvest and upgrade by the time this
    /// returns.
    /// </summary>
    private static void Work(Client client, Standing city)
    {
        client.Send(new CS_MATERIAL_COLLECT { buildingObjectIds = [city.Orchard] });
        Assert.NotEmpty(client.Await<SC_MATERIAL_COLLECT>().data);
        client.Send(new CS_BUILDING_UPGRADE { objectId = city.Mill });
        Assert.Equal(EResultCS.Success, client.Await<SC_BUILDING_UPGRADE>().result);
    }

    // Changes the closed database. `$value` in the command stands for the given part.
    private void Run(string text, object? part = null)
    {
        // Without `Pooling=False` the connection would stay open in the pool and hold the file
        // when a realm opens it.
        using var file = new Microsoft.Data.Sqlite.SqliteConnection($"Data Source={Database};Pooling=False");
        file.Open();
        using var command = file.CreateCommand();
        command.CommandText = text;
        if (part is not null)
            command.Parameters.AddWithValue("$value", KeptForm.Write(part));
        command.ExecuteNonQuery();
    }

    /// <summary>
    /// Reads a file that a realm may have open for writing. Such a file can only be opened by one
    /// who allows others to write, which is why the sharing is so wide.
    /// </summary>
    private static byte[] Read(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }

    /// <summary>
    /// Opens the world, reads the city without a login and closes it again. It must not be called
    /// while another realm has the file.
    /// </summary>
    private Standing Look()
    {
        using var realm = Open();
        var player = realm.Players.Single();
        var fields = player.Part<Production>().Running.Values;
        var orchard = fields.Single(one => one.type == EBuildingType.Orchard);
        var mill = fields.Single(one => one.type == EBuildingType.LumberMill);
        // The price of level 2 and below it the harvest of level 1: the numbers hold for a mill
        // and an orchard of level 1. `Single` demands exactly one of each.
        var price = realm.Tables.BuildingLevel.GetDataNode(EBuildingType.LumberMill, 2)!.BuildCostList.Single(one => one.StuffId == "Food");
        var full = realm
            .Tables.BuildingLevel.GetDataNode(EBuildingType.Orchard, 1)!
            .StatDataList.Single(one => one.StatId == "Collect_Food");
        return new Standing(
            orchard.buildingObjectId,
            mill.buildingObjectId,
            player.Part<Wallet>().Currencies[ECurrencyType.Food],
            orchard.startTime,
            player.Part<TimeJobs>().Running.Count,
            price.StuffAmount,
            long.Parse(full.StatValue)
        );
    }

    /// <summary>The city as the saved file has it, with the price of an upgrade and the harvest of a full field.</summary>
    private sealed record Standing(ObjectIdType Orchard, ObjectIdType Mill, long Food, DateTime Emptied, int Jobs, long Price, long Full);

    private sealed class Witness : Feature
    {
        /// <summary>
        /// In the order of the calls, which the tests compare as a whole.
        /// </summary>
        public readonly List<string> Seen = [];

        protected override void Begin() { }

        public override void Create(Player player) => Seen.Add("create");

        public override void NewDay() => Seen.Add("world's day");

        public override void NewDay(Player player) => Seen.Add("day");
    }

    private sealed class Sleeper : Feature
    {
        protected override void Begin() { }

        public override void NewDay() => throw new InvalidOperationException("It sleeps.");

        /// <summary>
        /// Fails for the player in the same way as for the world, so both kinds of call are
        /// covered.
        /// </summary>
        public override void NewDay(Player player) => NewDay();
    }
}
