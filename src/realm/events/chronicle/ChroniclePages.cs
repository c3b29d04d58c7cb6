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
}
