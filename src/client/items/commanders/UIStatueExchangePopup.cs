/*
 * Lets the player trade common statues for the statues of one commander, with several offers and a
 * gauge of the progress to the next skill level. Open sets the commander before initialization,
 * which wires the offers and draws everything once. After that, each inventory change redraws the
 * icons and offers through UpdateUI, while the gauge and its text change only through ShowNeed and
 * Exchange. Counts are read from the inventory and the commander whenever they are needed, not
 * stored here.
 */
using DataCenter;
using R3;
using ExchangeRow = DataCenter.StatueExchange.DataNode;

namespace Verdanth;

/// <summary>Exchanges common statues for those of one commander, and shows how many are missing for the next level of a skill.</summary>
public sealed class UIStatueExchangePopup : UIPopupBase
{
    [Required]
    private UIStuffIcon _stuffPortrait,
        _stuffCommander,
        _stuffCommon;

    [Required]
    private UIGrowingBar _gauge;

    [Required]
    private UIBaseItemList _specialTagList;
    private Label? _infoText,
        _txtmStuffCommanderName,
        _txtmCommonName;
    private List<UIStatueExchangeOffer> _offers = [];
    private CommanderData? _commanderData;

    // The commander's statue, with the amount that the next level of a skill takes.
    private ItemNormal? Needed => _commanderData?.GetSkillLevelUpItem();
    private ItemNormal? Common => _commanderData?.GetCommonStatueItem();
    /// <summary>
    /// Read anew from the inventory each time, so two reads around an exchange can differ. Exchange
    /// relies on that to find the gain.
    /// </summary>
    private long OwnedCount => InventoryManager.Instance.GetItemHaveAmount(Needed?.Id ?? "");
    /// <summary>
    /// Also false without a commander, since a comparison with null is false.
    /// </summary>
    private bool CanExchangeMoreStatues => OwnedCount < _commanderData?.GetTotalStatuesUntilMaxSkillLevels();

    /// <summary>Call it only for a commander for whom common statues exist. For others the window stays empty.</summary>
    public static void Open(CommanderData commander) =>
        UIManager.Instance.OpenPopupAsync<UIStatueExchangePopup>(
            "UICommanderStatueExchangePopup",
            popup => popup._commanderData = commander
        );

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_commanderData is null)
            return;
        _stuffPortrait.SetDataByCommander(_commanderData).Apply();
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => UpdateUI());
        // The row is looked up at the tap, and Exchange ignores an offer that has none.
        foreach (var offer in _offers)
            offer.Button.OnClick.Listen(_disposables, () => Exchange(offer.Row).Forget());
        UpdateUI();
        ShowNeed();
    }

    /// <summary>
    /// Leaves the gauge alone: an exchange changes the inventory, too, and Exchange lets the gauge
    /// grow from the old count by itself.
    /// </summary>
    private void UpdateUI()
    {
        if (Needed is not { } needed || Common is not { } common)
            return;
        _stuffCommander.SetDataByItemNormal(needed, UIStuffIconContextParams.ShowTooltipOnly).ShowAmount = false;
        _stuffCommander.Apply();
        _stuffCommon.SetDataByItemNormal(common, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        _txtmStuffCommanderName.SetTextSafe(needed.Name);
        _txtmCommonName.SetTextSafe(common.Name);
        // An offer without a row has a null price, which makes the comparison false and dims its
        // button.
        foreach (var offer in _offers)
            offer.SetData(needed, CanExchangeMoreStatues && common.Amount >= offer.Row?.NeedCommonStatue);
    }

    private void ShowNeed()
    {
        // With 50 needed and 30 owned, the text names the 20 that are missing. From 50 on, it
        // depends on whether later skill levels still take statues.
        var need = Needed?.Amount ?? 0;
        _gauge.Show(OwnedCount, need);
        if (OwnedCount < need)
            _infoText.SetTextSafe(StringUtil.FormatUI("StatueExchange_CommanderSkillLevelUpNeedIngredient", need - OwnedCount));
        else if (CanExchangeMoreStatues)
            _infoText.SetTextSafe(StringUtil.FormatUI("StatueExchange_CommanderSkillLevelUpAlreadyDone"));
        else
            _infoText.SetTextSafe(StringUtil.FormatUI("StatueExchange_CommanderSkillMaxLevelUpAlreadyDone"));
    }

    /// <summary>
    /// Asks the server for one exchange, and then shows the gain on the gauge. The limit is checked
    /// before the stock, so a player who has all the statues that the skills can take is told that,
    /// even when common ones are lacking, too.
    /// </summary>
    private async Task Exchange(ExchangeRow? row)
    {
        if (row is null || Needed is not { } needed || Common is not { } common)
            return;
        var stack = InventoryManager.Instance.GetItemObjectIdTypeById(common.Id, atLeast: row.NeedCommonStatue);
        if (!CanExchangeMoreStatues)
        {
            UIToastManager.Instance.ShowToast("Fail_CommanderSkillLevelUpNeedStatueAmountMax");
            return;
        }
        if (stack == ObjectIdType.Null)
        {
            UIToastManager.Instance.ShowToastFormat("Fail_NeedCommonStatueInsufficientAmount", common.Name, needed.Name);
            return;
        }
        // Has to be read before the request, since the inventory may change while the reply is
        // awaited.
        var before = OwnedCount;
        if (
            await CommanderManager.Instance.RequestStatueExchange(_commanderData!, row.TemplateId, stack)
            is not { result: EResultCS.Success } reply
        )
            return;
        UIToastManager.Instance.ShowToast("Complete_StatueChange");
        // The player may close the window during the request. The toast is still shown then, but
        // the window's own widgets are no longer touched.
        if (IsClosingOrClosed)
            return;
        _gauge.ShowGain(OwnedCount - before);
        // The gauge grows only if it was not full before. ShowNeed is handed over to bring the
        // text and the gauge up to date for the level that is needed now, which may differ from
        // the one in `needed`.
        if (before < needed.Amount)
            _gauge.GrowTo(before, OwnedCount, needed.Amount, ShowNeed);
        else
            ShowNeed();
        ShowBonus(row, reply.addedAmount);
    }

    // Shows a tag with the number of extra statues after a lucky exchange.
    private void ShowBonus(ExchangeRow row, long gained)
    {
        // Removes the tag of the last exchange first, so that it does not stay when this one
        // brings no bonus. For a price of 10 and a gain of 13, the new tag gets 3.
        _specialTagList.RemoveItemAll();
        if (DataContext.Tables.StatueExchangeCustomLoader.GetExchangeEffectTemplate(row.Id, gained) is { Length: > 0 } address)
            _specialTagList.AddItem<UIWidgetSpecialTag>(
                Assets.Get<Template>(address).EndWith(Life).Value,
                tag => tag.SetData(gained - row.NeedCommonStatue)
            );
    }
}
