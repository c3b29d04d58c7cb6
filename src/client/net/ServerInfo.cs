namespace ClientNetwork;

/// <summary>A game server and its world.</summary>
public sealed class ServerInfo
{
    public int Id { get; private set; }

    /// <summary>The id of the kingdom. It differs from `Id` on the battlefield of a war between kingdoms.</summary>
    public int OriginId { get; private set; }
    public int MapIndex { get; private set; }
    public EWorldType WorldType { get; private set; }

    public void SetData(SC_SERVER_INFO message) =>
        (Id, MapIndex, WorldType, OriginId) = (message.id, message.mapIndex, message.worldType, message.originId);
}

/// <summary>A kingdom in the list of worlds, which includes the player's own.</summary>
public sealed class SocialServerInfo(int serverId)
{
    public int ServerId => serverId;
    public DateTime OpenTime { get; set; }
    public string KingCharactername { get; set; } = "";
    public string KingAllianceInitial { get; set; } = "";
    public ELanguageType LanguageType { get; set; }
    public bool IsFogAllClear { get; set; }
}
