using DataCenter;
using Engine;
using R3;
using LevelRow = DataCenter.BuildingLevel.DataNode;

namespace Verdanth;

/// <summary>What a building's next level gives, and what it costs; or what has to be done first, with the costs in small.</summary>
public sealed class UIBuildingUpgradePopup : UIPopupBase, IBuildingPopup
{
    private const float AboveGains = 78;
    private const float Gap = 8;

    [Required]
    private UIBuildingThumbnail _buildingThumbnail = null!;

    [Required]
    private UIComingBuilding _picture = null!;

    [Required]
    private Label _txtmLevels = null!;

    [Required]
    private UIBaseItemList _statItems = null!;

    [Required]
    private UIWorkStartPanel _start = null!;

    [Required]
    private SceneObject _goBuildingUpConditionPanel = null!;

    [Required]
    private UIBaseItemList _buildingUpConditionItems = null!;

    [Required]
    private UILaterCosts _laterCosts = null!;

    [Required]
    private UIPanelSwitch _sides = null!;

    [Required]
    private UIBuildingLevelTable _levels = null!;

    [Required]
    private UINextAge _nextAgeInfo = null!;

    /// <summary>What the next level gives; it reaches down to the window's foot.</summary>
    [Required]
    private SceneObject _gains = null!;
    private Building? _building;

    /// <summary>Before it opens.</summary>
    public void SetData(Building building) => _building = building;

    void IBuildingPopup.SetBuilding(Building building) => SetData(building);

    public override Building? GetTutorialBuilding() => _building;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Its own level may have come at once; another building may have been the obstacle.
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
                Hourglasses = static () => InventoryManager.Instance.GetResupplyItemsByString("Build"),
            }
        );
    }

    // A single need takes less room than the costs and buttons; more than two of them scroll. The temple's way to its next age lies above.
    private void FitFoot(int needs)
    {
        var foot = needs == 1 ? 84 : 146;
        var panel = _goBuildingUpConditionPanel.MakeRect();
        panel.Extra = panel.Extra with { Y = foot };
        var age = _nextAgeInfo.Owner.MakeRect();
        age.Offset = age.Offset with { Y = foot + Gap };
        var taken = _nextAgeInfo.Owner.Active ? foot + Gap + age.Size.Y : foot;
        var gains = _gains.MakeRect();
        gains.Extra = gains.Extra with { Y = -(AboveGains + taken + Gap) };
    }

    // What gems have bought leaves the window open on the next level, unless there is a new age to be seen in the city.
    private async Task Upgrade(Building building, bool instant)
    {
        var staysOpen = instant && !building.IsAgePromotable;
        if (await ConstructionManager.Instance.Upgrade(building, instant) && !staysOpen)
            Close();
    }

    private static UIBuildingLevelTable.Line LineOf(LevelRow row) => new(row.Level, UIBuildingLevelTable.StatsOf(row), row.GodPower);
}
