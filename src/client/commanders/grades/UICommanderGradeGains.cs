/*
 * Turns a grade into a list of lines by comparing two GradeGains, one for the grade and one for
 * the grade below it. Troop lines appear only when the two differ, while the other lines depend on
 * the grade alone. The grade screen passes the next grade, and the screen after the upgrade passes
 * the present one.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Lists what one grade gives a commander. Values that the grade doesn't change have no line.</summary>
public sealed class UICommanderGradeGains : UIWidget
{
    [Inline]
    public sealed class ContentInfo
    {
        public SceneObject? Root;
        public Label? Effect,
            Amount;

        /// <summary>Shows or hides the line. Without `effect`, the label keeps the template's text.</summary>
        public void SetActive(bool isShown, string? amount = null, string? effect = null)
        {
            Root.SetActiveSafe(isShown);
            Amount.SetTextSafe(amount);
            if (effect is not null)
                Effect.SetTextSafe(effect);
        }
    }

    private ContentInfo _maxLevelInfo = new(),
        _mainTroopInfo = new(),
        _subTroopInfo = new(),
        _abilityInfo = new(),
        _nextUnlockSkillSlotInfo = new(),
        _blessingIconInfo = new(),
        _subCommanderInfo = new();
    private UICommanderSkillSlot? _skillSlot;
    private UICommanderBlessingIcon? _blessingIcon;

    public void SetData(CommanderData commander, int grade)
    {
        var gains = new GradeGains(commander, grade);
        var before = new GradeGains(commander, grade - 1);
        // A grade past the highest has no row, which hides the whole widget. The code below still
        // runs, because GradeGains answers a missing row with zeros and nulls.
        Owner.Active = gains.Row is not null;
        _maxLevelInfo.SetActive(gains.MaxLevel > 0, $"{gains.MaxLevel}");
        // The amount is the grade's total, not the increase: with 1000 before and 1500 now, the
        // line shows 1500. A grade below without a row counts as 0.
        _mainTroopInfo.SetActive(gains.MainTroops != before.MainTroops, gains.MainTroops.ToThousandSeperated(), GradeGains.MainTroopsName);
        _subTroopInfo.SetActive(gains.SubTroops != before.SubTroops, gains.SubTroops.ToThousandSeperated(), GradeGains.SubTroopsName);
        _abilityInfo.SetActive(gains.AbilityPoints > 0, $"+ {gains.AbilityPoints}");
        _subCommanderInfo.SetActive(gains.AllowsSubCommander);

        var skill = gains.GetSkill();
        // The skill's name goes into the amount label, so the effect label keeps its text.
        _nextUnlockSkillSlotInfo.SetActive(skill is not null, skill?.Name);
        if (skill is not null && _skillSlot is not null)
        {
            _skillSlot.TooltipParam = UICommanderSkillList.LeftTopTooltip;
            _skillSlot.SetSkillData(skill, showLevelText: true, commander.RarityType);
        }

        var blessing = gains.GetBlessing();
        _blessingIconInfo.SetActive(blessing.IsValid, StringUtil.FormatUI("LevelString", blessing.Level));
        _blessingIcon?.SetData(blessing, UICommanderBlessingIcon.LeftTopTooltip);
    }
}
