using DataCenter;

namespace Verdanth;

/// <summary>The window that tells what a building is and what each of its levels gives.</summary>
public sealed class UIBuildingInformationPopup : UIPopupBase, IBuildingPopup
{
    [Required]
    private UIBuildingThumbnail _buildingThumbnail;

    [Required]
    private List<UIStatItem> _statList;

    // Shown for buildings that have more than one level.
    [Required]
    private UIBuildingLevelTable _levels;

    // Opens the window about war frenzy. Shown for the temple.
    [Required]
    private UIORVEKButton _frenzyButton;

    /// <summary>To be set before the window opens.</summary>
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
