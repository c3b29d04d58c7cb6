namespace Verdanth;

/// <summary>A commander's skills in a row.</summary>
public sealed class UICommanderSkillList : UIWidget
{
    public static readonly UICommanderSkillSlot.TooltipParams LeftTopTooltip = new("ToolTip_CommanderSkill_LeftTop");

    [Below]
    private List<UICommanderSkillSlot> _slots = [];

    /// <summary>Shows a commander's skills. Null changes nothing. Without `tooltipParams` the slots keep theirs.</summary>
    public void SetData(CommanderData? commander, UICommanderSkillSlot.TooltipParams? tooltipParams = null)
    {
        if (commander is null)
            return;
        _slots.ShowEach(
            commander.SkillDataList,
            (slot, skill) =>
            {
                slot.SetSkillData(skill, showLevelText: true, commander.RarityType);
                slot.TooltipParam = tooltipParams ?? slot.TooltipParam;
            }
        );
    }
}
