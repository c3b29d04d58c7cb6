using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>An enemy's commanders with their skills, and its soldiers.</summary>
public sealed class UIAdventureTroopInfo : UIWidget
{
    /// <summary>The widgets of one commander.</summary>
    [Inline]
    public sealed class Leader
    {
        [Required]
        public SceneObject Root = null!;

        [Required]
        public UIStuffIconCommanderPortrait Portrait = null!;

        [Required]
        public Label Name = null!;

        [Required]
        public UICommanderSkillList Skills = null!;
    }

    [Required]
    private Leader _primaryCommander = null!,
        _secondaryCommander = null!;

    [Required]
    private UIBaseItemList _soldiers = null!;

    public void SetData(FieldObjectNpcTroop troop)
    {
        var preset = troop.LevelNode?.RefNodeBy_TroopPreset();
        Show(_primaryCommander, troop.PrimaryCommanderId, preset?.RefNodeBy_MainCommanderBasicSet());
        Show(_secondaryCommander, troop.SecondaryCommanderId, preset?.RefNodeBy_SubCommanderBasicSet());
        _soldiers.AddOrUpdateItems<UIStuffIconSoldier>(troop.Soldiers.Count, (i, icon) => icon.SetDataBySoldier(troop.Soldiers[i]).Apply());
    }

    private static void Show(Leader widgets, int templateId, DataCenter.CommanderBasicSet.DataNode? set)
    {
        widgets.Root.Active = set is not null && templateId != 0;
        if (!widgets.Root.Active)
            return;
        var commander = new CommanderData(templateId, set!.Level, isMine: false, set.Grade);
        widgets.Portrait.ShowCommander(commander, showLevel: true, showGrade: true);
        widgets.Name.Text = commander.Name;
        widgets.Skills.SetData(commander, UICommanderSkillList.LeftTopTooltip);
    }
}
