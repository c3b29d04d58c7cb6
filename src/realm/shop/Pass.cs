using NetworkMessage;

namespace Realm;

/// <summary>A player's pass of the latest season.</summary>
[Kept]
public sealed class Pass
{
    public BattlePassData Record = new();

    /// <summary>The season's missions and today's, by their template ids.</summary>
    public readonly Dictionary<int, QuestState> Missions = [];
}
