using NetworkMessage;

namespace ClientNetwork;

/// <summary>A game server and the world that it holds.</summary>
public sealed class ServerInfo
{
    public int Id { get; private set; }

    /// <summary>The server that this one grew out of.</summary>
    public int OriginId { get; private set; }
    public int MapIndex { get; private set; }
    public EWorldType WorldType { get; private set; }

    public void SetData(SC_SERVER_INFO message) =>
        (Id, MapIndex, WorldType, OriginId) = (message.id, message.mapIndex, message.worldType, message.originId);
}

/// <summary>Another kingdom, as the list of worlds shows it.</summary>
public sealed class SocialServerInfo(int serverId)
{
    public int ServerId => serverId;
    public DateTime OpenTime { get; set; }
    public string KingCharactername { get; set; } = "";
    public string KingAllianceInitial { get; set; } = "";
    public ELanguageType LanguageType { get; set; }
    public bool IsFogAllClear { get; set; }
}
