/*
 * Opens once the log of spending has been fetched, and completes the rest as replies arrive. Open
 * asks for the log, starts the window and then requests the current amounts, while FetchEarnings
 * asks for the resource fields and sums their yield by currency. ShowCurrencies draws the rows
 * from the amounts and these sums, so it runs at the start, on each change of the amounts and when
 * the yields are known. The log is drawn once, during initialization.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The window with the alliance's currencies, what its resource fields yield, and the log of what was spent.</summary>
public sealed class UIAllianceStoragePopup : UIAlliancePopupBase
{
    /// <summary>
    /// Empty until FetchEarnings has its reply; a currency without an entry is shown with a yield
    /// of 0.
    /// </summary>
    private readonly Dictionary<EAllianceCurrencyType, long> _currencyGetSpeed = [];

    [Required]
    private UIBaseItemList _currencies;

    [Required]
    private UIScrollListView _logs;
    private SceneObject? _emptyObject;

    public static async Task Open()
    {
        var reply = await UIManager.Instance.AskBeforeOpening("UIAllianceStoragePopup", () => Alliance.RequestSyncAllianceCurrencyLog());
        // Membership is checked after the wait, as it may have ended while the request was under
        // way.
        if (reply?.result != EResultCS.Success || !Alliance.IsJoined)
            return;
        _ = UIManager.Instance.OpenPopupAsync<UIAllianceStoragePopup>(
            "UIAllianceStoragePopup",
            static popup => popup.FetchEarnings().Forget()
        );
        await Alliance.RequestSyncAllianceCurrency();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Alliance.OnUpdateAllianceCurrenciesEvent.Listen(_disposables, ShowCurrencies);
        ShowCurrencies();
        _emptyObject.SetActiveSafe(Alliance.AllianceCurrencyUseLogs.Count == 0);
        _logs.Show<UIAllianceLogItem, AllianceCurrencyUseLog>([.. Alliance.AllianceCurrencyUseLogs], static (row, log) => row.SetData(log));
    }

    /// <summary>
    /// Adds to the sums already stored, so it must run only once per window; a second run would
    /// count each field twice.
    /// </summary>
    private async Task FetchEarnings()
    {
        var reply = await Alliance.RequestSyncAllianceResourceObject();
        if (reply?.result != EResultCS.Success || !IsStillOpen)
            return;
        foreach (var fields in reply.allianceResourceCountData)
        {
            var earning = DataContext
                .Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(fields.templateId)
                ?.TerritoryEarningDataNode;
            // Several kinds of field can yield one currency: 3 fields of 100 and 2 of 250 add up
            // to 800. The cast comes before the multiplication, so the product is calculated in 64
            // bits.
            if (earning is not null && StuffUtil.FindAllianceCurrency(earning.StuffId) is { Id: var type })
                _currencyGetSpeed[type] = _currencyGetSpeed.GetValueOrDefault(type) + (long)fields.count * earning.StuffAmount;
        }
        ShowCurrencies();
    }

    private void ShowCurrencies()
    {
        // The row for AllianceRedStone is listed only while the player is on an SvS server.
        var rows = DataContext
            .Tables.AllianceStorage.DataList.Where(static row =>
                row.AllianceCurrencyType != EAllianceCurrencyType.AllianceRedStone || MyCharacterContextManager.Instance.InSvSServer()
            )
            .ToList();
        _currencies.AddOrUpdateItems<UIAllianceStorageCurrencyItem>(
            rows.Count,
            (i, line) => line.SetData(rows[i], _currencyGetSpeed.GetValueOrDefault(rows[i].AllianceCurrencyType))
        );
    }
}
