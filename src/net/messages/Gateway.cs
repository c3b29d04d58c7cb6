namespace NetworkMessage;

/// <summary>Asks which game server the character plays on.</summary>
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

/// <summary>The login of a test player.</summary>
[Message]
public partial class CG_AUTH_BOT
{
    public EDeviceType deviceType;
    public string publisherIdName;
    public long publisherId;
    [Secret] public string bpToken;
    public bool useKelvar;
}

/// <summary>CG_AUTH for accounts that have a name instead of a platform login.</summary>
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

/// <summary>Asks for a game server to make a new character on.</summary>
[Message]
public partial class CG_AUTH_WITH_CREATE
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    /// <summary>The kingdom that the player chose.</summary>
    public int serverId;
    public EDeviceType deviceType;
    public int binaryRevision;
    public int resourceRevision;
    public int networkRevision;
}

/// <summary>CG_AUTH_WITH_CREATE for named accounts.</summary>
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

/// <summary>Asks for a utility server once more.</summary>
[Message]
public partial class CG_RECONNECT_UTILITY
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public long characterId;
    public EDeviceType deviceType;
}

/// <summary>CG_RECONNECT_UTILITY for named accounts.</summary>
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

/// <summary>The game server to log in to, and the key that opens it once.</summary>
[Message]
public partial class GC_AUTH
{
    [Secret] public long oneTimeKey;
    public int socialServerId;
    public string socialPublicIp;
    public ushort socialListenPort;
    public EResultCS result;
}

/// <summary>The utility server to log in to, and the key that opens it once.</summary>
[Message]
public partial class GC_REGISTER_UTILITY
{
    [Secret] public long oneTimeKey;
    public string utilityPublicIp;
    public ushort utilityListenPort;
    public EResultCS result;
}
