using DataCenter;

namespace Realm;

/// <summary>The settings of a realm. Tests set `Clock` and `Meter`.</summary>
public sealed record RealmOptions
{
    /// <summary>The port that clients connect to first. 0 takes any free port, which `RealmHost.GatewayPort` then tells.</summary>
    public int GatewayPort { get; init; }

    /// <summary>
    /// The port from which clients get the server configuration. 0 takes any free port, which `RealmHost.ConfigPort` then tells; with null
    /// there is none.
    /// </summary>
    public int? ConfigPort { get; init; }

    /// <summary>The world's id. Only the first world sets it, for the other worlds that it starts.</summary>
    internal int WorldId { get; init; } = RealmHost.ServerId;

    /// <summary>The same seed gives the same world.</summary>
    public int Seed { get; init; } = 1;

    public TimeProvider Clock { get; init; } = new WorldClock();

    /// <summary>The folder with the cooked design data.</summary>
    public string DataFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "content", "data");

    /// <summary>Tables that are loaded already; then `DataFolder` isn't read for them.</summary>
    public DataTables? Tables { get; init; }

    /// <summary>Whether a new account chooses its civilization before it gets a city. Otherwise it gets a city at once.</summary>
    public bool NewcomersChoose { get; init; }

    /// <summary>Whether every character begins with a grown city instead of a new one.</summary>
    public bool Grown { get; init; }

    /// <summary>
    /// Map units from the middle of the map within which new players settle. Tests use a small number, since most kinds of objects are near
    /// the middle.
    /// </summary>
    public float HomeReach { get; init; } = 300;

    /// <summary>
    /// Whether computer-played neighbours in alliances act by themselves: they join, ask for help, fund research and send gifts. Tests
    /// leave it off, so that neighbours only react.
    /// </summary>
    public bool IsLively { get; init; }

    /// <summary>
    /// Whether computer-played neighbours scout, attack and call rallies against players by themselves. Otherwise they only do so on a
    /// cheat command.
    /// </summary>
    public bool HasWars { get; init; }

    /// <summary>
    /// Whether a new character owns and has won what fits its city, and events open with the temple's levels. Tests leave it off: then a
    /// character owns plenty but has won nothing, and all events are open from the first day.
    /// </summary>
    public bool IsTrueToLife { get; init; }

    /// <summary>Whether new players are led through the forced tutorial, and windows show their help once.</summary>
    public bool HasTutorial { get; init; }

    /// <summary>Whether players may use cheat commands.</summary>
    public bool IsTestServer { get; init; } = true;

    /// <summary>The database in which the worlds are saved. With null, nothing is saved.</summary>
    public string? KeepFile { get; init; }

    /// <summary>
    /// The file in which the game on this computer saves its player's account. The realm makes it when it is missing; see
    /// `Accounts.Restore`.
    /// </summary>
    public string? AccountFile { get; init; }

    /// <summary>How long from now until the servers close for maintenance; null for no maintenance.</summary>
    public TimeSpan? Maintenance { get; init; }

    /// <summary>Whether every message is written to the log.</summary>
    public bool LogTraffic { get; init; }

    public TrafficMeter? Meter { get; init; }

    public Action<string> Log { get; init; } = Console.WriteLine;

    /// <summary>Called on the realm's thread with each exception that `RealmHost.LogFault` logs.</summary>
    public Action<Exception>? Failed { get; init; }
}
