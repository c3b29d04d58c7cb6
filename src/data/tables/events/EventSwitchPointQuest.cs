/*
 * Gives each event a flat list of quests and one id for its ranking rewards. A quest joins an
 * Attainment row with the amount to reach and the rewards, so one attainment can serve quests with
 * different goals.
 */
namespace DataCenter.EventSwitchPointQuest;

/// <summary>Event quests, and the rewards of a ranking by the resources that players gather and collect.</summary>
[Table(75)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string RankingRewardId { get; }
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial int TemplateId { get; }
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// Read it together with StuffType.
    /// </summary>
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
