namespace Verdanth;

/// <summary>The view of one page of the shop. While it is hidden it is not updated; that happens when its tab is chosen again.</summary>
public abstract class UIPackagePageBase : UIShopWidget
{
    private Label? _title;

    /// <summary>Null until the first update.</summary>
    public PackagePageDataBase? PageData { get; private set; }

    /// <summary>Shows the page. `page` may be a new object for the page that is shown already.</summary>
    public virtual void OnUpdated(PackagePageDataBase page)
    {
        _shown.Clear();
        PageData = page;
        _title.SetTextSafe(page.CreateTabParam().Name);
        ReddotManager.Instance.Refresh(ReddotTagHelper.PackageShopReddotTag);
    }

    /// <summary>Called after `OnUpdated` when the page's tab has been chosen.</summary>
    public virtual void OnPageActivated() { }

    /// <summary>Called when another tab has been chosen, or when the shop closes.</summary>
    public virtual void OnPageDeactivated() { }

    protected void SavePageReddot()
    {
        PageData?.SavePageReddot();
        ReddotManager.Instance.Refresh(ReddotTagHelper.PackageReddotTag);
    }
}
