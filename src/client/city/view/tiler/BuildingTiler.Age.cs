namespace Verdanth;

// The change to a new age: building after building takes on its new look, while the camera watches.
public sealed partial class BuildingTiler
{
    /// <summary>Whether the change to a new age is being shown.</summary>
    public bool IsChangingAge { get; private set; }

    /// <summary>Whether something is selected or being placed, or the change to a new age is being shown.</summary>
    public bool HoldsAttention => IsChangingAge || SelectedVillageObject is not null;

    /// <summary>
    /// Shows the change to the city's new age. Ends when the player can use camera and interface again. Does nothing while the change is
    /// being shown.
    /// </summary>
    public async Task StartAgeChange()
    {
        if (IsChangingAge)
            return;
        IsChangingAge = true;
        var (ui, scenes, settings, look) = (
            UIManager.Instance,
            UISceneManager.Instance,
            CameraSettingResource.Instance,
            BuildingResource.Instance
        );
        ui.ClosePopupAll();
        ui.CloseLayerPopup();
        ConstructionManager.Instance.OnBuildCancelBtnClicked();
        UnselectBuilding();
        var camera = CameraManager.Instance.LockCamera("AgeChange");
        using var sun = Daylight.Current.Holds.Take(Use, "AgeChange");
        var hadFloatings = ui.AreFloatingsEnabled.Value;
        ui.SetEnableFloatings(false);
        scenes.ChangeHudStateInAgeChangingTime(true);
        try
        {
            var pictures = Village.LoadBuildings(Use.Token);
            await settings.TryCameraAction(CameraActionTargetType.AgeChangeStarted);
            await pictures;
            UIToastManager.Instance.ClosePassing();
            // The message about the temple's new level would cover the temple's tower.
            UIToastManager.Instance.CloseToast("BuildingCompeleteUpgrade");
            Village.BuildCastle();
            Village.PlaceInvisibles();
            Village.MoveFires();
            foreach (var decoration in GetVillageObjects<Decoration>())
                decoration.ChangeAge(Age, _relationship);
            foreach (var building in InOrder())
            {
                if (!building.IsAlive())
                    continue;
                building.ChangeAge(Age, _relationship);
                if (building.IsInvisible)
                    continue;
                building.BindEvent(OnSelect, OnMoving, OnMovingEnd);
                if (!building.IsShowNextAgeEffect)
                    continue;
                building.PlayRisingEffect();
                await Wait.Seconds(look.BuildingRisingFxDelay, Use.Token);
            }
            await Wait.Seconds(look.UnLockNextAgeStart, Use.Token);
            if (Array.Find(InOrder(), static one => one.IsMainBuiling) is { } temple)
                ShortEffect.Play("CityNewAge", new System.Numerics.Vector3(temple.GetWorldPosition(), 0), 1);
            await scenes.StartAgeChangingEffect(look.UnLockNextAgeDuration).WaitAsync(Use.Token);
            await settings.TryCameraAction(CameraActionTargetType.AgeChangeEnded);
        }
        finally
        {
            IsChangingAge = false;
            camera.Dispose();
            if (!GameStarter.GameWillExit)
            {
                scenes.ChangeHudStateInAgeChangingTime(false);
                ui.SetEnableFloatings(hadFloatings);
            }
        }
    }

    // Returns the buildings row by row, the front row first.
    private Building[] InOrder() =>
        [.. GetVillageObjects<Building>().OrderBy(static one => one.GridPosition.Y).ThenBy(static one => one.GridPosition.X)];
}
