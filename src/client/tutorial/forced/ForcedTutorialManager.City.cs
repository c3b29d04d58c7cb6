using DataCenter;
using static DataCenter.EForcedTutorialAction;

namespace Verdanth;

// The script's actions in the player's city.
public sealed partial class ForcedTutorialManager
{
    private static ConstructionManager Construction => ConstructionManager.Instance;
    private static UIBuildingConstructionLayerPopup? BuildMenu => Windows.GetOpenedUI<UIBuildingConstructionLayerPopup>();
    private static bool IsInPub => UISceneManager.Instance.CurrentUIScene is UIPubScene;

    private void AddCityActions()
    {
        On(EnterConstructionMode, OpenBuildMenu);
        On(SelectConstructionUI, ChooseBuilding);
        On(ChangeConstructionCategory, static given => BuildMenu?.SelectCategory((EBuildingCategory)given.Whole(0)));
        On(BuildingBatch, PlaceBuilding);
        On(FocusBuilding, static (given, token) => LookAt(given.Name<EBuildingType>(0), token));
        On(SelectBuilding, Select);
        On(StartConstruction, ConfirmBuilding);
        On(UpgradeConstruction, LetBuild);
        On(WaitConstruction, static (given, token) => Wait.Until(() => !IsBeingBuilt(given.Name<EBuildingType>(0)), token));
        On(ShowAcquireBalloon, static given => BuildingBalloonManager.Instance.ShowAcquireBalloon(given.Name<EBuildingType>(0), true));
        On(RevertAcquireBalloon, static given => BuildingBalloonManager.Instance.ShowAcquireBalloon(given.Name<EBuildingType>(0), false));
        On(GuideBuildingPubChestType, PressChest);
        On(CheckTimeJob, WatchJob);
        On(CheckConstruction, SkipPlacing);
        On(CheckBuildingLevel, ExpectLevel);
        On(
            WaitVillageView,
            static (_, token) =>
                TutorialScreen.Expect(static () => !VillageManager.Instance.PrepareEffectRender && Hud is not null, "the city", token)
        );
    }

    private static bool IsBeingBuilt(EBuildingType type) => Construction.FindBuildings(type).Any(static one => one.IsUnderConstruction);

    private static async Task<Building?> LookAt(EBuildingType type, CancellationToken token)
    {
        if (!LODViewResource.IsVillageView(View.CurrentLod))
            await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).WaitAsync(token);
        var building = Construction.FindBuilding(type) ?? Construction.Tiler?.SelectedVillageObject as Building;
        if (building is not null)
            await View.FocusTo(building).WaitAsync(token);
        return building;
    }

    private static async Task Select(TutorialParameter given, CancellationToken token)
    {
        var building = await LookAt(given.Name<EBuildingType>(0), token);
        building?.CosmeticReverseSelector();
        if (building is null or { IsSelected: true })
            return;
        await Wait.Seconds(DefaultDelay, token);
        building.CosmeticReverseSelector();
    }

    // Opens the building menu and points at the building's card. `SelectConstructionUI` then waits until the player presses it.
    private static async Task OpenBuildMenu(TutorialParameter given, CancellationToken token)
    {
        var type = given.Name<EBuildingType>(0);
        _ = UIBuildingConstructionLayerPopup.Open(type);
        await TutorialScreen.Expect(() => BuildMenu?.GetBuildingButtonData(type) is not null, "the building menu", token);
        BuildMenu!.ScrollToBuildingButton(type);
        TutorialScreen
            .GuideOn(BuildMenu.GetBuildingButtonData(type)!.Button.Owner)!
            .PlayGuideEffect(UIManager.EAnchorPreset.CenterTop, UIManager.EAnchorPreset.CenterTop);
    }

    private static async Task ChooseBuilding(TutorialParameter given, CancellationToken token)
    {
        var type = given.Name<EBuildingType>(1);
        await TutorialScreen.Expect(static () => BuildMenu is not null, "the building menu", token);
        if (BuildMenu!.GetBuildingButtonData(type) is null)
            BuildMenu.SelectCategory(DataContext.Tables.BuildingBasic.GetDataNode(type)!.Category);
        BuildMenu.ScrollToBuildingButton(type);
        await TutorialScreen.Press(Card, given[1], given.Number(0, DefaultDelay), token);

        GuideEffect? Card() => TutorialScreen.GuideOn(BuildMenu?.GetBuildingButtonData(type)?.Button.Owner);
    }

    // Moves the new building to the given cell, or to the nearest free one.
    private static async Task PlaceBuilding(TutorialParameter given, CancellationToken token)
    {
        await TutorialScreen.Expect(static () => Construction.Tiler is { IsTemporaryConstructionMode: true }, "a new building", token);
        var tiler = Construction.Tiler!;
        var building = tiler.SelectedVillageObject!;
        var cell = tiler.FindEmptyGridPosition(building.Size, (int)given.Id("x"), (int)given.Id("y"));

        // The first move of a drag sets the distance between finger and building. The next ones keep it.
        tiler.OnMoving(building, building.Owner.Position);
        tiler.OnMoving(building, tiler.GridPositionToWorldPosition(cell));
        tiler.OnMovingEnd(building);
        await View.FocusTo(building).WaitAsync(token);
    }

    private static Task ConfirmBuilding(TutorialParameter given, CancellationToken token)
    {
        Construction.OnBuildConfirmBtnClicked();
        return ExpectWork(given, token);
    }

    // Waits for the player to start the work. A new building can be placed anywhere first. If the player cancels it, the script goes back
    // to the step that opens the building menu.
    private async Task LetBuild(TutorialParameter given, CancellationToken token)
    {
        if (Construction.Tiler is not { IsTemporaryConstructionMode: true })
        {
            await ExpectWork(given, token);
            return;
        }
        using (LetPlace())
            await Wait.Until(static () => Construction.Tiler is not { IsTemporaryConstructionMode: true }, token);
        var isStarted = await Wait.AtMost(Wait.Until(() => IsBeingBuilt(given.Name<EBuildingType>(0)), token), AnswerSeconds);
        token.ThrowIfCancellationRequested();
        if (!isStarted)
            _jumpTo = Array
                .FindLast(
                    CurrentTemplate!.StepList,
                    step => step.Order < CurrentOrder && step.ActionList.Any(static one => one.Action == nameof(EnterConstructionMode))
                )
                ?.Order;
    }

    private static Task ExpectWork(TutorialParameter given, CancellationToken token) =>
        TutorialScreen.Expect(() => IsBeingBuilt(given.Name<EBuildingType>(0)), $"work on {given.Text}", token);

    private static async Task ExpectLevel(TutorialParameter given, CancellationToken token)
    {
        var type = given.Name<EBuildingType>(0);
        await Wait.Until(() => IsReached() || !IsBeingBuilt(type), token);
        await TutorialScreen.Expect(IsReached, given.Text, token);

        bool IsReached() => Construction.FindBuilding(type)?.Level >= given.Whole(1);
    }

    // Waits until the player has pressed the named button of a chest, or any other of its buttons when that one is not offered.
    private static Task PressChest(TutorialParameter given, CancellationToken token)
    {
        return TutorialScreen.Press(Way, given[1], given.Number(0, DefaultDelay), token);

        GuideEffect? Way()
        {
            var pub = UISceneManager.Instance.CurrentUIScene as UIPubScene;
            var named = pub?.Chests.FirstOrDefault(chest => chest.Data?.ChestType == given.Name<EChestType>(1))?.Owner.ChildAt(given[2]);
            return TutorialScreen.GuideOn(
                named is { Active: false } ? named.Parent!.Children.FirstOrDefault(static one => one.Active) : named
            );
        }
    }

    // When builders already work on the building, as after a restart, the script goes on behind the given step.
    private void SkipPlacing(TutorialParameter given)
    {
        if (IsBeingBuilt(given.Name<EBuildingType>(0)))
            _jumpTo = given.Whole(1) + 1;
    }

    // Waits until there is a job of the given type, and then watches it while the script goes on. When the job is done, the script jumps
    // behind the given step, unless it has come that far by itself.
    private async Task WatchJob(TutorialParameter given, CancellationToken token)
    {
        var (type, last) = (given.Name<ETimeJobType>(0), given.Whole(1));
        await TutorialScreen.Expect(() => Job() is not null, $"work of the kind {type}", token);
        _templateLife.Run(async watching =>
        {
            var wasDone = IsDone();
            await Wait.Until(IsDone, watching);
            if (CurrentOrder > last)
                return;
            if (!wasDone)
                Windows.TutorialCloseHierarchyUI("UIYesNoPopup");
            _jumpTo = last + 1;
        });

        TimerJob? Job() => TimeJobManager.Instance.GetTimerJob(type) ?? TimeJobManager.Instance.GetFinishWaitingJob(type);
        bool IsDone() => Job()?.IsDone() ?? true;
    }
}
