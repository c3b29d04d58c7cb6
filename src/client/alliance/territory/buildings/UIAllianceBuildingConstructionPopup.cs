using DataCenter;

namespace Verdanth;

/// <summary>
/// The bar with the alliance's currencies that is shown above the map while a fort or a flag is being placed. Closing the bar ends the
/// placing, and the end of the placing closes the bar.
/// </summary>
public sealed class UIAllianceBuildingConstructionPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _stock;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        FieldObjectConstructionManager.Instance.OnExitAllianceBuildingConstructionModeEvent.Listen(_disposables, () => Close());
        AllianceManager.Instance.OnUpdateAllianceCurrenciesEvent.Listen(_disposables, ShowStock);
        ShowStock();
    }

    protected override void HandleOpenComplete()
    {
        base.HandleOpenComplete();
        if (FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding is null)
            Close();
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        FieldObjectConstructionManager.Instance.ExitAllianceBuildingConstructionMode();
    }

    private void ShowStock()
    {
        var isSeason = MyCharacterContextManager.Instance.InSvSServer();
        var rows = Array.FindAll(
            DataContext.Tables.AllianceCurrency.CurrencyDataList,
            row => isSeason || row.Id != EAllianceCurrencyType.AllianceRedStone
        );
        _stock.AddOrUpdateItems<UIStuffIcon>(
            rows.Length,
            (index, icon) =>
            {
                var id = rows[index].Id.ToString();
                icon.SetData(EStuffType.AllianceCurrency, id, StuffUtil.GetAmount(EStuffType.AllianceCurrency, id)).Apply();
            }
        );
    }
}
