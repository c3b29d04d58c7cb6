using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;
using Realm;

// --log                  shows the traffic
// --port N               moves the gateway, and the server configuration to the port after it; 0 takes any that are free
// --data FOLDER          names the cooked tables
// --maintenance MINUTES  announces a rest, and closes then
// --grown                begins with a grown city, which is kept in a file of its own
// --no-choice            gives a newcomer a city at once, without the choice of a civilization, the prologue and the tutorial
// --keep FILE            is the database that keeps the worlds; beside what the players' device keeps unless given
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var place && place + 1 < args.Length ? args[place + 1] : null;

var options = new RealmOptions
{
    ConfigPort = 18889,
    HasWars = true,
    LogTraffic = args.Contains("--log"),
    IsLively = true,
    IsTrueToLife = true,
    Grown = args.Contains("--grown"),
    HasTutorial = !args.Contains("--grown") && !args.Contains("--no-choice"),
    NewcomersChoose = !args.Contains("--grown") && !args.Contains("--no-choice"),
};
if (Option("--port") is { } port)
    options = options with { GatewayPort = int.Parse(port), ConfigPort = port == "0" ? 0 : int.Parse(port) + 1 };
if (Option("--data") is { } data)
    options = options with { DataFolder = data };
if (Option("--maintenance") is { } minutes)
    options = options with { Maintenance = TimeSpan.FromMinutes(double.Parse(minutes, CultureInfo.InvariantCulture)) };
var ownFolder = Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
    "Verdanth"
);
options = options with { KeepFile = Option("--keep") ?? Path.Combine(ownFolder, options.Grown ? "realm-grown.db" : "realm.db") };

// What the last realm had compiled for its first login is compiled on another thread while the game still starts.
ProfileOptimization.SetProfileRoot(Directory.CreateDirectory(ownFolder).FullName);
ProfileOptimization.StartProfile("realm.profile");
using var learned = new Timer(static _ => ProfileOptimization.StartProfile(""), null, TimeSpan.FromSeconds(10), Timeout.InfiniteTimeSpan);

using var ended = new ManualResetEventSlim();
using var terminated = PosixSignalRegistration.Create(
    PosixSignal.SIGTERM,
    context =>
    {
        context.Cancel = true;
        ended.Set();
    }
);
using var interrupted = PosixSignalRegistration.Create(
    PosixSignal.SIGINT,
    context =>
    {
        context.Cancel = true;
        ended.Set();
    }
);
ShutDoor.Wait(options, ended.WaitHandle);
if (ended.IsSet)
    return;
using var realm = new RealmHost(options);
Console.WriteLine($"The realm listens on port {realm.GatewayPort}, and tells its configuration on port {realm.ConfigPort}.");
ended.Wait();
