namespace Verdanth;

/// <summary>Watches a building for a finished job that waits to be collected: training, healing or research.</summary>
public sealed class WorkBalloonControl(Building building) : BuildingBalloonControl(building)
{
    /// <summary>
    /// The job that waits to be collected; null for none. Also null once the server has been asked to end the job, until it is time to ask
    /// again.
    /// </summary>
    public TimerJob? Job => TimeJobManager.Instance.GetFinishWaitingJob(BuildingObjectId) is { } job && job.IsALotOfWaitting() ? job : null;

    public override string? GetIconPath() => Job?.Results[0].ImagePath;

    // Healed soldiers can be collected at any hospital, unless all hospitals are being upgraded.
    public override bool NeedToShowBalloon() =>
        Job is not null
        && (
            BuildingType != EBuildingType.Hospital
            || ConstructionManager.Instance.FindBuildings(EBuildingType.Hospital).Any(static one => !one.IsUnderConstruction)
        );

    protected override bool Take()
    {
        if (Job is not { } job)
            return false;
        // The results of healing are shown above every hospital.
        foreach (var workplace in ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>() ?? [])
            if (job.BelongsTo(workplace.ObjectId))
                UIBalloonAnimation.CreateBalloonAnimation(workplace, job);
        TimeJobManager.Instance.CollectJob(job);
        CheckBalloon();
        return true;
    }
}
