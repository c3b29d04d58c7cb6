using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Verdanth;

/// <summary>A commander's face with level, stars and marks. New templates for it derive from the template `CommanderPortrait`.</summary>
public class UIStuffIconCommanderPortrait : UIStuffIconCommanderPortraitSimple
{
    private SceneObject? _growthableObject,
        _wallStayObject;
    private Label? _levelText;

    // One star for each grade.
    private List<SceneObject> _gradeStars = [];
    private List<SceneObject> _gradeUIObjects = [],
        _levelUIObjects = [];

    public int Level { get; set; }
    public Color LevelColor { get; set; } = Color.White;
    public bool IsGrowthable { get; set; }
    public bool IsMaxGrade { get; set; }
    public bool IsWallStay { get; set; }
    public bool ShowGradeUI { get; set; }
    public bool ShowLevelUI { get; set; }

    // The next four properties are for a window around the portrait. `Apply` does not show them, and no window reads them yet.
    public Color NameColor { get; private set; } = Color.White;
    public long OwnedStatueAmount { get; private set; }
    public long NeedStatueAmount { get; private set; }
    public bool CanSummon { get; private set; }

    [Listed]
    public string LevelString => StringUtil.FormatUI("LevelString", Level);

    /// <summary>Fills the icon from the commander's row. Leaves level, grade and marks as they are.</summary>
    public UIStuffIconCommanderPortrait SetDataByCommander(CommanderRow row, bool loadFullImage)
    {
        SetDataByCommanderSimple(row, loadFullImage);
        NameColor = CommanderResource.Instance.FindRarityColor(row.Rarity);
        NeedStatueAmount = row.SummonNeedStatueAmount;
        OwnedStatueAmount = InventoryManager.Instance.GetItemHaveAmount(row.StatueDataNode.StuffId);
        return this;
    }

    public UIStuffIconCommanderPortrait SetDataByCommander(
        CommanderData commander,
        bool useGrowthable = false,
        bool useWallStay = false,
        bool loadFullImage = false,
        bool isShowGradeUI = true,
        bool isShowLevelUI = true
    )
    {
        if (commander.DataNode is { } row)
            SetDataByCommander(row, loadFullImage);
        SetDataByCommanderSimple(commander);
        (Level, LevelColor) = (commander.Level, CommanderResource.Instance.FindLevelColor(commander));
        (IsMaxGrade, CanSummon) = (commander.IsMaxGrade(), commander.CanSummon());
        IsWallStay = useWallStay && commander.RoleType != NetworkMessage.ECommanderRoleType.None;
        IsGrowthable = useGrowthable && commander.IsGrowthable();
        (ShowGradeUI, ShowLevelUI) = (isShowGradeUI, isShowLevelUI);
        return this;
    }

    /// <summary>
    /// Fills the icon anew after a change. The marks for "can grow" and "defends the wall" are shown where they apply, even if the first
    /// fill left them out.
    /// </summary>
    public override void UpdateCommander(CommanderData commander) =>
        SetDataByCommander(commander, useGrowthable: true, useWallStay: true, loadFullImage: false, ShowGradeUI, ShowLevelUI);

    public void UpdateLevel(int level, bool bApply)
    {
        Level = level;
        if (!bApply)
            return;
        _levelText.SetColorSafe(LevelColor);
        _levelText.SetTextSafe($"{level}");
    }

    public override void ResetData()
    {
        base.ResetData();
        (OwnedStatueAmount, NeedStatueAmount, Level) = (0, 0, 0);
        LevelColor = NameColor = Color.White;
        CanSummon = IsGrowthable = IsMaxGrade = IsWallStay = ShowGradeUI = ShowLevelUI = false;
    }

    public override void Apply()
    {
        base.Apply();
        _growthableObject.SetActiveSafe(IsGrowthable);
        _wallStayObject.SetActiveSafe(IsWallStay);
        for (var i = 0; i < _gradeStars.Count; i++)
            _gradeStars[i].Active = i < Grade;
        UpdateLevel(Level, bApply: true);
        _gradeUIObjects.SetActiveSafe(ShowGradeUI);
        _levelUIObjects.SetActiveSafe(ShowLevelUI);
        _button.SetSelectedSafe(IsSelected);
    }
}
