using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The way into the shop, on the main screen.</summary>
public sealed class UIHUDPackageButton : UIWidget
{
    [Required]
    private UIORVEKButton _button = null!;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, OnPackageShopClicked);
    }

    private static void OnPackageShopClicked()
    {
        ContentsManager.Instance.DelReddot(EContentsType.PackageStore);
        // Whoever looks in is met by a gift, if one waits, and not by a price.
        var page = PackageManager.Instance.GetPackagePages().Find(static page => page.HasGift);
        UIPackageScene.Open(page?.Id ?? "").Forget();
    }
}
