using DataCenter;
using static Verdanth.ShortcutManager;

namespace Verdanth;

/// <summary>
/// The shortcuts that lead into the player's city: to a building, a job to speed up, something for a free builder to do, the build menu,
/// the research.
/// </summary>
internal static class CityShortcuts
{
    // Groups of buttons that do the same for the player in different buildings. If the named building cannot do it now, another one may.
    private static readonly EButtonType[][] SameUse =
    [
        [EButtonType.InfantryTraining, EButtonType.ArcherTraining, EButtonType.CalvaryTraining, EButtonType.SiegeMaker],
        [EButtonType.CollectFood, EButtonType.CollectWood, EButtonType.CollectStone, EButtonType.CollectGold],
        [EButtonType.SoldierCure],
    ];

    private static ConstructionManager Construction => ConstructionManager.Instance;
    private static UIToastManager Toasts => UIToastManager.Instance;

    private static bool IsInMyCity =>
        LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) && CameraManager.Instance.IsCurrentViewCityMine;

    public static void RegisterFlows(ShortcutManager shortcuts)
    {
        shortcuts.On(EShortcutCommand.SelectDesignatedBuilding, SelectDesignatedBuilding);
        shortcuts.On(EShortcutCommand.SelectLowestLevelBuilding, SelectLowestLevelBuilding);
        shortcuts.On(EShortcutCommand.UseAccelerateItem, UseAccelerateItem);
        shortcuts.On(EShortcutCommand.OpenBuildingLayerPopup, OpenBuildingLayerPopup);
        shortcuts.On(EShortcutCommand.OpenResearchPopup, OpenResearchTreePopup);
        shortcuts.On(EShortcutCommand.RecommandUpgradeBuilding, GoToWork);
    }

    // Selects a building and points at one of its buttons. For barracks that are training, the third parameter names the button; if that is
    // missing, it is the one for speeding up, since nothing else can be done then.
    private static async Task SelectDesignatedBuilding(ShortcutItem item, CancellationToken token)
    {
        if (!await ValidateViewInVillage(token))
            return;
        Enum.TryParse<EBuildingType>(item.Param(0), ignoreCase: true, out var type);
        var (building, guide) = FindAtWork(type, item.GuideTargetId);
        if (building is null)
        {
            Toasts.ShowToastFormat("Fail_NoBuildingInTheVillage", StringTable.GetBuildingNameString(item.Param(0)) ?? item.Param(0));
            return;
        }
        if (!await SelectBuilding(building, token))
            return;
        var isTraining = TrainingManager.Instance.IsInProgressAt(building);
        var whileTraining = item.Param(2).Length > 0 ? item.Param(2) : nameof(EButtonType.AccelerateSoldierTraining);
        ShortcutManager.Instance.HighlightGuide(isTraining ? whileTraining : guide);
    }

    // Returns the building of that type and the button to point at. While that building is being upgraded, another one that offers the same
    // is returned.
    private static (Building? Building, string Guide) FindAtWork(EBuildingType type, string guide)
    {
        var named = Construction.FindBuilding(type);
        var alike = SameUse.FirstOrDefault(group => group.Any(button => button.ToString() == guide));
        if (named is not { IsUnderConstruction: true } || alike is null)
            return (named, guide);
        var others =
            from one in Construction.Tiler?.GetVillageObjects<Building>() ?? []
            from button in BuildingButtons.Of(one)
            where alike.Contains(button)
            orderby one.Level descending
            select (one, button.ToString());
        return others.FirstOrDefault((named, guide));
    }

    private static async Task SelectLowestLevelBuilding(ShortcutItem item, CancellationToken token)
    {
        if (!await ValidateViewInVillage(token))
            return;
        if (Construction.FindLowestLevelBuilding() is not { } building)
            Toasts.ShowToast("TostTest_2", StringTable.GetUIToastTextString("Fail_NotBuildingShortCutCommand"));
        else if (await SelectBuilding(building, token))
            ShortcutManager.Instance.HighlightGuide(item.GuideTargetId);
    }

    private static async Task UseAccelerateItem(ShortcutItem item, CancellationToken token)
    {
        if (!await ValidateViewInVillage(token) || item.Read<EItemAccelerateType>(0) is not { } kind)
            return;
        if (ConstructionManager.FindJobFor(kind) is not { } job)
        {
            Toasts.ShowToast($"Fail_{item.Command}_{kind}");
            return;
        }
        if (Construction.Tiler?.GetVillageObjects<Building>().FirstOrDefault(one => job.BelongsTo(one.ObjectId)) is { } building)
            await CameraManager.Instance.FocusTo(building).WaitAsync(token);
        // The job may have ended while the camera was on its way.
        if (await Opened(UIItemUsePopup.Open(TimeJobManager.Instance.FindTimerJob(job.JobId)), token) is not null)
            ShortcutManager.Instance.HighlightGuide(item.GuideTargetId);
    }

    private static async Task OpenBuildingLayerPopup(ShortcutItem item, CancellationToken token)
    {
        using var block = UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, nameof(OpenBuildingLayerPopup));
        if (!await ValidateViewInVillage(token))
            return;
        if ((item.Param(0).Length == 0 ? EBuildingType.None : item.Read<EBuildingType>(0)) is not { } type)
            return;
        // The menu has nothing to offer while the last building that the city may have of that kind is going up.
        var site = Construction.FindBuildings(type).FirstOrDefault(static one => one is { IsUnderConstruction: true, IsUpgrading: false });
        if (site is not null && !Construction.CanBuildBuildingOfType(type))
        {
            await SelectBuilding(site, token);
            return;
        }
        if (await Opened(UIBuildingConstructionLayerPopup.Open(type), token) is not { } menu)
            return;
        if (type == EBuildingType.None)
            menu.SelectCategory(EBuildingCategory.Economy);
        else if (menu.GetBuildingButtonData(type) is { } card)
            IndicatorManager.Instance.FocusQuest(
                card.Owner,
                UIManager.EAnchorPreset.CenterTop,
                effect: false,
                guideEffectId: "NewBuilding"
            );
    }

    private static async Task OpenResearchTreePopup(ShortcutItem item, CancellationToken token)
    {
        UIManager.Instance.CloseAll();
        var research = ResearchManager.Instance;
        if (research is { IsDone: true, RunningTimeJob: { } done })
            TimeJobManager.Instance.ImmediateJob(done.JobId);
        if (Construction.FindBuilding(EBuildingType.Academy) is not { } academy)
        {
            Toasts.ShowToast("Failed_NoneAcademyInsideTheVillage");
            return;
        }
        if (academy.IsUnderConstruction)
        {
            Toasts.ShowToast(academy.IsUpgrading ? "Failed_ShowResearch_AcademyUpgrade" : "Failed_NoneAcademyInsideTheVillage");
            if (await ValidateViewInVillage(token))
                await CameraManager.Instance.FocusTo(academy).WaitAsync(token);
            return;
        }
        var focus = item.Param(0).Length > 0 ? item.Param(0) : research.GetFirstResearchable()?.Id;
        _ = UIManager.Instance.OpenPopupAsync<UIResearchTreePopup>("UIResearchTreePopup", popup => popup.SetData(focus));
    }

    private static async Task GoToWork(ShortcutItem item, CancellationToken token)
    {
        if (await ValidateViewInVillage(token))
            Construction.GoToWork();
    }

    // Closes everything, and moves the camera to the player's city. False when the camera's flight was interrupted.
    private static async Task<bool> ValidateViewInVillage(CancellationToken token)
    {
        UIManager.Instance.CloseAll();
        await UISceneManager.Instance.ShowLand().WaitAsync(token);
        if (!IsInMyCity)
        {
            await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).WaitAsync(token);
            // If the city has reached a new age meanwhile, that is celebrated first.
            await Wait.NextFrame(token);
            await Wait.Until(static () => Construction.Tiler is not { IsChangingAge: true }, token);
        }
        return LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);
    }

    // Moves the camera to the building, and selects it as a touch would. False when the building is gone by then, or the camera is
    // elsewhere.
    private static async Task<bool> SelectBuilding(Building building, CancellationToken token)
    {
        const double SecondTrySeconds = 0.5;
        await CameraManager.Instance.FocusTo(building).WaitAsync(token);
        // The city takes a moment to come into close view after a flight from the map.
        if (!IsInMyCity)
            await Wait.Seconds(SecondTrySeconds, token);
        if (building.IsDead || !IsInMyCity)
            return false;
        building.CosmeticReverseSelector();
        return true;
    }
}
