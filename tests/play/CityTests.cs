/*
 * Logs in to a realm that runs in the test's own process and takes a picture of the player's city.
 * The constructor starts the realm and then points the client at its ports, which must happen
 * before the first Until lets the game run. Client and realm share one clock and one traffic
 * meter.
 */
using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// The player's city in a real window, from the login on.
public sealed class CityTests : PlayTest
{
    private readonly TrafficMeter _meter = new();
    private readonly RealmHost _realm;

    public CityTests()
    {
        Runtime.At(FrameStep.Poll, _meter.WaitForQuiet);
        // Port 0 lets the system choose a free one, so the real numbers are read back from the
        // realm below.
        _realm = new RealmHost(new RealmOptions { GatewayPort = 0, ConfigPort = 0, Clock = GameClock.Provider, Meter = _meter, Log = _ => { }, DataFolder = Path.Combine(Game.ContentFolder, "data") });
        NetworkRun.Current.Meter = _meter;
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)_realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{_realm.ConfigPort}";
        Log.Written.Listen(line => { if (line.Level >= LogLevel.Warning) Console.WriteLine(line.Text); });
    }

    public override void Dispose()
    {
        base.Dispose();
        _realm.Dispose();
    }

    [Fact]
    public void After_the_login_stands_the_city()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(1);
        // The interface is hidden in all scenes, the persistent one too, to leave the city alone
        // in the picture.
        foreach (var canvas in Runtime.Scenes.All.Append(Runtime.Scenes.Persistent).SelectMany(scene => scene.Roots).SelectMany(root => root.FindAllBelow<Canvas>())) canvas.Enabled = false;
        Picture("city");
        Console.WriteLine($"{CameraManager.Instance.DistanceFromViewPoint} {CameraManager.Instance.ViewPointOnField} {VillageManager.Instance.MyVillagePosition} {WorldView.Current.Shown}");
    }
}
