/*
 * Sets how many top rankers each ranking type has; the type is the key, without a template id.
 */
namespace DataCenter.RankingBasic;

/// <summary>Rankings of the kingdom.</summary>
[Table(131)]
public sealed class Root : TableRoot<ERankingBasicType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial ERankingBasicType RankingType { get; }
    public partial int TopRankerCount { get; }
}
