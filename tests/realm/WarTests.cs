using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>What neighbours and other kingdoms do to a grown city that goes to war.</summary>
[Collection(nameof(RealmHost))]
public sealed class WarTests : IDisposable
{
    private readonly SteppedClock _clock = new();
    private readonly RealmHost _realm;
    private Client _client;

    public WarTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                GatewayPort = 0,
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Grown = true,
                HasWars = true,
                IsTrueToLife = true,
            }
        );
        _client = Client.Login(_realm, 7);
    }

    public void Dispose()
    {
        _client.Dispose();
        _realm.Dispose();
    }

    private Player Player => _realm.Players.Single();
    private MapFeature Map => _realm.Feature<MapFeature>();
    private Conquest Citadel => _realm.Feature<ConquestFeature>().All.Single(static one => one.Kind == EFieldObjectType.LokiSanctuary);
    private double Watch => _realm.Feature<ConquestFeature>().WatchOf(Citadel);

    [Fact]
    public void The_citadel_is_too_much_for_one_troop_whom_rivals_meet_there_and_falls_to_the_third()
    {
        _client.Command("SeasonState", "Open");
        _client.Send(new CS_MOVE_SERVER { worldType = EWorldType.SvS });
        Assert.Equal(EResultCS.Success, _client.Await<SC_MOVE_SERVER>().result);
        _client.Dispose();
        _client = Client.Login(_realm, 7);

        var first = SendBest(Citadel.ObjectId);
        Until(() => Comes(first.Troop.objectId));
        Until(() => first.Move.state == EMoveState.DeathMove);
        Assert.Equal(0, Citadel.AllianceId);
        Assert.InRange(Watch, 0.25, 0.8);

        for (var more = 0; more < 2 && Citadel.AllianceId == 0; more++)
        {
            var next = SendBest(Citadel.ObjectId);
            Until(() => next.IsDefeated || Citadel.AllianceId != 0);
        }
        Assert.Equal(_realm.Alliances.Of(Player)?.Id, Citadel.AllianceId);
        Assert.All(WipedOut(), static report => Assert.Equal(EBattleResult.Lose, report.result));
    }

    // The reports of fights, with the citadel or with rivals, that left none of the player's men.
    private List<GlobalLogSchema> WipedOut()
    {
        var mailbox = Player.Part<Mailbox>();
        var reports = mailbox
            .Mails.Where(static mail => mail.contentsType == EMailContentsType.BattleReport)
            .Select(mail =>
                SchemaJson.TryRead<GlobalLogSchema>(mailbox.Papers[mail.mailId].Documents["battle.json"], out var log, out _) ? log : null!
            )
            .Where(static log => log.localSummaryLogs[0].me.end == 0)
            .ToList();
        Assert.NotEmpty(reports);
        return reports;
    }

    [Fact]
    public void Whose_city_was_burnt_comes_back_the_same_evening()
    {
        var home = Map.CityOf(Player);
        var victim = Map
            .Objects.OfType<CityData>()
            .Where(city => city != home && !city.usingPeaceShield && city.allianceId != home.allianceId && city.templeLevel > 5)
            .MinBy(city => System.Numerics.Vector2.Distance(city.position, home.position))!;
        SendBest(victim.objectId);
        Until(() => Player.Part<Feud>().CharacterId == victim.characterId);
        Until(() => Player.Part<Feud>().IsAnnounced);
        Until(() => Map.Marches.All.Any(march => march.Home == victim && march.IsRaid && march.Move.targetObjectId == home.objectId));
    }

    private bool Comes(long targetId) => Map.Marches.All.Any(march => march.Owner is null && march.Move.targetObjectId == targetId);

    private void Until(Func<bool> isSo)
    {
        const int MostSeconds = 45 * 60;
        var isDone = false;
        for (var second = 0; !isDone; second++)
        {
            Assert.True(second < MostSeconds);
            _clock.Advance(TimeSpan.FromSeconds(1));
            InRealm(() => isDone = isSo());
        }
    }

    private void InRealm(Action action)
    {
        using var done = new SemaphoreSlim(0);
        _realm.Post(() =>
        {
            action();
            done.Release();
        });
        done.Wait();
    }

    // The two best commanders who are at home, with the best soldiers.
    private March SendBest(long targetId)
    {
        March march = null!;
        InRealm(() =>
        {
            var marches = _realm.Feature<MarchFeature>();
            var army = Player.Part<Army>();
            var leaders = army
                .Commanders.Values.Where(static one => one.state == ECommanderStateType.InCity)
                .OrderByDescending(static one => one.level)
                .Take(2)
                .ToList();
            var stats = leaders.ConvertAll(one => CommanderStats.Of(_realm.Tables, one));
            var room = marches.CapacityOf(Player, stats[0]!, stats[1]);
            List<SoldierData> soldiers = [];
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
