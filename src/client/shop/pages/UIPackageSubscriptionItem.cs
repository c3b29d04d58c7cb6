/*
 * Binds a card to one subscription and keeps it current. `SetData` fills the fixed parts and wires
 * the buttons to the package manager, while its local `ShowState` draws what changes: the button's
 * look and the time left. The listeners set up here are tied to `_shown`, so they end together.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A subscription with the one button that fits its state: buy, unlock, claim or renew.</summary>
public sealed class UIPackageSubscriptionItem : UIPackageCard
{
    [Required]
    private UIORVEKButton _btnUnlock;

    [Required]
    private UIORVEKButton _btnClaim;

    [Required]
    private UIORVEKButton _btnReNew;

    // Has one look for each `ESubscriptionState`, with the same name.
    [Required]
    private UIWidgetBaseSwitcher _purchaseButtonSwitcher;
    private Label? _txtmDescription,
        _txtmDays,
        _txtmTimeLimit;
    private UIStuffIcon? _stuffPackageIcon;
    private UIBaseItemList? _dailyRewards;
    private Reddot? _reddot;

    public void SetData(SubscriptionPackageDataContext subscription)
    {
        var package = subscription.PackageData;
        ShowPackage(package, subscription.PagePackageNode, Purchase);
        package.StorePrice.Subscribe(_shown, price => _btnReNew.Text = GemButton.Text("Shop_Renew", price ?? ""));
        // Renewing makes the same request as buying; only the button and its text differ.
        _btnReNew.OnClick.Listen(_shown, Purchase);
        _btnUnlock.OnClick.Listen(_shown, () => Packages.OpenSubscriptionPackage(subscription).Forget());
        _btnClaim.OnClick.Listen(_shown, () => Packages.ObtainSubscriptionPackage(subscription));
        _txtmDescription.SetTextSafe(StringTable.GetPackageSubscriptionInfoString(subscription.SubscriptionId));
        _txtmDays.SetTextSafe(StringUtil.FormatUI("PackageSubscriptionDetailTitle_2", subscription.AddDay));
        if (package.BoxGoods is { } box)
            _stuffPackageIcon?.SetData(box).Apply();
        _dailyRewards.ShowGoods(subscription.GetSubscriptionGoodsRewards());
        _reddot.UpdateReddotBindingSafe(
            new CanObtainSubscriptionPackageReddot(subscription.TemplateId)
            {
                ActivationTag = ReddotTagHelper.PackageShopPageItemReddotTag.TagValue,
            }
        );
        // The state depends on the subscription's records and on the package's purchase data.
        // These are updated apart, so both signals are needed.
        subscription.OnSubscriptionUpdated.Listen(_shown, ShowState);
        package.OnPurchaseDataUpdated.Listen(_shown, ShowState);
        // A term also ends, and the next gift falls due, without any signal, so the state is asked
        // for again at intervals.
        Util.PeriodicCall(ShowState, 1).EndWith(_shown);
        // Draws the first state at once, without waiting for a signal or the next call.
        ShowState();

        void Purchase() => Packages.PurchaseShopPackage(subscription);

        void ShowState()
        {
            // The look is found by the enum member's name, so renaming a member means renaming its
            // widget too.
            _purchaseButtonSwitcher.SetActiveWidgets(subscription.GetSubscriptionState().ToString());
            var left = TimeStringFormatter.GetTimeString(
                subscription.GetExpireDate() - TimeUtil.Now,
                TimeStringFormatter.ETimeFormat.CountDown
            );
            // While a term runs, this shows the time left. Otherwise it shows what a purchase
            // adds: with an `AddDay` of 30, the text for 30 days.
            _txtmTimeLimit.SetTextSafe(
                subscription.IsBeforeDueDate()
                    ? StringUtil.FormatUI("Shop_TimeLeft", left)
                    : StringUtil.FormatUI("Package_Subscription_AddDay", subscription.AddDay)
            );
        }
    }
}
