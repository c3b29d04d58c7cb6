using DataCenter;
using Engine;

namespace Verdanth;

/// What a building is and gives, level by level.
public sealed class UIBuildingInformationPopup : UIPopupBase, IBuildingPopup
{
    [Required] private UIBuildingThumbnail _buildingThumbnail = null!;
    [Required] private List<UIStatItem> _statList = null!;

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
    }
}
