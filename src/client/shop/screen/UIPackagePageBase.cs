using Engine;

namespace Verdanth;

/// <summary>The view of one page of the shop. A hidden one hears of no change: it is updated when it is chosen again.</summary>
public abstract class UIPackagePageBase : UIShopWidget
{
    private Label? _title;

    /// <summary>Null until the first update.</summary>
    public PackagePageDataBase? PageData { get; private set; }

    /// <summary>Shows the page, which may be a new object for the same one.</summary>
    public virtual void OnUpdated(PackagePageDataBase page)
    {
        _shown.Clear();
        PageData = page;
        _title.SetTextSafe(page.CreateTabParam().Name);
        ReddotManager.Instance.Refresh(ReddotTagHelper.PackageShopReddotTag);
    }

    /// <summary>Its tab has been chosen; after `OnUpdated`.</summary>
    public virtual void OnPageActivated() { }

    /// <summary>Another tab has been chosen, or the shop closes.</summary>
    public virtual void OnPageDeactivated() { }

    protected void SavePageReddot()
    {
        PageData?.SavePageReddot();
        ReddotManager.Instance.Refresh(ReddotTagHelper.PackageReddotTag);
    }
}
