namespace DataCenter.EventStageRanking;

/// Events of several stages with a ranking for each: rounds, stages and their quests.
[Table(74)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
    public RoundSetNode[] RoundSetList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public RoundInfoNode[] RoundInfoList { get; private set; }
}

[Row]
public sealed partial class RoundInfoNode
{
    [Key] public int Round { get; private set; }
    [Reference("EventStageRanking.RoundSet@id")] public string RoundSetId { get; private set; }
    [Reference("RankingReward.Data@id")] public string StageRankingRewardId { get; private set; }
    [Reference("RankingReward.Data@id")] public string TotalRankingRewardId { get; private set; }
}

[Row]
public sealed partial class RoundSetNode
{
    [Key] public string Id { get; private set; }
    public StageInfoNode[] StageInfoList { get; private set; }
}

[Row]
public sealed partial class StageInfoNode
{
    [Key] public int Stage { get; private set; }
    public int PeriodDay { get; private set; }
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public int TemplateId { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public int StartTempleLevel { get; private set; }
    public string GroupId { get; private set; }
    public int? DisplayOrder { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
