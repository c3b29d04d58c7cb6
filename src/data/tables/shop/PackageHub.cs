/*
 * Maps pages to the data they show, with a key made of two strings: PageId first, then PageDataId,
 * so PageId alone may repeat.
 */
namespace DataCenter.PackageHub;

/// <summary>Pages of the shop.</summary>
[Table(135)]
public sealed class Root : TableRoot<(string, string), int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string PageId { get; }
    [Index] public partial int TemplateId { get; }
    public partial EPageType PageType { get; }
    [Key] public partial string PageDataId { get; }
    [Asset] public partial string PageTemplate { get; }
    public partial int PageOrder { get; }
}
