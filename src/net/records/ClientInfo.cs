namespace NetworkMessage;

/// <summary>What the client tells the server about itself and the device at the login.</summary>
[Record]
public partial class ClientInfo
{
    public int binaryRevision;
    public int resourceRevision;
    /// <summary>The version of the network messages.</summary>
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
    /// <summary>The account's number on the publisher's platform.</summary>
    public long brenwickSn;
}
