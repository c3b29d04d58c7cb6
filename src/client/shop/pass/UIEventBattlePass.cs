/*
 * Connects the pass's data to its screen. `HandleInitialize` reads the season's end, image and
 * texts once, wires the buttons and signals for the screen's life, and picks the first tab. Later
 * changes come from the pass and the bag, and both redraw the purchase state. The bar changes in
 * two ways: at once when the pass was loaded anew, or by flying points after bought experience, an
 * opened box or a mission claim.
 */
using DataCenter;
using R3;
using static Verdanth.BattlePassManager;

namespace Verdanth;

/// <summary>
/// The pass's screen: the season, its package, the level with its bar, and the pages of rewards and missions. It ends with the season.
/// </summary>
public sealed class UIEventBattlePass : UIScene
{
    /// <summary>The screen's pages, in the order of their tabs.</summary>
    private enum PageType
    {
        /// <summary>
        /// The values are the tabs' indexes, 0 for rewards and 1 for missions, and are cast both
        /// ways. If the tabs change places, these must too.
        /// </summary>
        RewardPage,
        MissionPage,
    }

    [Required]
    private UITab _categoryTab;

    [Required]
    private UIEventBattlePass_RewardPage _pageReward;

    [Required]
    private UIEventBattlePass_MissionPage _pageMission;

    [Required]
    private UIBattlePassBar _bar;

    [Required]
    private UIORVEKButton _btnBuyPackage;

    [Required]
    private UIORVEKButton _btnUnlockPass;

    [Required]
    private UIORVEKButton _btnBuyPassPoint;
    private UIStuffIcon? _btnUnlockPassIcon;
    private SceneObject? _objRegistered;
    private Picture? _imgBattlePass;
    private Label? _txtMainReward,
        _txtSubReward,
        _txtCountDown;

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => ("DefaultScene", null);

    private static BattlePassManager Pass => BattlePassManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _categoryTab.OnTabItemClick.Listen(_disposables, index => OnSelectTab((PageType)index));
        _btnUnlockPass.OnClick.Listen(_disposables, static () => Pass.ReqBattlePassUnLook().Forget());
        _btnBuyPassPoint.OnClick.Listen(_disposables, OnClickPurchasePoint);
        _pageMission.OnPointsClaimed.Listen(_disposables, claim => _bar.ExcutePointEffect(claim.From, claim.Amount));
        Pass.OnUpdateBattlePass.Listen(_disposables, OnUpdateBattlePass);
        // An unopened box in the bag is what turns `NotPurchase` into `Purchase`, so the buttons
        // must follow the bag as well as the pass's record.
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => ShowPurchaseState());
        if (Pass.Package is { } package)
            BindPackage(package);

        // The screen belongs to the season for which it was opened, and closes at its end. A new season needs a new screen.
        var end = Pass.EndDate;
        _txtCountDown.ShowCountDown(end, "Shop_TimeLeft", _disposables);
        new TimeUpdater(1).EndWith(_disposables).AsObservable().Where(now => now >= end).Subscribe(_disposables, _ => Back());
        _imgBattlePass.ShowSprite(Pass.Round?.Image, _disposables);
        _txtMainReward.SetTextSafe(StringTable.GetPassNameStringByRawId($"BattlePassDesc1_{Pass.RewardGroup?.Id}"));
        _txtSubReward.SetTextSafe(StringTable.GetPassNameStringByRawId($"BattlePassDesc2_{Pass.RewardGroup?.Id}"));
        ShowPurchaseState();
        // Opens the missions only if one can be claimed and no reward waits: 2 missions and 0
        // rewards open the missions, 2 and 1 open the rewards.
        OnSelectTab(Pass.GetMissionReddotCount() > 0 && Pass.GetRewardReddotCount() == 0 ? PageType.MissionPage : PageType.RewardPage);
    }

    private void BindPackage(PackageData package)
    {
        _btnBuyPackage.ShowPrice(package, _disposables);
        _btnBuyPackage.OnClick.Listen(_disposables, () => PackageManager.Instance.PurchaseBattlePassPackage(package, onSuccess: null));
        // Only the icon and the effect below need the box, so the price and the purchase are
        // already set up.
        if (package.BoxGoods is not { } box)
            return;
        _btnUnlockPassIcon?.SetData(box).Apply();
        InventoryManager.Instance.OnItemUse.Listen(
            _disposables,
            use =>
            {
                // Reacts to the use of the item and not to the unlock button. The amount is what
                // the flying icon shows; the bar itself counts up to the pass's total.
                if (use.UseItem.Id == box.StuffId)
                    _bar.ExcutePointEffect(_btnUnlockPass.Owner, Pass.PremiumRewardExp);
            }
        );
    }

    // After a change of the pass (`isRefresh`), the bar isn't updated here: it waits for the points that fly to it.
    private void OnUpdateBattlePass(bool isRefresh)
    {
        ShowPurchaseState();
        if (!isRefresh)
            _bar.UpdateBattlePassUserInfo();
    }

    private void ShowPurchaseState()
    {
        // The three states exclude each other, so exactly one of the buy button, the unlock button
        // and the registered mark is switched on.
        var state = Pass.GetPurchaseState();
        _btnBuyPackage.SetActiveSafe(state == PurchaseState.NotPurchase);
        _btnUnlockPass.SetActiveSafe(state == PurchaseState.Purchase);
        _objRegistered.SetActiveSafe(state == PurchaseState.PremiumRegister);
        _btnBuyPassPoint.State = Pass.IsMaxLevelUser() ? EUIButtonState.Dimmed : EUIButtonState.Normal;
    }

    private void OnSelectTab(PageType type)
    {
        // Sets the tab without a notification, because this method is itself what the tab's click
        // calls. The first selection and a click thus take the same path.
        _categoryTab.SetToggleOn((int)type, notify: false);
        _pageReward.SetActiveSafe(type == PageType.RewardPage);
        _pageMission.SetActiveSafe(type == PageType.MissionPage);
        // Runs on each selection, even of the tab that is already open, and after the page has
        // been made active.
        if (type == PageType.RewardPage)
            _pageReward.OnOpen();
        else
            _pageMission.OnOpen();
    }

    private void OnClickPurchasePoint()
    {
        // The last level is tested on the click too, so that the player is told why no experience
        // can be bought.
        if (Pass.IsMaxLevelUser())
        {
            UIToastManager.Instance.ShowToast("BattlePassMaxLevel");
            return;
        }
        // The price shown is the one at the time of opening. `CheckAndBuyExp` works it out again
        // when the player confirms.
        UIManager.Instance.OpenPopupAsync<UIStuffUseNoticePopup>(
            "UIPopupBattlePassEXPBuy",
            popup =>
                popup.SetData(
                    EStuffType.Currency,
                    nameof(ECurrencyType.Gem),
                    Pass.CalcPriceGemFromPurchaseExp(),
                    () => CheckAndBuyExp().Forget(),
                    UIStuffUseNoticePopup.OptionType.DoNotNoticeGemUse,
                    onCheckBox: false
                )
        );
    }

    private async Task CheckAndBuyExp()
    {
        // Read before the request, because the new record arrives before the reply. With 100 for a
        // level and 130 gained, 70 are missing now; after the purchase the method would count
        // towards the level after that.
        var points = Pass.GetExpReqFromNextLevel();
        // Tested from left to right: without enough gems no request is sent, and after a refusal
        // no points fly. The last test is needed because the screen may close while the reply is
        // awaited.
        if (!GemButton.TellLack(Pass.CalcPriceGemFromPurchaseExp()) && await Pass.ReqBattlePassPointPurchase() && !IsClosingOrClosed)
            _bar.ExcutePointEffect(_btnBuyPassPoint.Owner, points);
    }
}
