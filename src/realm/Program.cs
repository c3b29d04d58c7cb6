using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime;
using System.Runtime.InteropServices;
using Realm;

// --log                  writes every message to the log
// --port N               the gateway's port; the server configuration is on the next one. 0 takes any two free ports. Without it, the first
//                        two free ports from 18888 on are taken
// --data FOLDER          the folder with the cooked tables
// --maintenance MINUTES  announces a maintenance, and closes the servers after that time
// --grown                players begin with a grown city. These worlds are saved in a file of their own
// --no-choice            a new player gets a city at once, without the choice of a civilization, the prologue and the tutorial
// --keep FILE            the database in which the worlds are saved. Without it, the player's folder holds it
// --for PROCESS          ends when the process with this id has ended
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var place && place + 1 < args.Length ? args[place + 1] : null;

var port = Option("--port") is { } given ? int.Parse(given) : FreePorts();
var options = new RealmOptions
{
    GatewayPort = port,
    ConfigPort = port == 0 ? 0 : port + 1,
    HasWars = true,
    LogTraffic = args.Contains("--log"),
    IsLively = true,
    IsTrueToLife = true,
    Grown = args.Contains("--grown"),
    HasTutorial = !args.Contains("--grown") && !args.Contains("--no-choice"),
    NewcomersChoose = !args.Contains("--grown") && !args.Contains("--no-choice"),
};
if (Option("--data") is { } data)
    options = options with { DataFolder = data };
if (Option("--maintenance") is { } minutes)
    options = options with { Maintenance = TimeSpan.FromMinutes(double.Parse(minutes, CultureInfo.InvariantCulture)) };
var ownFolder = Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
    "Verdanth"
);
if (Option("--keep") is { } keep)
    options = options with { KeepFile = keep };
else
    options = options with
    {
        KeepFile = Path.Combine(ownFolder, options.Grown ? "realm-grown.db" : "realm.db"),
        AccountFile = Path.Combine(options.Grown ? GrownFolder.In(ownFolder) : ownFolder, LocalAccount.FileName),
    };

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
using var watch = Option("--for") is { } game
    ? new Timer(_ => EndWith(int.Parse(game)), null, TimeSpan.Zero, TimeSpan.FromSeconds(1))
    : null;
ShutDoor.Wait(options, ended.WaitHandle);
if (ended.IsSet)
    return;

try
{
    if (options is { Grown: true, AccountFile: not null })
        GrownFolder.Begin(ownFolder);
    // Compiles on another thread, while the game still starts, the methods that the last run used in its first seconds.
    ProfileOptimization.SetProfileRoot(Directory.CreateDirectory(ownFolder).FullName);
    ProfileOptimization.StartProfile("realm.profile");
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException)
{
    Console.WriteLine($"{ownFolder} cannot be written to: {e.Message}");
}
using var learned = new Timer(static _ => ProfileOptimization.StartProfile(""), null, TimeSpan.FromSeconds(10), Timeout.InfiniteTimeSpan);
using var realm = new RealmHost(options);
Console.WriteLine($"The realm listens on port {realm.GatewayPort}, and tells its configuration on port {realm.ConfigPort}.");
ended.Wait();

void EndWith(int process)
{
    try
    {
        Process.GetProcessById(process).Dispose();
    }
    catch (ArgumentException)
    {
        ended.Set();
    }
}

static int FreePorts()
{
    for (var port = 18888; port < 18988; port += 2)
        if (IsFree(port) && IsFree(port + 1))
            return port;
    return 0;
}

static bool IsFree(int port)
{
    try
    {
        using var listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        return true;
    }
    catch (SocketException)
    {
        return false;
    }
}
