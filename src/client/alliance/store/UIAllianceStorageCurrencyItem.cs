/*
 * Combines a table row with the alliance's current amount of that currency; two flags in the table
 * row decide whether the capacity with its bar and the hourly yield are shown.
 */
namespace Verdanth;

/// <summary>The row of one currency in the alliance's storage, with its capacity.</summary>
public sealed class UIAllianceStorageCurrencyItem : UIWidget
{
    [Required]
    private UIStuffIcon _icon;
    private Label? _nameText,
        _count,
        _speedValue;
    private Slider? _bar;

    /// <summary>`earning` is what the alliance's resource fields yield in an hour.</summary>
    public void SetData(DataCenter.AllianceStorage.DataNode row, long earning)
    {
        var currency = AllianceManager.Instance.GetAllianceCurrency(row.AllianceCurrencyType)!;
        var capacity = AllianceStatUtil.GetStorageMaxValue(currency.Type, row.DefaultStorage);
        var amount = currency.Amount.ToCurrencyFormat(roundUp: false);
        // The icon must get its data first, because the name below is read from it.
        _icon.SetData(EStuffType.AllianceCurrency, currency.Id, 0, UIStuffIconContextParams.ShowTooltipOnly);
        _icon.ShowAmount = false;
        _icon.Apply();
        _nameText.SetTextSafe(_icon.StuffName);
        _count.SetTextSafe(row.IsStorageMaxView ? $"{amount}/{capacity.ToCurrencyFormat(roundUp: false)}" : amount);
        // An amount of 250 with a capacity of 1000 gives 0.25; the cast keeps the fraction even
        // between whole numbers. A capacity of 0 leaves the bar empty instead of dividing by zero.
        _bar?.Value = row.IsStorageMaxView && capacity > 0 ? (double)currency.Amount / capacity : 0;
        _speedValue.SetTextSafe(
            row.IsStorageSpeedView ? StringUtil.FormatUI("TerritoryEarningTotalAmount", earning.ToThousandSeperated()) : ""
        );
    }
}
