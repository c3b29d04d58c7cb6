using ClientNetwork;
using DataCenter;
using R3;

namespace Verdanth;

// Asks the server for new levels of buildings, and completes the work on them.
public sealed partial class ConstructionManager
{
    /// <summary>
    /// Begins a building's next level, or buys it at once for gems. True when the server has agreed; otherwise the player is told why not.
    /// </summary>
    public async Task<bool> Upgrade(Building building, bool instant)
    {
        if (building.UpgradeRefusal is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return false;
        }
        if (!instant && !BuildManager.Instance.CanConstruct())
        {
            OpenBuildingCenterPopup(building);
            return false;
        }
        var request = new CS_BUILDING_UPGRADE { objectId = building.ObjectId, byInstant = instant };
        var reply = await NetworkManager.Instance.Send<SC_BUILDING_UPGRADE>(request);
        if (reply?.result != EResultCS.Success)
            return false;
        ExitConstructionMode();
        if (!instant)
            TutorialManager.Instance.TryStartTutorialBuildingUpgrade(building);
        return true;
    }

    /// <summary>
    /// Opens the window of the builders. `reserved` is a building that waits for a builder: the window leads the player back to it.
    /// </summary>
    public static void OpenBuildingCenterPopup(VillageObject? reserved = null) =>
        UIManager.Instance.OpenPopupAsync<UIBuildingCenterPopup>("UIBuildingCenterPopup", popup => popup.SetData(reserved));

    /// <summary>
    /// Completes the work on a building and tells the player. `instant` is true when gems have bought the level, so that no work had begun.
    /// </summary>
    public void FinishWork(ObjectIdType building, bool isUpgrade, bool instant)
    {
        var done = EndConstruction(building, isUpgrade);
        if (done is not null && !(done is { IsMainBuiling: true, Level: > 1 } && TutorialManager.Instance.CelebratesTemple))
            ShowFinishBuildToast(done);
        TimeJobManager.Instance.CountPowerFrom(instant ? null : done?.Owner);
        UpdateBuildingUpradableEffect();
    }

    private static void ShowFinishBuildToast(Building building)
    {
        if (!building.HasLevel)
            UIToastManager.Instance.ShowToastFormat("BuildingCompeleteFirstLevel", building.BuildingName);
        else if (building.Level == 1)
            UIToastManager.Instance.ShowToastFormat("BuildingCompeleteFirst", building.BuildingName);
        else
            UIToastManager.Instance.ShowLatestToast(building, "BuildingCompeleteUpgrade", building.Level, building.BuildingName);
    }

    /// <summary>Updates the marks on buildings that can be upgraded.</summary>
    public void UpdateBuildingUpradableEffect()
    {
        foreach (var building in Tiler?.GetVillageObjects<Building>() ?? [])
            building.UpdateBuildingUpradableEffect();
    }
}
