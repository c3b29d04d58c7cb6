/*
 * Fills the portrait, name and experience line of one commander, with values that
 * `UIBattleReportLogItemBase` passes to `Set` for the two commanders of a side.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A commander on one side of a fight, with the experience that the commander has gained.</summary>
public sealed class UIBattleReportCommanderItemBase : UIBase
{
    private static readonly Color GainColor = Color.Parse("#0e4151");
    private static readonly Color NoGainColor = Color.Parse("#b0270c");

    [Required]
    private UIStuffIconCommanderPortrait Portrait;

    [Required]
    private Label ExpGainedText;
    private Label? LevelNameText;

    /// <summary>`exp` is null when the fight gives no experience.</summary>
    public void Set(int commanderTemplateId, int level, bool showCommanderLevel, long? exp)
    {
        var row = DataContext.Tables.CommanderBasic.GetDataNodeByIndex(commanderTemplateId);
        var name = row is null ? StringTable.GetUIString("CombatReport_NoCommander") : StringTable.GetCommanderNameString(row.Id);
        // The comparison with `false` also rules out a commander that `GetCommander` doesn't find,
        // so the experience line needs one that is found and is below the maximum level of the
        // grade.
        var canLearn = CommanderManager.Instance.GetCommander(commanderTemplateId)?.IsMaxLevelByGrade() == false;
        Portrait.ShowCommander(commanderTemplateId);
        LevelNameText.SetTextSafe(
            row is not null && showCommanderLevel ? StringUtil.FormatUI("CombatReport_LevelName", level, name) : name
        );
        ExpGainedText.SetActiveSafe(exp is not null && canLearn);
        // 120 becomes "+120", -5 stays "-5" and 0 stays "0"; null gives an empty text, but the
        // label is already hidden then.
        ExpGainedText.Text = StringUtil.FormatUI("CombatReport_Exp", $"{exp:+#;-#;0}");
        ExpGainedText.Color = exp == 0 ? NoGainColor : GainColor;
    }
}
