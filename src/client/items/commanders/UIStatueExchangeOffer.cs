/*
 * Shows one choice of exchange: the statue that is gained, the price in common statues and the
 * range of the return. The popup that holds the offers decides whether each is possible, passes
 * that to SetData, and listens to Button itself.
 */
using ExchangeRow = DataCenter.StatueExchange.DataNode;

namespace Verdanth;

/// <summary>An offer of a commander's statues for common ones: how many it takes, and the least and most that it brings.</summary>
public sealed class UIStatueExchangeOffer : UIWidget
{
    [Required]
    private UIStuffIcon _stuffExchange;
    private Label? _txtzExchange,
        _txtzExchangeCondition;

    [Required]
    public UIORVEKButton Button;

    [Required, RowOf("StatueExchange")]
    private string _exchangeId = "";

    public ExchangeRow? Row => DataCenter.DataContext.Tables.StatueExchange.GetDataNode(_exchangeId);

    public void SetData(ItemNormal gained, bool isPossible)
    {
        // The amount is hidden after the fill, which resets the icon, and before Apply.
        _stuffExchange.SetDataByItemNormal(gained.Row, 0, UIStuffIconContextParams.ShowTooltipOnly).ShowAmount = false;
        _stuffExchange.Apply();
        Button.State = isPossible ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        // Needs at least one return. The first is shown as the least and the last as the most, so
        // the list has to be in ascending order.
        if (Row is not { ReturnDataList: [var least, ..] returns } row)
            return;
        _txtzExchange.SetTextSafe(StringUtil.FormatUI("StatueExchange_Notice", row.NeedCommonStatue));
        _txtzExchangeCondition.SetTextSafe(StringUtil.FormatUI("StatueExchange_Condition", least.ReturnStatue, returns[^1].ReturnStatue));
    }
}
