namespace DataCenter.AllianceRankingBasic;

/// <summary>Rankings among the members of an alliance.</summary>
[Table(130)]
public sealed class Root : TableRoot<EAllianceMemberRankingType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EAllianceMemberRankingType RankingType { get; }
    public partial int TopRankerCount { get; }
}
