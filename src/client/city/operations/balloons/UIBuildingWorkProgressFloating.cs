using Engine;

namespace Verdanth;

/// <summary>
/// How far a training, a research or a healing is, over its building. The barracks keeps it while it is selected; academy and hospital
/// give way to their buttons.
/// </summary>
public sealed class UIBuildingWorkProgressFloating : UIBuildingProgressFloating
{
    [Required]
    private UITimeJobTimerSlider _timeJobSlider = null!;

    protected override bool CheckActive() =>
        base.CheckActive() && Floatable is { } building && (!building.IsSelected || building.BuildingType.IsTrainingBuilding());

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (Floatable is not { } building)
            return;
        var job = TimeJobManager
            .Instance.FindTimerJobListByBuildingObjectId(building.ObjectId)
            .FirstOrDefault(static one => one is not BuildJob);
        _timeJobSlider.SetData(job, showStuff: job is not CureJob);
    }
}
