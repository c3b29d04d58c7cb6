/*
 * A row brings together the ranking rewards, the kinds of building that count, and the rewards for
 * reaching a number of points. The first are only referred to and live in `RankingReward`; the
 * other two are nested in the row.
 */
namespace DataCenter.EventAllianceRankingFlag;

/// <summary>Events that rank alliances by how long their members' troops build flags and forts.</summary>
[Table(179)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string DevName { get; }
    [Reference("RankingReward.Data@id")] public partial string RankingRewardId { get; }
    public partial TargetInfoNode[] TargetInfoList { get; }
    public partial IndividualRewardNode[] IndividualRewardList { get; }
}

[Row]
public sealed partial class TargetInfoNode
{
    /// <summary>
    /// The enum value is also the key of the building type's row, so a new kind needs a row there
    /// too.
    /// </summary>
    [Reference("AllianceBuildingType.Data@id")] public partial EAllianceBuildingType TargetType { get; }
    public partial int GoalAmount { get; }
    public partial long RewardAmount { get; }
}

[Row]
public sealed partial class IndividualRewardNode
{
    public partial int Index { get; }
    public partial int GoalPoint { get; }
    /// <summary>
    /// An array, so one goal can give several kinds of stuff.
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
