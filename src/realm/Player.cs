using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>A character and everything the realm remembers of it, whether its player is there or not.</summary>
public sealed class Player
{
    public Player(long characterId, long accountId, string name)
        : this(characterId, new Parts()) => (Identity.AccountId, Identity.Name) = (accountId, name);

    internal Player(long characterId, Parts parts)
    {
        (CharacterId, Parts) = (characterId, parts);
        Identity = parts.Get<Identity>();
    }

    public long CharacterId { get; }
    public long AccountId => Identity.AccountId;
    public string Name
    {
        get => Identity.Name;
        set => Identity.Name = value;
    }

    /// <summary>The language in which it was last played.</summary>
    public ELanguageType Language
    {
        get => Identity.Language;
        set => Identity.Language = value;
    }

    /// <summary>Comes from another world and only looks around.</summary>
    public bool IsGuest => CharacterId == 0;

    /// <summary>The session that plays it now.</summary>
    internal GameSession? Session { get; set; }

    public bool IsOnline => Session is { IsLoggedIn: true };

    internal Identity Identity { get; }
    internal Parts Parts { get; }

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
