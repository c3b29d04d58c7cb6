using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// What goes on while nobody plays. Each case begins something, stays away for some hours, once with the game closed and once with the
/// machine asleep, and finds what must have come of it.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class MissedTimeTests : IDisposable
{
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
                town.Client.Command("BuffAdd", "ProductionUp_Food_8H");
            },
            Hours: 8.5,
            Check: town => Assert.Equal(8 * 1.25 + 0.5, town.HoursHarvested(EBuildingType.Orchard), tolerance: 0.001)
        ),
        ["trained soldiers wait for the player"] = new(
            Begin: town => town.Train(),
            Hours: 10,
            Check: town => Assert.Single(town.Player.Part<TimeJobs>().Running)
        ),
    };

    private readonly string _folder = Directory.CreateTempSubdirectory("missed").FullName;
    private readonly HeldClock _clock = new();

    public static TheoryData<string, bool> Names => [.. Cases.Keys.SelectMany(static name => new[] { (name, false), (name, true) })];

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [MemberData(nameof(Names))]
    public void Meanwhile(string what, bool isAsleep)
    {
        var (begin, hours, check) = Cases[what];
        DateTime due;
        using (var town = Open())
        {
            begin(town);
            due = town.Due;
            if (isAsleep)
            {
                _clock.Advance(TimeSpan.FromHours(hours));
                // Whatever comes first finds the time lived through.
                town.Client.Command("FogAllClear");
                check(town);
                return;
            }
        }
        _clock.Advance(TimeSpan.FromHours(hours));
        using var again = Open();
        again.Due = due;
        check(again);
    }

    private Town Open()
    {
        var options = new RealmOptions
        {
            GatewayPort = 0,
            Meter = new TrafficMeter(),
            Clock = _clock,
            Log = _ => { },
            KeepFile = Path.Combine(_folder, "realm.db"),
        };
        return new Town(new RealmHost(options));
    }

    private sealed record Case(Action<Town> Begin, double Hours, Action<Town> Check);

    /// <summary>A player's city, asked as its client would ask.</summary>
    private sealed class Town : IDisposable
    {
        public Town(RealmHost realm) => (Realm, Client) = (realm, Client.Login(realm, 7));

        public RealmHost Realm { get; }
        public Client Client { get; }
        public Player Player => Realm.Players.Single();

        /// <summary>When the work was due that was begun last.</summary>
        public DateTime Due { get; set; }

        public void Upgrade(EBuildingType type)
        {
            // Nothing may be higher than the temple.
            Client.Send(new CS_BUILDING_UPGRADE { objectId = Find(EBuildingType.Temple).objectId, byInstant = true });
            Await(new CS_BUILDING_UPGRADE { objectId = Find(type).objectId });
        }

        public void Train() =>
            Await(
                new CS_SOLDIER_TRANINING
                {
                    objectId = Find(EBuildingType.InfantryTraining).objectId,
                    templateId = Realm.Tables.Soldier.DataList.First(static row => row.IsTrainable).TemplateId,
                    amount = 10,
                }
            );

        public int LevelOf(EBuildingType type) => Find(type).level;

        public MaterialProductionData FieldOf(EBuildingType type) =>
            Player.Part<Production>().Running.Values.Single(one => one.type == type);

        /// <summary>It fills for more than ten hours.</summary>
        public void MakeLarge(EBuildingType type)
        {
            Find(type).level = 16;
            Realm.Feature<ProductionFeature>().Restart(Player, Find(type));
        }

        /// <summary>Collects what is there, and tells how long that takes without any boost.</summary>
        public double HoursHarvested(EBuildingType type)
        {
            Client.Send(new CS_MATERIAL_COLLECT { buildingObjectIds = [Find(type).objectId] });
            var row = Realm.Tables.BuildingLevel.GetDataNode(type, LevelOf(type))!;
            return Client.Await<SC_MATERIAL_COLLECT>().data.Single().amount / double.Parse(row.StatDataList[0].StatValue);
        }

        public void Dispose()
        {
            Client.Dispose();
            Realm.Dispose();
        }

        private BuildingData Find(EBuildingType type) =>
            Player.Part<City>().Buildings.Values.First(one => Realm.Feature<BuildingFeature>().TypeOf(one) == type);

        private void Await(OBase.Network.INetworkSerializable order)
        {
            Client.Send(order);
            var job = Client.Await<SC_CHANGE_TIME_JOB_DATA>().added.Single();
            Due = job.startTime.AddSeconds(job.needTime);
        }
    }
}
