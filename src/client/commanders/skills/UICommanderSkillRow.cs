using DataCenter;

namespace Verdanth;

/// <summary>One skill on the skill screen, with what it does or what unlocks it.</summary>
public sealed class UICommanderSkillRow : UIWidget
{
    [Required]
    private UICommanderSkillSlot _slot;
    private Label? _nameText,
        _descText;

    // Marks below the skill: one is lit for each of its levels. For the awaken skill, one is lit for each other skill at its highest
    // level.
    private List<Picture> _marks = [];
    private SceneObject? _awakenSlotEffect;

    public void SetData(CommanderData commander, CommanderSkillData skill)
    {
        _slot.TooltipParam = UICommanderSkillList.LeftTopTooltip with { ShowPreview = true };
        _slot.SetSkillData(skill, showLevelText: true, commander.RarityType);
        _nameText.SetTextSafe(skill.IsAwaken ? $"{skill.Name} · {StringTable.GetUIString("Awaken")}" : skill.Name);
        _descText.SetTextSafe(Describe(skill));
        _awakenSlotEffect.SetActiveSafe(skill.IsAwaken && skill.IsUnlock());

        var others = commander.SkillDataList.Where(static one => !one.IsAwaken).ToArray();
        var lit = skill.IsAwaken ? others.Count(static one => one.IsMaxLevel()) : skill.GetLevel();
        for (var i = 0; i < _marks.Count; i++)
        {
            _marks[i].Owner.Active = !skill.IsAwaken || i < others.Length;
            _marks[i].Grey = i >= lit;
            _marks[i].Color = Color.White with { A = i < lit ? 1 : 0.35f };
        }
    }

    private static string? Describe(CommanderSkillData skill)
    {
        if (!skill.IsValid)
            return StringTable.GetUIString("AwakenSkill_Replaced");
        if (skill.IsUnlock())
            return skill.Desc;
        return skill.IsAwaken
            ? StringTable.GetUIString("AwakenSkill_Condition")
            : StringUtil.FormatUI("SkillNeedGradeInfo", skill.NeedGrade);
    }
}
