/*
 * Fills the popup from the offer given to `SetData`, then waits for signals that end it. A change
 * of the package's purchase data closes it at once, while a change in the list of offers closes it
 * only if this offer's time is up. Opening it also marks the offer as seen.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The popup of one offer. It closes by itself when the offer is bought or its time is up.</summary>
public sealed class UICRMPackagePopup : UIPopupBase
{
    [Required]
    private UIORVEKButton _btnPurchase;
    private Picture? _imgBackground;
    private Label? _txtmDesc,
        _txtmTime,
        _txtmTag;
    private UIBaseItemList? _rewardItemList;

    // The note that this purchase would also bring the gift for the first purchase.
    private SceneObject? _objFirst;

    private CRMPackageDataContext? _offer;

    private static PackageManager Packages => PackageManager.Instance;

    /// <summary>Call it before the popup opens.</summary>
    public void SetData(CRMPackageDataContext offer) => _offer = offer;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Without an offer the popup stays unfilled and listens to nothing.
        if (_offer is not { PackageData: var package } offer)
            return;
        _titleText.SetTextSafe(package.Name);
        _txtmDesc.SetTextSafe(StringTable.GetPackageCRMDescString(package.Id));
        _txtmTag.SetTextSafe(offer.CRMNode.UIData);
        _txtmTime.ShowCountDown(offer.ExpireDateTime, "Shop_TimeLeft", _disposables);
        _imgBackground.ShowSprite(offer.CRMNode.PopupImage, _disposables);
        _rewardItemList.ShowGoods(PackageHelper.ToPackageGoodsStuffs(package));
        _btnPurchase.ShowPrice(package, _disposables);
        // Needs no action on success, since the purchase signal below closes the popup.
        _btnPurchase.OnClick.Listen(_disposables, () => Packages.PurchaseCRMPackage(offer, onSuccess: null));
        package.OnPurchaseDataUpdated.Listen(_disposables, () => Close());
        Packages.CRM.OnCRMPackageDataUpdated.Listen(_disposables, () => CloseWhenOver(offer));
        Packages.PackageQuests.OnPackageQuestUpdated.Listen(_disposables, _ => UpdateFirstPurchaseUI());
        UpdateFirstPurchaseUI();
        // Has to come before the refresh, which would otherwise still count this offer. The saved
        // mark also keeps the processor from registering the offer to open by itself when it is
        // added again.
        offer.SavePackageReddot();
        ReddotManager.Instance.Refresh(ReddotTagHelper.PackageCRMReddotTag);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        if (!IsExiting)
            BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.legendary);
    }

    private void CloseWhenOver(CRMPackageDataContext offer)
    {
        // The signal is raised for other offers too, so this one's time decides. Whole seconds are
        // counted, so 0.9 seconds left is already 0.
        if (offer.TimeLeftInSeconds == 0)
            Close();
    }

    /// <summary>
    /// The note is hidden when there is no first-purchase package or its quest is already achieved.
    /// </summary>
    private void UpdateFirstPurchaseUI() =>
        _objFirst.SetActiveSafe(
            SpecialPackageProcessor.FirstPurchase is { } first
                && !Packages.PackageQuests.IsAchieved(first.ConditionNode.RefundablePurchaseNode.TemplateId)
        );
}
