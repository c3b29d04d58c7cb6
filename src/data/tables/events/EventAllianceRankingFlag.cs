namespace DataCenter.EventAllianceRankingFlag;

/// Events that rank alliances by their flags.
[Table(179)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string DevName { get; private set; }
    [Reference("RankingReward.Data@id")] public string RankingRewardId { get; private set; }
    public TargetInfoNode[] TargetInfoList { get; private set; }
    public IndividualRewardNode[] IndividualRewardList { get; private set; }
}

[Row]
public sealed partial class TargetInfoNode
{
    [Reference("AllianceBuildingType.Data@id")] public EAllianceBuildingType TargetType { get; private set; }
    public int GoalAmount { get; private set; }
    public long RewardAmount { get; private set; }
}

[Row]
public sealed partial class IndividualRewardNode
{
    public int Index { get; private set; }
    public int GoalPoint { get; private set; }
    public RewardGroupNode[] RewardGroupList { get; private set; }
}

[Row]
public sealed partial class RewardGroupNode
{
    public EStuffType StuffType { get; private set; }
    public long StuffAmount { get; private set; }
    public string StuffId { get; private set; }
}
