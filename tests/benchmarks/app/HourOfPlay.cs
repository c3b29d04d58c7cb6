using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// Somebody who taps, drags and turns the wheel anywhere for an hour, beside a realm on the same clock. Tells what memory became and every error on the way. Run with `play` and, if wanted, the minutes and a number that leads to another hour.
internal static class HourOfPlay
{
    private const int WarmMinutes = 10;
    private const double Step = 0.2;

    // Taps there would end the hour.
    private static readonly string[] WaysOut = ["UISimpleExitPopup", "UILogoutPopup"];

    public static int Run(int minutes, int seed)
    {
        var random = new Random(seed);
        var data = Directory.CreateTempSubdirectory("play").FullName;
        var meter = new TrafficMeter();
        using var runtime = Game.Start(new RuntimeOptions { Host = new WindowHost("Hour"), HeldClock = true, ContentFolder = Game.ContentFolder, DataFolder = data });
        runtime.At(FrameStep.Poll, meter.WaitForQuiet);
        using var realm = new RealmHost(new RealmOptions { GatewayPort = 0, ConfigPort = 0, Clock = GameClock.Provider, Meter = meter, Log = _ => { }, DataFolder = Path.Combine(Game.ContentFolder, "data") });
        NetworkRun.Current.Meter = meter;
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{realm.ConfigPort}";
        var errors = new Dictionary<string, int>();
        var doing = "starts";
        Log.Written.Listen(line =>
        {
            if (line.Level < LogLevel.Error) return;
            if (!errors.TryGetValue(line.Text, out var times)) Console.WriteLine($"{GameClock.Time / 60:F1} min, {doing}: {line.Text}");
            errors[line.Text] = times + 1;
        });
        if (!runtime.RunUntil(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60)) throw new InvalidOperationException("The game does not begin");

        long warm = 0;
        for (var minute = 1; minute <= minutes; minute++)
        {
            for (double seconds = 0; seconds < 60;) seconds += Play();
            if (minute % 10 == 0) Console.WriteLine($"| {minute} minutes | {ProcessMemory.Take() / 1024:N0} KB, {GC.GetTotalMemory(true) / 1024:N0} KB of objects |");
            if (minute == WarmMinutes) warm = ProcessMemory.Take();
        }
        if (warm > 0) Console.WriteLine($"| memory at the end, to that after {WarmMinutes} minutes | {100.0 * ProcessMemory.Take() / warm:F1} % |");
        Console.WriteLine($"| errors | {errors.Values.Sum()} |");
        return 0;

        double Play()
        {
            var place = new Vector2(random.Next(1280), random.Next(720));
            switch (random.Next(10))
            {
                case < 5:
                    doing = $"tap {place}";
                    if (UIManager.Instance.GetLastOpenedPopup()?.PopupNode?.Id is { } popup && WaysOut.Contains(popup)) Keys.Press(Key.Escape);
                    else Fingers.Tap(place);
                    break;
                case < 7:
                    doing = $"drag {place}";
                    Fingers.Down(place);
                    var to = new Vector2(random.Next(1280), random.Next(720));
                    for (var i = 1; i <= 5; i++)
                    {
                        runtime.Run(0.05, 0.05);
                        Fingers.Move(Vector2.Lerp(place, to, i / 5f));
                    }
                    Fingers.Up();
                    break;
                case < 9:
                    doing = $"wheel {place}";
                    InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = place, Amount = new Vector2(0, random.Next(-3, 4)) });
                    break;
                default:
                    doing = "back";
                    Keys.Press(Key.Escape);
                    break;
            }
            var rest = random.NextDouble() * 3;
            runtime.Run(rest, Step);
            return rest + 0.3;
        }
    }
}
