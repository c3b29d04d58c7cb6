namespace NetworkMessage;

/// <summary>Says something to the alliance.</summary>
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

/// <summary>Says something to one player.</summary>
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
    /// <summary>Whom the player talks with.</summary>
    public List<ChatUserInfo> listeners;
    public List<PrivateChatMessage> messages;
}

/// <summary>Leaves the talk with a player.</summary>
[Message(Reply = typeof(SC_PRIVATE_CHAT_OUT))]
public partial class CS_PRIVATE_CHAT_OUT
{
    /// <summary>The other player's character.</summary>
    public long otherId;
}

[Message]
public partial class SC_PRIVATE_CHAT_OUT { public EResultCS result; }

/// <summary>Says something to the kingdom.</summary>
[Message(Gap = 100)]
public partial class CS_SERVER_CHAT
{
    public string message;
    public ChatMetaData metaData;
}

[Message]
public partial class SC_SERVER_CHAT { public List<ChatMessage> messages; }

/// <summary>Why something could not be said.</summary>
[Message]
public partial class SC_CHAT_ERROR { public EResultCS result; }

/// <summary>The server has taken what was said; more may follow.</summary>
[Message]
public partial class SC_CHAT_RESPONSE;

/// <summary>An event that everyone hears of; the record's class tells which.</summary>
[Message]
public partial class SC_NOTIFICATION_MESSAGE { public NotificationMessageData data; }
