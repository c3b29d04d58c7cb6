using NetworkMessage;

namespace Realm;

/// <summary>The lasting bonuses of a player as the client was last told of them.</summary>
public sealed class Stats
{
    internal List<StatData> Known = [];

    /// <summary>The session whose login has told them all. An earlier change needs no message of its own.</summary>
    internal object? Listener;
}
