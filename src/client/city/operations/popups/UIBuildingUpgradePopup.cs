using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>What a building's next level gives, costs and needs, and its beginning.</summary>
public sealed class UIBuildingUpgradePopup : UIPopupBase, IBuildingPopup
{
    [Required]
    private List<UICostIcon> _requiredResaources = null!;

    [Required]
    private List<UIStatItem> _statItems = null!;

    [Required]
    private List<UIPrerequisiteBuildingItem> _buildingUpConditionItems = null!;

    [Required]
    private UIBuildingThumbnail _buildingThumbnail = null!;

    [Required]
    private UIORVEKButton _btnUpgrade = null!;

    [Required]
    private UIORVEKButton _immediate = null!;
    private Label? _txtmLevels,
        _txtmUpgradeCost;

    // The other side of the window: all levels at a glance.
    [Required]
    private SceneObject _mainPanel = null!;

    [Required]
    private SceneObject _infoPanel = null!;

    [Required]
    private UIORVEKButton _infoButton = null!;

    [Required]
    private UIORVEKButton _infoBackButton = null!;

    [Required]
    private UIBuildingLevelTable _levels = null!;

    // What the temple's levels lead to.
    [Required]
    private UINextAge _nextAgeInfo = null!;

    private Building? _building;
    private long _price;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// <summary>Before it opens.</summary>
    public void SetData(Building building)
    {
        _building = building;
        OverrideTitle = building.BuildingName;
    }

    void IBuildingPopup.SetBuilding(Building building) => SetData(building);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Me.BindResourceChanged((_, _) => Refresh()).EndWith(_disposables);
        // Another building may have been the obstacle.
        ConstructionManager
            .Instance.OnCompleteConstruction.Merge(ConstructionManager.Instance.OnStartConstruction)
            .Subscribe(_disposables, _ => Refresh());
        Observable
            .Merge(StatManager.Instance.StatChanged, InventoryManager.Instance.OnItemChangedObservable.AsUnitObservable())
            .Subscribe(_disposables, _ => Refresh());
        _btnUpgrade.OnClick.Listen(_disposables, OnUpgradeClicked);
        _immediate.OnClick.Listen(_disposables, OnImmediateClicked);
        _infoButton.OnClick.Listen(_disposables, () => ShowPanel(info: true));
        _infoBackButton.OnClick.Listen(_disposables, () => ShowPanel(info: false));
        ShowPanel(info: false);
        Refresh();
    }

    private void ShowPanel(bool info)
    {
        if (info && _building.IsAlive())
            _levels.SetData(_building);
        (_mainPanel.Active, _infoPanel.Active) = (!info, info);
    }

    private void Refresh()
    {
        if (IsClosingOrClosed)
            return;
        if (!_building.IsAlive() || _building.GetNextLevelNode() is not { } next)
        {
            Close();
            return;
        }
        var now = _building.LatestData.LevelData;
        _buildingThumbnail.SetData(_building.BasicDataNode, _building.Level);
        _txtmLevels.SetTextSafe(StringUtil.FormatUI("UpgradeLevels", _building.Level, next.Level));
        _nextAgeInfo.SetData(_building);
        ShowStats(now, next);
        var costs = BuildingUtils.CostsOf(next);
        _requiredResaources.ShowEach(costs, static (icon, cost) => icon.SetCost(cost.Type, cost.Id, cost.Amount));
        var conditions = next
            .BuildConditionList.Select(static condition => condition.RefNodeBy_NeedBuildingLevelId())
            .OfType<DataCenter.BuildingLevel.DataNode>()
            .ToArray();
        _buildingUpConditionItems.ShowEach(conditions, (item, need) => item.SetData(need, () => Close()));
        if (BuildingUtils.OpenMissionOf(next) is { } mission && conditions.Length < _buildingUpConditionItems.Count)
        {
            _buildingUpConditionItems[conditions.Length].SetActiveSafe(true);
            _buildingUpConditionItems[conditions.Length].SetData(mission, () => Close());
        }

        var seconds = StatManager.Instance.GetBuildTime(next);
        _txtmUpgradeCost.SetTextSafe(
            StringUtil.FormatUI(
                "UpgradeTakes",
                TimeStringFormatter.GetTimeString(TimeSpan.FromSeconds(seconds), TimeStringFormatter.ETimeFormat.CountDown)
            )
        );
        var isPossible = _building.UpgradeRefusal is null;
        _btnUpgrade.State = isPossible ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _price = ImmediateManager.Instance.GetImmediateCost(costs, seconds);
        _immediate.State = !isPossible || _price == InstantPacks.NotForSale ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        _immediate.Text = GemButton.Text("FinishNow", _price);
    }

    private void ShowStats(DataCenter.BuildingLevel.DataNode now, DataCenter.BuildingLevel.DataNode next)
    {
        var stats = UIBuildingLevelTable.StatsOf(now).Take(_statItems.Count - 1).ToArray();
        _statItems.ShowEach(
            [.. stats, null],
            (item, stat) =>
            {
                if (stat is not null)
                    item.SetStat(stat, Array.Find(next.StatDataList, one => one.StatId == stat.StatId));
                else
                    item.SetData(
                        StringTable.GetUIString("GodPower"),
                        ((long)now.GodPower).ToThousandSeperated(),
                        ((long)next.GodPower).ToThousandSeperated()
                    );
            }
        );
    }

    private void OnUpgradeClicked()
    {
        if (
            _btnUpgrade.State == EUIButtonState.Normal
            && _building?.GetNextLevelNode() is { } next
            && ResupplyUtil.OpenForLack(BuildingUtils.CostsOf(next))
        )
            return;
        Upgrade(instant: false).Forget();
    }

    private void OnImmediateClicked()
    {
        if (_price == InstantPacks.NotForSale || _immediate.State == EUIButtonState.Dimmed)
            UIToastManager.Instance.ShowToast("Fail_BuildingUpgradeIsNotAvailable");
        else
            GemButton.Spend(_price, () => Upgrade(instant: true).Forget());
    }

    // After a bought level the next one may follow, but a new age wants to be seen.
    private async Task Upgrade(bool instant)
    {
        if (!_building.IsAlive())
            return;
        var stays = instant && !_building.IsAgePromotable;
        if (await ConstructionManager.Instance.Upgrade(_building, instant) && !stays && !IsClosingOrClosed)
            Close();
    }
}
