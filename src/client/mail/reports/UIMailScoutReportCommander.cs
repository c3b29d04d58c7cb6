/*
 * Shows one commander as a cell that UIMailScoutReportTroopBase makes for each commander it lists;
 * that caller passes showsSkills as false, which hides the skills, while the camouflage level is
 * below 1.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A commander in a scout's report.</summary>
public sealed class UIMailScoutReportCommander : UIBase
{
    [Required]
    private UIStuffIconCommanderPortrait Portrait;

    [Required]
    private UICommanderSkillList SkillList;
    private Label? NameText;

    public void SetData(CommanderData commander, bool showsSkills)
    {
        Portrait.SetDataByCommander(commander, useGrowthable: false).Apply();
        NameText.SetTextSafe(commander.Name);
        SkillList.SetActiveSafe(showsSkills);
        SkillList.SetData(commander, UICommanderSkillList.LeftTopTooltip);
    }
}
