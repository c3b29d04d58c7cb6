using DataCenter;

namespace Verdanth;

/// <summary>Describes an enemy of a stage, with a picture of the troop, its commanders, their skills and its soldiers.</summary>
public sealed class UIAdventureTroopInfo : UIWidget
{
    /// <summary>The widgets of one commander.</summary>
    [Inline]
    public sealed class Leader
    {
        [Required]
        public SceneObject Root;

        [Required]
        public UIStuffIconCommanderPortrait Portrait;

        [Required]
        public Label Name;

        [Required]
        public UICommanderSkillList Skills;
    }

    // The direction in which the figures look, as in `Figure.Show`: towards the player's side.
    private const int Facing = 3;

    [Required]
    private Label _name,
        _weakness;

    [Required]
    private Picture _scene;

    [Required]
    private Figure _leaderFigure;

    // The figures of soldiers, one for each kind. When there are fewer kinds, the last kind takes the remaining figures.
    private List<Figure> _figures = [];

    // The background behind the troop's figures, by the chapter's number.
    private Map<int, Sprite> _scenes = [];

    [Required]
    private Leader _primaryCommander,
        _secondaryCommander;

    [Required]
    private UIBaseItemList _soldiers;

    public void SetData(FieldObjectNpcTroop troop)
    {
        var preset = troop.LevelNode?.RefNodeBy_TroopPreset();
        _name.Text = troop.GetName();
        _scene.Sprite = _scenes.Get(AdventureManager.Instance.CurChapter?.ChapterNumber ?? 1);
        Show(_leaderFigure, DataContext.Tables.CommanderBasic.GetDataNodeByIndex(troop.PrimaryCommanderId)?.AnimationKey);
        for (var i = 0; i < _figures.Count && troop.Soldiers.Count > 0; i++)
            Show(_figures[i], troop.Soldiers[Math.Min(i, troop.Soldiers.Count - 1)].GetSoldierData()?.AnimationKey);
        Show(_primaryCommander, troop.PrimaryCommanderId, preset?.RefNodeBy_MainCommanderBasicSet());
        Show(_secondaryCommander, troop.SecondaryCommanderId, preset?.RefNodeBy_SubCommanderBasicSet());
        _weakness.Text = FightOutlook.DescribeWeakness(DifficultyPowerHelper.AliveOf(troop.Soldiers));
        _soldiers.AddOrUpdateItems<UIStuffIconSoldier>(troop.Soldiers.Count, (i, icon) => icon.SetDataBySoldier(troop.Soldiers[i]).Apply());
    }

    private static void Show(Figure figure, string? animationKey)
    {
        figure.Who = animationKey ?? figure.Who;
        figure.Show("idle", Facing);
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
