namespace DataCenter.StoreNormal;

/// Items that can be bought for gems on the spot.
[Table(88)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key, Reference("ItemNormal.Data@id")] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ENormalStoreCategory Category { get; private set; }
    public int Order { get; private set; }
    public GoodsNode GoodsNode { get; private set; }
    public CostNode CostNode { get; private set; }
}

[Row]
public sealed partial class GoodsNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
}

[Row]
public sealed partial class CostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public bool? InstantUse { get; private set; }
}
