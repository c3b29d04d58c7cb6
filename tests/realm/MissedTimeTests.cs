/*
 * Runs a table of cases against a realm whose clock moves only when a test moves it. Meanwhile
 * looks a case up by name, lets Begin act on a Town, advances the clock by the case's hours and
 * hands a Town to Check. Asleep, it is the same Town, which catches up on its next command.
 * Closed, the first Town is disposed and a second one opens on the same database file, so the
 * result rests on what was stored, plus Due and Noted, which are carried over by hand.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests what goes on while nobody plays. Each case begins something, lets some hours pass, and checks the result: once with the game
/// closed meanwhile, and once with the computer asleep.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class MissedTimeTests : IDisposable
{
    /// <summary>
    /// The key is both the name that the theory shows and the one by which Meanwhile finds the
    /// case. An indexer initializer lets a repeated key replace the earlier case without an error,
    /// so each name has to be new. The table is static, so a case reaches the realm and the clock
    /// only through the Town that it is given.
    /// </summary>
    private static readonly Dictionary<string, Case> Cases = new()
    {
        ["a field fills from the moment at which its upgrade was due"] = new(
            Begin: town => town.Upgrade(EBuildingType.Orchard),
            Hours: 10,
            Check: town => Assert.Equal((2, town.Due), (town.LevelOf(EBuildingType.Orchard), town.FieldOf(EBuildingType.Orchard).startTime))
        ),
        ["a boost of the harvest counts for its time and no longer"] = new(
            Begin: town =>
            {
                town.MakeLarge(EBuildingType.Orchard);
                // Two boosts of 8 hours, of which 15 hours have passed: one hour is left, in which the field does not get full.
                town.Client.Command("BuffAdd", "ProductionUp_Food_8H");
                // Single throws unless exactly one boost is active, so this has to run between the
                // two commands.
                town.InRealm(() => town.Player.Part<Buffs>().Active.Single().startTime -= TimeSpan.FromHours(15));
                // Of the 1.5 hours that follow, the first is harvested at 1.25 times the plain
                // rate and the other half hour at the plain rate. That makes 1.25 + 0.5 = 1.75
                // plain hours.
                town.Client.Command("BuffAdd", "ProductionUp_Food_8H");
            },
            Hours: 1.5,
            Check: town => Assert.Equal(1.25 + 0.5, town.HoursHarvested(EBuildingType.Orchard), tolerance: 0.001)
        ),
        ["an upgrade counts for the contest of the day on which it ends"] = new(
            Begin: town =>
            {
                town.Upgrade(EBuildingType.Orchard);
                // Noted after the upgrade has begun, so that points for beginning it would already
                // be in the number. The 200 more must come from the hours that pass.
                town.Noted = town.PointsOf(EScheduleContentsType.EventStageRanking, stage: 1);
            },
            Hours: 30,
            Check: town => Assert.Equal(town.Noted + 200, town.PointsOf(EScheduleContentsType.EventStageRanking, stage: 1))
        ),
        ["what the pass has earned comes by mail at the end of its season"] = new(
            Begin: town =>
            {
                town.Player.Part<Pass>().Record.exp = 1_000_000;
                // An empty mailbox lets the check take any reward letter that it finds for one
                // that came during the wait.
                town.Player.Part<Mailbox>().Mails.Clear();
                town.Client.Command("FogAllClear");
            },
            Hours: 28 * 24 + 1,
            Check: town =>
            {
                // The wait is 28 days and one hour, just past the end of the season. The
                // experience has to be back at zero by then, or the same progress could be paid
                // again.
                Assert.Equal(0, town.Player.Part<Pass>().Record.exp);
                // Single fails on no letter and on two. The filter leaves aside letters of other
                // kinds that arrive in these weeks.
                Assert.Single(town.Player.Part<Mailbox>().Mails, static mail => mail.contentsType == EMailContentsType.GotOnTimeReward);
            }
        ),
        ["a pass that nobody has played brings no mail"] = new(
            Begin: town =>
            {
                town.Client.Command("CityPreset", "10");
                // Without fog, the pass's missions for scouts are done by themselves, but only for who is there.
                town.Client.Command("FogAllClear");
            },
            Hours: 28 * 24 + 1,
            // This is the reward of the pass's first level.
            Check: town => Assert.Equal(0, town.Owed("Accelerate_ALL_15M"))
        ),
        ["a mission of the pass's season that is done counts at its end, claimed or not"] = new(
            Begin: town =>
            {
                town.Client.Command("CityPreset", "10");
                // Reports twenty opened chests without opening any. Nothing is claimed afterwards,
                // so the reward has to come from the end of the season.
                town.InRealm(() => town.Realm.Raise(town.Player, DeedKind.ChestOpened, 20));
                // Cleared after the deed, so that letters which the deed itself may have brought
                // are gone as well.
                town.Player.Part<Mailbox>().Mails.Clear();
            },
            Hours: 28 * 24 + 1,
            Check: town =>
                // This is the reward of the pass's third level.
                Assert.Equal(2, town.Owed("Material_EXP_1000"))
        ),
        ["nobody plays in his sleep"] = new(
            Begin: static _ => { },
            Hours: 9,
            Check: town =>
            {
                // The time played is asked for as a game client would ask, so the check covers the
                // answer that a player gets and not only the realm's record.
                town.Client.Send(new CS_DAILY_LOGIN_TIME_DATA());
                Assert.InRange(town.Client.Await<SC_DAILY_LOGIN_TIME_DATA>().timeData.accumulatedTime, 0, 60_000);
            }
        ),
        ["trained soldiers count for the contest of their day, and wait for the player"] = new(
            Begin: town =>
            {
                ((HeldClock)town.Realm.Options.Clock).Advance(TimeSpan.FromDays(2));
                // The clock has moved two days before this, so the training ends on a later day of
                // the contest, which the check reads as stage 3. The cast on the clock holds
                // because Open puts a HeldClock into the options.
                town.Train();
            },
            Hours: 30,
            Check: town =>
            {
                Assert.Equal(20, town.PointsOf(EScheduleContentsType.EventStageRanking, stage: 3));
                // The finished training still stands among the running jobs. Its points are
                // counted without the player, but the soldiers stay there until he fetches them.
                Assert.Single(town.Player.Part<TimeJobs>().Running);
            }
        ),
        ["what nobody has claimed in its time comes in one letter"] = new(
            Begin: town =>
            {
                town.Client.Command("PlayTime", "5");
                town.Client.Command("PointCreate", "DailyQuestPoint 30");
                town.InRealm(() =>
                {
                    // Reports the deeds directly, within the realm, so that an event's tasks are
                    // done while their rewards stay unclaimed.
                    town.Realm.Raise(town.Player, DeedKind.ChestOpened, 10);
                    var package = town.Realm.Tables.Package.GetDataNode("WeeklySand")!.TemplateId;
                    // Only the date is kept, because the subscription is reckoned in whole days.
                    var today = town.Realm.Now.UtcDateTime.Date;
                    town.Player.Part<Purchases>().Subscriptions[package] = new()
                    {
                        templateId = package,
                        startDate = today,
                        endDate = today.AddDays(7),
                    };
                    // Marks today as paid. Of the seven days from today up to the end date, six
                    // are then left. The 24 pieces that the check expects are 4 for each of them.
                    town.Player.Part<Purchases>().LastSubscriptionRewards[package] = today;
                });
            },
            Hours: 30 * 24,
            Check: town =>
            {
                // All that was left unclaimed has to arrive in a single letter, though it comes
                // from different sources and falls due on different days within the 30.
                Assert.Single(town.Player.Part<Mailbox>().Mails, static mail => mail.contentsType == EMailContentsType.GotOnTimeReward);
                // In this order: the rewards for the time played, for the day's tasks, for six days of the subscription, and for an event's
                // tasks.
                Assert.Equal(
                    (1, 1, 24, 3),
                    (
                        town.Owed("Reward_Food_1000"),
                        town.Owed("Reward_Elixir_Free_5"),
                        town.Owed("Accelerate_ALL_60M"),
                        town.Owed("Material_Star_Legend")
                    )
                );
            }
        ),
        ["a scout uncovers the fog that he was sent to, and comes home"] = new(
            Begin: town => town.Explore(),
            Hours: 1,
            Check: town => Assert.Equal((true, 0), (town.HasExplored, town.CountOnTheRoad<ScoutObjectData>()))
        ),
        ["a spy reports on the hillfolk to whom he was sent"] = new(
            Begin: town => town.Spy(),
            Hours: 1,
            Check: town => Assert.True(town.HasMail(EMailContentsType.ScoutSuccessReport))
        ),
        ["a scout restores the memorial to which he was sent"] = new(
            Begin: town => town.RestoreMemorial(),
            Hours: 1,
            Check: town => Assert.True(town.HasMail(EMailContentsType.RewardMemorial))
        ),
        ["a reward waits until the player comes back, even after a year"] = new(
            Begin: town => town.RestoreMemorial(),
            Hours: 366 * 24,
            Check: town => Assert.True(town.HasMail(EMailContentsType.RewardMemorial))
        ),
        ["a boost hastens a troop that gathers already"] = new(
            Begin: town =>
            {
                town.Gather();
                // Both times are read before the boost is added, since the boost moves endTime. At
                // 1.5 times the speed, 3 hours that are left become 2.
                var (now, end) = (town.Realm.Now.UtcDateTime, town.Troop.Gathering!.endTime);
                town.Client.Command("BuffAdd", "SpeedUp_Gathering_8H");
                // Due holds the expected end here, as Meanwhile carries it over to the second
                // Town. The wait of 0.001 hours, or 3.6 seconds, is only there to make the realm
                // catch up or open again.
                town.Due = now + (end - now) / 1.5;
            },
            Hours: 0.001,
            Check: town => Assert.Equal(town.Due, town.Troop.Gathering!.endTime, TimeSpan.FromMilliseconds(1))
        ),
        ["a troop and a scout on their way keep their pace"] = new(
            Begin: town =>
            {
                town.Explore();
                town.Attack();
                // Overwrites both speeds with made-up numbers. If the realm reckoned them anew
                // while opening or catching up, it would hardly arrive at 3 and 4, and the check
                // would notice.
                town.InRealm(() => (town.Troop.Move.speed, town.Scout.moveData.speed) = (3, 4));
            },
            Hours: 0.001,
            Check: town => Assert.Equal((3, 4), (town.Troop.Move.speed, town.Scout.moveData.speed))
        ),
        ["a gatherer who has lost soldiers in a fight gathers as much as before"] = new(
            Begin: town =>
            {
                town.Gather();
                // The limit is noted before the losses. It has to stay as it was, so a limit
                // worked out again from the tenth of the soldiers that remains would fail the
                // check.
                town.Noted = town.Troop.Gathering!.maxLoadAmount;
                town.InRealm(() => town.Troop.Troop.troop.soldierData[0].amount /= 10);
            },
            Hours: 0.001,
            Check: town => Assert.Equal(town.Noted, town.Troop.Gathering!.maxLoadAmount)
        ),
        ["a gather point for which two troops were sent is there once"] = new(
            Begin: town => town.FollowGatherer(),
            Hours: 0.001,
            Check: town => Assert.Distinct(town.GatherPoints)
        ),
        ["a troop that was sent to help a friend stays with him"] = new(
            Begin: town => town.HelpFriend(),
            Hours: 3,
            Check: town => Assert.NotEqual(0, town.Troop.Troop.stayAt)
        ),
        ["the king's city shows his title on the next days, too"] = new(
            Begin: town => town.Noted = town.EffectsOfKing,
            Hours: 50,
            Check: town => Assert.Equal((true, town.Noted), (town.Noted > 1, town.EffectsOfKing))
        ),
        ["a troop beats the hillfolk to whom it was sent"] = new(
            Begin: town => town.Attack(),
            Hours: 1,
            Check: town => Assert.NotEmpty(town.Player.Part<Trophies>().Levels)
        ),
        ["a troop that fights hillfolk beats them"] = new(
            Begin: town =>
            {
                town.Attack();
                // Unlike in the case before, the fight is already under way when the time passes,
                // so a closed game has to take up a fight that it left in the middle.
                town.BeginFight();
            },
            Hours: 1,
            Check: town => Assert.NotEmpty(town.Player.Part<Trophies>().Levels)
        ),
        ["allies gather for a player's rally, and it sets out"] = new(
            Begin: town => town.CallRally(),
            Hours: 1,
            Check: town => Assert.True(town.HasMail(EMailContentsType.BattleReport))
        ),
        ["who fights in an ally's rally gets a share of the loot"] = new(
            Begin: town => town.JoinRally(),
            Hours: 1,
            Check: town => Assert.True(town.HasMail(EMailContentsType.RallyReward))
        ),
        ["a war goes on, though the citadel was about to open again"] = new(
            Begin: town =>
            {
                town.Client.Command("SeasonState", "Open");
                town.InRealm(() =>
                {
                    var conquests = town.Realm.Feature<ConquestFeature>();
                    var citadel = conquests.All.Single(static one => one.Kind == EFieldObjectType.LokiSanctuary);
                    // The last alliance in the list takes the citadel. The index ^1 throws if the
                    // realm has no alliance, so the case needs at least one.
                    conquests.Take(citadel, town.Realm.Alliances.All[^1].Id);
                    // Set after Take, so that this value stands whatever Take notes there.
                    citadel.Since = default;
                });
            },
            Hours: 0.5,
            Check: town => Assert.True(town.Realm.Feature<SeasonFeature>().IsWar)
        ),
        ["an open crack closes"] = new(
            Begin: static town =>
            {
                town.Client.Command("OccupiedBuildingTaken");
                // The state is set last, so that the wait begins with an open crack whatever the
                // first command has done to it.
                town.Client.Command("OccupiedBuildingState", "Opened");
            },
            Hours: 49,
            Check: static town => Assert.Equal(EOccupiedBuildingState.Closed, town.NearestStronghold.State)
        ),
        ["goods from a neighbour arrive"] = new(
            Begin: town =>
            {
                town.Client.Command("AllianceJoin");
                town.Client.Command("AllianceGoods");
                // Makes sure that the goods are still on the road when the wait begins. Otherwise
                // the letter could be there from the start, and the case would say nothing about
                // missed time.
                Assert.Equal(1, town.CountOnTheRoad<AssistCarriageObjectData>());
            },
            Hours: 1,
            Check: town => Assert.True(town.HasMail(EMailContentsType.AssistSuccess))
        ),
    };

    /// <summary>
    /// The test framework makes a new object for each row of the theory, so each row has a folder,
    /// a clock and a list of faults of its own.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("missed").FullName;
    /// <summary>
    /// Shared by both Towns of a closed run. It lives outside the realm, so time can pass while no
    /// realm is open.
    /// </summary>
    private readonly HeldClock _clock = new();
    private readonly RealmFaults _faults = new();

    /// <summary>
    /// Gives each case twice: false closes the game during the wait, true leaves it open. The rows
    /// hold only a name and a flag, and the delegates stay in the table.
    /// </summary>
    public static TheoryData<string, bool> Names => [.. Cases.Keys.SelectMany(static name => new[] { (name, false), (name, true) })];

    public void Dispose()
    {
        // No realm may still hold the database file here. The using statements in Meanwhile have
        // closed each Town by then.
        Directory.Delete(_folder, recursive: true);
        // Faults inside the realm reach the test only through this list, so a case whose check has
        // passed can still fail here.
        _faults.ThrowIfAny();
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void Meanwhile(string what, bool isAsleep)
    {
        var (begin, hours, check) = Cases[what];
        (DateTime, long) noted;
        using (var town = Open())
        {
            begin(town);
            // Copied out before the Town is disposed, because these values are not expected in the
            // database file.
            noted = (town.Due, town.Noted);
            if (isAsleep)
            {
                // The Town stays open while the clock jumps, so the realm meets all the missed
                // hours at once.
                _clock.Advance(TimeSpan.FromHours(hours));
                // After the sleep, the first command lets the realm catch up with the time.
                town.Client.Command("RefreshAllianceList");
                check(town);
                return;
            }
        }
        // Moved only after the block above has disposed the first Town, so no realm is running
        // while the time passes.
        _clock.Advance(TimeSpan.FromHours(hours));
        using var again = Open();
        (again.Due, again.Noted) = noted;
        // This Town is not the one that Begin has seen. A check may rely on what the realm stores
        // and on Due and Noted, but not on anything else that Begin has left in its Town.
        check(again);
    }

    private Town Open()
    {
        // Each call uses the same clock, fault list and file path. That is what makes the second
        // realm the continuation of the first one.
        var options = new RealmOptions
        {
            Meter = new TrafficMeter(),
            Clock = _clock,
            Log = _ => { },
            Failed = _faults.Add,
            KeepFile = Path.Combine(_folder, "realm.db"),
        };
        return new Town(new RealmHost(options));
    }

    /// <summary>
    /// Hours may be a fraction, such as 0.001 where a case only needs the realm to go on. Begin and
    /// Check must not assume that they get the same Town.
    /// </summary>
    private sealed record Case(Action<Town> Begin, double Hours, Action<Town> Check);
}
