/*
 * Carries out a press on one of the selected building's buttons. OnClickButton receives the
 * button's exact type, folds it with GroupOf and then opens a popup or asks a manager to act.
 * Speed-up buttons first look up the running job through JobOf, because the list of buttons may be
 * older than the job's end.
 */
using Engine;
using ClientNetwork;
using NetworkMessage;
using R3;

namespace Verdanth;

// What each button does.
public sealed partial class UIBuildingBalloonButtonsFloating
{
    /// <summary>
    /// Handed to each UIBalloonButton as its click action by UpdateProperty.
    /// </summary>
    private void OnClickButton(EButtonType type)
    {
        // Without a building nothing happens, and the touch is not released either.
        if (Building is not { } building) return;
        switch (type.GroupOf())
        {
            case EButtonType.Infomation: Open<UIBuildingInformationPopup>("UIBuildingInformationPopup", popup => popup.TargetBuilding = building); break;
            // Also reached by UpgradeAge2 to UpgradeAge5, which GroupOf turns into Upgrade.
            case EButtonType.Upgrade: Open<UIBuildingUpgradePopup>("UIBuildingUpgradePopup", popup => popup.SetData(building)); break;
            case EButtonType.AccelerateBuilding or EButtonType.AccelerateSoldierTraining or EButtonType.AccelerateSoldierCure or EButtonType.AccelerateResearch:
                // It may have ended while the button was there.
                if (JobOf(building, type) is { } job) Open<UIItemUsePopup>("UIItemUsePopup", popup => popup.SetData(job));
                else UpdateProperty();
                break;
            // Collects however little there is. A building whose goods have already been asked for
            // is ignored until the server answers.
            case >= EButtonType.CollectFood and <= EButtonType.CollectGold: BuildingBalloonManager.Instance.CollectByBuildingId(building.ObjectId); break;
            case EButtonType.Build: Construction.OpenBuildingCenterPopup(); break;
            case EButtonType.Research: Open("UIResearchTreePopup"); break;
            case EButtonType.SoldierCure: Open("UIHospitalPopup"); break;
            // The four training buttons share one popup, which is opened by its id alone.
            case EButtonType.InfantryTraining or EButtonType.CalvaryTraining or EButtonType.ArcherTraining or EButtonType.SiegeMaker: Open("UISoldierTraining"); break;
            case EButtonType.Shop: Open("UIShopPopup"); break;
            case EButtonType.VIPShop: Open("UIVipPopupStoreVip"); break;
            case EButtonType.SpecialShop: Open("UISpecialShopPopup"); break;
            case EButtonType.ObservationPost: Open("UIScoutInfoPopup"); break;
            case EButtonType.Rally: Open("UIRallyPopup"); break;
            case EButtonType.BuffList: Open("UITempleBuffListPopup"); break;
            case EButtonType.Wall: Open("UIBuildingWallPopup"); break;
            case EButtonType.Memorial: Open("UIMemorialInfoPopup"); break;
            case EButtonType.Assist: Open("UIAssistPopup"); break;
            case EButtonType.Destroy:
                // The callback keeps the id, not the building. The request is sent only when the
                // popup's button event comes.
                var id = building.ObjectId;
                Open<UIPopupBase>("UIBuildingDestroyPopup", popup => popup.SubscribeButtonEvents(_ => NetworkManager.Instance.SendToServer(new CS_BUILDING_DESTORY { data = [id] })));
                break;
        }
        // Each case ends with break, so the touch is released after every press that had a
        // building, also when a speed-up found no job.
        FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
    }

    /// <summary>
    /// The three other speed-up types are not told apart: each takes the building's first job that
    /// is not a BuildJob. An academy's research is thus found even if a BuildJob stands before it
    /// in the list.
    /// </summary>
    private static TimerJob? JobOf(Building building, EButtonType type) => type == EButtonType.AccelerateBuilding
        ? TimeJobManager.Instance.GetBuildJob(building.ObjectId)
        : TimeJobManager.Instance.FindTimerJobListByBuildingObjectId(building.ObjectId).FirstOrDefault(static job => job is not BuildJob);

    private static void Open(string id) => UIManager.Instance.OpenPopupAsync(id).Subscribe();
    private static void Open<T>(string id, Action<T> prepare) where T : class => UIManager.Instance.OpenPopupAsync(id, prepare).Subscribe();
}
