/*
 * Groups the ways out of a shortage in three lists: items to use, items to choose from, and goods
 * to buy. The entries hold only an order and ids, so details are read from ItemNormal or
 * StoreNormal.
 */
namespace DataCenter.ResupplyList;

/// <summary>What the player can use or buy when something runs short.</summary>
[Table(48)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key, Capital] public partial string Id { get; }
    public partial ItemListNode[] ItemListList { get; }
    public partial SelectListNode[] SelectListList { get; }
    public partial StoreListNode[] StoreListList { get; }
}

[Row]
public sealed partial class ItemListNode
{
    public partial int Order { get; }
    [Reference("ItemNormal.Data@id")] public partial string ItemId { get; }
}

[Row]
public sealed partial class SelectListNode
{
    public partial int Order { get; }
    [Reference("ItemNormal.Data@id")] public partial string SelectItemId { get; }
    /// <summary>
    /// Both this id and SelectItemId must be rows of ItemNormal, so neither can name a currency.
    /// </summary>
    [Reference("ItemNormal.Data@id")] public partial string TargetItemId { get; }
}

[Row]
public sealed partial class StoreListNode
{
    public partial int Order { get; }
    /// <summary>
    /// A row of StoreNormal, whose Id is in turn the Id of an item in ItemNormal.
    /// </summary>
    [Reference("StoreNormal.Data@id")] public partial string StoreItemId { get; }
}
