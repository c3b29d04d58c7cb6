using OBase.Network;

namespace Realm;

/// <summary>A character and everything the realm remembers of it, whether its player is there or not.</summary>
public sealed class Player(long characterId, long accountId, string name)
{
    public long CharacterId => characterId;
    public long AccountId => accountId;
    public string Name { get; set; } = name;

    /// <summary>Comes from another world and only looks around.</summary>
    public bool IsGuest => characterId == 0;

    /// <summary>The session that plays it now.</summary>
    internal GameSession? Session { get; set; }

    public bool IsOnline => Session is { IsLoggedIn: true };

    /// <summary>The features that have given it their first things, by name.</summary>
    internal HashSet<string> Created { get; init; } = [];

    /// <summary>The features that have given it their share of the grown start, by name.</summary>
    internal HashSet<string> Grown { get; init; } = [];

    internal Parts Parts { get; } = new();

    /// <summary>What a feature remembers of this player. A class marked `[Kept]` outlives the realm's run.</summary>
    public T Part<T>()
        where T : class, new() => Parts.Get<T>();

    /// <summary>Gives what the player gets in a message's place; null for nothing. For tests.</summary>
    public Func<INetworkSerializable, INetworkSerializable?>? Twist { get; set; }

    /// <summary>Sends to the player if there.</summary>
    public void Send(INetworkSerializable message)
    {
        if ((Twist is null ? message : Twist(message)) is { } heard)
            Session?.Send(heard);
    }
}
