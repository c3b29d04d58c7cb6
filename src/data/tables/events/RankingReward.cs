/*
 * Maps ranks to rewards through groups of stuffs. Other tables name a row by Id, so a change to it
 * reaches each ranking that shares it.
 */
namespace DataCenter.RankingReward;

/// <summary>Rewards by rank. All kinds of rankings refer to them.</summary>
[Table(102)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial RewardGroupNode[] RewardGroupList { get; }
}

[Row]
public sealed partial class RewardGroupNode
{
    /// <summary>
    /// The only rank bound in a group; the other end has to come from elsewhere.
    /// </summary>
    public partial int MinRank { get; }
    public partial StuffRewardNode[] StuffRewardList { get; }
}

[Row]
public sealed partial class StuffRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
