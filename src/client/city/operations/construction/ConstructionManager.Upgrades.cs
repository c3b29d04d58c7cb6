using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

// New levels: asked for, and finished.
public sealed partial class ConstructionManager
{
    /// <summary>
    /// Begins a building's next level, or buys it at once. True when the server has agreed; whatever speaks against it is told to the
    /// player.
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

    /// <summary>Shows the builders. A building that waits for one is named, so that the player comes back to it.</summary>
    public static void OpenBuildingCenterPopup(VillageObject? reserved = null) =>
        UIManager.Instance.OpenPopupAsync<UIBuildingCenterPopup>("UIBuildingCenterPopup", popup => popup.SetData(reserved));

    /// <summary>Ends the work on a building and tells the player. With `instant` gems have bought the level, and no work had begun.</summary>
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

    /// <summary>The marks over buildings whose next level can be begun.</summary>
    public void UpdateBuildingUpradableEffect()
    {
        foreach (var building in Tiler?.GetVillageObjects<Building>() ?? [])
            building.UpdateBuildingUpradableEffect();
    }
}
