namespace NetworkMessage;

/// One more counted message of the server has arrived.
[Message]
public partial class CS_ACK { public long lastReceivedIndex; }

/// One more counted request has arrived.
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_ACK { public long lastReceivedIndex; }

/// Logs in with the key that the gateway gave.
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

/// CS_AUTH for named accounts.
[Message]
public partial class CS_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageCode;
}

/// A developer's command.
[Message]
public partial class CS_CMD
{
    public string cmd;
    public string arg;
}

/// A text that is shown at once.
[Message]
public partial class SC_CMD { public string message; }

/// Makes the account's character and its city.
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

/// The character that was made.
[Message]
public partial class SC_CREATE_ACCOUNT
{
    public long characterId;
    public string characterName;
    public EResultCS result;
}

/// CS_CREATE_ACCOUNT for named accounts.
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

/// Looks into another kingdom: only requests that allow guests may follow.
[Message]
public partial class CS_GUEST_AUTH
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

[Message]
public partial class SC_GUEST_AUTH { public EResultCS result; }

/// CS_GUEST_AUTH for named accounts.
[Message]
public partial class CS_GUEST_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

/// Sets the language in which the server writes to the player.
[Message(Reply = typeof(SC_LANGUAGE_CHANGE), Gap = 100)]
public partial class CS_LANGUAGE_CHANGE { public ELanguageType gameLanguageCode; }

[Message]
public partial class SC_LANGUAGE_CHANGE { public EResultCS result; }

/// Closes the account.
[Message(Reply = typeof(SC_LEAVE_ACCOUNT))]
public partial class CS_LEAVE_ACCOUNT;

[Message]
public partial class SC_LEAVE_ACCOUNT { public EResultCS result; }

/// Enters the world where kingdoms fight each other.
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

/// Asks a silent server whether it is still there.
[Message(Gap = 1000), AllowGuest, IgnoreFlowControl]
public partial class CS_PING;

/// The session is whole again; the server sends what was missed.
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_ESTABLISH;

/// Accepts that both sides count messages, so that the session can resume.
[Message, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_INIT;

/// Offers a session that can resume.
[Message]
public partial class SC_RECONNECT_CONTROL_INIT;

/// Takes up an interrupted session on a new connection, in place of a login.
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    /// How many counted messages of the server have arrived.
    public long lastReceivedIndex;
}

/// Whether the session goes on.
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_RECONNECT_CONTROL_START
{
    public EResultCS result;
    /// How many counted requests of the client have arrived.
    public long lastReceivedIndex;
}

/// CS_RECONNECT_CONTROL_START for named accounts.
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public long lastReceivedIndex;
}

/// Starts the account anew.
[Message(Reply = typeof(SC_RESET_ACCOUNT))]
public partial class CS_RESET_ACCOUNT;

[Message]
public partial class SC_RESET_ACCOUNT { public EResultCS result; }

/// Goes back to the own kingdom.
[Message(Reply = typeof(SC_RETURN_SERVER))]
public partial class CS_RETURN_SERVER;

[Message]
public partial class SC_RETURN_SERVER { public EResultCS result; }

/// The account's characters on all servers.
[Message]
public partial class SC_ACCOUNT_CHARACTER_LIST { public List<AccountCharacterData> characterList; }

/// What the account may not do, and for how long.
[Message]
public partial class SC_ACCOUNT_PUNISHMENT
{
    public EAccountPunishmentType punishmentType;
    public int punishmentMinite;
    public DateTime startDate;
}

/// All state has been sent; the game begins.
[Message]
public partial class SC_LOGIN_END
{
    public int revisionNum;
    public DateTime now;
}

/// When the server will be closed.
[Message]
public partial class SC_MAINTENANCE { public List<DateTime> maintenances; }

/// The account has no character on this server: the player chooses a civilization.
[Message]
public partial class SC_NEED_CREATE_ACCOUNT;

/// Answers CS_PING.
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_PONG;

/// The world behind this connection. It comes before all state, since it sets the clock.
[Message]
public partial class SC_SERVER_INFO
{
    public int id;
    /// The kingdom that the character comes from.
    public int originId;
    public DateTime now;
    public int mapIndex;
    public EWorldType worldType;
}
