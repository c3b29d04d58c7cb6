/*
 * Nests quests in groups and rewards in quests, so a quest is reached through its group. A quest
 * doesn't describe what is counted: it names an Attainment row and adds its own GoalAmount.
 */
namespace DataCenter.DailyQuest;

/// <summary>Quests of the day and the rewards for their points.</summary>
[Table(72)]
public sealed partial class Root
{
    public partial GroupNode[] GroupList { get; }
}

[Row]
public sealed partial class GroupNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial bool IsPointQuest { get; }
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    /// <summary>
    /// Belongs to the quest, not to the counter, so two quests can share one AttainmentId with
    /// goals of, say, 10 and 50.
    /// </summary>
    public partial long GoalAmount { get; }
    public partial int StartTempleLevel { get; }
    public partial string? IconResourcePath { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
