using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A commander of one side, and what he has learnt.</summary>
public sealed class UIBattleReportCommanderItemBase : UIBase
{
    private static readonly Color Gained = Color.Parse("#0e4151");
    private static readonly Color Nothing = Color.Parse("#b0270c");

    [Required]
    private UIStuffIconCommanderPortrait Portrait = null!;

    [Required]
    private Label ExpGainedText = null!;
    private Label? LevelNameText;

    /// <summary>The experience is null where none could be won.</summary>
    public void Set(int commanderTemplateId, int level, bool showCommanderLevel, long? exp)
    {
        var row = DataContext.Tables.CommanderBasic.GetDataNodeByIndex(commanderTemplateId);
        var name = row is null ? StringTable.GetUIString("CombatReport_NoCommander") : StringTable.GetCommanderNameString(row.Id);
        var canLearn = CommanderManager.Instance.GetCommander(commanderTemplateId)?.IsMaxGradeAndMaxLevel() == false;
        Portrait.ShowCommander(commanderTemplateId);
        LevelNameText.SetTextSafe(
            row is not null && showCommanderLevel ? StringUtil.FormatUI("CombatReport_LevelName", level, name) : name
        );
        ExpGainedText.SetActiveSafe(exp is not null && canLearn);
        ExpGainedText.Text = StringUtil.FormatUI("CombatReport_Exp", $"{exp:+#;-#;0}");
        ExpGainedText.Color = exp == 0 ? Nothing : Gained;
    }
}
