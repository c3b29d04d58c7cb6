using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>One subject that the realm knows the rules of: its requests, and what a player is told of it at the login.</summary>
public abstract class Feature
{
    protected RealmHost Realm { get; private set; } = null!;

    internal void Attach(RealmHost realm)
    {
        Realm = realm;
        Begin();
    }

    /// <summary>Registers requests with `On` and sets up its part of the world.</summary>
    protected abstract void Begin();

    /// <summary>
    /// Gives a character its first things, once. A character from a file that is older than the feature comes here in place of `Return`.
    /// </summary>
    public virtual void Create(Player player) { }

    /// <summary>Adds this feature's share of the grown start, once, after every feature's `Create`.</summary>
    public virtual void Grow(Player player) { }

    /// <summary>It is midnight UTC for the world. It comes before the players' `NewDay`.</summary>
    public virtual void NewDay() { }

    /// <summary>It is midnight UTC for a player, who may be away.</summary>
    public virtual void NewDay(Player player) { }

    /// <summary>Hears of everything that a player does.</summary>
    public virtual void Hear(Player player, Deed deed) { }

    /// <summary>This feature's share of a player's power.</summary>
    public virtual long PowerOf(Player player) => 0;

    /// <summary>The lasting bonuses that this feature gives a player. It calls `Realm.Stats.Refresh` when they change.</summary>
    public virtual IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) => [];

    /// <summary>The player is about to be kept for the realm's next run.</summary>
    public virtual void Keep(Player player) { }

    /// <summary>A character of an earlier run is back with all its parts, and needs its place in the world.</summary>
    public virtual void Return(Player player) { }

    /// <summary>Tells what the client must know before the end of the login. Features are asked in their order.</summary>
    public virtual void Login(Player player) { }

    /// <summary>The player's broken line is mended. What the realm has said meanwhile has been sent again.</summary>
    public virtual void Resumed(Player player) { }

    /// <summary>Tells a guest what can be seen of the world.</summary>
    public virtual void Visit(Player guest) { }

    /// <summary>
    /// Adds a cheat command. The delegate takes the player and then the command's arguments, as numbers, enumerations or words. It may
    /// return the words of its answer.
    /// </summary>
    protected void Command(string name, Delegate run) => Realm.Cheats.Add(name, run);

    protected void On<T>(Action<Player, T> handler)
        where T : INetworkSerializable => Realm.Requests.Add(MessageRegistry.Of<T>().Id, (player, message) => handler(player, (T)message));
}
