using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>How a realm is set up. Tests bring their own clock and meter.</summary>
public sealed record RealmOptions
{
    /// <summary>Where clients begin. 0 takes any free port; see `RealmHost.GatewayPort`.</summary>
    public int GatewayPort { get; init; } = 18888;

    /// <summary>
    /// Where clients ask for the server configuration; 0 takes any free port, see `RealmHost.ConfigPort`. None unless given.
    /// </summary>
    public int? ConfigPort { get; init; }

    /// <summary>Only the first world sets it, for the others that it starts.</summary>
    internal int WorldId { get; init; } = RealmHost.ServerId;

    /// <summary>The same seed gives the same world.</summary>
    public int Seed { get; init; } = 1;

    public TimeProvider Clock { get; init; } = new WorldClock();

    /// <summary>The cooked design data.</summary>
    public string DataFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "content", "data");

    /// <summary>Tables that are loaded already; the folder is not read then.</summary>
    public DataTables? Tables { get; init; }

    /// <summary>A new account chooses its civilization before it gets a city; otherwise it gets one at once.</summary>
    public bool NewcomersChoose { get; init; }

    /// <summary>Every character begins with a grown city in place of a newcomer's.</summary>
    public bool Grown { get; init; }

    /// <summary>So far from the middle of the map new players settle. In its heart most of what the map holds is near, which suits tests.</summary>
    public float HomeReach { get; init; } = 300;

    /// <summary>Allies act unasked: they join, ask for help, fund and send gifts. Without it they only answer, which suits tests.</summary>
    public bool IsLively { get; init; }

    /// <summary>Neighbours scout and attack the players and call rallies by themselves. Without it they wait for a command.</summary>
    public bool HasWars { get; init; }

    /// <summary>
    /// Who begins owns and has won what a city of that size would have, and events come with the temple's levels. Otherwise he owns plenty
    /// and has won nothing, and every event is for everybody from the first day on, which suits tests.
    /// </summary>
    public bool IsTrueToLife { get; init; }

    /// <summary>Newcomers are led through the forced tutorial, and screens explain themselves once.</summary>
    public bool HasTutorial { get; init; }

    /// <summary>Only a test server takes cheat commands.</summary>
    public bool IsTestServer { get; init; } = true;

    /// <summary>The database that keeps the worlds for the next run. Without one everybody begins anew.</summary>
    public string? KeepFile { get; init; }

    /// <summary>Where the game on this computer keeps its player's account. The first realm of a player makes it; see `Accounts.Restore`.</summary>
    public string? AccountFile { get; init; }

    /// <summary>How long from now until the servers rest.</summary>
    public TimeSpan? Maintenance { get; init; }

    /// <summary>Writes every message to the log.</summary>
    public bool LogTraffic { get; init; }

    public TrafficMeter? Meter { get; init; }

    public Action<string> Log { get; init; } = Console.WriteLine;

    /// <summary>Hears of each rule that threw, on the realm's thread.</summary>
    public Action<Exception>? Failed { get; init; }
}
