using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>What was won is noted when it is won, and paid by that.</summary>
[Collection(nameof(RealmHost))]
public sealed class PrizeTests : IDisposable
{
    private readonly HeldClock _clock = new();
    private readonly RealmHost _realm;

    public PrizeTests() =>
        _realm = new RealmHost(
            new RealmOptions
            {
                GatewayPort = 0,
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
            }
        );

    public void Dispose() => _realm.Dispose();

    [Theory]
    [InlineData(DeedKind.Collected, 35, 10, 3)]
    [InlineData(DeedKind.Accelerated, 20, 3, 1)]
    public void Small_deeds_add_up_to_points(DeedKind kind, long amount, int times, long points)
    {
        var run = new EventRun();
        for (var i = 0; i < times; i++)
            Scoring.Count(run, stage: 0, new Deed(kind, amount, "", 0), kind == DeedKind.Collected ? "Gather" : "Build");
        Assert.Equal(points, run.Points[0]);
    }

    [Fact]
    public void Time_that_gems_save_counts_in_the_contest_as_that_of_hourglasses()
    {
        using var client = Client.Login(_realm, 7);
        Assert.Equal(EResultCS.Success, _realm.Wallet.PayAtOnce(PlayerOf(7), [], seconds: 2 * 60 * 60));
        Assert.Equal(120, RunOf(7, EScheduleContentsType.EventStageRanking).Points[1]);
    }

    [Fact]
    public void A_finished_stage_keeps_its_ranking_when_the_temple_grows()
    {
        using var client = Client.Login(_realm, 7);
        var run = RunOf(7, EScheduleContentsType.EventStageRanking);
        run.Points[1] = 10_000;
        Pass(client, days: 1);
        var before = RankInFirstStage();
        foreach (var building in PlayerOf(7).Part<City>().Buildings.Values)
            building.level = 14;
        Pass(client, days: 1);
        Assert.Equal(before, RankInFirstStage());

        int RankInFirstStage()
        {
            client.Send(new CS_STAGE_RANKING_EVENT_GET_SUMMRAY_DATA { scheduleTId = run.Schedule!.templateId });
            return client.Await<SC_STAGE_RANKING_EVENT_GET_SUMMARY_DATA>().summaryData[1].rank;
        }
    }

    [Fact]
    public void Two_cities_of_a_kingdom_have_a_rank_each()
    {
        using var first = Client.Login(_realm, 7);
        using var second = Client.Login(_realm, 8);
        (RunOf(7, EScheduleContentsType.EventSwitchPointQuest).Points[0], RunOf(8, EScheduleContentsType.EventSwitchPointQuest).Points[0]) =
            (900_000_000, 800_000_000);
        Pass(first, days: 4);
        Assert.Equal([1, 2], [RankOf(7), RankOf(8)]);

        int RankOf(long account)
        {
            var mail = Assert.Single(
                PlayerOf(account).Part<Mailbox>().Mails,
                static one => one.contentsType == EMailContentsType.EventSwitchRewardRank
            );
            Assert.True(SchemaJson.TryRead<EventSwitchPointMailSchema>(mail.contents, out var summary, out _));
            return summary.rank;
        }
    }

    // An alliance's points stay where they were won, and its prizes are for those who have won some.
    [Theory]
    [InlineData(1000, true)]
    [InlineData(0, false)]
    public void Who_joins_an_alliance_at_the_last_minute_does_not_win_with_it(long points, bool isPaid)
    {
        using var client = Client.Login(_realm, 7);
        client.Command("AllianceJoin");
        var run = RunOf(7, EScheduleContentsType.EventAllianceRankingNest);
        if (points > 0)
            run.ByAlliance[_realm.Alliances.Of(PlayerOf(7))!.Id] = run.Points[0] = points;
        client.Command("AllianceLeave");
        // By then it has opened all of its boxes.
        Pass(client, days: 2);
        client.Command("AllianceJoin");
        Pass(client, days: 3);
        foreach (var prize in new[] { EMailContentsType.AllianceEventRankingReward, EMailContentsType.AllianceEventPointReward })
            Assert.Equal(isPaid, PlayerOf(7).Part<Mailbox>().Mails.Exists(one => one.contentsType == prize));
    }

    [Fact]
    public void A_chapter_of_the_chronicle_pays_for_the_rank_at_its_end()
    {
        const int Might = 5;
        using var client = Client.Login(_realm, 7);
        var player = PlayerOf(7);
        foreach (var building in player.Part<City>().Buildings.Values)
            building.level = 10;
        // It makes his alliance the strongest.
        player.Part<Army>().Soldiers[(13, ESoldierState.Alive)] = 100_000_000;
        client.Command("AllianceJoin");
        Pass(client, days: 11);
        Assert.Equal(1, player.Part<ChroniclePages>().Ranks[Might]);
        client.Command("AllianceLeave");
        client.Send(new CS_CHRONICLE_RECEIVE_REWARD { receiveStageNumber = Might });
        Assert.Equal(EResultCS.Success, client.Await<SC_CHRONICLE_RECEIVE_REWARD>().result);
    }

    private void Pass(Client client, int days)
    {
        _clock.Advance(TimeSpan.FromDays(days));
        // The answer comes after the realm has lived through them.
        client.Command("FogAllClear");
    }

    private Player PlayerOf(long account) => _realm.Players.Single(one => one.AccountId == account);

    private EventRun RunOf(long account, EScheduleContentsType kind) =>
        PlayerOf(account).Part<EventRuns>().BySchedule.Values.Single(run => run.Schedule!.contentsType == kind);
}
