using R3;

namespace Verdanth;

/// <summary>Toast that shows a skill's new level, or that the awaken skill is unlocked.</summary>
public sealed class UICommanderSkillLevelupToast : UIWidgetToastBase
{
    private UICommanderSkillSlot? _skillSlot;
    private Label? _txtmSkillName,
        _txtmPrevSkillLevel,
        _txtmNextSkillLevel,
        _txtmSkillInfo;

    internal override bool HasOwnPlace => true;

    /// <summary>Shows the toast. `closed` runs once the toast has closed, for whatever reason.</summary>
    public static void Show(CommanderSkillData skill, Action? closed = null) =>
        UIToastManager.Instance.ShowToast<UICommanderSkillLevelupToast>(
            skill.IsAwaken ? "CommanderAwakenSkillLevelUpResult" : "CommanderSkillLevelUpResult",
            toast => toast.SetData(skill, closed)
        );

    public void SetData(CommanderSkillData skill, Action? closed)
    {
        _skillSlot?.SetSkillData(skill, showLevelText: true, ERarityType.Normal);
        _txtmSkillName.SetTextSafe(skill.Name);
        _txtmSkillInfo.SetTextSafe(skill.Desc);
        _txtmPrevSkillLevel.SetTextSafe($"{skill.GetLevel() - 1}");
        _txtmNextSkillLevel.SetTextSafe($"{skill.GetLevel()}");
        ClosedEvent.Take(1).Subscribe(_ => closed?.Invoke());
    }
}
