/*
 * Joins the two table rows of a page: the hub row gives its number, template, order and tab, the
 * page row its text id. Derived classes add the packages.
 */
using HubRow = DataCenter.PackageHub.DataNode;
using PageRow = DataCenter.PagePackage.DataNode;

namespace Verdanth;

/// <summary>A shop page that is only shown while the server lists it.</summary>
public abstract class ShopPageData(HubRow hub, PageRow page) : PackagePageDataBase
{
    public override string Id => page.Id;
    public override int TemplateId => hub.TemplateId;
    public override string TemplatePath => hub.PageTemplate;
    public int OrderId => hub.PageOrder;

    protected static PackageManager Packages => PackageManager.Instance;

    /// <summary>
    /// The badge gets the template id rather than this object, which is replaced with each new list
    /// of pages.
    /// </summary>
    public override UITabItemParam CreateTabParam() =>
        TabParam(hub.PageId, new HasPackageShopPageReddot(TemplateId), ReddotTagHelper.PackageShopPageReddotTag);
}
