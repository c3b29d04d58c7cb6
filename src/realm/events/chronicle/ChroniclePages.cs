namespace Realm;

/// <summary>A player's part in the chronicle, by the numbers of its stages.</summary>
[Kept]
public sealed class ChroniclePages
{
    /// <summary>What the player has done towards each stage's goal.</summary>
    public readonly Dictionary<int, long> Shares = [];

    /// <summary>The stages that are over, as they stood at their end.</summary>
    public readonly Dictionary<int, ChronicleStageClientData> Ended = [];

    /// <summary>The rank of the player's alliance at the end of each stage; 0 if it wasn't listed.</summary>
    public readonly Dictionary<int, int> Ranks = [];
}
