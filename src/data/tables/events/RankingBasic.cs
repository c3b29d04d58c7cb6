namespace DataCenter.RankingBasic;

/// Rankings of the kingdom.
[Table(131)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public ERankingBasicType RankingType { get; private set; }
    public int TopRankerCount { get; private set; }
}
