/*
 * Describes shop pages as read-only rows that are found by a string id. A row nests three lists:
 * conditions that open the page, conditions that close it, and the packages on it. A package entry
 * holds only the id of its row in the Package table and adds what the page needs to draw it, such
 * as a template, an image, an order and tags.
 */
namespace DataCenter.PagePackage;

/// <summary>The packages on each page of the shop, and when the page is shown.</summary>
[Table(136)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial OpenNode[] OpenList { get; }
    public partial CloseNode[] CloseList { get; }
    public partial PackageNode[] PackageList { get; }
}

[Row]
public sealed partial class OpenNode
{
    public partial EPageCondition Condition { get; }
    /// <summary>
    /// Text whatever the Condition is, so a reader has to look at Condition before interpreting it.
    /// </summary>
    public partial string Parameter { get; }
}

[Row]
public sealed partial class CloseNode
{
    public partial EPageCondition Condition { get; }
    public partial string Parameter { get; }
}

[Row]
public sealed partial class PackageNode
{
    /// <summary>
    /// Must match an id in the Package table, so a package renamed there has to be renamed here
    /// too.
    /// </summary>
    [Reference("Package.Data@id")] public partial string PackageId { get; }
    [Asset] public partial string PackageTemplate { get; }
    public partial string PackageImage { get; }
    public partial int PackageOrder { get; }
    public partial string ShowTagRound { get; }
    public partial bool ShowTagHot { get; }
    public partial bool ShowRedDot { get; }
    /// <summary>
    /// Chooses one display state for each of three situations of the package, so the page can draw
    /// it differently before, during and after it can be bought.
    /// </summary>
    public partial UIStateByPackageNode UIStateByPackageNode { get; }
    public partial UINumbersNode[] UINumbersList { get; }
}

[Row]
public sealed partial class UIStateByPackageNode
{
    public partial EUIStateByPackage Unavailable { get; }
    public partial EUIStateByPackage Available { get; }
    public partial EUIStateByPackage Purchased { get; }
}

[Row]
public sealed partial class UINumbersNode
{
    public partial int Index { get; }
    public partial string Number { get; }
}
