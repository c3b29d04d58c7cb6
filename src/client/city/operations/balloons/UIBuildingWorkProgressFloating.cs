namespace Verdanth;

/// <summary>
/// The progress bar of training, research or healing, above its building. A selected barracks keeps the bar; academy and hospital hide it
/// to make room for their buttons.
/// </summary>
public sealed class UIBuildingWorkProgressFloating : UIBuildingProgressFloating
{
    [Required]
    private UITimeJobTimerSlider _timeJobSlider;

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
