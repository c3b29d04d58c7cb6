namespace DataCenter.EventProbabilityDrop;

/// Events in which everyday actions may drop things.
[Table(159)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EEventProbabilityDropType EventType { get; private set; }
    [Reference("RankingReward.Data@id")] public string? RankingRewardId { get; private set; }
    public DisplayRewardNode[] DisplayRewardList { get; private set; }
    public ActionDataNode[] ActionDataList { get; private set; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    public int? Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
}

[Row]
public sealed partial class ActionDataNode
{
    [Reference("ProbabilityDropAction.Data@id")] public string ActionId { get; private set; }
    public long? CapExposeCount { get; private set; }
    public ECapResetType CapReset { get; private set; }
}
