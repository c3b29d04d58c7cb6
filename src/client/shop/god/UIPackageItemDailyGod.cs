/*
 * Fills the card from a package and its row on the page, and ties the purchase button to that
 * pair. `Updated` draws everything once; after that, the package's purchase signal calls
 * `ShowState` alone, since a purchase changes only whether the package can be bought again.
 */
namespace Verdanth;

/// <summary>The card of one package on the page of today's god.</summary>
public sealed class UIPackageItemDailyGod : UIPackageCard
{
    private Label? _packageDesc,
        _vipLock;

    public void Updated(DailyGodPackageDataContext context)
    {
        var (package, node) = (context.PackageData, context.PagePackageNode);
        ShowPackage(package, node, () => Packages.PurchaseDailyGodPackage(context));
        var gems = StringUtil.FormatUI("PackageDailyGodDesc1", PackageHelper.GetUINumberValue(1, node));
        var mileage = StringUtil.FormatUI("PackageDailyGodDesc2", PackageHelper.GetUINumberValue(2, node));
        _packageDesc.SetTextSafe($"{gems}\n{mileage}");
        package.OnPurchaseDataUpdated.Listen(_shown, () => ShowState(package));
        ShowState(package);
    }

    private void ShowState(PackageData package)
    {
        var refusal = PackageHelper.GetRefusal(package);
        _btnPurchase.State = refusal is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        // Causes without a text of their own still dim the button, but leave the label empty. The
        // empty text also removes the words of an earlier refusal.
        _vipLock.SetTextSafe(
            refusal?.Cause switch
            {
                ECauseReason.RequiredVipLevel => StringUtil.FormatUI("Package_VIP_RequiredVIPLevel", package.RequiredVipLevel),
                ECauseReason.ExceededPurchase => StringUtil.FormatUI("Shop_Bought"),
                _ => "",
            }
        );
    }
}
