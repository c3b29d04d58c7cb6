namespace Verdanth;

/// <summary>The window with the cracks, passes and sanctuaries that the alliance holds, grouped by world.</summary>
public sealed class UIAllianceOccupiedBuildingPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _worldGroups;

    [Required]
    private SceneObject _empty;

    private List<OccupiedObjectGroupData> _occupiedBuildingGroupList = [];

    /// <summary>Fetches the buildings that the alliance holds, then opens the window.</summary>
    public static async Task Open()
    {
        var alliance = AllianceManager.Instance;
        if (
            await UIManager.Instance.AskBeforeOpening("UIAllianceOccupiedBuildingPopup", alliance.RequestOccupiedBuildingList) is { } worlds
            && alliance.IsJoined
        )
            _ = UIManager.Instance.OpenPopupAsync<UIAllianceOccupiedBuildingPopup>(
                "UIAllianceOccupiedBuildingPopup",
                popup => popup.SetData(worlds)
            );
    }

    public void SetData(List<OccupiedObjectGroupData> occupiedBuildingGroupList) => _occupiedBuildingGroupList = occupiedBuildingGroupList;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        ShowWorlds(_occupiedBuildingGroupList);
    }

    /// <summary>Requests and shows the list anew. Called when the alliance has won or lost a place.</summary>
    public async Task Refresh()
    {
        if (await AllianceManager.Instance.RequestOccupiedBuildingList() is { } worlds && IsStillOpen)
            ShowWorlds(worlds);
    }

    private void ShowWorlds(List<OccupiedObjectGroupData> worlds)
    {
        _empty.Active = worlds.Count == 0;
        _worldGroups.AddOrUpdateItems<UIAllianceOccupiedBuildingWorldGroup>(
            worlds.Count,
            (index, block) => block.SetData(worlds[index].serverId, worlds[index].occupiedBuildings)
        );
    }
}
