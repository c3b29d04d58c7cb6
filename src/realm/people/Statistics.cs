namespace Realm;

/// <summary>What a player's profile shows about the player's deeds.</summary>
[Kept]
public sealed class Statistics
{
    public readonly Dictionary<ECharacterStatisticType, long> Counts = [];
    public long HighestPower;
}
