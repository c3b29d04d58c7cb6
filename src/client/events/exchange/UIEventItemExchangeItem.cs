/*
 * Shows one exchange offer as a row and leads the player from a click to the request. SetData
 * stores the offer and redraws everything from it; the click handler reads the stored offer and
 * either shows a toast or asks for confirmation. Confirming requests a single exchange, and its
 * success can bring up a tooltip that goes through the same confirmation to a second request, for
 * several at once. The row may be given another offer while a reply is pending, so the stored
 * offer is compared again afterwards.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A row with one offer: its price next to what the player has, its reward, and the button to exchange.</summary>
public sealed class UIEventItemExchangeItem : UIWidget
{
    [Required]
    private UIORVEKButton _btnExchange;
    private Label? _txtmExchangeRemainCount;
    private Label? _txtmRewardName;
    private List<UIStuffIcon> _exchangeItems = [];
    private UIStuffIcon? _reward;
    private Reddot? _reddotBinding;

    private int _eventScheduleTId;
    private EventItemExchangeInfo? _data;

    /// <summary>Shows an offer, which must have a reward.</summary>
    public void SetData(int eventScheduleTId, EventItemExchangeInfo data)
    {
        _eventScheduleTId = eventScheduleTId;
        _data = data;
        _txtmExchangeRemainCount.SetTextSafe(StringUtil.FormatUI("EventItemExchange_ExchangeNumber", data.ExchangeAmountLeft));
        _txtmRewardName.SetTextSafe(RewardNameOf(data));
        _btnExchange.State = data.CanExchange() ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _exchangeItems.ShowEach(data.ExchangeItems, ShowCost);
        _reward.OrNull()?.SetData(data.ExchangeRewards.First()).Apply();
        // The badge is keyed by the schedule and the offer's index, so it has to be bound again
        // whenever the row gets another offer.
        _reddotBinding.UpdateReddotBindingSafe(
            new HasItemExchangeReddotForIndex(eventScheduleTId, data.Index)
            {
                ActivationTag = ReddotTagHelper.EventItemExchangeReddotTag.TagValue,
            }
        );
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // The handler reads `_data` at the moment of the click, so this listener needs no renewal
        // when SetData changes the offer.
        _btnExchange.OnClick.Listen(Life, OnExchangeButtonClicked);
    }

    private static string? RewardNameOf(EventItemExchangeInfo slot)
    {
        var reward = slot.ExchangeRewards.First();
        return StuffUtil.GetName(reward.Type, reward.Id);
    }

    private static void ShowCost(UIStuffIcon icon, IStuff cost)
    {
        // With a price of 2000 and 1500 owned, the icon is dimmed and 1500 is written out in the
        // warning colour; owning exactly 2000 already counts as enough.
        var owned = StuffUtil.GetAmount(cost.StuffType, cost.StuffId);
        var isEnough = owned >= cost.StuffAmount;
        var colour = isEnough ? "#ffffff" : "#ff6a5c";
        // As long as some is missing, the exact number tells how much.
        var ownedText = isEnough ? owned.ToCurrencyFormat(roundUp: false) : owned.ToThousandSeperated();
        icon.SetData(cost, UIStuffIconContextParams.ShowTooltipOnly);
        icon.ButtonState = isEnough ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        icon.Apply();
        icon.UpdateAmountString($"<color={colour}>{ownedText}</color> / {cost.StuffAmount.ToThousandSeperated()}", bApply: true);
    }

    private void OnExchangeButtonClicked()
    {
        if (_data is not { } slot)
            return;
        // A used-up offer is tested first, so that it gets its own message instead of the general
        // one for offers that can't be exchanged.
        if (slot.ExchangeAmountLeft == 0)
            UIToastManager.Instance.ShowToast("Failed_ItemExchangeNumberAlready");
        else if (!slot.CanExchange())
            UIToastManager.Instance.ShowToast("Failed_ItemExchangeAlready");
        else
            Confirm(slot, 1, () => ExchangeOnce(slot).Forget());
    }

    private static void Confirm(EventItemExchangeInfo slot, int times, Action exchange)
    {
        var reward = slot.ExchangeRewards.First();
        // Prices and reward are both multiplied by `times`: a cost of 20 for 3 exchanges is shown
        // as 60.
        var given = slot.ExchangeItems.Select(cost => Count(cost.StuffType, cost.StuffId, cost.StuffAmount * times));
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(
            "UIItemExchangeNoticePopup",
            popup =>
            {
                popup.OverrideDesc = StringUtil.SafeFormat(
                    StringTable.GetUIPopupTextString("UIItemExchangeNoticePopup"),
                    Count(reward.Type, reward.Id, reward.Amount * times),
                    string.Join(", ", given)
                );
                popup.SubscribeButtonEvents(_ => exchange());
            }
        );

        static string Count(EStuffType type, string id, long amount) => $"{StuffUtil.GetName(type, id)} × {amount.ToThousandSeperated()}";
    }

    // Makes one exchange. A tooltip then offers as many more as are possible, all at once.
    private async Task ExchangeOnce(EventItemExchangeInfo slot)
    {
        var manager = EventItemExchangeManager.Instance;
        // Copied before the wait, since SetData may change the field before the reply comes or the
        // tooltip is used.
        var scheduleTId = _eventScheduleTId;
        var isDone = await manager.RequestEventItemExchange(scheduleTId, slot, 1);
        // Counted only after the reply, then capped by the general setting: 7 possible exchanges
        // under a cap of 5 would offer 5.
        var more = (int)Math.Min(slot.CanExchangeCounts(), EGeneralSetting.AmountSelectMax.GetNodeValue());
        // By now the exchange itself is settled; leaving here only drops the offer of more, which
        // needs a live, active row that still shows this offer.
        if (!isDone || more == 0 || IsDead || !IsActive || _data != slot)
            return;
        UITooltip.ShowTooltip<UITooltipAmountSelect>(
            "ToolTip_AmountSelect",
            _btnExchange.Owner,
            tooltip =>
                tooltip.SetData(
                    StringUtil.FormatUI("EventItemExchange_More", more),
                    () => Confirm(slot, more, () => manager.RequestEventItemExchange(scheduleTId, slot, more).Forget()),
                    StringTable.GetUIString("EventItemExchange_Exchange")
                )
        );
    }
}
