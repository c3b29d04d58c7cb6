namespace DataCenter.ResupplyList;

/// What may be used up or bought when something runs short.
[Table(48)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key, Capital] public string Id { get; private set; }
    public ItemListNode[] ItemListList { get; private set; }
    public SelectListNode[] SelectListList { get; private set; }
    public StoreListNode[] StoreListList { get; private set; }
}

[Row]
public sealed partial class ItemListNode
{
    public int Order { get; private set; }
    [Reference("ItemNormal.Data@id")] public string ItemId { get; private set; }
}

[Row]
public sealed partial class SelectListNode
{
    public int Order { get; private set; }
    [Reference("ItemNormal.Data@id")] public string SelectItemId { get; private set; }
    [Reference("ItemNormal.Data@id")] public string TargetItemId { get; private set; }
}

[Row]
public sealed partial class StoreListNode
{
    public int Order { get; private set; }
    [Reference("StoreNormal.Data@id")] public string StoreItemId { get; private set; }
}
