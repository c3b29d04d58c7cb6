namespace NetworkMessage;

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
    public List<ChatUserInfo> listeners;
    public List<PrivateChatMessage> messages;
}

[Message(Reply = typeof(SC_PRIVATE_CHAT_OUT))]
public partial class CS_PRIVATE_CHAT_OUT { public long otherId; }

[Message]
public partial class SC_PRIVATE_CHAT_OUT { public EResultCS result; }

[Message(Gap = 100)]
public partial class CS_SERVER_CHAT
{
    public string message;
    public ChatMetaData metaData;
}

[Message]
public partial class SC_SERVER_CHAT { public List<ChatMessage> messages; }

[Message]
public partial class SC_CHAT_ERROR { public EResultCS result; }

[Message]
public partial class SC_CHAT_RESPONSE;

[Message]
public partial class SC_NOTIFICATION_MESSAGE { public NotificationMessageData data; }
