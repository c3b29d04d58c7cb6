namespace Realm;

/// <summary>The player's lasting bonuses that the client was last told of.</summary>
public sealed class Stats
{
    internal List<StatData> Known = [];

    /// <summary>The session that was sent all bonuses at its login. Changes are only sent to this session.</summary>
    internal object? Listener;
}
