/*
 * Shows a gem package through the shared card, then adds the text with its numbers and sets the
 * purchase button from the package's state.
 */
namespace Verdanth;

/// <summary>The card of one package of gems.</summary>
public sealed class UIPackageItemGem : UIPackageCard
{
    private Label? _txtmGoodsPackage;

    public void Updated(ShopPackageDataContext context)
    {
        ShowPackage(context.PackageData, context.PagePackageNode, () => Packages.PurchaseShopPackage(context));
        _txtmGoodsPackage.SetTextSafe(WithNumbers("Package_Gems", context.PagePackageNode));
        _btnPurchase.State = PackageHelper.ToUIButtonState(PackageHelper.GetUIStateByPackage(context));
    }
}
