namespace NetworkMessage;

/// Asks which game server the character plays on.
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

/// The login of a test player.
[Message]
public partial class CG_AUTH_BOT
{
    public EDeviceType deviceType;
    public string publisherIdName;
    public long publisherId;
    [Secret] public string bpToken;
    public bool useKelvar;
}

/// CG_AUTH for accounts that have a name instead of a platform login.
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

/// Asks for a game server to make a new character on.
[Message]
public partial class CG_AUTH_WITH_CREATE
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    /// The kingdom that the player chose.
    public int serverId;
    public EDeviceType deviceType;
    public int binaryRevision;
    public int resourceRevision;
    public int networkRevision;
}

/// CG_AUTH_WITH_CREATE for named accounts.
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

/// Asks for a utility server once more.
[Message]
public partial class CG_RECONNECT_UTILITY
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public long characterId;
    public EDeviceType deviceType;
}

/// CG_RECONNECT_UTILITY for named accounts.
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

/// The game server to log in to, and the key that opens it once.
[Message]
public partial class GC_AUTH
{
    [Secret] public long oneTimeKey;
    public int socialServerId;
    public string socialPublicIp;
    public ushort socialListenPort;
    public EResultCS result;
}

/// The utility server to log in to, and the key that opens it once.
[Message]
public partial class GC_REGISTER_UTILITY
{
    [Secret] public long oneTimeKey;
    public string utilityPublicIp;
    public ushort utilityListenPort;
    public EResultCS result;
}
