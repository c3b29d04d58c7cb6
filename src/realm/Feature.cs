using NetworkMessage;
using OBase.Network;

namespace Realm;

/// One subject that the realm knows the rules of: its requests, and what a player is told of it at the login.
public abstract class Feature
{
    protected RealmHost Realm { get; private set; } = null!;

    internal void Attach(RealmHost realm)
    {
        Realm = realm;
        Begin();
    }

    /// Registers requests with `On` and sets up its part of the world.
    protected abstract void Begin();

    /// A new character needs its first things.
    public virtual void Create(Player player) { }

    /// The player is about to be kept for the realm's next run.
    public virtual void Keep(Player player) { }

    /// A character of an earlier run is back with all its parts, and needs its place in the world.
    public virtual void Return(Player player) { }

    /// Tells what the client must know before the end of the login. Features are asked in their order.
    public virtual void Login(Player player) { }

    /// Tells a guest what can be seen of the world.
    public virtual void Visit(Player guest) { }

    protected void On<T>(Action<Player, T> handler) where T : INetworkSerializable =>
        Realm.Requests.Add(MessageRegistry.Of<T>().Id, (player, message) => handler(player, (T)message));
}
