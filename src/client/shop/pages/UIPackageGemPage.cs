/*
 * Fills the list with one card for each shop package, in the order that the page gives, and saves
 * the page's badge when the player leaves it.
 */
namespace Verdanth;

/// <summary>The page that sells gems, in packages of all sizes.</summary>
public sealed class UIPackageGemPage : UIPackagePageBase
{
    [Required]
    private UIBaseItemList _itemList;

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        var packages = page.GetAvailablePackages().OfType<ShopPackageDataContext>().ToList();
        _itemList.AddOrUpdateItems<UIPackageItemGem>(packages.Count, (i, card) => card.Updated(packages[i]));
    }

    public override void OnPageDeactivated() => SavePageReddot();
}
