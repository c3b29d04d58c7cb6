using DataCenter;

namespace Verdanth;

/// <summary>The main screen's button that opens the shop.</summary>
public sealed class UIHUDPackageButton : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, OnPackageShopClicked);
    }

    private static void OnPackageShopClicked()
    {
        ContentsManager.Instance.DelReddot(EContentsType.PackageStore);
        // Opens the shop at a page with a gift to claim, if there is one, rather than at a page with prices.
        var page = PackageManager.Instance.GetPackagePages().Find(static page => page.HasGift);
        UIPackageScene.Open(page?.Id ?? "").Forget();
    }
}
