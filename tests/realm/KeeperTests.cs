using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>What a player has achieved outlives the realm's process.</summary>
[Collection(nameof(RealmHost))]
public sealed class KeeperTests : IDisposable
{
    private readonly string _file = Path.Combine(Directory.CreateTempSubdirectory("keeper").FullName, "realm.json");
    private readonly HeldClock _clock = new();

    public void Dispose() => Directory.Delete(Path.GetDirectoryName(_file)!, recursive: true);

    private RealmHost Open() =>
        new(
            new RealmOptions
            {
                GatewayPort = 0,
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                KeepFile = _file,
            }
        );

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
            client.Send(new CS_BUILDING_UPGRADE { objectId = temple });
            Assert.Equal(EResultCS.Success, client.Await<SC_BUILDING_UPGRADE>().result);
            var player = realm.Players.Single();
            wood = player.Part<Wallet>().Currencies[ECurrencyType.Wood];
            owner = (player.CharacterId, player.Name, player.Part<Character>().Position);
        }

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
            Assert.Equal(wood, player.Part<Wallet>().Currencies[ECurrencyType.Wood]);
        }
    }

    [Fact]
    public void A_broken_file_is_put_aside()
    {
        File.WriteAllText(_file, """{"LastId":""");
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        Assert.NotEmpty(client.Buildings);
        Assert.True(File.Exists(_file + ".damaged1"));
    }
}
