using DataCenter;
using HubRow = DataCenter.PackageHub.DataNode;
using PagePackageRow = DataCenter.PagePackage.PackageNode;
using PageRow = DataCenter.PagePackage.DataNode;

namespace Verdanth;

/// <summary>A page of chains, in which each package is sold once the one before it is sold out. A chain may be a single package.</summary>
public sealed class StepUpShopPageData : ShopPageData
{
    private readonly List<ShopPackageDataContext> _stepUpPackages = [];

    /// <summary>
    /// Leaves out a package whose predecessor is not on the page. It also leaves out one whose predecessor comes after it in the page's
    /// row, unless that predecessor begins the chain.
    /// </summary>
    public StepUpShopPageData(HubRow hub, PageRow page)
        : base(hub, page)
    {
        List<(PagePackageRow Node, PackageData Package, string Previous)> steps = [];
        foreach (var node in page.PackageList)
            if (Packages.GetPackageData(node.PackageId) is { PackageNode.AvailableConditionNode.StepUpPackageNode: { } step } package)
                steps.Add((node, package, step.PreviousPackageId ?? ""));
        foreach (var (node, package, previous) in steps.OrderBy(static step => step.Previous.Length > 0))
            if (previous.Length == 0 || _stepUpPackages.Exists(linked => linked.PackageData.Id == previous))
                _stepUpPackages.Add(
                    Packages.Shop.GetPackageDataContext(package.TemplateId, () => new ShopPackageDataContext(package, node))
                );
    }

    /// <summary>Returns the packages to show, those with a badge first.</summary>
    public override IEnumerable<ShopPackageDataContext> GetAvailablePackages() =>
        _stepUpPackages
            .Where(PackageHelper.CanShow)
            .OrderByDescending(static context => context.GetPackageReddot())
            .ThenBy(static context => context.PackageOrder)
            .ThenByDescending(static context => context.TemplateId);
}
