using DataCenter;
using R3;
using LevelRow = DataCenter.BuildingLevel.DataNode;

namespace Verdanth;

/// <summary>The window for upgrading a building: what the next level gives and costs, or what has to be done first.</summary>
public sealed class UIBuildingUpgradePopup : UIPopupBase, IBuildingPopup
{
    // Canvas units from the window's upper edge to `_gains`.
    private const float GainsTop = 78;

    // Canvas units between the window's parts.
    private const float PartGap = 8;

    [Required]
    private UIBuildingThumbnail _buildingThumbnail;

    [Required]
    private UIComingBuilding _picture;

    [Required]
    private Label _txtmLevels;

    [Required]
    private UIBaseItemList _statItems;

    [Required]
    private UIWorkStartPanel _start;

    [Required]
    private SceneObject _goBuildingUpConditionPanel;

    [Required]
    private UIBaseItemList _buildingUpConditionItems;

    [Required]
    private UILaterCosts _laterCosts;

    [Required]
    private UIPanelSwitch _sides;

    [Required]
    private UIBuildingLevelTable _levels;

    [Required]
    private UINextAge _nextAgeInfo;

    // The list of what the next level gives. `FitFoot` sets its height.
    [Required]
    private SceneObject _gains;
    private Building? _building;

    /// <summary>Sets the building. To be called before the window opens.</summary>
    public void SetData(Building building) => _building = building;

    void IBuildingPopup.SetBuilding(Building building) => SetData(building);

    public override Building? GetTutorialBuilding() => _building;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // The building may have got its next level at once, or another building may have reached the level that this one needs.
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => Refresh());
        StatManager.Instance.StatChanged.Subscribe(_disposables, _ => Refresh());
        _sides.OnInfoOpening.Listen(_disposables, () => _levels.SetData(_building!));
        Refresh();
    }

    private void Refresh()
    {
        if (_building.OrNull() is not { } building || building.GetNextLevelNode() is not { } next)
        {
            Close();
            return;
        }
        _titleText.SetTextSafe(StringUtil.FormatUI("BuildingUpgradeTitle", building.BuildingName, next.Level));
        _buildingThumbnail.SetData(building.BasicDataNode, building.Level);
        _picture.SetData(building, next.Level);
        _txtmLevels.Text = StringUtil.FormatUI("UpgradeLevels", building.Level, next.Level);
        _nextAgeInfo.SetData(building);
        UIStatItem.ShowGains(_statItems, LineOf(building.LatestData.LevelData), LineOf(next));

        var needs = BuildingUtils.GetUnmetPrerequisites(next);
        UIPrerequisiteItem.ShowAll(_buildingUpConditionItems, needs, () => Close());
        _goBuildingUpConditionPanel.Active = needs.Count > 0;
        _start.Owner.Active = needs.Count == 0;
        FitFoot(needs.Count);
        var seconds = StatManager.Instance.GetBuildTime(next);
        _laterCosts.SetData(next.BuildCostList, seconds);
        _start.Offer(
            new WorkOffer("Upgrade", next.BuildCostList, seconds, instant => Upgrade(building, instant))
            {
                Refusal = () => building.UpgradeRefusal,
            }
        );
    }

    // Sets the height of the window's foot, and moves what is above. One condition needs less room than costs and buttons; more than two
    // scroll. The temple's progress to its next age is right above the foot.
    private void FitFoot(int needs)
    {
        var foot = needs == 1 ? 84 : 146;
        var panel = _goBuildingUpConditionPanel.MakeRect();
        panel.Extra = panel.Extra with { Y = foot };
        var age = _nextAgeInfo.Owner.MakeRect();
        age.Offset = age.Offset with { Y = foot + PartGap };
        var taken = _nextAgeInfo.Owner.Active ? foot + PartGap + age.Size.Y : foot;
        var gains = _gains.MakeRect();
        gains.Extra = gains.Extra with { Y = -(GainsTop + taken + PartGap) };
    }

    // After an upgrade for gems the window stays open and shows the next level. It closes when a new age has begun, so that the player sees
    // the city change.
    private async Task Upgrade(Building building, bool instant)
    {
        var staysOpen = instant && !building.IsAgePromotable;
        if (await ConstructionManager.Instance.Upgrade(building, instant) && !staysOpen)
            Close();
    }

    private static UIBuildingLevelTable.Line LineOf(LevelRow row) => new(row.Level, UIBuildingLevelTable.StatsOf(row), row.GodPower);
}
