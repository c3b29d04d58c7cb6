/*
 * Shows the build job of one building as a bar that follows selection and dragging. Events from
 * ConstructionManager lead to UpdateProperty, which picks the offset and hands the job to the
 * slider, and then to UpdateActive. UIBuildingWorkProgressFloating extends both CheckActive and
 * UpdateProperty, so a change to either reaches its bar too.
 */
using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>The progress bar above a building that is built or upgraded.</summary>
public class UIBuildingProgressFloating : UIFloatingTypeBase<Building>
{
    private UITimerSlider? _progressSlider;

    // The bar hangs higher above a selected building, since the building's name is then below the bar.
    private Vector2 _offsetAlone,
        _offsetOverName;

    protected override Vector2 Settle(Vector2 point, float unit) => OverBuilding.Settle(Floatable, point, FollowedOnScreen, unit);

    protected override void BindActive(Lifetime until)
    {
        var construction = ConstructionManager.Instance;
        // Selection changes the offset, and moving changes the State that CheckActive reads, so
        // all four events share one handler.
        construction
            .OnSelect.Merge(construction.OnUnselect)
            .Merge(construction.OnMoving)
            .Merge(construction.OnMovingResult)
            .Where(one => one == Floatable)
            .Subscribe(
                until,
                _ =>
                {
                    UpdateProperty();
                    UpdateActive();
                }
            );
    }

    protected override bool CheckActive() =>
        Floatable is { State: not EBuildingState.Moving } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void UpdateProperty()
    {
        SetOffsetFromTarget(Floatable is { IsSelected: true } ? _offsetOverName : _offsetAlone);
        // With no build job the slider is left as it was.
        if (Floatable is { } building && TimeJobManager.Instance.GetBuildJob(building.ObjectId) is { } job)
            _progressSlider.OrNull()?.SetData(job);
    }
}
