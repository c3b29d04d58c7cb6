using R3;

namespace Verdanth;

/// <summary>
/// The base of the managers of training, research and healing. It keeps no jobs and no buildings: it looks them up, signals when one of its
/// jobs has changed, and lets the buildings show what goes on in them.
/// </summary>
public abstract class WorkManager<TSelf, TJob> : ComponentSingleton<TSelf>
    where TSelf : WorkManager<TSelf, TJob>, new()
    where TJob : TimerJob
{
    /// <summary>
    /// Raised when a job has begun, become shorter, run out or ended, and when new jobs may be possible, such as after an upgrade.
    /// </summary>
    public Signal OnUpdatedObservable { get; } = new();

    /// <summary>Raised when a job's time is over. The job then waits to be collected.</summary>
    public Signal<TJob> OnTimeJobDoneObservable { get; } = new();

    /// <summary>The buildings of the player's city where this work is done.</summary>
    public IEnumerable<Building> Workplaces =>
        ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>().Where(one => IsWorkplace(one.BuildingType)) ?? [];

    /// <summary>The jobs of this kind. A finished job stays until it is collected.</summary>
    protected static IEnumerable<TJob> Jobs => TimeJobManager.Instance.AllJobs.OfType<TJob>();

    /// <summary>Returns the job that runs in the building or waits there to be collected; null for none.</summary>
    public TJob? JobAt(Building building) => Jobs.FirstOrDefault(job => job.BelongsTo(building.ObjectId));

    /// <summary>Whether a job runs in the building whose time is not over.</summary>
    public bool IsInProgressAt(Building building) => JobAt(building)?.IsDone() == false;

    /// <summary>
    /// Raises `trigger` for every workplace whenever something has changed, so that what hangs above these buildings is updated.
    /// </summary>
    public void BindFloating(UIFloatingEventControl floating, EFloatingEventTriggerType trigger) =>
        OnUpdatedObservable.Listen(
            floating.Life,
            () =>
            {
                foreach (var building in Workplaces)
                    floating.ExecuteTrigger(trigger, building);
            }
        );

    protected abstract bool IsWorkplace(EBuildingType type);

    /// <summary>Tells the player that a job's time is over.</summary>
    protected abstract void TellDone(TJob job);

    /// <summary>Tells the player what a collected job has brought.</summary>
    protected abstract void TellReceived(TJob job);

    protected override void OnCreated()
    {
        base.OnCreated();
        TimeJobManager.Instance.OnInitTimerJob.OfType<TimerJob, TJob>().Subscribe(Life, Follow);
        TimeJobManager.Instance.OnJobsDropped.Listen(Life, Changed);
        ConstructionManager.Instance.OnTilerChanged.Where(static tiler => tiler is not null).Subscribe(Life, _ => Changed());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(Life, _ => Changed());
    }

    /// <summary>Updates what the buildings show, then raises `OnUpdatedObservable`.</summary>
    protected void Changed()
    {
        foreach (var building in Workplaces)
            ShowWork(building);
        OnUpdatedObservable.Raise();
    }

    protected virtual void ShowWork(Building building) =>
        building.SetWork(
            JobAt(building)?.IsDone() switch
            {
                null => EBuildingWork.Idle,
                false => EBuildingWork.Busy,
                true => EBuildingWork.Done,
            }
        );

    private void Follow(TJob job)
    {
        job.OnTimeReduced.Listen(_ => Changed());
        job.OnCanceled.Listen(_ => Changed());
        job.OnDone.Listen(_ =>
        {
            // Deselects the building, since its buttons would hide the balloon for collecting the job.
            if (Workplaces.Any(building => building.IsSelected && job.BelongsTo(building.ObjectId)))
                FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
            OnTimeJobDoneObservable.Raise(job);
            Changed();
            TellDone(job);
        });
        job.OnFinished.Listen(_ =>
        {
            Changed();
            TellReceived(job);
        });
        Changed();
    }
}
