using NetworkMessage;

namespace Realm;

/// <summary>The lasting bonuses of a player as the client was last told of them.</summary>
public sealed class Stats
{
    internal List<StatData> Known = [];
}
