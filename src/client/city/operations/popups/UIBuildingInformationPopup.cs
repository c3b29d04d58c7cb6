using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>What a building is and gives, level by level.</summary>
public sealed class UIBuildingInformationPopup : UIPopupBase, IBuildingPopup
{
    [Required]
    private UIBuildingThumbnail _buildingThumbnail = null!;

    [Required]
    private List<UIStatItem> _statList = null!;

    /// <summary>For buildings that have more than one level.</summary>
    [Required]
    private UIBuildingLevelTable _levels = null!;

    // For the temple.
    [Required]
    private UIORVEKButton _frenzyButton = null!;

    /// <summary>Set before it opens.</summary>
    public Building? TargetBuilding { get; set; }

    void IBuildingPopup.SetBuilding(Building building) => TargetBuilding = building;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (!TargetBuilding.IsAlive())
            return;
        _frenzyButton.Owner.Active = TargetBuilding.IsMainBuiling;
        UIWarFrenzyGuidePopup.OpenWith(_frenzyButton, _disposables);
        _buildingThumbnail.SetData(TargetBuilding.BasicDataNode, TargetBuilding.Level);
        _titleText.SetTextSafe(_buildingThumbnail.LevelName);
        var row = TargetBuilding.LatestData.LevelData;
        var stats = UIBuildingLevelTable.StatsOf(row);
        for (var i = 0; i < _statList.Count; i++)
        {
            _statList[i].Owner.Active = i <= stats.Length;
            if (i < stats.Length)
                _statList[i].SetStatWithBonus(stats[i]);
            else if (i == stats.Length)
                _statList[i].SetData(StringTable.GetUIString("GodPower"), ((long)row.GodPower).ToThousandSeperated(), null);
        }
        _levels.Owner.Active = TargetBuilding.HasLevel;
        if (TargetBuilding.HasLevel)
            _levels.SetData(TargetBuilding);
    }
}
