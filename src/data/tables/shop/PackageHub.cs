namespace DataCenter.PackageHub;

/// Pages of the shop.
[Table(135)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string PageId { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EPageType PageType { get; private set; }
    [Key] public string PageDataId { get; private set; }
    [Asset] public string PageTemplate { get; private set; }
    public int PageOrder { get; private set; }
}
