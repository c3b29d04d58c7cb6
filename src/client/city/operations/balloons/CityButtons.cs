/*
 * Fills the table in BuildingButtons.Actions with what a press on the build, collect, speed-up and
 * destroy buttons does for a given building. Entries are set by key, so a later registration for
 * the same button replaces the earlier one.
 */
using ClientNetwork;
using NetworkMessage;
using R3;

namespace Verdanth;

/// What the buttons of buildings do that belong to building and collecting.
internal static class CityButtons
{
    public static void Register()
    {
        var actions = BuildingButtons.Actions;
        actions[EButtonType.Build] = static _ => ConstructionManager.Instance.OpenBuildingCenterPopup();
        // Relies on the four collect buttons having consecutive values, 20 to 23. A value put
        // between them would get this action too.
        for (var button = EButtonType.CollectFood; button <= EButtonType.CollectGold; button++)
            actions[button] = static building => BuildingBalloonManager.Instance.CollectByBuildingId(building.ObjectId);
        for (var button = EButtonType.AccelerateBuilding; button <= EButtonType.AccelerateResearch; button++)
        {
            // Computed outside the action, because the loop variable is shared by all the actions
            // and has moved on when one runs. AccelerateBuilding takes the first BuildJob; the
            // other three take the first job that is not one.
            var isBuilding = button == EButtonType.AccelerateBuilding;
            actions[button] = building =>
            {
                // It may have ended while the button was there.
                if (TimeJobManager.Instance.FindTimerJobListByBuildingObjectId(building.ObjectId).FirstOrDefault(job => job is BuildJob == isBuilding) is { } job)
                    UIManager.Instance.OpenPopupAsync<UIItemUsePopup>("UIItemUsePopup", popup => popup.SetData(job)).Subscribe();
            };
        }
        actions[EButtonType.Destroy] = static building =>
        {
            // Read at the press, so the popup's callback keeps only the id and not the building.
            var id = building.ObjectId;
            UIManager.Instance.OpenPopupAsync<UIPopupBase>("UIBuildingDestroyPopup", popup => popup.SubscribeButtonEvents(_ => NetworkManager.Instance.SendToServer(new CS_BUILDING_DESTORY { data = [id] }))).Subscribe();
        };
    }
}
