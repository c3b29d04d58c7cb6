using OBase.Network;

namespace Realm;

/// <summary>A character with all data that the realm holds about it, whether its player is online or not.</summary>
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

    /// <summary>The language in which the character was last played.</summary>
    public ELanguageType Language
    {
        get => Identity.Language;
        set => Identity.Language = value;
    }

    /// <summary>Whether this is a guest: a player of another world who only looks at this one.</summary>
    public bool IsGuest => CharacterId == 0;

    /// <summary>The session in which the character is played; null while it isn't.</summary>
    internal GameSession? Session { get; set; }

    public bool IsOnline => Session is { IsLoggedIn: true };

    internal Identity Identity { get; }
    internal Parts Parts { get; }

    /// <summary>
    /// Returns the object in which a feature holds its data about this player. Objects of classes marked `[Kept]` are saved.
    /// </summary>
    public T Part<T>()
        where T : class, new() => Parts.Get<T>();

    /// <summary>Returns the message that is sent to the player in place of the given one, or null to send none. For tests.</summary>
    public Func<INetworkSerializable, INetworkSerializable?>? Twist { get; set; }

    /// <summary>Sends a message to the player, who doesn't get it while offline.</summary>
    public void Send(INetworkSerializable message)
    {
        if ((Twist is null ? message : Twist(message)) is { } heard)
            Session?.Send(heard);
    }
}
