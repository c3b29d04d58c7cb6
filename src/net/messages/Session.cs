namespace NetworkMessage;

[Message]
public partial class CS_ACK { public long lastReceivedIndex; }

[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_ACK { public long lastReceivedIndex; }

[Message]
public partial class CS_AUTH
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageCode;
}

[Message]
public partial class SC_AUTH { public EResultCS result; }

[Message]
public partial class CS_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageCode;
}

[Message]
public partial class CS_CMD
{
    public string cmd;
    public string arg;
}

[Message]
public partial class SC_CMD { public string message; }

[Message]
public partial class CS_CREATE_ACCOUNT
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ECivilizationType civilType;
    public string characterName;
    public ClientInfo clientInfo;
    public ELanguageType languageCode;
}

[Message]
public partial class SC_CREATE_ACCOUNT
{
    public long characterId;
    public string characterName;
    public EResultCS result;
}

[Message]
public partial class CS_CREATE_ACCOUNT_DEV
{
    public string publisherIdName;
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ECivilizationType civilType;
    public string characterName;
    public ClientInfo clientInfo;
    public ELanguageType languageType;
}

[Message]
public partial class CS_GUEST_AUTH
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

[Message]
public partial class SC_GUEST_AUTH { public EResultCS result; }

[Message]
public partial class CS_GUEST_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

[Message(Reply = typeof(SC_LANGUAGE_CHANGE), Gap = 100)]
public partial class CS_LANGUAGE_CHANGE { public ELanguageType gameLanguageCode; }

[Message]
public partial class SC_LANGUAGE_CHANGE { public EResultCS result; }

[Message(Reply = typeof(SC_LEAVE_ACCOUNT))]
public partial class CS_LEAVE_ACCOUNT;

[Message]
public partial class SC_LEAVE_ACCOUNT { public EResultCS result; }

[Message(Reply = typeof(SC_MOVE_SERVER))]
public partial class CS_MOVE_SERVER
{
    public EWorldType worldType;
    public int serverId;
}

[Message]
public partial class SC_MOVE_SERVER
{
    public EResultCS result;
    public EWorldType worldType;
}

[Message(Gap = 1000), AllowGuest, IgnoreFlowControl]
public partial class CS_PING;

[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_ESTABLISH;

[Message, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_INIT;

[Message]
public partial class SC_RECONNECT_CONTROL_INIT;

[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public long lastReceivedIndex;
}

[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_RECONNECT_CONTROL_START
{
    public EResultCS result;
    public long lastReceivedIndex;
}

[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public long lastReceivedIndex;
}

[Message(Reply = typeof(SC_RESET_ACCOUNT))]
public partial class CS_RESET_ACCOUNT;

[Message]
public partial class SC_RESET_ACCOUNT { public EResultCS result; }

[Message(Reply = typeof(SC_RETURN_SERVER))]
public partial class CS_RETURN_SERVER;

[Message]
public partial class SC_RETURN_SERVER { public EResultCS result; }

[Message]
public partial class SC_ACCOUNT_CHARACTER_LIST { public List<AccountCharacterData> characterList; }

[Message]
public partial class SC_ACCOUNT_PUNISHMENT
{
    public EAccountPunishmentType punishmentType;
    public int punishmentMinite;
    public DateTime startDate;
}

[Message]
public partial class SC_LOGIN_END
{
    public int revisionNum;
    public DateTime now;
}

[Message]
public partial class SC_MAINTENANCE { public List<DateTime> maintenances; }

[Message]
public partial class SC_NEED_CREATE_ACCOUNT;

[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_PONG;

[Message]
public partial class SC_SERVER_INFO
{
    public int id;
    public int originId;
    public DateTime now;
    public int mapIndex;
    public EWorldType worldType;
}
