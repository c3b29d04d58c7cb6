namespace ClientNetwork;

/// <summary>
/// The servers' addresses, and who the player is for each server. Outlives every restart of the game, so that a reconnect does not need the
/// start-up scene.
/// </summary>
public sealed class ConnectionInfo
{
    public string GatewayIp { get; private set; } = "";
    public ushort GatewayPort { get; set; } = 18888;
    public string UtilityIp { get; private set; } = "";
    public ushort UtilityPort { get; private set; } = 19999;
    public long OneTimeKeyForUtility { get; private set; }
    public string ServerIp { get; private set; } = "127.0.0.1";
    public ushort ServerPort { get; private set; } = 18888;
    public string AccountName { get; private set; } = "";

    /// <summary>The login key for the game server. It stays valid for resuming the session.</summary>
    public long OneTimeKey { get; private set; }
    public string IdNameByPublisher { get; private set; } = "";

    /// <summary>The platform account's serial number.</summary>
    public long IdByPublisher { get; private set; }
    public string BPToken { get; private set; } = "";
    public string BPACode { get; private set; } = "";
    public long BrenwickSN { get; private set; }
    public int SocialServerId { get; private set; }
    public int ServerRevision { get; private set; }
    public long CharacterId { get; private set; }

    public void SetGatewayInfo(string ip, string account) => (GatewayIp, IdNameByPublisher, AccountName) = (ip, account, account);

    public void SetUtilityInfo(string ip, ushort port, long onetimekey) =>
        (UtilityIp, UtilityPort, OneTimeKeyForUtility) = (ip, port, onetimekey);

    public void SetSocialInfo(string ip, ushort port, long onetimekey, int socialServerId)
    {
        SetSocialInfo(ip, port);
        (OneTimeKey, SocialServerId) = (onetimekey, socialServerId);
    }

    /// <summary>Sets another world's game server, for a visit. `OneTimeKey` and `SocialServerId` stay.</summary>
    public void SetSocialInfo(string ip, ushort port) => (ServerIp, ServerPort) = (ip, port);

    public void SetUserInfo(long bpSN, string bpToken, string bpaCode, long brenwickSN) =>
        (IdByPublisher, BPToken, BPACode, BrenwickSN) = (bpSN, bpToken, bpaCode, brenwickSN);

    public void SetServerRevision(int revision) => ServerRevision = revision;

    /// <summary>Sets the present character, and saves its id for the next login of this account at this gateway.</summary>
    public void SetCharacterId(long characterId)
    {
        CharacterId = characterId;
        NetworkRun.Current.Game.SaveNumber(GetIdentifier(), characterId);
    }

    /// <summary>Returns the id of the character played last, or 0.</summary>
    public long GetLocalSavedCharacterId() => NetworkRun.Current.Game.SavedNumber(GetIdentifier());

    public string GetIdentifier() => $"{GatewayIp}{IdByPublisher}";
}
