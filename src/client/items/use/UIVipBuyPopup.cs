using DataCenter;

namespace Verdanth;

/// <summary>
/// Exchanges guest medals for VIP points: the player's own medals, or ones that are bought here with gems. When this brings a new VIP
/// level, a window says so once the bar has reached that level.
/// </summary>
public sealed class UIVipBuyPopup : UIItemUsePopupBase
{
    [Required]
    private UIGrowingBar _gauge;
    private bool _shouldShowVipLevelUpPopup;

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIVipBuyPopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _shouldShowVipLevelUpPopup = false;
        ShowStanding();
    }

    protected override IReadOnlyList<object> ListEntries() => InventoryManager.Instance.GetResupplyItemsByString("Vip");

    protected override void OnItemUseClicked(ClickedEventData click)
    {
        if (click.Item.IsOwnItem || Vip.IsMaxVip)
            UseOne(click).Forget();
        else
            GemButton.Spend(click.Item.Price, () => UseOne(click).Forget());
    }

    private static long NeedAt(int level) => DataContext.Tables.Vip.DataList.ElementAtOrDefault(level)?.RequirePoint ?? 0;

    // Uses one medal, and offers to use as many more as the next VIP level needs. The last of these may bring more points than needed only
    // if the player owns the medals, and another level follows the next one.
    private async Task UseOne(ClickedEventData click)
    {
        var item = click.Item;
        if (
            !await UseItems(item, 1)
            || _shouldShowVipLevelUpPopup
            || item.Row.VipPointInfoNode is not { VipPointAmount: > 0 and var points }
        )
            return;
        var missing = (double)(NeedAt(Vip.VipLevel) - Vip.VipPoint) / points;
        var mayPass = item.IsOwnItem && DataContext.Tables.Vip.DataList[^1].Level >= Vip.VipLevel + 2;
        OfferMore(click, (long)(mayPass ? Math.Ceiling(missing) : missing), UseMore);

        void UseMore(long count)
        {
            if (item.IsOwnItem || !GemButton.TellLack(item.Price * count))
                UseItems(item, count).Forget();
        }
    }

    private async Task<bool> UseItems(ItemNormal item, long count)
    {
        var before = (Vip.VipLevel, Vip.VipPoint);
        if (!await InventoryManager.Instance.UseVipPoints(item, count) || IsClosingOrClosed)
            return false;
        _shouldShowVipLevelUpPopup |= Vip.VipLevel > before.VipLevel;
        _gauge.ShowGain(Vip.VipPoint - before.VipPoint);
        _gauge.GrowOverLevels(before, (Vip.VipLevel, Vip.VipPoint), NeedAt, OnGrown);
        return true;
    }

    private void OnGrown()
    {
        ShowStanding();
        if (_shouldShowVipLevelUpPopup)
            UIVipPopupLevelUp.Open();
        _shouldShowVipLevelUpPopup = false;
    }

    private void ShowStanding()
    {
        if (Vip.GetCurVipData() is not { } row)
            return;
        _stuffTarget.SetData(
            Assets.Get<Sprite>(row.ImagePath).EndWith(_disposables).Value,
            StringUtil.FormatUI("VipLevelName", row.Level),
            0
        );
        _stuffTarget.Apply();
        _gauge.Show(Vip.VipPoint, Vip.IsMaxVip ? Vip.VipPoint : row.RequirePoint);
    }
}
