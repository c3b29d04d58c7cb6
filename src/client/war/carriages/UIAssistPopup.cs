/*
 * Lets the player fill one `AssistLoad` through several rows and sends it as a carriage. The
 * server's answer supplies the path and today's count, and the trading post's stats supply tax,
 * capacity and daily limit. `UpdateProperty` reads those stats again after a construction or a new
 * day, and then refreshes the totals and the button, which a change in a row also does. A click
 * hands the load to `AssistCarriageManager`, whose answer decides whether the window closes.
 */
using System.Globalization;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The window in which the player chooses the goods for a member of the alliance.</summary>
public sealed class UIAssistPopup : UIPopupBase
{
    [Required]
    private Label _txtzNickName,
        _txtzTaxRate,
        _txtzTaxed,
        _txtmAssistLimit;

    [Required]
    private UICountSlider _transport;

    [Required]
    private UIORVEKButton _btnAssist;

    [Below]
    private List<AssistCurrency> _rows = [];

    private AssistLoad _load = new();
    private SC_ASSIST_POPUP _msg = new();
    private long _characterId;
    private int _assistLimit;

    private bool HasWay => _msg.result != EResultCS.FailedAssistNoPass;
    /// <summary>
    /// Cut at 0, so a count above the limit, such as 6 of 5, shows 0 left and still meets the `==
    /// 0` test in `OnClickAssist`.
    /// </summary>
    private int AssistsLeft => Math.Max(0, _assistLimit - _msg.todayAssistCount);

    /// <summary>
    /// Stores the answer without refreshing the other labels; they take its path and count at the
    /// next `UpdateProperty`.
    /// </summary>
    public void UpdateServerData(long characterId, string nickName, SC_ASSIST_POPUP msg)
    {
        (_characterId, _msg) = (characterId, msg);
        _txtzNickName.Text = Markup.Literal(nickName);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _load = new AssistLoad();
        // Must run before the rows are bound, because each row takes its slider's range from the
        // load's tax rate and capacity.
        UpdateProperty();
        foreach (var row in _rows)
        {
            row.SetData(_load);
            row.OnChanged.Listen(_disposables, UpdateTaxAndTraffic);
        }
        _btnAssist.OnClick.Listen(_disposables, () => _disposables.Run(OnClickAssist));
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => UpdateProperty());
        TimeUtil.OnDayHasPassed.Subscribe(_disposables, _ => OnNewDay());
    }

    private void OnNewDay()
    {
        // Resets the count inside the stored answer, so that `AssistsLeft` is the full limit again
        // without asking the server.
        _msg.todayAssistCount = 0;
        UpdateProperty();
    }

    /// <summary>
    /// Gives 0 when the post, the stat or a readable number is missing. The invariant culture reads
    /// "2.5" alike in every language.
    /// </summary>
    private static decimal StatOfPost(string statId)
    {
        var text = ConstructionManager.Instance.FindBuilding(EBuildingType.TradingPost)?.LatestData.GetStatValue(statId);
        return decimal.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : 0;
    }

    private void UpdateProperty()
    {
        _load.TaxRate = StatOfPost("TaxRate");
        _load.Capacity = (long)StatOfPost("CurrencyTraffic");
        _assistLimit = (int)StatOfPost("DailyAssistLimit");
        var speed = TerritoryRules.GetCarriageSpeed(DataContext.Tables, StatManager.Instance, (float)StatOfPost("TransportMoveSpeedBonus"));
        var trip = FieldObjectTimeUtil.GetEstimatedArrivalTime(_msg.preCalcPath, speed);
        var left = AssistsLeft.ToThousandSeperated();
        _txtzTaxRate.Text = StringUtil.FormatUI("Assist_TaxRate_Value", _load.TaxRate);
        _btnAssist.Text = StringUtil.FormatUI(
            "Assist_Transport_Button",
            TimeStringFormatter.GetTimeString(trip, TimeStringFormatter.ETimeFormat.CountDown)
        );
        _txtmAssistLimit.Text = StringUtil.FormatUI(
            "DailyAssistLimitInfo",
            AssistsLeft > 0 ? left : left.ApplyColorTag(UIDefaultConfig.Instance.ResourceLackTextColor),
            _assistLimit.ToThousandSeperated()
        );
        // Comes last, since the totals and the button's state depend on the tax rate, capacity and
        // limit set above.
        UpdateTaxAndTraffic();
    }

    private void UpdateTaxAndTraffic()
    {
        _transport.UpdateCount(_load.Carried, _load.Capacity);
        // The tax is what was chosen less what arrives: 1000 chosen with 900 arriving shows 100.
        _txtzTaxed.Text = (_load.Chosen - _load.Carried).ToThousandSeperated();
        _btnAssist.State = _load.Chosen > 0 && AssistsLeft > 0 && HasWay ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    /// <summary>
    /// Reasons known here are told first; the manager checks the goods, the free march and the
    /// carriage. Cancelling the token ends only the wait, not a request already sent.
    /// </summary>
    private async Task OnClickAssist(CancellationToken token)
    {
        if (!HasWay)
            UIToastManager.Instance.ShowToast("ServerError_FailedAssistNoPass");
        else if (AssistsLeft == 0)
            UIToastManager.Instance.ShowToast("ServerError_FailedAssistDailyAssistLimitOver");
        else if (await AssistCarriageManager.Instance.CS_ASSIST_REQUEST(_characterId, _load.ToRecords()).WaitAsync(token))
            Close();
    }
}
