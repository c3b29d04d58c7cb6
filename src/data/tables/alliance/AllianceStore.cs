/*
 * Describes each offer of the store by what is sold and by two separate prices, `PurchaseCostNode`
 * and `StockCostNode`. Both prices have the same shape, so take care not to mix them up.
 */
namespace DataCenter.AllianceStore;

/// <summary>Goods of the alliance store.</summary>
[Table(173)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int Order { get; }
    public partial GoodsNode GoodsNode { get; }
    public partial PurchaseCostNode PurchaseCostNode { get; }
    public partial StockCostNode StockCostNode { get; }
}

[Row]
public sealed partial class GoodsNode
{
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// Always refers to `ItemNormal`, whereas the ids in the two cost nodes are not bound to one
    /// table.
    /// </summary>
    [Reference("ItemNormal.Data@id")] public partial string StuffId { get; }
}

[Row]
public sealed partial class PurchaseCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class StockCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
