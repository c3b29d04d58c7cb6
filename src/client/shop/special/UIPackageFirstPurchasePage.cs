/*
 * Shows the first purchase's gift and switches between buying the package and opening its box.
 * OnUpdated fills the controls and ties its listeners to _shown, then sets the buttons once and
 * again after each list of quest changes. The button for opening raises OnOpenButtonClickedEvent,
 * leaves the shop's scene if that is the current one, and opens the bag.
 * UIPackageFirstPurchaseEvent hosts the same page and uses that signal to close itself and the VIP
 * window.
 */
namespace Verdanth;

/// <summary>The gift for the first purchase, and a package to buy for it. Shown in the shop, and also in a popup.</summary>
public sealed class UIPackageFirstPurchasePage : UIPackagePageBase
{
    [Required]
    private UIORVEKButton _btnPurchase;

    [Required]
    private UIORVEKButton _btnOpen;

    [Required]
    private UIORVEKButton _btnRewardBox;
    private UIBaseItemList? _stuffItemList;
    private Label? _txtmPurchaseLimit,
        _txtmPackageName;

    /// <summary>Raised when the player goes to the bag to open the package's box.</summary>
    public Signal OnOpenButtonClickedEvent { get; } = new();

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        if (page is not FirstPurchasePageData first)
            return;
        var context = first.SpecialPackageDataContext;
        // Only rewards marked for the page appear here; the gift window of SpecialPackageProcessor
        // does not filter by that mark.
        _stuffItemList.ShowGoods(
            PackageHelper.ToPlayersParams(
                first.Rewards.Where(static reward => reward.ShowOnPage).OrderBy(static reward => reward.SortOrder),
                CommanderManager.Instance.IsExistCommander
            )
        );
        _txtmPackageName.SetTextSafe(context.PackageData.Name);
        _txtmPurchaseLimit.SetTextSafe(StringUtil.FormatUI("FirstPurchase_Limit", first.GetPurchaseLimit()));
        _btnPurchase.ShowPrice(context.PackageData, _shown);
        _btnPurchase.OnClick.Listen(_shown, () => Packages.PurchaseSpecialPackage(context));
        _btnOpen.OnClick.Listen(_shown, () => OpenInventoryPopup(context.PackageData).Forget());
        _btnRewardBox.OnClick.Listen(
            _shown,
            () => _btnRewardBox.Owner.ShowContents("ToolTip_VIPPackage", "PackageVIPToolTipDesc", first.GetPackageGoods())
        );
        // The page object captured here may have been replaced by InitPages, but its checks read
        // PackageQuests at each call, so the buttons still follow the current quests.
        Packages.PackageQuests.OnPackageQuestUpdateCompleted.Listen(_shown, () => SetPurchaseButtonState(first));
        SetPurchaseButtonState(first);
    }

    /// <summary>
    /// The badge counts as seen as soon as the page is shown, not when it is left as on the
    /// sequence pages.
    /// </summary>
    public override void OnPageActivated() => SavePageReddot();

    private void SetPurchaseButtonState(FirstPurchasePageData first)
    {
        // Bought but unopened shows the button for opening. Before the purchase, and again once
        // the box is opened, the purchase button and its limit show instead.
        var isBought = first.HasAchievedRefundablePurchase() && !first.HasAchievedGoodsOpen();
        _btnOpen.SetActiveSafe(isBought);
        _btnPurchase.SetActiveSafe(!isBought);
        _txtmPurchaseLimit.SetActiveSafe(!isBought);
    }

    private async Task OpenInventoryPopup(PackageData package)
    {
        OnOpenButtonClickedEvent.Raise();
        // Awaited so that the bag is opened only after the change of scene. A package without box
        // goods still gets this far, but no bag opens.
        if (UISceneManager.Instance.IsCurrentUISceneOfType<UIPackageScene>())
            await UISceneManager.Instance.OpenScene("DefaultScene");
        if (package.BoxGoods is { } goods)
            _ = UIManager.Instance.OpenPopupAsync<UIInventoryPopup>(
                "UIInventory",
                bag => bag.SetData(StuffUtil.GetInventoryCategory(goods.StuffType, goods.StuffId), package.OwnedBox)
            );
    }
}
