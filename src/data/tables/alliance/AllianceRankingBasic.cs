namespace DataCenter.AllianceRankingBasic;

/// Rankings among the members of an alliance.
[Table(130)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EAllianceMemberRankingType RankingType { get; private set; }
    public int TopRankerCount { get; private set; }
}
