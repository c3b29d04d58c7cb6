using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// What a building's next level gives, costs and needs, and its beginning.
public sealed class UIBuildingUpgradePopup : UIPopupBase, IBuildingPopup
{
    [Required] private List<UICostIcon> _requiredResaources = null!;
    [Required] private List<UIStatItem> _statItems = null!;
    [Required] private List<UIPrerequisiteBuildingItem> _buildingUpConditionItems = null!;
    [Required] private UIBuildingThumbnail _buildingThumbnail = null!;
    [Required] private UIORVEKButton _btnUpgrade = null!, _immediate = null!;
    private Label? _txtmLevels, _txtmUpgradeCost, _unlockNextAgeText;

    private Building? _building;
    private long _price;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// Before it opens.
    public void SetData(Building building)
    {
        _building = building;
        OverrideTitle = building.BuildingName;
    }

    void IBuildingPopup.SetBuilding(Building building) => SetData(building);

    public Building? GetTutorialBuilding() => _building;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Me.BindResourceChanged((_, _) => Refresh()).EndWith(_disposables);
        // Another building may have been the obstacle.
        ConstructionManager.Instance.OnCompleteConstruction.Merge(ConstructionManager.Instance.OnStartConstruction).Subscribe(_disposables, _ => Refresh());
        _btnUpgrade.OnClick.Listen(_disposables, OnUpgradeClicked);
        _immediate.OnClick.Listen(_disposables, OnImmediateClicked);
        Refresh();
    }

    private void Refresh()
    {
        if (IsClosingOrClosed) return;
        if (!_building.IsAlive() || _building.GetNextLevelNode() is not { } next)
        {
            Close();
            return;
        }
        var now = _building.LatestData.LevelData;
        _buildingThumbnail.SetData(_building.BasicDataNode, _building.Level);
        _txtmLevels.SetTextSafe(StringUtil.SafeFormat(StringTable.GetUIString("UpgradeLevels"), _building.Level, next.Level));
        ShowAge(next);
        ShowStats(now, next);
        Fill(_requiredResaources, next.BuildCostList, static (icon, cost) => icon.SetCost(cost.StuffType, cost.StuffId, cost.StuffAmount));
        var conditions = next.BuildConditionList.Select(static condition => condition.RefNodeBy_NeedBuildingLevelId()).OfType<DataCenter.BuildingLevel.DataNode>().ToArray();
        Fill(_buildingUpConditionItems, conditions, (item, need) => item.SetData(need, () => Close()));

        _txtmUpgradeCost.SetTextSafe(StringUtil.SafeFormat(StringTable.GetUIString("UpgradeTakes"), TimeStringFormatter.GetTimeString(TimeSpan.FromSeconds(next.BuildTime), TimeStringFormatter.ETimeFormat.CountDown)));
        var isPossible = BuildingUtils.IsUpgradableBuild(_building.BuildingType, _building.Level) && !_building.IsUnderConstruction;
        _btnUpgrade.State = isPossible ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _price = ImmediateManager.Instance.GetImmediateCost(next.BuildCostList.Select(static cost => (cost.StuffType, cost.StuffId, cost.StuffAmount)), next.BuildTime);
        _immediate.State = !isPossible || _price == InstantPacks.NotForSale ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        _immediate.Text = GemButton.Text("FinishNow", _price);
    }

    // What the temple's levels lead to.
    private void ShowAge(DataCenter.BuildingLevel.DataNode next)
    {
        var age = _building!.IsMainBuiling ? DataContext.Tables.BuildingTemple.DataList.FirstOrDefault(row => row.Level >= next.Level && row.Age is not null) : null;
        _unlockNextAgeText.SetActiveSafe(age is not null);
        if (age is null) return;
        var name = StringTable.GetString(StringTable.EStringPrefix.AgeName, age.Age.ToString()!);
        _unlockNextAgeText.SetTextSafe(age.Level == next.Level ? StringUtil.SafeFormat(StringTable.GetUIString("BuildingInfo_AgeUP"), name) : StringUtil.SafeFormat(StringTable.GetUIString("NextAgeAt"), name, age.Level));
    }

    private void ShowStats(DataCenter.BuildingLevel.DataNode now, DataCenter.BuildingLevel.DataNode next)
    {
        var stats = now.StatDataList.Take(_statItems.Count - 1).ToArray();
        Fill(_statItems, [.. stats, null], (item, stat) =>
        {
            if (stat is not null) item.SetStat(stat, Array.Find(next.StatDataList, one => one.StatId == stat.StatId));
            else item.SetData(StringTable.GetUIString("GodPower"), ((long)now.GodPower).ToThousandSeperated(), ((long)next.GodPower).ToThousandSeperated());
        });
    }

    /// Shows as many as there are, and hides the rest.
    private static void Fill<TItem, TData>(List<TItem> items, IReadOnlyList<TData> data, Action<TItem, TData> show) where TItem : Component
    {
        for (var i = 0; i < items.Count; i++)
        {
            items[i].Owner.Active = i < data.Count;
            if (i < data.Count) show(items[i], data[i]);
        }
    }

    private void OnUpgradeClicked()
    {
        if (_btnUpgrade.State == EUIButtonState.Normal && _requiredResaources.Find(static icon => icon.IsActive && icon.IsNotEnough) is { } lacking) lacking.TellLack();
        else ConstructionManager.Instance.Upgrade(_building, instant: false, CloseAfter);
    }

    private void OnImmediateClicked()
    {
        if (_price == InstantPacks.NotForSale || _immediate.State == EUIButtonState.Dimmed) UIToastManager.Instance.ShowToast("Fail_BuildingUpgradeIsNotAvailable");
        else GemButton.Spend(_price, () => ConstructionManager.Instance.Upgrade(_building, instant: true, CloseAfter));
    }

    private void CloseAfter(Building upgraded)
    {
        if (upgraded == _building && !IsClosingOrClosed) Close();
    }
}
