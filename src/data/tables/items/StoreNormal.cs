/*
 * Offers goods under the Id of an item, with what is sold and what it costs in nodes of their own.
 * ResupplyList points to these rows.
 */
namespace DataCenter.StoreNormal;

/// <summary>Items that can be bought for gems on the spot.</summary>
[Table(88)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    /// <summary>
    /// Key and reference at once: a row can exist only for an Id that ItemNormal has too.
    /// </summary>
    [Key, Reference("ItemNormal.Data@id")] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ENormalStoreCategory Category { get; }
    public partial int Order { get; }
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
    /// <summary>
    /// Read it together with StuffType, since the price is given as kind, id and amount and not as
    /// a bare number.
    /// </summary>
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    public partial bool? InstantUse { get; }
}
