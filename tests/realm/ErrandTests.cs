using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Something changes while somebody is on the way, or fights: he goes home without harm to anybody, and his owner is told.</summary>
[Collection(nameof(RealmHost))]
public sealed class ErrandTests : IDisposable
{
    public enum Kind
    {
        Attack,
        Fight,
        Support,
        Guard,
        Carriage,
        Spy,
        Rally,
    }

    public enum Change
    {
        CityMoves,
        OtherLeaves,
        PlayerLeaves,
        OtherJoins,
        ShieldGoesUp,
    }

    private readonly SteppedClock _clock = new();
    private readonly RealmHost _realm;
    private readonly Client _client;

    public ErrandTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                GatewayPort = 0,
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Grown = true,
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
    private CityData Home => Map.CityOf(Player);
    private Alliance Alliance => _realm.Alliances.Of(Player)!;

    [Theory]
    [InlineData(Kind.Attack, Change.CityMoves, EMailContentsType.FailReportAttack)]
    [InlineData(Kind.Attack, Change.ShieldGoesUp, EMailContentsType.FailReportAttack)]
    [InlineData(Kind.Attack, Change.OtherJoins, EMailContentsType.FailReportAttack)]
    [InlineData(Kind.Fight, Change.CityMoves, EMailContentsType.BattleReport)]
    [InlineData(Kind.Fight, Change.ShieldGoesUp, EMailContentsType.BattleReport)]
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
        var fights = 0;
        InRealm(() =>
        {
            soldiers = AtHome();
            target = FindTarget(isFriend: kind is Kind.Support or Kind.Carriage, isBuilding: kind == Kind.Guard);
            _realm.Feature<BattleFeature>().Ended += record => fights += record.Defender.Shown == target ? 1 : 0;
        });
        Send(kind, target);
        if (kind == Kind.Fight)
            Until(() => target.battleData.curSoldierAmount < target.battleData.maxSoldierAmount);
        InRealm(() => Make(change, target));
        Until(() =>
            Map.Marches.OwnedBy(Player).Count + _realm.Feature<CarriageFeature>().CountOf(Player) == 0
            && !Map.Objects.Any(one => one is ScoutObjectData scout && scout.characterId == Player.CharacterId)
        );
        Assert.Equal(kind == Kind.Fight ? 1 : 0, fights);
        Assert.Equal(ESocialBuildingState.Normal, (target as CityData)?.buildingState ?? ESocialBuildingState.Normal);
        if (kind != Kind.Fight)
            Assert.Equal(soldiers, AtHome());
        if (news is not null)
            Assert.Contains(Player.Part<Mailbox>().Mails, mail => mail.contentsType == news);
    }

    private long AtHome() => Player.Part<Army>().Soldiers.Values.Sum();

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
                _client.Command("RallyMoveStart");
                break;
            default:
                var march = new CS_TROOP_MAKE
                {
                    commanderId = 1,
                    soldierList = troop,
                    targetData = goal,
                };
                Assert.Equal(EResultCS.Success, Ask<SC_TROOP_MAKE>(march).result);
                break;
        }
    }

    private T Ask<T>(OBase.Network.INetworkSerializable request)
        where T : OBase.Network.INetworkSerializable
    {
        _client.Send(request);
        return _client.Await<T>();
    }

    private void Make(Change change, FieldObjectData target)
    {
        var alliances = _realm.Alliances;
        var city = target as CityData;
        switch (change)
        {
            case Change.CityMoves:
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
                if (alliances.Of(city!.characterId) is { } former)
                    alliances.Leave(former, city.characterId);
                Alliance.Members.RemoveAll(one => one.CharacterId != Player.CharacterId && one.CharacterId != Alliance.LeaderId);
                Assert.Equal(EResultCS.Success, alliances.Join(Alliance, city.characterId));
                break;
            case Change.ShieldGoesUp:
                city!.usingPeaceShield = true;
                Map.ShowCity(city);
                break;
        }
    }

    private void Until(Func<bool> isSo)
    {
        const int MostSeconds = 20 * 60;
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
}
