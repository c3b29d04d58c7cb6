namespace DataCenter.StoreVip;

/// Goods of the VIP store.
[Table(133)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key, Reference("ItemNormal.Data@id")] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int VipLevel { get; private set; }
    public int StuffAmount { get; private set; }
    public int SortOrder { get; private set; }
    [Asset] public string ImagePath { get; private set; }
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
    public int StuffAmount { get; private set; }
    public int Discount { get; private set; }
}
