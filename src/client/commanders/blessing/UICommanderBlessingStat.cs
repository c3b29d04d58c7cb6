using Engine;

namespace Verdanth;

/// <summary>One level of a blessing, with the commander's level that it still waits for.</summary>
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
