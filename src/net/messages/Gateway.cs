namespace NetworkMessage;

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

[Message]
public partial class CG_AUTH_BOT
{
    public EDeviceType deviceType;
    public string publisherIdName;
    public long publisherId;
    [Secret] public string bpToken;
    public bool useKelvar;
}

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

[Message]
public partial class CG_AUTH_WITH_CREATE
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public int serverId;
    public EDeviceType deviceType;
    public int binaryRevision;
    public int resourceRevision;
    public int networkRevision;
}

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

[Message]
public partial class CG_RECONNECT_UTILITY
{
    public long publishserId;
    [Secret] public string bpToken;
    [Secret] public string bpaCode;
    public long characterId;
    public EDeviceType deviceType;
}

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

[Message]
public partial class GC_AUTH
{
    [Secret] public long oneTimeKey;
    public int socialServerId;
    public string socialPublicIp;
    public ushort socialListenPort;
    public EResultCS result;
}

[Message]
public partial class GC_REGISTER_UTILITY
{
    [Secret] public long oneTimeKey;
    public string utilityPublicIp;
    public ushort utilityListenPort;
    public EResultCS result;
}
