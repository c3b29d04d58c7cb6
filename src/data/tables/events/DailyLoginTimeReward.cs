namespace DataCenter.DailyLoginTimeReward;

/// Rewards for staying in the game, day by day.
[Table(185)]
public sealed partial class Root
{
    public DailyRewardNode[] DailyRewardList { get; private set; }
    public BonusRewardNode[] BonusRewardList { get; private set; }
}

[Row]
public sealed partial class DailyRewardNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int StartLevel { get; private set; }
    public RewardGroupNode[] RewardGroupList { get; private set; }
}

[Row]
public sealed partial class RewardGroupNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int GoalTime { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class BonusRewardNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int GoalCount { get; private set; }
    public RewardNode RewardNode { get; private set; }
}
