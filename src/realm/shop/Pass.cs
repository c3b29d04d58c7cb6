namespace Realm;

/// <summary>A player's battle pass of the latest season.</summary>
[Kept]
public sealed class Pass
{
    public BattlePassData Record = new();

    /// <summary>The missions of the season and of the day, by their template ids.</summary>
    public readonly Dictionary<int, QuestState> Missions = [];
}
