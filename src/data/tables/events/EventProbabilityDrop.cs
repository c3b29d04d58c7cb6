/*
 * Ties an event to actions that drop items. The chances stand in the ProbabilityDropAction rows
 * that ActionDataList names; this table adds the caps. DisplayRewardList has neither amounts nor
 * chances.
 */
namespace DataCenter.EventProbabilityDrop;

/// <summary>Events in which a player's usual actions can bring extra items by chance.</summary>
[Table(159)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EEventProbabilityDropType EventType { get; }
    /// <summary>
    /// Null for an event without ranking rewards, so check it before the lookup.
    /// </summary>
    [Reference("RankingReward.Data@id")] public partial string? RankingRewardId { get; }
    public partial DisplayRewardNode[] DisplayRewardList { get; }
    public partial ActionDataNode[] ActionDataList { get; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    public partial int? Index { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
}

[Row]
public sealed partial class ActionDataNode
{
    [Reference("ProbabilityDropAction.Data@id")] public partial string ActionId { get; }
    /// <summary>
    /// Can be null, while CapReset has a value even then.
    /// </summary>
    public partial long? CapExposeCount { get; }
    public partial ECapResetType CapReset { get; }
}
