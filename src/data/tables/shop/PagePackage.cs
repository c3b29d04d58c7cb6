namespace DataCenter.PagePackage;

/// Packages on a page of the shop, and when the page shows.
[Table(136)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public OpenNode[] OpenList { get; private set; }
    public CloseNode[] CloseList { get; private set; }
    public PackageNode[] PackageList { get; private set; }
}

[Row]
public sealed partial class OpenNode
{
    public EPageCondition Condition { get; private set; }
    public string Parameter { get; private set; }
}

[Row]
public sealed partial class CloseNode
{
    public EPageCondition Condition { get; private set; }
    public string Parameter { get; private set; }
}

[Row]
public sealed partial class PackageNode
{
    [Reference("Package.Data@id")] public string PackageId { get; private set; }
    [Asset] public string PackageTemplate { get; private set; }
    public string PackageImage { get; private set; }
    public int PackageOrder { get; private set; }
    public string ShowTagRound { get; private set; }
    public bool ShowTagHot { get; private set; }
    public bool ShowRedDot { get; private set; }
    public UIStateByPackageNode UIStateByPackageNode { get; private set; }
    public UINumbersNode[] UINumbersList { get; private set; }
}

[Row]
public sealed partial class UIStateByPackageNode
{
    public EUIStateByPackage Unavailable { get; private set; }
    public EUIStateByPackage Available { get; private set; }
    public EUIStateByPackage Purchased { get; private set; }
}

[Row]
public sealed partial class UINumbersNode
{
    public int Index { get; private set; }
    public string Number { get; private set; }
}
