/*
 * Draws the page from a `DailyGodPageData` and sends the player's requests. `OnUpdated` ties the
 * clicks and the data's update signal to the time the page is shown, and each signal leads to
 * `RefreshUI`, which redraws everything from the data. Activation, or a new day while the page is
 * active, starts `RequestGod`. The click handlers only send requests or explain a refusal; they
 * never change the page's data or looks themselves.
 */
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>Today's god, the free box, the mileage gauge and the god's packages.</summary>
public sealed class UIPackageDailyGodPage : UIPackagePageBase
{
    // How long the page waits before it repeats a refused request.
    private const double AskAgainSeconds = 5;

    [Required]
    private UIShopChest _mileageExchange;

    [Required]
    private UIShopChest _freeReward;

    [Required]
    private UIScrollListView _list;
    private UIORVEKButton? _btnCommanderInfo;
    private UICommanderRenderTexture? _figure;

    // The picture of a god who is no commander, and so has no figure.
    private Picture? _imgPortrait;
    private Label? _commanderName,
        _timeLeft,
        _mileageDesc,
        _mileageProgress;
    private Slider? _mileageSlider;

    private readonly AssetSlot<Sprite> _portrait = new();
    /// <summary>
    /// Kept apart from `_shown` because `RefreshUI` restarts the countdown many times during one
    /// showing, while the listeners in `_shown` must stay.
    /// </summary>
    private readonly Lifetime _countDown = new();

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        if (page is not DailyGodPageData god)
            return;
        _btnCommanderInfo?.OnClick.Listen(_shown, OnCommanderInfoClicked);
        _mileageExchange.Button.OnClick.Listen(_shown, () => OnMileageExchangeClicked(god));
        _freeReward.Button.OnClick.Listen(_shown, () => OnFreeRewardClicked(god));
        // Without this, a countdown begun by the last refresh would outlive the showing, since
        // `_countDown` belongs to no other lifetime.
        _shown.OnEnd(_countDown.Clear);
        god.OnPageDataUpdated.Listen(_shown, () => RefreshUI(god));
        RefreshUI(god);
    }

    public override void OnPageActivated() => _disposables.Run(RequestGod);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // A hidden page may skip the new day, because its next activation asks for the god anyway.
        TimeUtil.OnDayHasPassed.Where(_ => IsActive).Subscribe(_disposables, _ => OnPageActivated());
    }

    // Requests today's god until the server has named it or the page is hidden. Only the first refusal is shown.
    private async Task RequestGod(CancellationToken token)
    {
        var isNamed = await Packages.RequestDailyGodData();
        while (!isNamed)
        {
            await Wait.RealSeconds(AskAgainSeconds, token);
            // The page can be hidden during the wait, and `token` is not tied to that. The next
            // activation starts a new loop, so this one has to end here or two would ask side by
            // side.
            if (!IsActive)
                return;
            isNamed = await Packages.RequestDailyGodData(isAutomatic: true);
        }
    }

    private void RefreshUI(DailyGodPageData page)
    {
        var (owned, needed) = (page.OwnedMileage, page.NeededMileage);
        _mileageProgress.SetTextSafe(StringUtil.FormatUI("DailyGodMileageGauge", owned, needed));
        // The cast keeps the fraction: 30 owned of 100 needed gives 0.3, where whole numbers would
        // give 0. A cost of zero gives 0 instead of a division by zero.
        _mileageSlider?.SetQuietly(needed > 0 ? (double)owned / needed : 0);
        _mileageDesc.SetTextSafe(
            page.CanObtainMileageReward()
                ? StringUtil.FormatUI("DailyGodPackageMileageDesc_2")
                : StringUtil.FormatUI("DailyGodPackageMileageDesc_1", Lack(page))
        );
        _mileageExchange.SetState(page.CanObtainMileageReward() ? UIShopChest.ELook.Ready : UIShopChest.ELook.Shut);
        _freeReward.SetState(page.CanObtainFreeReward() ? UIShopChest.ELook.Ready : UIShopChest.ELook.Open);
        // Comes before the label is written, so that a countdown from the last refresh can't
        // overwrite the new text.
        _countDown.Clear();
        if (page.CanObtainFreeReward())
            _timeLeft.SetTextSafe(StringTable.GetUIString("DailyGod_FreeNow"));
        else
            _timeLeft.ShowCountDown(page.NextFreeReward, "DailyGod_NextIn", _countDown);
        ShowGod(page.DailyGodNode);
        _list.Show<UIPackageItemDailyGod, DailyGodPackageDataContext>(
            [.. page.GetAvailablePackages()],
            static (card, context) => card.Updated(context),
            keepPlace: true
        );
    }

    private void ShowGod(DataCenter.PackageDailyGod.DataNode? god)
    {
        var id = god?.GodId ?? "";
        var commander = DataContext.Tables.CommanderBasic.GetDataNode(id) is null ? null : new CommanderData(id, 1);
        _figure?.SetCommander(commander);
        // Figure and portrait exclude each other: a god with a row in `CommanderBasic` gets the
        // figure and a null sprite, another god the portrait and a null commander.
        _imgPortrait.SetSpriteSafe(commander is null ? _portrait.Get(god?.GodPortrait, Life) : null);
        _commanderName.SetTextSafe(StringTable.GetCommanderNameString(id));
    }

    private void OnMileageExchangeClicked(DailyGodPageData page)
    {
        // Checked again at the tap rather than taken from the chest's look, because mileage can
        // change without a refresh of the page.
        if (page.CanObtainMileageReward())
        {
            Packages.RequestDailyGodMileageRewards(_mileageExchange.Owner).Forget();
            return;
        }
        UIToastManager.Instance.ShowToastFormat("FailedGetDailyGodMileageReward", Lack(page));
        if (page.DailyGodNode?.MileageRewardNode is { } reward)
            ScreenShortcuts.ItemTooltip(reward.StuffId, _mileageExchange.Owner);
    }

    private void OnFreeRewardClicked(DailyGodPageData page)
    {
        if (page.CanObtainFreeReward())
            Packages.RequestDailyGodFreeRewards(_freeReward.Owner).Forget();
        else
            UIToastManager.Instance.ShowToastFormat(
                "FailedGetDailyGodFreeReward",
                TimeStringFormatter.GetTimeString(page.NextFreeReward - TimeUtil.Now, TimeStringFormatter.ETimeFormat.CountDown)
            );
    }

    private static void OnCommanderInfoClicked()
    {
        const string Popup = "UIPopupDailyGodList";
        var names = DataContext.Tables.PackageDailyGod.DataList.Select(static row => StringTable.GetCommanderNameString(row.GodId));
        var text = StringUtil.SafeFormat(StringTable.GetUIPopupTextString(Popup), string.Join('\n', names));
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(Popup, popup => popup.OverrideDesc = text);
    }

    /// <summary>
    /// With 70 owned of 100 needed, 30 are lacking; with 130 owned the result is 0, not -30.
    /// </summary>
    private static long Lack(DailyGodPageData page) => Math.Max(0, page.NeededMileage - page.OwnedMileage);
}
