namespace DataCenter.AllianceStore;

/// Goods of the alliance store.
[Table(173)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int Order { get; private set; }
    public GoodsNode GoodsNode { get; private set; }
    public PurchaseCostNode PurchaseCostNode { get; private set; }
    public StockCostNode StockCostNode { get; private set; }
}

[Row]
public sealed partial class GoodsNode
{
    public EStuffType StuffType { get; private set; }
    [Reference("ItemNormal.Data@id")] public string StuffId { get; private set; }
}

[Row]
public sealed partial class PurchaseCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class StockCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
