/*
 * Describes what the VIP store sells, with lookups by string id and by TemplateId. A row combines
 * the VIP level, the goods and their cost.
 */
namespace DataCenter.StoreVip;

/// <summary>Goods of the VIP store.</summary>
[Table(133)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    /// <summary>
    /// Both the key of this row and the id of an item in ItemNormal, so a new row needs an item
    /// with that id.
    /// </summary>
    [Key, Reference("ItemNormal.Data@id")] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int VipLevel { get; }
    /// <summary>
    /// The amount of the goods stands here because GoodsNode has only a type and an id. The amount
    /// in CostNode is the price.
    /// </summary>
    public partial int StuffAmount { get; }
    public partial int SortOrder { get; }
    [Asset] public partial string ImagePath { get; }
    public partial GoodsNode GoodsNode { get; }
    public partial CostNode CostNode { get; }
}

[Row]
public sealed partial class GoodsNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
}

[Row]
public sealed partial class CostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
    public partial int Discount { get; }
}
