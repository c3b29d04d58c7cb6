namespace NetworkMessage;

/// <summary>What the client tells about itself when it logs in.</summary>
[Record]
public partial class ClientInfo
{
    public int binaryRevision;
    public int resourceRevision;
    /// <summary>Revision of the messages.</summary>
    public int networkRevision;
    public EDeviceType deviceType;
    public string deviceName;
    public string deviceId;
    public string osVersion;
    public int marketType;
    public int platformType;
    public string appPlayerType;
    public string appVersion;
    public string countryCode;
    public EBPLocaleType language;
    public string adid;
    public string idfv;
    /// <summary>The account's number on its platform.</summary>
    public long brenwickSn;
}
