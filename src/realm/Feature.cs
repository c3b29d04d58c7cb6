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

    /// <summary>A new character needs its first things.</summary>
    public virtual void Create(Player player) { }

    /// <summary>The player is about to be kept for the realm's next run.</summary>
    public virtual void Keep(Player player) { }

    /// <summary>A character of an earlier run is back with all its parts, and needs its place in the world.</summary>
    public virtual void Return(Player player) { }

    /// <summary>Tells what the client must know before the end of the login. Features are asked in their order.</summary>
    public virtual void Login(Player player) { }

    /// <summary>Tells a guest what can be seen of the world.</summary>
    public virtual void Visit(Player guest) { }

    protected void On<T>(Action<Player, T> handler)
        where T : INetworkSerializable => Realm.Requests.Add(MessageRegistry.Of<T>().Id, (player, message) => handler(player, (T)message));
}
