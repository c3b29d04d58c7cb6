using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// What training, research and healing share. Such a manager keeps no jobs and no buildings: it looks them up, tells when one of its jobs
/// has changed, and lets its buildings show what goes on in them.
/// </summary>
public abstract class WorkManager<TSelf, TJob> : ComponentSingleton<TSelf>
    where TSelf : WorkManager<TSelf, TJob>, new()
    where TJob : TimerJob
{
    /// <summary>A job began, became shorter, ran out or ended, or what can be started has changed.</summary>
    public Signal OnUpdatedObservable { get; } = new();

    /// <summary>A job's time ran out: it waits to be collected.</summary>
    public Signal<TJob> OnTimeJobDoneObservable { get; } = new();

    /// <summary>The buildings of the player's city where this work is done.</summary>
    public IEnumerable<Building> Workplaces =>
        ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>().Where(one => IsWorkplace(one.BuildingType)) ?? [];

    /// <summary>A job counts until it is collected or given up.</summary>
    protected static IEnumerable<TJob> Jobs => TimeJobManager.Instance.AllJobs.OfType<TJob>();

    /// <summary>The job that runs in a building or waits there; null for none.</summary>
    public TJob? JobAt(Building building) => Jobs.FirstOrDefault(job => job.BelongsTo(building.ObjectId));

    /// <summary>A job runs in that building, and its time is not over.</summary>
    public bool IsInProgressAt(Building building) => JobAt(building)?.IsDone() == false;

    /// <summary>Each change becomes an event of floating interface for every workplace.</summary>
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

    /// <summary>Brings the buildings' looks up to date, then tells those who listen.</summary>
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
            // The buttons of a selected building would hide what waits over it now.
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
