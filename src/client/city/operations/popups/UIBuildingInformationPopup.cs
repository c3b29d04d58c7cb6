using DataCenter;
using Engine;

namespace Verdanth;

/// What a building is and gives, level by level.
public sealed class UIBuildingInformationPopup : UIPopupBase, IBuildingPopup
{
    [Required] private UIBuildingThumbnail _buildingThumbnail = null!;
    [Required] private List<UIStatItem> _statList = null!;

    // The table of all levels, for buildings that have more than one.
    [Required] private SceneObject _detail = null!, _detailStatList = null!;
    [Required] private UIStringListWidget _detailStatHeader = null!;
    [Required] private AssetRef<Template> _detailRow;
    private readonly List<UIStringListWidget> _rows = [];

    /// Set before it opens.
    public Building? TargetBuilding { get; set; }

    void IBuildingPopup.SetBuilding(Building building) => TargetBuilding = building;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (!TargetBuilding.IsAlive()) return;
        _buildingThumbnail.SetData(TargetBuilding.BasicDataNode, TargetBuilding.Level);
        _titleText.SetTextSafe(_buildingThumbnail.LevelName);
        var row = TargetBuilding.LatestData.LevelData;
        for (var i = 0; i < _statList.Count; i++)
        {
            _statList[i].Owner.Active = i <= row.StatDataList.Length;
            if (i < row.StatDataList.Length) _statList[i].SetStat(row.StatDataList[i], null);
            else if (i == row.StatDataList.Length) _statList[i].SetData(StringTable.GetUIString("GodPower"), ((long)row.GodPower).ToThousandSeperated(), null);
        }
        ShowLevels(TargetBuilding);
    }

    private void ShowLevels(Building building)
    {
        var levels = Building.GetLevelDataList(building.BuildingType);
        _detail.Active = levels.Count > 1;
        if (!_detail.Active) return;
        _detailStatHeader.SetData([StringTable.GetUIString("Level") ?? "", .. levels[0].StatDataList.Select(static stat => StringTable.GetStatNameString(stat.StatId) ?? ""), StringTable.GetUIString("GodPower") ?? ""], false);
        while (_rows.Count < levels.Count && UIManager.Instance.Create<UIStringListWidget>(Assets.Get<Template>(_detailRow.Address).EndWith(Life).Value, _detailStatList) is { } made) _rows.Add(made);
        for (var i = 0; i < levels.Count; i++)
            _rows[i].SetData([levels[i].Level.ToString(), .. levels[i].StatDataList.Select(UIStatItem.Text), ((long)levels[i].GodPower).ToThousandSeperated()], levels[i].Level == building.Level);
    }
}
