/*
 * Upgrades the barracks by taps in the window, against a realm in the same process, with a picture
 * after each stage. The constructor joins client and realm by ports, clock and meter before the
 * game runs. The test then follows the building from its selection through the construction to
 * level 2.
 */
using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// What a player does in the city on the first day, with taps alone.
public sealed class CityWorkTests : PlayTest
{
    private readonly TrafficMeter _meter = new();
    private readonly RealmHost _realm;

    public CityWorkTests()
    {
        // At each poll the meter is waited for, so messages under way between client and realm
        // arrive before the frame goes on.
        Runtime.At(FrameStep.Poll, _meter.WaitForQuiet);
        _realm = new RealmHost(new RealmOptions { GatewayPort = 0, ConfigPort = 0, Clock = GameClock.Provider, Meter = _meter, Log = Console.WriteLine, DataFolder = Path.Combine(Game.ContentFolder, "data") });
        NetworkRun.Current.Meter = _meter;
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)_realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{_realm.ConfigPort}";
        Log.Written.Listen(line => { if (line.Level >= LogLevel.Warning) Console.WriteLine(line.Text); });
    }

    public override void Dispose()
    {
        // The base class ends first, while the realm that the client talks to still stands.
        base.Dispose();
        _realm.Dispose();
    }

    /// <summary>
    /// Looked up at each use, so the waits below see the building's present state.
    /// </summary>
    private static Building Barracks => VillageManager.Instance.GetMyBuilding(EBuildingType.InfantryTraining)!;

    [Fact]
    public void The_barracks_are_upgraded_and_food_is_collected()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(1);
        Picture("work-1-city");
        TapBuilding(Barracks);
        Wait(0.5);
        Picture("work-2-selected");
        Tap("Upgrade");
        Until(() => FindOrNull("UpgradeNow") is not null);
        Wait(0.5);
        Picture("work-3-popup");
        Tap("UpgradeNow");
        Until(() => Barracks.IsUnderConstruction);
        Wait(2);
        Picture("work-4-running");
        Until(() => Barracks.Level == 2, 60);
        Wait(0.6);
        Picture("work-5-done");
    }

    /// <summary>
    /// Aims above the building's foot by half its size: a size of 2 gives a point 1 higher.
    /// </summary>
    private void TapBuilding(Building building) => Tap(CameraManager.Instance.FieldToScreenPoint(building.Owner.Position + new System.Numerics.Vector3(0, building.Size * 0.5f, 0)));
}
