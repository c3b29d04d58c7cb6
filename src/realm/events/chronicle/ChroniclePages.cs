using NetworkMessage;

namespace Realm;

/// <summary>What the chronicle says of one player, by the numbers of its stages.</summary>
[Kept]
public sealed class ChroniclePages
{
    /// <summary>What the player has done towards each stage's goal.</summary>
    public readonly Dictionary<int, long> Shares = [];

    /// <summary>The stages that are over, as they stood at their end.</summary>
    public readonly Dictionary<int, ChronicleStageClientData> Ended = [];

    /// <summary>Which place the player's alliance had at the end of each; 0 for none that is listed.</summary>
    public readonly Dictionary<int, int> Ranks = [];
}
