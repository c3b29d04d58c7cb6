using OBase.Network;

namespace Realm;

/// <summary>
/// Base class for one part of the game's rules, such as marches or the shop. It handles the clients' requests about that part, and tells
/// players about it at the login.
/// </summary>
public abstract class Feature
{
    protected RealmHost Realm { get; private set; } = null!;

    internal void Attach(RealmHost realm)
    {
        Realm = realm;
        Begin();
    }

    /// <summary>Registers requests with `On`, and sets up the feature's part of the world.</summary>
    protected abstract void Begin();

    /// <summary>
    /// Gives a new character its first things, once. A character that was saved before this feature existed gets them at the next start;
    /// `Return` isn't called then.
    /// </summary>
    public virtual void Create(Player player) { }

    /// <summary>
    /// Adds this feature's share of a grown city, for realms in which characters begin with one. Called once, after every feature's
    /// `Create`.
    /// </summary>
    public virtual void Grow(Player player) { }

    /// <summary>Called at midnight UTC for the world, before the players' `NewDay`.</summary>
    public virtual void NewDay() { }

    /// <summary>Called at midnight UTC for each player, online or not.</summary>
    public virtual void NewDay(Player player) { }

    /// <summary>Called after every deed of a player, such as a building that is finished.</summary>
    public virtual void Hear(Player player, Deed deed) { }

    /// <summary>Returns this feature's share of a player's power.</summary>
    public virtual long PowerOf(Player player) => 0;

    /// <summary>
    /// Returns the lasting bonuses that this feature gives a player. The feature calls `Realm.Stats.Refresh` when they change.
    /// </summary>
    public virtual IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) => [];

    /// <summary>Called before the player is saved, to update what the feature saves.</summary>
    public virtual void Keep(Player player) { }

    /// <summary>Called at the realm's start for a character of an earlier run, whose saved parts have been loaded.</summary>
    public virtual void Return(Player player) { }

    /// <summary>Sends what the client must know before the login ends. Features are called in the order of `Features.All`.</summary>
    public virtual void Login(Player player) { }

    /// <summary>Called when a player's lost connection has been replaced. Messages of the meantime have been sent again by then.</summary>
    public virtual void Resumed(Player player) { }

    /// <summary>Sends a guest from another world what can be seen of this one.</summary>
    public virtual void Visit(Player guest) { }

    /// <summary>
    /// Adds a cheat command. The delegate gets the player and then the command's arguments, as numbers, enumerations or strings. It may
    /// return a text that the player is shown.
    /// </summary>
    protected void Command(string name, Delegate run) => Realm.Cheats.Add(name, run);

    protected void On<T>(Action<Player, T> handler)
        where T : INetworkSerializable => Realm.Requests.Add(MessageRegistry.Of<T>().Id, (player, message) => handler(player, (T)message));
}
