namespace Realm;

/// <summary>A player's daily quests.</summary>
[Kept(typeof(DailyQuestFeature))]
public sealed class DailyTasks
{
    /// <summary>The temple's level at the start of the day. It decides which quests the player gets.</summary>
    public int TempleLevel;
    public readonly Dictionary<int, QuestState> ByGroup = [];
}
