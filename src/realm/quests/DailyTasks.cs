namespace Realm;

/// <summary>A player's tasks of the day.</summary>
[Kept(typeof(DailyQuestFeature))]
public sealed class DailyTasks
{
    /// <summary>The temple's level at the day's start, which chose them.</summary>
    public int TempleLevel;
    public readonly Dictionary<int, QuestState> ByGroup = [];
}
