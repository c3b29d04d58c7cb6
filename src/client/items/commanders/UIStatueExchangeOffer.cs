using Engine;
using ExchangeRow = DataCenter.StatueExchange.DataNode;

namespace Verdanth;

/// <summary>One way to exchange statues: how many common ones it takes, and how many of the commander's it may bring.</summary>
public sealed class UIStatueExchangeOffer : UIWidget
{
    [Required]
    private UIStuffIcon _stuffExchange = null!;
    private Label? _txtzExchange,
        _txtzExchangeCondition;

    [Required]
    public UIORVEKButton Button = null!;

    [Required, RowOf("StatueExchange")]
    private string _exchangeId = "";

    public ExchangeRow? Row => DataCenter.DataContext.Tables.StatueExchange.GetDataNode(_exchangeId);

    public void SetData(ItemNormal gained, bool isPossible)
    {
        _stuffExchange.SetDataByItemNormal(gained.Row, 0, UIStuffIconContextParams.ShowTooltipOnly).ShowAmount = false;
        _stuffExchange.Apply();
        Button.State = isPossible ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        if (Row is not { ReturnDataList: [var least, ..] returns } row)
            return;
        _txtzExchange.SetTextSafe(StringUtil.FormatUI("StatueExchange_Notice", row.NeedCommonStatue));
        _txtzExchangeCondition.SetTextSafe(StringUtil.FormatUI("StatueExchange_Condition", least.ReturnStatue, returns[^1].ReturnStatue));
    }
}
