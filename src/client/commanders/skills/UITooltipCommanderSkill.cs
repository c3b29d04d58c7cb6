using DataCenter;

namespace Verdanth;

/// <summary>
/// Explains a skill: its kind, its effect and what unlocks it. For an awaken skill it also shows the skill that is replaced.
/// </summary>
public sealed class UITooltipCommanderSkill : UITooltip
{
    private Label? _skillNameText,
        _kindText,
        _skillDescText,
        _skillPreviewDescText,
        _unlockConditionText,
        _awakenChangeSkillNameText,
        _awakenChangeBeforeTitleText,
        _awakenChangeBeforeDescText;
    private SceneObject? _normalSkillPreviewObject,
        _awakenChangeSkillObject;
    private UICommanderSkillSlot? _awakenChangeSkillSlot;

    private static DataTables Tables => DataContext.Tables;

    public void SetSkillData(CommanderSkillData skillData, bool showPreview)
    {
        _skillNameText.SetTextSafe(skillData.IsValid ? skillData.Name : $"{skillData.Name} ({StringTable.GetUIString("Awaken")})");
        _kindText.SetTextSafe(GetKind(skillData));
        _skillDescText.SetTextSafe(GetDescription(skillData));

        var preview = showPreview ? string.Join('\n', skillData.GetPreviewLines()) : "";
        _skillPreviewDescText.SetTextSafe(preview);
        _normalSkillPreviewObject.SetActiveSafe(preview.Length > 0);

        _unlockConditionText.SetActiveSafe(!skillData.IsUnlock());
        _unlockConditionText.SetTextSafe(
            skillData.IsAwaken
                ? StringTable.GetUIString("AwakenSkill_Condition")
                : StringUtil.FormatUI("SkillNeedGradeInfo", GetNeedGrade(skillData))
        );

        _awakenChangeSkillObject.SetActiveSafe(skillData.AwakenType == ESkillAwakenType.Change);
        if (skillData.AwakenType == ESkillAwakenType.Change)
            ShowReplaced(new CommanderSkillData(skillData.ChangeSkillId, skillData.RagePoint, 1));
    }

    private void ShowReplaced(CommanderSkillData replaced)
    {
        var best = Tables.CommanderSkillLevel.DataList.Where(row => row.CommanderSkillId == replaced.Id).MaxBy(static row => row.Level);
        _awakenChangeSkillSlot?.SetSkillData(replaced, showLevelText: false, ERarityType.Normal);
        _awakenChangeSkillNameText.SetTextSafe(StringUtil.FormatUI("SkillChange", replaced.Name));
        _awakenChangeBeforeTitleText.SetTextSafe(StringUtil.FormatUI("AwakenSkill_Before", replaced.Name));
        _awakenChangeBeforeDescText.SetTextSafe(StringTable.GetSkillDescString(best?.Id ?? ""));
    }

    private static string? GetKind(CommanderSkillData skill)
    {
        var kind =
            skill.SkillType == ESkillType.Active
                ? StringUtil.FormatUI("NeedRagePoint", skill.RagePoint)
                : StringTable.GetUIString("PassiveSkill");
        return skill.IsAwaken ? $"{StringTable.GetUIString("Awaken")} · {kind}" : kind;
    }

    // Returns the description of the present level. For a locked skill it is that of the first level, for a replaced one that of the awaken
    // skill.
    private static string? GetDescription(CommanderSkillData skill)
    {
        if (skill.IsValid && skill.LevelNode is not null)
            return skill.Desc;
        var first = Tables.CommanderSkillLevel.GetDataNode(skill.IsValid ? skill.Id : skill.AwakenAppliedSkillId ?? "", 1);
        return StringTable.GetSkillDescString(first?.Id ?? "");
    }

    // Returns the commander's grade that unlocks the skill. A skill that was made without its commander doesn't know the grade. It is then
    // taken from the first commander in the table who has the skill.
    private static int GetNeedGrade(CommanderSkillData skill) =>
        skill.NeedGrade
        ?? Tables
            .CommanderBasic.DataList.SelectMany(static row => row.SkillList)
            .FirstOrDefault(slot => slot.SkillId == skill.Id)
            ?.SkillNeedGrade
        ?? 0;
}
