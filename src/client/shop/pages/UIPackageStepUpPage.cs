using Engine;

namespace Verdanth;

/// <summary>
/// A row of packages to scroll through. It keeps its place while it is shown, and begins at the left when it is chosen again.
/// </summary>
public sealed class UIPackageStepUpPage : UIPackagePageBase
{
    [Required]
    private UIScrollListView _list = null!;

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        var packages = page.GetAvailablePackages().OfType<ShopPackageDataContext>().ToList();
        _list.Show<UIPackageItemStepUp, ShopPackageDataContext>(packages, static (card, context) => card.Updated(context), keepPlace: true);
    }

    public override void OnPageActivated() => _list.StartAt(0);

    public override void OnPageDeactivated() => SavePageReddot();
}
