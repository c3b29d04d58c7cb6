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
    /// Begins a building's next level, or buys it at once. The action runs when the server has agreed; whatever speaks against it is told
    /// to the player.
    /// </summary>
    public void Upgrade(Building? building, bool instant, Action<Building>? completed = null)
    {
        if (building is null)
            UIToastManager.Instance.ShowToast("Fail_BuildingUpgradeIsNotAvailable");
        else if (!instant && !BuildManager.Instance.CanConstruct())
            OpenBuildingCenterPopup(building);
        else if (!building.CanUpgrade())
            UIToastManager.Instance.ShowToast("Fail_BuildingUpgradeIsNotAvailable");
        else
            Ask(building).Forget();

        async Task Ask(Building asked)
        {
            var reply = await NetworkManager.Instance.Send<SC_BUILDING_UPGRADE>(
                new CS_BUILDING_UPGRADE { objectId = asked.ObjectId, byInstant = instant }
            );
            if (reply?.result != EResultCS.Success)
                return;
            ExitConstructionMode();
            completed?.Invoke(asked);
        }
    }

    /// <summary>Shows the builders. A building that waits for one is named, so that the player comes back to it.</summary>
    public static void OpenBuildingCenterPopup(VillageObject? reserved = null) =>
        UIManager.Instance.OpenPopupAsync<UIBuildingCenterPopup>("UIBuildingCenterPopup", popup => popup.SetData(reserved));

    /// <summary>Work on a building is over; for `instant` it never began.</summary>
    public void EndConstruction(ObjectIdType building, ETimeJobType type, bool instant)
    {
        if (type > ETimeJobType.UpgradeBuilding)
            return;
        var done = EndConstruction(building, type == ETimeJobType.UpgradeBuilding);
        if (done is not null)
            ShowFinishBuildToast(done);
        // The player's power rises when it has flown there.
        if (done is null || instant)
            GovernorManager.Instance.UpdateGodPower();
        else
            TrailEffectManager.Instance.TrailOnIncreaseCombatPower(done.Owner, GovernorManager.Instance.UpdateGodPower);
        UpdateBuildingUpradableEffect();
    }

    private static void ShowFinishBuildToast(Building building)
    {
        var id =
            !building.HasLevel ? "BuildingCompeleteFirstLevel"
            : building.Level == 1 ? "BuildingCompeleteFirst"
            : "BuildingCompeleteUpgrade";
        var text = StringTable.GetUIToastTextString(id);
        UIToastManager.Instance.ShowToast(
            id,
            id == "BuildingCompeleteUpgrade"
                ? StringUtil.SafeFormat(text, building.Level, building.BuildingName)
                : StringUtil.SafeFormat(text, building.BuildingName)
        );
    }

    /// <summary>The marks over buildings whose next level can be begun.</summary>
    public void UpdateBuildingUpradableEffect()
    {
        foreach (var building in Tiler?.GetVillageObjects<Building>() ?? [])
            building.UpdateBuildingUpradableEffect();
    }
}
