/*
 * Opens the VIP store with this week's purchase counts and keeps it current. Open fetches the
 * counts into VipInfo before it opens the popup, because each item works out its stock from them.
 * The goods are drawn again when the VIP points change, since that can unlock products, and on
 * Monday, after new counts have arrived.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The VIP store. Each product needs a certain VIP level, and has a stock that is filled again on Monday.</summary>
public sealed class UIVipPopupStoreVip : UIPopupBase
{
    private const float ClockCheckSeconds = 0.5f;

    [Required]
    private UIBaseItemList _itemList;
    private Label? _resetTimeText;

    /// <summary>
    /// Holds the countdown and the watch for Monday, which SetupResetTimer replaces together.
    /// </summary>
    private readonly Lifetime _week = new();

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    /// <summary>Opens the store, unless the server doesn't tell what the player has bought this week.</summary>
    public static async Task Open()
    {
        if (await UIManager.Instance.AskBeforeOpening("UIVipPopupStoreVip", FetchPurchaseCounts))
            _ = UIManager.Instance.OpenPopupAsync("UIVipPopupStoreVip");
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Opening the store counts as an answer to the balloon, which then stays hidden for the
        // rest of the day.
        Vip.SetShowVipBalloon(false);
        Vip.OnVipPointChanged.Listen(_disposables, ShowGoods);
        SetupResetTimer();
        ShowGoods();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _week.Clear();
    }

    private static async Task<bool> FetchPurchaseCounts()
    {
        if (await NetworkManager.Instance.Send<SC_VIP_STORE_PURCHASE_FULL_DATA>(new CS_VIP_STORE_PURCHASE_FULL_DATA()) is not { } reply)
            return false;
        Vip.UpdatePurchaseDataList(reply.purchaseDataList);
        return true;
    }

    private void SetupResetTimer()
    {
        _week.Clear();
        // On a Wednesday, the week began two days before, so seven days after its start is the
        // Monday five days ahead.
        var monday = PackageRules.WeekOf(TimeUtil.Now).AddDays(7);
        _resetTimeText.ShowCountDown(monday, "VipStoreResetIn", _week);
        new TimeUpdater(ClockCheckSeconds).EndWith(_week).AsReachedObservable(monday).Subscribe(_week, _ => OnNewWeek().Forget());
    }

    private async Task OnNewWeek()
    {
        // The counts must arrive before the redraw, or the items would still subtract last week's
        // purchases.
        if (!await FetchPurchaseCounts() || IsClosingOrClosed)
            return;
        SetupResetTimer();
        ShowGoods();
    }

    private void ShowGoods()
    {
        var rows = DataContext.Tables.StoreVip.DataList.OrderBy(static row => row.SortOrder).ToList();
        _itemList.AddOrUpdateItems<UIVipPopupStoreVipItem>(rows.Count, (i, item) => item.SetData(rows[i]));
    }
}
