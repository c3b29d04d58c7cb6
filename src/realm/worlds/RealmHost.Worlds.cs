namespace Realm;

/// <summary>The other worlds, which the first one starts when they are needed.</summary>
public sealed partial class RealmHost
{
    // Each world gives ids from a range of its own: a guest still knows those of home.
    private const long IdsInWorld = 1_000_000_000;

    private readonly Dictionary<int, RealmHost> _otherWorlds = [];

    /// <summary>This kingdom's number.</summary>
    public int WorldId => Options.WorldId;

    /// <summary>The world with the gateway, the accounts and the thread.</summary>
    public RealmHost FirstWorld { get; }

    internal IEnumerable<RealmHost> RunningWorlds => FirstWorld._otherWorlds.Values.Prepend(FirstWorld);

    /// <summary>Starts it if it does not run yet.</summary>
    internal RealmHost World(int id)
    {
        if (RunningWorlds.FirstOrDefault(world => world.WorldId == id) is { } running)
            return running;
        var first = FirstWorld.Options;
        var options = first with
        {
            WorldId = id,
            Seed = first.Seed + id,
            Tables = Tables,
            ConfigPort = first.ConfigPort is null ? null : 0,
            Maintenance = null,
        };
        var started = new RealmHost(options, null, FirstWorld);
        FirstWorld._otherWorlds[id] = started;
        return started;
    }
}
