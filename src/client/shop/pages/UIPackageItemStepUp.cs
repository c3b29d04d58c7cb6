/*
 * Fills a card from one package context. The shared card shows the package and takes the purchase
 * action, while the stock, the countdown and the lock are worked out here from the limit type and
 * the reason for a refusal. The countdown and the lock are switched off as well as on, so a card
 * that is filled again does not keep those of the last package.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The card of a package in a chain: how many can still be bought, when that number is reset, and what must be bought first.
/// </summary>
public sealed class UIPackageItemStepUp : UIPackageCard
{
    private Label? _txtmImmediate,
        _txtmAdditional,
        _txtmRemainCount,
        _txtmRemainTime,
        _txtmLock;
    private SceneObject? _objRemainTime,
        _objLock;
    private Reddot? _reddot;

    public void Updated(ShopPackageDataContext context)
    {
        var (package, node) = (context.PackageData, context.PagePackageNode);
        ShowPackage(package, node, () => Packages.PurchaseShopPackage(context));
        _txtmImmediate.SetTextSafe(WithNumbers("Package_Immediate", node));
        _txtmAdditional.SetTextSafe(WithNumbers("Package_Additional", node));
        _txtmRemainCount.SetTextSafe(StockOf(package));
        _btnPurchase.State = PackageHelper.ToUIButtonState(PackageHelper.GetUIStateByPackage(context));
        _reddot.UpdateReddotBindingSafe(
            new HasPackageShopPackageReddot(context.TemplateId) { ActivationTag = ReddotTagHelper.PackageShopPageItemReddotTag.TagValue }
        );

        // Null when the limit has no coming reset. The countdown is then hidden and none is
        // started.
        var reset = PackageRules.NextReset(package.LimitType, TimeUtil.Now);
        _objRemainTime.SetActiveSafe(reset is not null);
        if (reset is { } moment)
            _txtmRemainTime.ShowCountDown(moment, "Shop_Time", _shown);

        // One value decides both the lock and its text, so the two cannot disagree.
        var obstacle = ObstacleOf(package);
        _objLock.SetActiveSafe(obstacle is not null);
        _txtmLock.SetTextSafe(obstacle);
    }

    /// <summary>
    /// A daily package with 2 left gives the `PackageStock_PerDay` text with 2. Other limit types
    /// give an empty text, which also clears what the label showed before.
    /// </summary>
    private static string StockOf(PackageData package) =>
        package.LimitType switch
        {
            EPackagePurchaseLimitType.PerCharacter => StringUtil.FormatUI("PackageStock_OncePerCharacter", package.RemainCount),
            EPackagePurchaseLimitType.PerDay => StringUtil.FormatUI("PackageStock_PerDay", package.RemainCount),
            EPackagePurchaseLimitType.PerMonth => StringUtil.FormatUI("PackageStock_PerMonth", package.RemainCount),
            _ => "",
        };

    /// <summary>
    /// Null without a refusal and for a cause that is not listed, and both hide the lock. A new
    /// cause needs its own case here before the card can explain it.
    /// </summary>
    private static string? ObstacleOf(PackageData package) =>
        PackageHelper.GetRefusal(package)?.Cause switch
        {
            ECauseReason.RequiredVipLevel => StringUtil.FormatUI("Package_VIP_RequiredVIPLevel", package.RequiredVipLevel),
            ECauseReason.PreviousStepConditionUnmet => StringUtil.FormatUI(
                "Package_AfterStep",
                PackageHelper.PreviousStepOf(package)?.Name
            ),
            ECauseReason.ExceededPurchase => StringUtil.FormatUI("Shop_Bought"),
            ECauseReason.TermOver => StringUtil.FormatUI("Package_OutOfTerm"),
            _ => null,
        };
}
