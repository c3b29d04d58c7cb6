namespace DataCenter.RankingReward;

/// Rewards by rank; rankings of every kind name them.
[Table(102)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public RewardGroupNode[] RewardGroupList { get; private set; }
}

[Row]
public sealed partial class RewardGroupNode
{
    public int MinRank { get; private set; }
    public StuffRewardNode[] StuffRewardList { get; private set; }
}

[Row]
public sealed partial class StuffRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
