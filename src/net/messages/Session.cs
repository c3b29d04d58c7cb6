namespace NetworkMessage;

/// <summary>One more counted message of the server has arrived.</summary>
[Message]
public partial class CS_ACK { public long lastReceivedIndex; }

/// <summary>One more counted request has arrived.</summary>
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_ACK { public long lastReceivedIndex; }

/// <summary>Logs in with the key that the gateway gave.</summary>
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

/// <summary>CS_AUTH for named accounts.</summary>
[Message]
public partial class CS_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageCode;
}

/// <summary>A developer's command.</summary>
[Message]
public partial class CS_CMD
{
    public string cmd;
    public string arg;
}

/// <summary>A text that is shown at once.</summary>
[Message]
public partial class SC_CMD { public string message; }

/// <summary>Makes the account's character and its city.</summary>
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

/// <summary>The character that was made.</summary>
[Message]
public partial class SC_CREATE_ACCOUNT
{
    public long characterId;
    public string characterName;
    public EResultCS result;
}

/// <summary>CS_CREATE_ACCOUNT for named accounts.</summary>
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

/// <summary>Looks into another kingdom: only requests that allow guests may follow.</summary>
[Message]
public partial class CS_GUEST_AUTH
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

[Message]
public partial class SC_GUEST_AUTH { public EResultCS result; }

/// <summary>CS_GUEST_AUTH for named accounts.</summary>
[Message]
public partial class CS_GUEST_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

/// <summary>Sets the language in which the server writes to the player.</summary>
[Message(Reply = typeof(SC_LANGUAGE_CHANGE), Gap = 100)]
public partial class CS_LANGUAGE_CHANGE { public ELanguageType gameLanguageCode; }

[Message]
public partial class SC_LANGUAGE_CHANGE { public EResultCS result; }

/// <summary>Closes the account.</summary>
[Message(Reply = typeof(SC_LEAVE_ACCOUNT))]
public partial class CS_LEAVE_ACCOUNT;

[Message]
public partial class SC_LEAVE_ACCOUNT { public EResultCS result; }

/// <summary>Enters the world where kingdoms fight each other.</summary>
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

/// <summary>Asks a silent server whether it is still there.</summary>
[Message(Gap = 1000), AllowGuest, IgnoreFlowControl]
public partial class CS_PING;

/// <summary>The session is whole again; the server sends what was missed.</summary>
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_ESTABLISH;

/// <summary>Accepts that both sides count messages, so that the session can resume.</summary>
[Message, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_INIT;

/// <summary>Offers a session that can resume.</summary>
[Message]
public partial class SC_RECONNECT_CONTROL_INIT;

/// <summary>Takes up an interrupted session on a new connection, in place of a login.</summary>
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    /// <summary>How many counted messages of the server have arrived.</summary>
    public long lastReceivedIndex;
}

/// <summary>Whether the session goes on.</summary>
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_RECONNECT_CONTROL_START
{
    public EResultCS result;
    /// <summary>How many counted requests of the client have arrived.</summary>
    public long lastReceivedIndex;
}

/// <summary>CS_RECONNECT_CONTROL_START for named accounts.</summary>
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public long lastReceivedIndex;
}

/// <summary>Starts the account anew.</summary>
[Message(Reply = typeof(SC_RESET_ACCOUNT))]
public partial class CS_RESET_ACCOUNT;

[Message]
public partial class SC_RESET_ACCOUNT { public EResultCS result; }

/// <summary>Goes back to the own kingdom.</summary>
[Message(Reply = typeof(SC_RETURN_SERVER))]
public partial class CS_RETURN_SERVER;

[Message]
public partial class SC_RETURN_SERVER { public EResultCS result; }

/// <summary>The account's characters on all servers.</summary>
[Message]
public partial class SC_ACCOUNT_CHARACTER_LIST { public List<AccountCharacterData> characterList; }

/// <summary>What the account may not do, and for how long.</summary>
[Message]
public partial class SC_ACCOUNT_PUNISHMENT
{
    public EAccountPunishmentType punishmentType;
    public int punishmentMinite;
    public DateTime startDate;
}

/// <summary>All state has been sent; the game begins.</summary>
[Message]
public partial class SC_LOGIN_END
{
    public int revisionNum;
    public DateTime now;
}

/// <summary>When the server will be closed.</summary>
[Message]
public partial class SC_MAINTENANCE { public List<DateTime> maintenances; }

/// <summary>The account has no character on this server: the player chooses a civilization.</summary>
[Message]
public partial class SC_NEED_CREATE_ACCOUNT;

/// <summary>Answers CS_PING.</summary>
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_PONG;

/// <summary>The world behind this connection. It comes before all state, since it sets the clock.</summary>
[Message]
public partial class SC_SERVER_INFO
{
    public int id;
    /// <summary>The kingdom that the character comes from.</summary>
    public int originId;
    public DateTime now;
    public int mapIndex;
    public EWorldType worldType;
}
