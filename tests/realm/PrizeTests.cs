/*
 * Plays each case against one realm that stays open from the constructor to Dispose, with a clock
 * that only the test moves. Win earns something and usually changes the circumstances, Pass moves
 * the clock and waits for the realm to catch up, and Check looks at what was paid. The cases share
 * the test object's state: the logged-in clients, of which the first belongs to account 7, and the
 * number in _noted. A separate theory tries the scoring of small deeds without going through the
 * realm.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests that each prize is fixed when it is won, and paid once. Each case wins something, then changes what it was won with, and looks at
/// the prize days later.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class PrizeTests : IDisposable
{
    /// <summary>
    /// Serves both as the key of the rank that the realm has noted and as the number in the request
    /// for the reward, so the two always mean the same chapter.
    /// </summary>
    private const int MightChapter = 5;

    /// <summary>
    /// The table is static and shared, so its lambdas keep nothing themselves and work on the test
    /// object that they are given. In the first case, two hours are 120 minutes and bring 120
    /// points, which is one for each minute.
    /// </summary>
    private static readonly Dictionary<string, Case> Cases = new()
    {
        ["time that gems save counts in the contest as that of hourglasses"] = new(
            Win: static test =>
                test._realm.Do(() => Assert.Equal(EResultCS.Success, test._realm.Wallet.PayAtOnce(test.Player, [], seconds: 2 * 60 * 60))),
            Days: 0,
            Check: static test => Assert.Equal(120, test.RunOf(7, EScheduleContentsType.EventStageRanking).Points[1])
        ),
        ["an hourglass counts in the contest for the time that it saves"] = new(
            Win: static test =>
            {
                // The job needs five minutes, less than the hourglass could take off. The check
                // expects 5 points, so only the time that was really saved may count.
                var research = new TimeJobData { jobType = ETimeJobType.Research, needTime = 5 * 60 };
                var hourglass = test._realm.Tables.ItemNormal.GetDataNode("Accelerate_ALL_60M")!;
                test._realm.Do(() =>
                {
                    test._realm.Feature<TimeJobFeature>().Start(test.Player, research);
                    // Refund serves here to put one hourglass into the player's hands, which the
                    // request below then spends.
                    test._realm.Wallet.Refund(test.Player, [test._realm.ToStuff(EStuffType.Item, hourglass.Id, 1)!]);
                });
                test.Client.Send(
                    new CS_TIME_JOB_REDUCE
                    {
                        jobObjectId = research.jobObjectId,
                        itemTemplateId = hourglass.TemplateId,
                        count = 1,
                    }
                );
                // Waiting for the answer makes sure that the hourglass has been used before the
                // points are read, and a refused request fails here and not in the check.
                Assert.Equal(EResultCS.Success, test.Client.Await<SC_TIME_JOB_REDUCE>().result);
            },
            Days: 0,
            Check: static test => Assert.Equal(5, test.RunOf(7, EScheduleContentsType.EventStageRanking).Points[1])
        ),
        ["a task that asks for power stays done when soldiers fall"] = new(
            Win: static test =>
            {
                test._noted = test._realm.People.Describe(test.Player).Power;
                // Shows that the task follows the player's power up to this point, so that the
                // later difference comes from the loss of soldiers.
                Assert.Equal(test._noted, test.PowerOfTask());
                test.Player.Part<Army>().Soldiers.Clear();
                // The power must really have fallen. If it had stayed the same, the check would
                // pass without proving anything.
                Assert.InRange(test._realm.People.Describe(test.Player).Power, 0, test._noted - 1);
            },
            Days: 0,
            Check: static test => Assert.Equal(test._noted, test.PowerOfTask())
        ),
        ["a finished stage keeps its ranking when the temple grows"] = new(
            Win: static test =>
            {
                test.RunOf(7, EScheduleContentsType.EventStageRanking).Points[1] = 10_000;
                // Lets the stage end, so that the rank noted next is a final one.
                test.Pass(days: 1);
                test._noted = test.RankInFirstStage();
                // Changes the city only after the rank is noted. If the realm ranked the finished
                // stage anew by the size of the city, the second look would differ.
                test.RaiseCity(14);
            },
            Days: 1,
            Check: static test => Assert.Equal(test._noted, test.RankInFirstStage())
        ),
        ["two cities of a kingdom have a rank each"] = new(
            Win: static test =>
            {
                // The new client goes to the end of the list, so Client and Player still mean
                // account 7.
                test.Enter(8);
                test.RunOf(7, EScheduleContentsType.EventSwitchPointQuest).Points[0] = 900_000_000;
                // Both scores are meant to be far above everyone else's, so the two cities take
                // ranks 1 and 2. Had they one rank between them, the check would fail.
                test.RunOf(8, EScheduleContentsType.EventSwitchPointQuest).Points[0] = 800_000_000;
            },
            Days: 4,
            Check: static test => Assert.Equal([1, 2], [test.RankOf(7), test.RankOf(8)])
        ),
        ["who changes his alliance at the last minute is paid for his work"] = new(
            Win: static test => test.WorkAndChange(points: 1000),
            Days: 3,
            Check: static test => Assert.Equal((true, true), test.AlliancePrizes)
        ),
        ["who joins an alliance at the last minute does not win with it"] = new(
            Win: static test => test.WorkAndChange(points: 0),
            Days: 3,
            Check: static test => Assert.Equal((false, false), test.AlliancePrizes)
        ),
        ["who gives up his own alliance is paid for his work for the next one"] = new(
            Win: static test =>
            {
                test.WorkAndChange(points: 1000);
                // Disbands the alliance for which the 1000 points were won. They stay in the run
                // under its id, and the prize has to come from the next alliance.
                test._realm.Do(() => test._realm.Alliances.Disband(test.Own));
                test.Client.Command("AllianceJoin");
                // Own is looked up anew and is now the alliance that the player has just joined.
                // Ten points stand for his work there, and the check asks only for the prize for
                // the rank.
                test.RunOf(7, EScheduleContentsType.EventAllianceRankingNest).ByAlliance[test.Own.Id] = 10;
            },
            Days: 3,
            Check: static test => Assert.True(test.AlliancePrizes.Item1)
        ),
        ["neighbours who come and go neither bring points of a contest nor take any along"] = new(
            Win: static test =>
            {
                test.Client.Command("AllianceJoin");
                test.Pass(days: 3);
                test._noted = test.PointsOfAlliance();
                // With no points at all, the comparison at the end would hold even if points did
                // come and go with the members.
                Assert.NotEqual(0, test._noted);
                var members = test._realm.Alliances.NeighboursOf(test.Own);
                // ToArray fixes the list before anyone leaves. A lazy query would run during the
                // exchange and also find the neighbours who have just left.
                var strangers = test._realm.People.Neighbours.Where(one => test._realm.Alliances.Of(one.CharacterId) is null).ToArray();
                test._realm.Do(() =>
                {
                    // All the members leave first, and then at most as many strangers come in, so
                    // the newcomers find free places. Each Join must succeed, or the exchange
                    // would be incomplete.
                    members.ForEach(one => test._realm.Alliances.Leave(test.Own, one.CharacterId));
                    foreach (var one in strangers.Take(members.Count))
                        Assert.Equal(EResultCS.Success, test._realm.Alliances.Join(test.Own, one.CharacterId));
                });
            },
            Days: 0,
            Check: static test => Assert.Equal(test._noted, test.PointsOfAlliance())
        ),
        ["a chapter of the chronicle pays for the rank at its end"] = new(
            Win: static test =>
            {
                test.RaiseCity(10);
                // These soldiers make the player's alliance the strongest one.
                test.Player.Part<Army>().Soldiers[(13, ESoldierState.Alive)] = 100_000_000;
                test.Client.Command("AllianceJoin");
                test.Pass(days: 11);
                // The rank has to be on record before the player leaves. Afterwards he has no
                // alliance from which it could be worked out.
                Assert.Equal(1, test.Player.Part<ChroniclePages>().Ranks[MightChapter]);
                test.Client.Command("AllianceLeave");
            },
            Days: 0,
            Check: static test =>
            {
                // The player has no alliance by now, so the request can only succeed on the rank
                // noted at the chapter's end.
                test.Client.Send(new CS_CHRONICLE_RECEIVE_REWARD { receiveStageNumber = MightChapter });
                Assert.Equal(EResultCS.Success, test.Client.Await<SC_CHRONICLE_RECEIVE_REWARD>().result);
            }
        ),
        ["the first conquest of a crack is paid once, to whichever alliance"] = new(
            Win: static test =>
            {
                test.Client.Command("AllianceJoin");
                var crack = test
                    ._realm.Feature<ConquestFeature>()
                    .All.First(static one => one is { IsFirstRewarded: false, State: EOccupiedBuildingState.FirstOpened });
                // In the second turn Own is the alliance that the player joined at the end of the
                // first, so the same crack falls to two alliances in a row. One letter for both
                // conquests is right.
                for (var turn = 0; turn < 2; turn++)
                    test._realm.Do(() =>
                    {
                        test._realm.Feature<ConquestFeature>().Take(crack, test.Own.Id);
                        test._realm.Alliances.Disband(test.Own);
                        test._realm.Alliances.Join(test._realm.Alliances.All[^1], test.Player.CharacterId);
                    });
            },
            Days: 0,
            Check: static test => Assert.Equal(1, test.CountMails(EMailContentsType.RewardFirstOccupy))
        ),
        ["coming and going brings one gift a day"] = new(
            Win: static test =>
            {
                for (var turn = 0; turn < 4; turn++)
                {
                    test.Client.Command("AllianceJoin");
                    // Counted while the player is a member, and added up over four visits on the
                    // same day. The sum is 1 only if one visit brings a gift and the other three
                    // show none.
                    test._noted += test.Player.Part<AllianceShare>().Gifts.Count;
                    test.Client.Command("AllianceLeave");
                }
            },
            Days: 0,
            Check: static test => Assert.Equal(1, test._noted)
        ),
    };

    private readonly HeldClock _clock = new();
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;
    /// <summary>
    /// The order matters, since the first client is the one that Client returns. Others are added
    /// behind it.
    /// </summary>
    private readonly List<Client> _clients = [];

    // A number that a case notes when it wins, to compare it later.
    private long _noted;

    public PrizeTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                IsLively = true,
            }
        );
        // Comes last because logging in needs the realm, and before any case runs because Client
        // and Player need this login.
        Enter(7);
    }

    public void Dispose()
    {
        // Clients go before the realm to which they are connected. The faults are looked at last,
        // so that those from closing down count too.
        _clients.ForEach(static client => client.Dispose());
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    public static TheoryData<string> Names => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Is_paid_as_it_was_won(string what)
    {
        var (win, days, check) = Cases[what];
        win(this);
        // Also called for 0 days. The clock then stands still, but the command still lets the
        // realm finish its work before the check.
        Pass(days);
        check(this);
    }

    /// <summary>
    /// Ten deeds of 35 make 350 and bring 3 points, and three of 20 make 60 and bring 1. Rounded
    /// down one by one, they would bring nothing, so what is left over has to be kept from deed to
    /// deed.
    /// </summary>
    [Theory]
    [InlineData(DeedKind.Collected, 35, 10, 3)]
    [InlineData(DeedKind.Accelerated, 20, 3, 1)]
    public void Small_deeds_add_up_to_points(DeedKind kind, long amount, int times, long points)
    {
        // One run takes all the deeds, because the remainders have to be kept in it between the
        // calls.
        var run = new EventRun();
        for (var i = 0; i < times; i++)
            Scoring.Count(run, stage: 0, new Deed(kind, amount, "", 0), kind == DeedKind.Collected ? "Gather" : "Build");
        Assert.Equal(points, run.Points[0]);
    }

    private Client Client => _clients[0];
    private Player Player => PlayerOf(7);
    /// <summary>
    /// Looked up at each use, so it follows the player from one alliance to the next. While he has
    /// none it is null, in spite of the exclamation mark, so read it only while he is a member.
    /// </summary>
    private Alliance Own => _realm.Alliances.Of(Player)!;

    // Whether the player has a mail with the prize for the alliance's rank, and one with the prize for its points.
    private (bool, bool) AlliancePrizes =>
        (CountMails(EMailContentsType.AllianceEventRankingReward) > 0, CountMails(EMailContentsType.AllianceEventPointReward) > 0);

    private int CountMails(EMailContentsType kind) => Player.Part<Mailbox>().Mails.Count(one => one.contentsType == kind);

    private void Enter(long account) => _clients.Add(Client.Login(_realm, account));

    private void RaiseCity(int level)
    {
        // Sets the levels directly, without upgrades, so no building time passes and no deed is
        // reported that could bring points.
        foreach (var building in Player.Part<City>().Buildings.Values)
            building.level = level;
    }

    private int RankInFirstStage()
    {
        var schedule = RunOf(7, EScheduleContentsType.EventStageRanking).Schedule!.templateId;
        Client.Send(new CS_STAGE_RANKING_EVENT_GET_SUMMRAY_DATA { scheduleTId = schedule });
        // Entry 1 is the stage whose points the case has set through Points[1]. The rank is taken
        // from the answer to the client, as a player would see it.
        return Client.Await<SC_STAGE_RANKING_EVENT_GET_SUMMARY_DATA>().summaryData[1].rank;
    }

    private long PowerOfTask() => _realm.Feature<AttainmentFeature>().Count(Player, "Power");

    private long PointsOfAlliance()
    {
        var schedule = RunOf(7, EScheduleContentsType.EventAllianceRankingNest).Schedule!.templateId;
        Client.Send(new CS_EVENT_ALLIANCE_RANKING_GET_MY_DATA { scheduleTId = schedule });
        return Client.Await<SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA>().myAllianceRankData.value;
    }

    private int RankOf(long account)
    {
        // Single also checks that the prize was paid once: a second letter of this kind fails the
        // test just as a missing one does.
        var mail = Assert.Single(
            PlayerOf(account).Part<Mailbox>().Mails,
            static one => one.contentsType == EMailContentsType.EventSwitchRewardRank
        );
        // The rank is not a field of the mail but part of the JSON in its contents, so it has to
        // be read from there first.
        Assert.True(SchemaJson.TryRead<EventSwitchPointMailSchema>(mail.contents, out var summary, out _));
        return summary.rank;
    }

    // Wins points for the alliance, leaves it, and joins it again two days later. The points must have stayed with the alliance.
    private void WorkAndChange(long points)
    {
        Client.Command("AllianceJoin");
        var run = RunOf(7, EScheduleContentsType.EventAllianceRankingNest);
        // Own must be read before the player leaves. With 0 points the alliance gets no entry at
        // all, which is the case of somebody who has done nothing for it.
        if (points > 0)
            run.ByAlliance[Own.Id] = run.Points[0] = points;
        Client.Command("AllianceLeave");
        // After two days, the alliance has opened all of its boxes.
        Pass(days: 2);
        Client.Command("AllianceJoin");
    }

    private void Pass(int days)
    {
        // The clock moves first and the command follows. Without the command, the caller could
        // look at a realm that has not yet noticed the new time.
        _clock.Advance(TimeSpan.FromDays(days));
        // The command's answer comes after the realm has lived through these days.
        Client.Command("FogAllClear");
    }

    private Player PlayerOf(long account) => _realm.Players.Single(one => one.AccountId == account);

    /// <summary>
    /// Single throws when the player has no run of this kind or more than one, so a case has to ask
    /// while exactly one is there.
    /// </summary>
    private EventRun RunOf(long account, EScheduleContentsType kind) =>
        PlayerOf(account).Part<EventRuns>().BySchedule.Values.Single(run => run.Schedule!.contentsType == kind);

    /// <summary>
    /// Days is what passes between Win and Check, on top of any days that Win itself lets pass.
    /// WorkAndChange, for instance, takes two, so its cases with 3 days end after five.
    /// </summary>
    private sealed record Case(Action<PrizeTests> Win, int Days, Action<PrizeTests> Check);
}
