namespace Verdanth;

/// <summary>Shows one level of a blessing, and the level that the commander must reach for it, unless that is reached.</summary>
public sealed class UICommanderBlessingStat : UIWidget
{
    private UICommanderBlessingIcon? _blessingIcon;
    private Label? _txtmNameAndLevel,
        _txtmConditionNotice,
        _txtmDesc;

    public void SetData(CommanderBlessingData blessing, CommanderData commander)
    {
        if (!blessing.IsValid)
            return;
        _blessingIcon?.SetData(blessing, UICommanderBlessingIcon.LeftTopTooltip);
        _txtmNameAndLevel.SetTextSafe(StringUtil.FormatUI("Commander_LevelName", blessing.Level, blessing.BlessingName));
        _txtmDesc.SetTextSafe(blessing.Description);
        _txtmConditionNotice.SetActiveSafe(commander.Level < blessing.RequiredCommanderLevel);
        _txtmConditionNotice.SetTextSafe(StringUtil.FormatUI("NeedCommanderLevel", commander.Name, blessing.RequiredCommanderLevel));
    }
}
