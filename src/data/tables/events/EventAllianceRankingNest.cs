/*
 * Keys each event by a string id and also by an int template id, the two key types that the root
 * hands to TableRoot. A row names one RankingReward row for the rewards by rank, and carries its
 * own rewards by target level and by points reached.
 */
namespace DataCenter.EventAllianceRankingNest;

/// <summary>Events that rank alliances by monster nests.</summary>
[Table(174)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("RankingReward.Data@id")] public partial string RankingRewardId { get; }
    public partial TargetInfoNode[] TargetInfoList { get; }
    public partial PointRewardNode[] PointRewardList { get; }
}

[Row]
public sealed partial class TargetInfoNode
{
    public partial int TargetLevel { get; }
    public partial long RewardAmount { get; }
}

[Row]
public sealed partial class PointRewardNode
{
    public partial int Index { get; }
    public partial long GoalPoint { get; }
    /// <summary>
    /// One goal can pay several stuffs, each with its own type and amount.
    /// </summary>
    public partial RewardGroupNode[] RewardGroupList { get; }
}

[Row]
public sealed partial class RewardGroupNode
{
    public partial EStuffType StuffType { get; }
    public partial long StuffAmount { get; }
    public partial string StuffId { get; }
}
