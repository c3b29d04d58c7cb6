namespace NetworkMessage;

/// <summary>Logs in to the gateway, which replies with the address of the character's game server.</summary>
[Message]
public partial class CG_AUTH
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public long characterId;
    public EDeviceType deviceType;
    public int binaryRevision;
    public int resourceRevision;
    public int networkRevision;
}

/// <summary>The gateway login of an automatic test player.</summary>
[Message]
public partial class CG_AUTH_BOT
{
    public EDeviceType deviceType;
    public string publisherIdName;
    public long publisherId;
    [Secret] public string bpToken;
    public bool useKelvar;
}

/// <summary>The variant of `CG_AUTH` for development. Accounts have a name and need no platform login.</summary>
[Message]
public partial class CG_AUTH_DEV
{
    public string publisherIdName;
    public long publisherId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public bool useKelvar;
    public long characterId;
    public EDeviceType deviceType;
    public int binaryRevision;
    public int resourceRevision;
    public int networkRevision;
}

/// <summary>Logs in to the gateway to create a new character. It replies with the address of the chosen kingdom's game server.</summary>
[Message]
public partial class CG_AUTH_WITH_CREATE
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    /// <summary>The kingdom that the player has chosen.</summary>
    public int serverId;
    public EDeviceType deviceType;
    public int binaryRevision;
    public int resourceRevision;
    public int networkRevision;
}

/// <summary>The variant of `CG_AUTH_WITH_CREATE` for development. Accounts have a name and need no platform login.</summary>
[Message]
public partial class CG_AUTH_WITH_CREATE_DEV
{
    public string publisherIdName;
    public long publisherId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public bool useKelvar;
    public int serverId;
    public EDeviceType deviceType;
    public int binaryRevision;
    public int resourceRevision;
    public int networkRevision;
}

/// <summary>Asks the gateway for a utility server only, for example after the connection to the last one was lost.</summary>
[Message]
public partial class CG_RECONNECT_UTILITY
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public long characterId;
    public EDeviceType deviceType;
}

/// <summary>The variant of `CG_RECONNECT_UTILITY` for development. Accounts have a name and need no platform login.</summary>
[Message]
public partial class CG_RECONNECT_UTILITY_DEV
{
    public string publisherIdName;
    public long publisherId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public bool useKelvar;
    public long characterId;
    public EDeviceType deviceType;
}

/// <summary>
/// The address of the game server to log in to, and the key for one login. The client also uses the key to resume that session.
/// </summary>
[Message]
public partial class GC_AUTH
{
    [Secret] public long oneTimeKey;
    public int socialServerId;
    public string socialPublicIp;
    public ushort socialListenPort;
    public EResultCS result;
}

/// <summary>The address of the utility server to log in to, and the key for a single login.</summary>
[Message]
public partial class GC_REGISTER_UTILITY
{
    [Secret] public long oneTimeKey;
    public string utilityPublicIp;
    public ushort utilityListenPort;
    public EResultCS result;
}
