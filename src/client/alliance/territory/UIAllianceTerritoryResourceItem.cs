/*
 * Fills one row from a field's table row and the number of such fields held, multiplying the yield
 * of one field by that number; the button shows the resource's name in a tooltip.
 */
using DataCenter;
using FieldRow = DataCenter.FieldObjectAllianceResourceObject.DataNode;

namespace Verdanth;

/// <summary>One kind of resource field in the territory window, with what all such fields on the alliance's land yield together.</summary>
public sealed class UIAllianceTerritoryResourceItem : UIWidget
{
    [Required]
    private UIFieldObjectThumbnail _iconImage;

    [Required]
    private Label _nameText,
        _earningAmount;

    [Required]
    private UIORVEKButton _btnIcon;

    public void SetData(FieldRow row, long count)
    {
        var earning = row.TerritoryEarningDataNode;
        _iconImage.Grey = count == 0;
        _iconImage.Show(
            row.RefNodeBy_AssetId()?.UiAsset,
            AllianceUtil.GetSymbolMainColor(AllianceManager.Instance.Info.Symbol.mainColorTId)
        );
        _nameText.Text = StringTable.GetAllianceCurrencyNameString(earning.StuffId);
        // The total is the yield of one field times the count: 100 each with 3 fields gives 300,
        // and a count of 0 gives 0 beside a grey icon.
        _earningAmount.Text = StringUtil.FormatUI("TerritoryEarningTotalAmount", (earning.StuffAmount * count).ToThousandSeperated());
    }

    /// <summary>
    /// The name is read at the click, so the tooltip follows the latest `SetData`.
    /// </summary>
    protected override void CheckBindings() =>
        _btnIcon.OnClick.Listen(
            Life,
            () =>
                UITooltip.ShowTooltip<UITooltipTextOnly>(
                    "ToolTip_StuffIcon_AllianceCurrency",
                    _btnIcon.Owner,
                    tooltip => tooltip.SetText(_nameText.Text)
                )
        );
}
