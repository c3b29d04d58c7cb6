/*
 * Collects one context for each subscription in the page's row, sorted once by `PackageOrder`, and
 * hands out that same list on each call. The page's badge does not look at these contexts; it
 * depends only on whether the page has been marked as opened.
 */
using HubRow = DataCenter.PackageHub.DataNode;
using PageRow = DataCenter.PagePackage.DataNode;

namespace Verdanth;

/// <summary>A page of subscriptions. Its tab has a badge until the player has opened it once since the login.</summary>
public sealed class SubscriptionShopPageData : ShopPageData
{
    private readonly List<ShopPackageDataContext> _packageDataContexts = [];

    public SubscriptionShopPageData(HubRow hub, PageRow page)
        : base(hub, page)
    {
        // A node is skipped when its package is unknown or has no subscription.
        foreach (var node in page.PackageList.OrderBy(static node => node.PackageOrder))
            if (Packages.GetPackageData(node.PackageId) is { PackageNode.SubscriptionNode: not null } package)
                _packageDataContexts.Add(
                    Packages.Shop.GetPackageDataContext(package.TemplateId, () => new SubscriptionPackageDataContext(package, node))
                );
    }

    public override IEnumerable<ShopPackageDataContext> GetAvailablePackages() => _packageDataContexts;

    /// <summary>
    /// Counts the page and not its gifts: with three rewards waiting it still gives 1, and 0 once
    /// opened.
    /// </summary>
    public override int GetPageReddot() => Packages.Special.HasOpenedPageOnce(TemplateId) ? 0 : 1;

    public override void SavePageReddot() => Packages.Special.SetPageAsOpenedOnce(TemplateId);
}
