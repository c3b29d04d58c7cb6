namespace DataCenter.EventAllianceRankingNest;

/// Events that rank alliances by monster nests.
[Table(174)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("RankingReward.Data@id")] public string RankingRewardId { get; private set; }
    public TargetInfoNode[] TargetInfoList { get; private set; }
    public PointRewardNode[] PointRewardList { get; private set; }
}

[Row]
public sealed partial class TargetInfoNode
{
    public int TargetLevel { get; private set; }
    public long RewardAmount { get; private set; }
}

[Row]
public sealed partial class PointRewardNode
{
    public int Index { get; private set; }
    public long GoalPoint { get; private set; }
    public RewardGroupNode[] RewardGroupList { get; private set; }
}

[Row]
public sealed partial class RewardGroupNode
{
    public EStuffType StuffType { get; private set; }
    public long StuffAmount { get; private set; }
    public string StuffId { get; private set; }
}
