using NetworkMessage;

namespace Realm;

/// <summary>The player's lasting bonuses that the client was last told of.</summary>
public sealed class Stats
{
    internal List<StatData> Known = [];

    /// <summary>The session that got all bonuses at its login. Before that, changes aren't sent.</summary>
    internal object? Listener;
}
