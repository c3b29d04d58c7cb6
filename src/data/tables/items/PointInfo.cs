namespace DataCenter.PointInfo;

/// How a point is shown: the currency or thing that stands for it.
[Table(10)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EPointType Id { get; private set; }
    public EStuffType? StuffType { get; private set; }
    public ECurrencyType? StuffId { get; private set; }
    public int? StuffAmount { get; private set; }
    public int? IncreaseAmount { get; private set; }
    public int AddCount { get; private set; }
}
