/*
 * Two separate lists share one reward type. Daily rewards are split by start level, and each holds
 * groups with a goal time and any number of rewards; bonus rewards have a goal count and a single
 * reward.
 */
namespace DataCenter.DailyLoginTimeReward;

/// <summary>Rewards for the time that a player spends in the game each day.</summary>
[Table(185)]
public sealed partial class Root
{
    public partial DailyRewardNode[] DailyRewardList { get; }
    public partial BonusRewardNode[] BonusRewardList { get; }
}

[Row]
public sealed partial class DailyRewardNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// The row stores no end level, so where its range stops can't be told from this row alone.
    /// </summary>
    public partial int StartLevel { get; }
    public partial RewardGroupNode[] RewardGroupList { get; }
}

[Row]
public sealed partial class RewardGroupNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int GoalTime { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class BonusRewardNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int GoalCount { get; }
    /// <summary>
    /// One node where a daily group has an array, so a bonus names one kind of stuff.
    /// </summary>
    public partial RewardNode RewardNode { get; }
}
