namespace NetworkMessage;

/// <summary>Acknowledges the server's messages up to the given number.</summary>
[Message]
public partial class CS_ACK { public long lastReceivedIndex; }

/// <summary>Acknowledges the client's messages up to the given number.</summary>
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_ACK { public long lastReceivedIndex; }

/// <summary>Logs in to the game server with the key that the gateway gave.</summary>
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

/// <summary>The variant of `CS_AUTH` for development. Accounts have a name and need no platform login.</summary>
[Message]
public partial class CS_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageCode;
}

/// <summary>Runs a developer's command on the game server.</summary>
[Message]
public partial class CS_CMD
{
    public string cmd;
    public string arg;
}

/// <summary>The result of a developer's command, or another text that the client shows at once.</summary>
[Message]
public partial class SC_CMD { public string message; }

/// <summary>Creates the player's character and its city.</summary>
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

/// <summary>The character that was created.</summary>
[Message]
public partial class SC_CREATE_ACCOUNT
{
    public long characterId;
    public string characterName;
    public EResultCS result;
}

/// <summary>The variant of `CS_CREATE_ACCOUNT` for development. Accounts have a name and need no platform login.</summary>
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

/// <summary>
/// Logs in to another kingdom's game server as a guest, to look at its map. Only requests with `[AllowGuest]` may follow.
/// </summary>
[Message]
public partial class CS_GUEST_AUTH
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

[Message]
public partial class SC_GUEST_AUTH { public EResultCS result; }

/// <summary>The variant of `CS_GUEST_AUTH` for development. Accounts have a name and need no platform login.</summary>
[Message]
public partial class CS_GUEST_AUTH_DEV
{
    public long publisherId;
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
}

/// <summary>Tells the server which language the player has chosen.</summary>
[Message(Reply = typeof(SC_LANGUAGE_CHANGE), Gap = 100)]
public partial class CS_LANGUAGE_CHANGE { public ELanguageType gameLanguageCode; }

[Message]
public partial class SC_LANGUAGE_CHANGE { public EResultCS result; }

/// <summary>Tells the game server that the player has closed the account at the platform, not only the one in this game.</summary>
[Message(Reply = typeof(SC_LEAVE_ACCOUNT))]
public partial class CS_LEAVE_ACCOUNT;

[Message]
public partial class SC_LEAVE_ACCOUNT { public EResultCS result; }

/// <summary>Moves the player to the world in which kingdoms fight each other.</summary>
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

/// <summary>
/// Checks that the server still responds, or that it has replied to all earlier requests. Its reply `SC_PONG` comes after those replies.
/// </summary>
[Message(Gap = 1000), AllowGuest, IgnoreFlowControl]
public partial class CS_PING;

/// <summary>Confirms that the interrupted session continues. The server then sends the messages that the client has missed.</summary>
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_ESTABLISH;

/// <summary>Accepts the server's offer to count messages, so that the session can continue after the connection breaks.</summary>
[Message, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_INIT;

/// <summary>Offers to count messages, so that the session can continue after the connection breaks.</summary>
[Message]
public partial class SC_RECONNECT_CONTROL_INIT;

/// <summary>Continues an interrupted session on a new connection, instead of a new login.</summary>
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    /// <summary>The number of the last message from the server that the client has received.</summary>
    public long lastReceivedIndex;
}

/// <summary>Tells whether the interrupted session can continue.</summary>
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_RECONNECT_CONTROL_START
{
    public EResultCS result;
    /// <summary>The number of the last message from the client that the server has received.</summary>
    public long lastReceivedIndex;
}

/// <summary>The variant of `CS_RECONNECT_CONTROL_START` for development. Accounts have a name and need no platform login.</summary>
[Message, AllowGuest, IgnoreFlowControl]
public partial class CS_RECONNECT_CONTROL_START_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public long lastReceivedIndex;
}

/// <summary>Gives up the account, so that the player starts with a new one.</summary>
[Message(Reply = typeof(SC_RESET_ACCOUNT))]
public partial class CS_RESET_ACCOUNT;

[Message]
public partial class SC_RESET_ACCOUNT { public EResultCS result; }

/// <summary>Moves the player back from the war of the kingdoms to the player's own kingdom.</summary>
[Message(Reply = typeof(SC_RETURN_SERVER))]
public partial class CS_RETURN_SERVER;

[Message]
public partial class SC_RETURN_SERVER { public EResultCS result; }

/// <summary>The account's characters on all servers.</summary>
[Message]
public partial class SC_ACCOUNT_CHARACTER_LIST { public List<AccountCharacterData> characterList; }

/// <summary>A restriction of the account, with its reason and duration.</summary>
[Message]
public partial class SC_ACCOUNT_PUNISHMENT
{
    public EAccountPunishmentType punishmentType;
    public int punishmentMinite;
    public DateTime startDate;
}

/// <summary>The server has sent all data after the login, so the client can start the game.</summary>
[Message]
public partial class SC_LOGIN_END
{
    public int revisionNum;
    public DateTime now;
}

/// <summary>The times at which the server will close for maintenance.</summary>
[Message]
public partial class SC_MAINTENANCE { public List<DateTime> maintenances; }

/// <summary>
/// The account has no character on this game server, or has logged in for a new one, so the client lets the player create it.
/// </summary>
[Message]
public partial class SC_NEED_CREATE_ACCOUNT;

/// <summary>The reply to `CS_PING`.</summary>
[Message(IgnoreReconnect = true), IgnoreFlowControl]
public partial class SC_PONG;

/// <summary>
/// The world that the game server runs, and its time. This is sent before all other data, since the client sets its clock by it.
/// </summary>
[Message]
public partial class SC_SERVER_INFO
{
    public int id;
    /// <summary>The id of the kingdom. It differs from `id` on the battlefield of a war between kingdoms.</summary>
    public int originId;
    public DateTime now;
    public int mapIndex;
    public EWorldType worldType;
}
