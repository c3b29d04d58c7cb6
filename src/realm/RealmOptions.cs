using DataCenter;
using NetworkMessage;

namespace Realm;

/// How a realm is set up. Tests bring their own clock and meter.
public sealed record RealmOptions
{
    /// Where clients begin. 0 takes any free port; see `RealmHost.GatewayPort`.
    public int GatewayPort { get; init; } = 18888;

    /// Where clients ask for the server configuration; 0 takes any free port, see `RealmHost.ConfigPort`. None unless given.
    public int? ConfigPort { get; init; }

    /// The same seed gives the same world.
    public int Seed { get; init; } = 1;

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// The cooked design data.
    public string DataFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "content", "data");

    /// Tables that are loaded already; the folder is not read then.
    public DataTables? Tables { get; init; }

    /// A new account chooses its civilization before it gets a city; otherwise it gets one at once.
    public bool NewcomersChoose { get; init; }

    /// Keeps the players for the next run. Without a file everybody begins anew.
    public string? KeepFile { get; init; }

    /// How long from now until the servers rest.
    public TimeSpan? Maintenance { get; init; }

    /// Writes every message to the log.
    public bool LogTraffic { get; init; }

    public TrafficMeter? Meter { get; init; }

    public Action<string> Log { get; init; } = Console.WriteLine;
}
