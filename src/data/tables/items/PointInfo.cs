namespace DataCenter.PointInfo;

/// <summary>
/// Refills of action points, bought and free: the price, by how much it rises with each purchase, and how many points a refill brings.
/// </summary>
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

    /// <summary>Returns the price in gems after `bought` purchases on the same day.</summary>
    public long PriceAfter(long bought) => (StuffAmount ?? 0) + (IncreaseAmount ?? 0) * bought;
}
