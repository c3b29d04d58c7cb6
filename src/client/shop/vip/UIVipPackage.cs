/*
 * Shows the package of one VIP level and follows its purchase state. SetData binds the clicks and
 * the package's OnPurchaseDataUpdated to `_shown`, so when that event is raised, UpdateUI changes
 * the look without another SetData.
 */
namespace Verdanth;

/// <summary>A VIP level's package: for sale, bought, or waiting for that level.</summary>
public sealed class UIVipPackage : UIShopWidget
{
    [Required]
    private UIORVEKButton _btnPurchase;

    [Required]
    private UIORVEKButton _btnBox;
    private Label? _nameText,
        _requiredText;
    private SceneObject? _complete;

    /// <summary>Shows the package. Null hides the widget, for a level without a package.</summary>
    public void SetData(VipPackageDataContext? context)
    {
        // Emptied before the null check, so that a hidden widget no longer listens to the package
        // it showed before.
        _shown.Clear();
        Owner.Active = context is not null;
        if (context is null)
            return;
        _nameText.SetTextSafe(context.PackageData.Name);
        _requiredText.SetTextSafe(StringUtil.FormatUI("Package_VIP_RequiredVIPLevel", context.Level));
        _btnPurchase.ShowPrice(context.PackageData, _shown);
        _btnPurchase.OnClick.Listen(_shown, () => Packages.PurchaseVipPackage(context));
        _btnBox.OnClick.Listen(_shown, () => OnClickPackageBox(context));
        context.PackageData.OnPurchaseDataUpdated.Listen(_shown, () => UpdateUI(context.PackageData));
        UpdateUI(context.PackageData);
    }

    /// <summary>
    /// Adds a limit of one purchase to the general check in PackageHelper.
    /// </summary>
    private static bool CanPurchase(PackageData package) => package.PurchaseAmount == 0 && PackageHelper.CanPurchase(package);

    /// <summary>
    /// Picks one of three looks. A PurchaseAmount of 1 shows only the bought mark. With 0, the
    /// purchase button appears if CanPurchase agrees, and otherwise the text with the required
    /// level.
    /// </summary>
    private void UpdateUI(PackageData package)
    {
        _complete.SetActiveSafe(package.PurchaseAmount > 0);
        _btnPurchase.SetActiveSafe(CanPurchase(package));
        _requiredText.SetActiveSafe(package.PurchaseAmount == 0 && !CanPurchase(package));
    }

    private void OnClickPackageBox(VipPackageDataContext context)
    {
        var package = context.PackageData;
        if (CanPurchase(package))
        {
            // Saved before the refresh, so that the badges are worked out from the new state. A
            // package that can't be bought now is left unsaved.
            context.SavePackageReddot();
            ReddotManager.Instance.Refresh(ReddotTagHelper.PackageVipReddotTag);
        }
        // Where the first-purchase popup may open, it takes the place of the tooltip with the
        // contents.
        if (Packages.Special.CanOpenFirstPurchasePopup(package))
        {
            Packages.Special.OnFirstPurchasePopupOpened();
            UIManager.Instance.OpenPopupAsync<UIPackageFirstPurchaseEvent>(
                "UIFirstPurchasePopup",
                popup => popup.SetData(package.TemplateId)
            );
        }
        else
            _btnBox.Owner.ShowContents("ToolTip_VIPPackage", "PackageVIPToolTipDesc", PackageHelper.ToPackageGoodsStuffs(package));
    }
}
