namespace NetworkMessage;

/// <summary>Sends a chat message to the alliance.</summary>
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

/// <summary>Sends a chat message to one player.</summary>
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
    /// <summary>The players with whom the player chats.</summary>
    public List<ChatUserInfo> listeners;
    public List<PrivateChatMessage> messages;
}

/// <summary>Leaves the private chat with a player.</summary>
[Message(Reply = typeof(SC_PRIVATE_CHAT_OUT))]
public partial class CS_PRIVATE_CHAT_OUT
{
    /// <summary>The other player's character.</summary>
    public long otherId;
}

[Message]
public partial class SC_PRIVATE_CHAT_OUT { public EResultCS result; }

/// <summary>Sends a chat message to the whole kingdom.</summary>
[Message(Gap = 100)]
public partial class CS_SERVER_CHAT
{
    public string message;
    public ChatMetaData metaData;
}

[Message]
public partial class SC_SERVER_CHAT { public List<ChatMessage> messages; }

/// <summary>A chat message was refused, with the reason.</summary>
[Message]
public partial class SC_CHAT_ERROR { public EResultCS result; }

/// <summary>The server has handled the player's last chat message, so the client may send the next one.</summary>
[Message]
public partial class SC_CHAT_RESPONSE;

/// <summary>
/// An event that is announced to all players whom it concerns, such as an alliance's members. The class of `data` tells which event.
/// </summary>
[Message]
public partial class SC_NOTIFICATION_MESSAGE { public NotificationMessageData data; }
