using OBase.Network;

namespace Realm;

/// <summary>A character and everything the realm remembers of it, whether its player is there or not.</summary>
public sealed class Player(long characterId, long accountId, string name)
{
    private readonly Dictionary<Type, object> _parts = [];

    public long CharacterId => characterId;
    public long AccountId => accountId;
    public string Name { get; set; } = name;

    /// <summary>Comes from another world and only looks around.</summary>
    public bool IsGuest => characterId == 0;

    /// <summary>The session that plays it now.</summary>
    internal GameSession? Session { get; set; }

    public bool IsOnline => Session is { IsLoggedIn: true };

    /// <summary>What a feature remembers of this player.</summary>
    public T Part<T>()
        where T : class, new()
    {
        if (!_parts.TryGetValue(typeof(T), out var part))
            _parts[typeof(T)] = part = new T();
        return (T)part;
    }

    /// <summary>Gives what the player gets in a message's place; null for nothing. For tests.</summary>
    public Func<INetworkSerializable, INetworkSerializable?>? Twist { get; set; }

    internal object? Find(Type part) => _parts.GetValueOrDefault(part);

    internal void Put(object part) => _parts[part.GetType()] = part;

    /// <summary>Sends to the player if there.</summary>
    public void Send(INetworkSerializable message)
    {
        if ((Twist is null ? message : Twist(message)) is { } heard)
            Session?.Send(heard);
    }
}
