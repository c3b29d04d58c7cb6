/*
 * Fills the table `BuildingButtons.Actions`, which `BuildingButtons.Use` searches before its
 * `Popups`, so an entry made here wins over a window listed for the same button.
 */
using ClientNetwork;
using R3;

namespace Verdanth;

/// <summary>Registers what the buttons of the city's buildings do besides opening a window.</summary>
internal static class CityButtons
{
    public static void Register()
    {
        var actions = BuildingButtons.Actions;
        actions[EButtonType.Build] = static _ => ConstructionManager.OpenBuildingCenterPopup();
        // Relies on the four collect types having consecutive values, 20 to 23.
        for (var button = EButtonType.CollectFood; button <= EButtonType.CollectGold; button++)
            actions[button] = static building => BuildingBalloonManager.Instance.CollectByBuildingId(building.ObjectId);
        for (var button = EButtonType.AccelerateBuilding; button <= EButtonType.AccelerateResearch; button++)
        {
            // Must be a local of the loop's body: the lambdas would share `button` itself, which
            // is 14 once the loop ends.
            var isBuilding = button == EButtonType.AccelerateBuilding;
            // `is` binds before `==`: construction takes the first `BuildJob`, the other three the
            // first job of another kind, or null if there is none.
            actions[button] = building =>
                UIItemUsePopup.Open(
                    TimeJobManager
                        .Instance.FindTimerJobListByBuildingObjectId(building.ObjectId)
                        .FirstOrDefault(job => job is BuildJob == isBuilding)
                );
        }
        actions[EButtonType.Pub] = static _ => UISceneManager.Instance.OpenScene("Pub");
        actions[EButtonType.News] = static _ => BWKelvarManager.Instance.ShowCommunity();
        actions[EButtonType.Destroy] = static building =>
        {
            // Only the id is kept for the request, which waits for the popup's button event.
            var id = building.ObjectId;
            UIManager.Instance.OpenPopupAsync<UIPopupBase>(
                "UIBuildingDestroyPopup",
                popup => popup.SubscribeButtonEvents(_ => NetworkManager.Instance.SendToServer(new CS_BUILDING_DESTORY { data = [id] }))
            );
        };
    }
}
