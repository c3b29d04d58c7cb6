/*
 * Fills one row of the grade table from a GradeGains; UICommanderGradeUpInfoPopup calls SetData
 * with grades from 1 up to the commander's highest. The skill slot comes last because the method
 * returns early when there is nothing to put in it.
 */
namespace Verdanth;

/// <summary>One grade in the table of all grades.</summary>
public sealed class UICommanderGradeUpInfoItem : UIWidget
{
    private UICommanderGrade? _uiCommanderGrade;
    private Label? _txtmGradeName,
        _txtmLevel,
        _txtmAbilityPoint,
        _txtmMainCommander,
        _txtmSubCommander;

    // Highlights the row of the commander's present grade.
    private SceneObject? _goImgEffect;
    private SceneObject? _subCommanderIcon;
    private UICommanderBlessingIcon? _uiCommanderBlessingIcon;
    private UICommanderSkillSlot? _commanderSkillSlot;

    public void SetData(CommanderData commander, int grade)
    {
        var gains = new GradeGains(commander, grade);
        _uiCommanderGrade?.Set(grade);
        _goImgEffect.SetActiveSafe(grade == commander.Grade);
        _txtmGradeName.SetTextSafe(gains.Name);
        _txtmLevel.SetTextSafe($"{gains.MaxLevel}");
        // An empty text replaces "+ 0", and also clears what an earlier SetData wrote.
        _txtmAbilityPoint.SetTextSafe(gains.AbilityPoints > 0 ? $"+ {gains.AbilityPoints}" : "");
        _txtmMainCommander.SetTextSafe(gains.MainTroops.ToThousandSeperated());
        _txtmSubCommander.SetTextSafe(gains.SubTroops.ToThousandSeperated());
        _subCommanderIcon.SetActiveSafe(gains.AllowsSubCommander);
        // The icon shows the commander's own blessing, not one tied to the grade, so only the
        // first row displays it.
        _uiCommanderBlessingIcon.SetActiveSafe(grade == 1);
        _uiCommanderBlessingIcon?.SetData(commander.BlessingData, UICommanderBlessingIcon.LeftTopTooltip);

        var skill = gains.GetSkill();
        // Switched before the early return, so a grade without a skill hides a slot that was
        // filled earlier.
        _commanderSkillSlot.SetActiveSafe(skill is not null);
        if (skill is null || _commanderSkillSlot is null)
            return;
        _commanderSkillSlot.TooltipParam = UICommanderSkillList.LeftTopTooltip;
        _commanderSkillSlot.SetSkillData(skill, showLevelText: false, commander.RarityType);
    }
}
