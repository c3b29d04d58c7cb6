/*
 * Shows the merchants' slots, the time until they leave and the button for replacing the goods.
 * All state is in `SpecialShopManager`: its update signal redraws the popup, and its closing
 * signal closes all popups. A replacement is only requested here, and the display follows when the
 * manager raises its signal. `UpdateReset` can run alone, because a change of the player's
 * resources concerns only that part.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The merchants with their goods, which the player can have replaced: once for free, then for a price. When the merchants leave, all
/// popups close.
/// </summary>
public sealed class UISpecialShopPopup : UIPopupBase
{
    private const int GreetingCount = 4;

    [Required]
    private UIBaseItemList _slotList;

    [Required]
    private UIORVEKButton _btnReset;

    [Required]
    private UICostButtonWidget _resetCostButton;
    private Label? _closeTimeText,
        _resetCountText,
        _messageText;

    /// <summary>
    /// Holds the countdown alone. It is cleared at each redraw, whereas the listeners in
    /// `_disposables` last as long as the popup.
    /// </summary>
    private readonly Lifetime _visit = new();

    private static SpecialShopManager Merchants => SpecialShopManager.Instance;
    private static DataCenter.BuildingSpecialShop.Root Table => DataContext.Tables.BuildingSpecialShop;

    // The row with the price of the next replacement of the goods; null when none is left.
    private static DataCenter.BuildingSpecialShop.ResetInfoNode? NextReset =>
        Table.ResetInfoList.FirstOrDefault(static row => row.ResetCount == Merchants.ResetCount + 1);

    /// <summary>Opens the merchants' shop, or a notice while they are away.</summary>
    public static void Open() =>
        UIManager.Instance.OpenPopupAsync(Merchants.IsOpenSpecialShop ? "UISpecialShopPopup" : "UISpecialShopClosePopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnReset.OnClick.Listen(_disposables, OnClickFreeReset);
        _resetCostButton.Button.OnClick.Listen(_disposables, OnClickChargeReset);
        // Redraws only the reset part, so that a change of resources doesn't swap the greeting,
        // which `UpdateUI` picks at random.
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => UpdateReset()).EndWith(_disposables);
        Merchants.OnUpdatedSpecialShop.Listen(_disposables, UpdateUI);
        Merchants.OnClosedSpecialShop.Listen(_disposables, UIManager.Instance.ClosePopupAll);
        UpdateUI();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _visit.Clear();
    }

    private void UpdateUI()
    {
        _visit.Clear();
        // When the visit ends, the manager raises the update signal before the closing signal.
        // This return leaves the last content in place for that moment.
        if (!Merchants.IsOpenSpecialShop)
            return;
        _closeTimeText.ShowCountDown(Merchants.CloseTime, "SpecialShop_CloseNotice", _visit);
        _messageText.SetTextSafe(StringTable.GetSpecialShop_MasterString($"{Chance.Below(GreetingCount) + 1}"));
        _slotList.AddOrUpdateItems<UISpecialShopListItem>(
            Table.SlotInfoList.Length,
            static (i, slot) =>
            {
                // Past the last merchant this yields the default pair, with key 0 and null goods.
                // The null goods mark the slot as empty, so the key is not looked up.
                var (merchant, goods) = Merchants.SpecialShopDatas.ElementAtOrDefault(i);
                slot.SetData(Table.SlotInfoList[i].TempleLevel, goods is null ? null : Table.GetDataNodeByIndex(merchant), goods ?? []);
            }
        );
        UpdateReset();
    }

    private void UpdateReset()
    {
        // With rows for 1 to 5 and two resets done, the notice says 3 of 5. A table without rows
        // gives 0 of 0.
        var most = Table.ResetInfoList.Select(static row => row.ResetCount).DefaultIfEmpty().Max();
        _resetCountText.SetTextSafe(StringUtil.FormatUI("SpecialShop_ResetNotice", Math.Max(0, most - Merchants.ResetCount), most));
        // At count 0 the price is ignored, which makes the first reset free. From 1 on, the next
        // row's price shows the cost button. After the last row it is null again, so the free
        // button returns, dimmed.
        var price = Merchants.ResetCount > 0 ? NextReset : null;
        _btnReset.SetActiveSafe(price is null);
        _btnReset.State = NextReset is null ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        _resetCostButton.SetActiveSafe(price is not null);
        if (price is not null)
            _resetCostButton.SetCost(new(price, UIStuffIconContextParams.UseColorOnly));
    }

    private static void OnClickFreeReset()
    {
        // Reached from the dimmed button too, to tell the player that no reset is left.
        if (NextReset is null)
            UIToastManager.Instance.ShowToast("SpecialShopNotEnoughResetCount");
        else
            RequestReset();
    }

    private static void OnClickChargeReset()
    {
        if (NextReset is { } price)
            StorePrice.Pay(price.StuffType, price.StuffId, price.StuffAmount, RequestReset);
    }

    private static void RequestReset() => NetworkManager.Instance.SendToServer(new CS_SPECIAL_FULL_LIST_BY_RESET());
}
