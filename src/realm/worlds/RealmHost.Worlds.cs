namespace Realm;

/// <summary>The worlds of the other kingdoms, which the first world starts when they are needed.</summary>
public sealed partial class RealmHost
{
    // How many object ids each world has to itself. Ids must differ between worlds, since a client that visits another world still knows
    // the objects of its own.
    private const long IdsInWorld = 1_000_000_000;

    // How many of a world's ids are left out with `--grown`. The game begins the grown city with a copy of what it has saved for the ordinary
    // one, so the two characters need different ids.
    private const long IdsBeforeGrown = IdsInWorld / 2;

    private readonly Dictionary<int, RealmHost> _otherWorlds = [];

    /// <summary>This kingdom's number.</summary>
    public int WorldId => Options.WorldId;

    /// <summary>The world that was started first. It has the gateway, the accounts and the thread for all worlds.</summary>
    public RealmHost FirstWorld { get; }

    internal IEnumerable<RealmHost> RunningWorlds => FirstWorld._otherWorlds.Values.Prepend(FirstWorld);

    /// <summary>Returns the world with this id, and starts it if it doesn't run yet.</summary>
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
