using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Soldiers that are trained or healed, or something that the academy has found out: work that waits for the player after its time. One tap
/// takes it.
/// </summary>
public sealed class WorkBalloonControl(Building building) : BuildingBalloonControl(building)
{
    /// <summary>What waits here; null again as soon as the server has been asked for it.</summary>
    public TimerJob? Job => TimeJobManager.Instance.GetFinishWaitingJob(BuildingObjectId) is { } job && job.IsALotOfWaitting() ? job : null;

    public override string? GetIconPath() => Job?.Results[0].ImagePath;

    // Healed soldiers leave by any hospital that is not being upgraded.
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
        // The healed come out of every hospital.
        foreach (var workplace in ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>() ?? [])
            if (job.BelongsTo(workplace.ObjectId))
                UIBalloonAnimation.CreateBalloonAnimation(workplace, job);
        TimeJobManager.Instance.CollectJob(job);
        CheckBalloon();
        return true;
    }
}
