/*
 * Splits events into rounds but keeps the stages apart from them. A round names a RoundSet row by
 * id, and that row holds the stages with their quests, so several rounds can share one set of
 * stages while each keeps its own ranking rewards. The root declares both lists itself.
 */
namespace DataCenter.EventStageRanking;

/// <summary>Events of several stages with a ranking for each: rounds, stages and their quests.</summary>
[Table(74)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
    public partial RoundSetNode[] RoundSetList { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial RoundInfoNode[] RoundInfoList { get; }
}

[Row]
public sealed partial class RoundInfoNode
{
    [Key] public partial int Round { get; }
    /// <summary>
    /// Points into this same table: look the id up in RoundSetList.
    /// </summary>
    [Reference("EventStageRanking.RoundSet@id")] public partial string RoundSetId { get; }
    /// <summary>
    /// One value serves all stages of the round, as the stages hold no ranking reward themselves.
    /// </summary>
    [Reference("RankingReward.Data@id")] public partial string StageRankingRewardId { get; }
    [Reference("RankingReward.Data@id")] public partial string TotalRankingRewardId { get; }
}

[Row]
public sealed partial class RoundSetNode
{
    [Key] public partial string Id { get; }
    public partial StageInfoNode[] StageInfoList { get; }
}

[Row]
public sealed partial class StageInfoNode
{
    [Key] public partial int Stage { get; }
    public partial int PeriodDay { get; }
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial int TemplateId { get; }
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial int StartTempleLevel { get; }
    public partial string GroupId { get; }
    /// <summary>
    /// Null when the row sets no order, so a sort has to decide where such quests go.
    /// </summary>
    public partial int? DisplayOrder { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
