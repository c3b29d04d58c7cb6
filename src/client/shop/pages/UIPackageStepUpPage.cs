namespace Verdanth;

/// <summary>A row of packages to scroll through. It keeps its place, also while another page is shown.</summary>
public sealed class UIPackageStepUpPage : UIPackagePageBase
{
    [Required]
    private UIScrollListView _list;

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        var packages = page.GetAvailablePackages().OfType<ShopPackageDataContext>().ToList();
        _list.Show<UIPackageItemStepUp, ShopPackageDataContext>(packages, static (card, context) => card.Updated(context), keepPlace: true);
    }

    public override void OnPageDeactivated() => SavePageReddot();
}
