namespace DataCenter.PointInfo;

/// <summary>How a point is shown: the currency or item that represents it.</summary>
[Table(10)]
public sealed class Root : TableRoot<EPointType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EPointType Id { get; }
    public partial EStuffType? StuffType { get; }
    public partial ECurrencyType? StuffId { get; }
    public partial int? StuffAmount { get; }
    public partial int? IncreaseAmount { get; }
    public partial int AddCount { get; }
}
