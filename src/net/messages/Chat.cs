namespace NetworkMessage;

/// Says something to the alliance.
[Message(Gap = 100)]
public partial class CS_ALLIANCE_CHAT
{
    public string message;
    public ChatMetaData metaData;
}

[Message]
public partial class SC_ALLIANCE_CHAT
{
    public int socialId;
    public long allianceId;
    public List<AllianceChatMessage> messages;
}

/// Says something to one player.
[Message(Gap = 100)]
public partial class CS_PRIVATE_CHAT
{
    public long listenerId;
    public string message;
    public ChatMetaData metaData;
}

[Message]
public partial class SC_PRIVATE_CHAT
{
    /// Whom the player talks with.
    public List<ChatUserInfo> listeners;
    public List<PrivateChatMessage> messages;
}

/// Leaves the talk with a player.
[Message(Reply = typeof(SC_PRIVATE_CHAT_OUT))]
public partial class CS_PRIVATE_CHAT_OUT
{
    /// The other player's character.
    public long otherId;
}

[Message]
public partial class SC_PRIVATE_CHAT_OUT { public EResultCS result; }

/// Says something to the kingdom.
[Message(Gap = 100)]
public partial class CS_SERVER_CHAT
{
    public string message;
    public ChatMetaData metaData;
}

[Message]
public partial class SC_SERVER_CHAT { public List<ChatMessage> messages; }

/// Why something could not be said.
[Message]
public partial class SC_CHAT_ERROR { public EResultCS result; }

/// The server has taken what was said; more may follow.
[Message]
public partial class SC_CHAT_RESPONSE;

/// An event that everyone hears of; the record's class tells which.
[Message]
public partial class SC_NOTIFICATION_MESSAGE { public NotificationMessageData data; }
