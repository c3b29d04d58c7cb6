using NetworkMessage;

namespace Realm;

/// <summary>What a player's profile counts.</summary>
[Kept]
public sealed class Statistics
{
    public readonly Dictionary<ECharacterStatisticType, long> Counts = [];
    public long HighestPower;
}
