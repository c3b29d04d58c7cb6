/*
 * Nests an event's quests three levels deep: days, then the columns of a day, then the quests of a
 * column. Beside the days, the event row holds reward sections that depend on how many quests are
 * cleared, not on the goal of a single quest.
 */
namespace DataCenter.EventDailyOpenQuest;

/// <summary>Event quests that open day by day.</summary>
[Table(82)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial DayGroupNode[] DayGroupList { get; }
    public partial RewardSectionNode[] RewardSectionList { get; }
}

[Row]
public sealed partial class DayGroupNode
{
    [Key] public partial int DayNumber { get; }
    public partial SubGroupNode[] SubGroupList { get; }
}

[Row]
public sealed partial class SubGroupNode
{
    [Key] public partial int ColumnNumber { get; }
    public partial string StringId { get; }
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial int TemplateId { get; }
    public partial int DisplayOrder { get; }
    /// <summary>
    /// Names an Attainment row, while the amount to reach stays in the quest, so several quests can
    /// share one attainment with different goals.
    /// </summary>
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// Read it together with StuffType, as no Reference ties it to one table.
    /// </summary>
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class RewardSectionNode
{
    [Key] public partial int Index { get; }
    /// <summary>
    /// Counts cleared quests, whereas GoalAmount counts progress within one quest.
    /// </summary>
    public partial int ClearQuestCount { get; }
    public partial StuffRewardNode[] StuffRewardList { get; }
}

[Row]
public sealed partial class StuffRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
