namespace Verdanth;

/// <summary>Explains a blessing, with what it gives at each level.</summary>
public sealed class UITooltipCommanderBlessing : UITooltip
{
    private Label? _blessingNameText,
        _blessingDescText,
        _statPreviewText;

    public void SetBlessingData(CommanderBlessingData blessing)
    {
        _blessingNameText.SetTextSafe(blessing.BlessingName);
        _blessingDescText.SetTextSafe(blessing.Description);
        _statPreviewText.SetTextSafe(blessing.GetStatsString());
    }
}
