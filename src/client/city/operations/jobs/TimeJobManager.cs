using ClientNetwork;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>Keeps the jobs that the server runs for the player's city: building, training, research and healing.</summary>
public sealed class TimeJobManager : ComponentSingleton<TimeJobManager>
{
    private const float CheckSeconds = 0.1f;

    private readonly Dictionary<ObjectIdType, TimerJob> _jobs = [];

    // Jobs whose time is over, but which the server has not ended yet.
    private readonly Dictionary<ObjectIdType, TimerJob> _finishWaitingjobs = [];

    // Jobs that wait until the city's buildings are shown and, after the login, the camera has come there.
    private readonly Dictionary<ObjectIdType, TimeJobData> _waitingForCity = [];

    /// <summary>The functions that create a job from the server's data, by the type of job. Features add theirs.</summary>
    public Dictionary<ETimeJobType, Func<TimeJobData, TimerJob>> Kinds { get; } = [];

    /// <summary>Raised for each new job, once it runs. The managers of builders, training, research and healing listen to it.</summary>
    public Subject<TimerJob> OnInitTimerJob { get; } = new();

    /// <summary>
    /// Raised when the server has listed all jobs anew, before those jobs are added. The jobs known so far are dropped; they neither finish
    /// nor are cancelled.
    /// </summary>
    public Signal OnJobsDropped { get; } = new();

    /// <summary>The jobs that run, and those that wait to be collected.</summary>
    public IEnumerable<TimerJob> AllJobs => _jobs.Values.Concat(_finishWaitingjobs.Values);

    protected override void OnCreated()
    {
        base.OnCreated();
        Life.Add(Util.PeriodicCall(ProcessJobs, CheckSeconds));
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        Clear();
    }

    // --- Messages from the server

    /// <summary>Replaces all jobs by those that the server lists.</summary>
    public void InitJobs(IEnumerable<TimeJobData> jobs)
    {
        Clear();
        OnJobsDropped.Raise();
        foreach (var one in jobs)
            NewJob(one);
    }

    /// <summary>
    /// Adds a job. The job waits until the city's buildings are shown, since it needs its building, and until the camera has come there
    /// after the login.
    /// </summary>
    public void NewJob(TimeJobData data)
    {
        if (VillageManager.Instance.MyVillageInitialized)
            Begin(data);
        else
            _waitingForCity[data.jobObjectId] = data;
    }

    /// <summary>Whether jobs still wait for the city's buildings and the camera, after the login.</summary>
    public bool IsWaitingForCity => _waitingForCity.Count > 0;

    public void UpdateJob(TimeJobData data)
    {
        if (_jobs.TryGetValue(data.jobObjectId, out var job))
            job.OnUpdate(data);
        else if (_waitingForCity.ContainsKey(data.jobObjectId))
            _waitingForCity[data.jobObjectId] = data;
    }

    /// <summary>Removes a job that the server no longer has. If its time was not over, the job was cancelled.</summary>
    public void FlushJob(ObjectIdType id)
    {
        _waitingForCity.Remove(id);
        if (_jobs.Remove(id, out var running))
        {
            if (running.IsDone())
                running.OnFinish();
            else
                running.OnCancel();
        }
        else if (_finishWaitingjobs.Remove(id, out var waiting))
            waiting.OnFinish();
    }

    public void FlushFinishWaitingJobs(IEnumerable<ObjectIdType> ids)
    {
        foreach (var id in ids)
            if (_finishWaitingjobs.Remove(id, out var job))
                job.OnFinish();
    }

    /// <summary>Collects a job without a tap on its balloon: from a window, or after gems have ended the job.</summary>
    public void ImmediateJob(ObjectIdType id)
    {
        if (_jobs.Remove(id, out var running))
            _finishWaitingjobs[id] = running;
        if (!_finishWaitingjobs.TryGetValue(id, out var job))
            return;
        if (job.IsALotOfWaitting())
            Finish([job]);
    }

    /// <summary>Asks the server for what a finished job has brought.</summary>
    public void CollectJob(TimerJob job) => Finish([job]);

    /// <summary>Updates the player's power once an effect has flown from `place` to the counter; at once when `place` is null.</summary>
    public void CountPowerFrom(SceneObject? place)
    {
        if (place.IsAlive())
            TrailEffectManager.Instance.TrailOnIncreaseCombatPower(place, GovernorManager.Instance.HoldGodPower().Dispose);
        else
            GovernorManager.Instance.UpdateGodPower();
    }

    // --- Speeding up jobs

    /// <summary>
    /// Shortens a job with hourglasses, which are items: from the inventory, out of a crate, or bought in the store. Asks the player first
    /// when much of the hourglasses' time would be lost.
    /// </summary>
    public void AccelerateJob(ObjectIdType id, ItemNormal item, int count)
    {
        if (FindTimerJob(id) is not { } job || item.Content.AccelerateInfoNode is not { } hourglass)
            return;
        var wasted = TimeSpan.FromSeconds((double)hourglass.AccelerateTime * count) - (job.GetReduceEndTime() - TimeUtil.Now);
        if (ForcedTutorialManager.IsLeading || wasted.TotalMilliseconds <= EGeneralSetting.AccelerateItemTimeOver.GetNodeValue())
            Send();
        else
            UIManager.Instance.OpenPopupAsync<UIPopupBase>(
                "UIPopupWarningExceedAccelerationTime",
                popup =>
                {
                    popup.OverrideDesc = StringUtil.SafeFormat(
                        StringTable.GetUIPopupTextString("UIPopupWarningExceedAccelerationTime"),
                        Math.Ceiling(wasted.TotalMinutes)
                    );
                    popup.SubscribeButtonEvents(_ => Send());
                }
            );

        // The job may have ended while the player was being asked.
        void Send()
        {
            if (FindTimerJob(id) is null)
                return;
            if (item is { IsOwnItem: true, SelectRewardTarget: null })
                job.Accelerate(item.TemplateId, count);
            else if (item.IsOwnItem)
                NetworkManager.Instance.SendToServer(
                    new CS_ACCELERATE_RESUPPLY_BY_SELECT
                    {
                        timeJobOID = id,
                        selectItemOID = item.ItemObjectId,
                        index = item.SelectIndex,
                        amount = count,
                    }
                );
            else if (DataContext.Tables.StoreNormal.GetDataNode(item.Id) is { } goods)
                NetworkManager.Instance.SendToServer(
                    new CS_ACCELERATE_GOODS_BUY_AND_USE
                    {
                        timeJobOID = id,
                        goodsTID = goods.TemplateId,
                        amount = count,
                    }
                );
        }
    }

    // --- Finding jobs

    public TimerJob? FindTimerJob(ObjectIdType jobId) => _jobs.GetValueOrDefault(jobId);

    public IEnumerable<TimerJob> FindTimerJobListByBuildingObjectId(ObjectIdType building) =>
        _jobs.Values.Where(job => job.BelongsTo(building));

    /// <summary>Returns the building's first running job for which `fits` is true; null for none.</summary>
    public TimerJob? FindFirstJob(ObjectIdType building, Predicate<TimerJob>? fits = null)
    {
        foreach (var (_, job) in _jobs)
            if (job.BelongsTo(building) && fits?.Invoke(job) != false)
                return job;
        return null;
    }

    public TimerJob? GetTimerJob(ETimeJobType type) => GetTimerJobs(type).FirstOrDefault();

    public IEnumerable<TimerJob> GetTimerJobs(ETimeJobType type) => _jobs.Values.Where(job => job.Jobtype == type);

    /// <summary>Returns the job that builds or upgrades the building; null for none.</summary>
    public BuildJob? GetBuildJob(ObjectIdType building) => _jobs.Values.OfType<BuildJob>().FirstOrDefault(job => job.BelongsTo(building));

    /// <summary>Returns the first job of that class, whether it runs or waits to be collected; null for none.</summary>
    public TJob? FindFirstJob<TJob>()
        where TJob : TimerJob
    {
        foreach (var (_, job) in _jobs)
            if (job is TJob running)
                return running;
        foreach (var (_, job) in _finishWaitingjobs)
            if (job is TJob waiting)
                return waiting;
        return null;
    }

    /// <summary>Returns the building's finished job that waits for the player to collect it; null for none.</summary>
    public TimerJob? GetFinishWaitingJob(ObjectIdType building)
    {
        foreach (var (_, job) in _finishWaitingjobs)
            if (job is not BuildJob && job.BelongsTo(building))
                return job;
        return null;
    }

    /// <summary>Returns the first job of that type whose time is over, but which the server has not ended yet; null for none.</summary>
    public TimerJob? GetFinishWaitingJob(ETimeJobType type) => _finishWaitingjobs.Values.FirstOrDefault(job => job.Jobtype == type);

    // --- Beginning and ending jobs

    private void Begin(TimeJobData data)
    {
        if (_jobs.ContainsKey(data.jobObjectId) || TimerJob.CreateJob(data) is not { } job)
            return;
        _jobs.Add(job.JobId, job);
        job.OnCreate();
        OnInitTimerJob.OnNext(job);
    }

    private void ProcessJobs()
    {
        if (_waitingForCity.Count > 0 && VillageManager.Instance.MyVillageInitialized)
        {
            var waiting = _waitingForCity.Values.ToArray();
            _waitingForCity.Clear();
            foreach (var one in waiting)
                Begin(one);
        }
        if (_jobs.Count + _finishWaitingjobs.Count == 0)
            return;

        foreach (var job in _jobs.Values.Where(static job => job.IsDone()).ToArray())
        {
            _jobs.Remove(job.JobId);
            _finishWaitingjobs[job.JobId] = job;
            job.OnJobDone();
        }
        // Building work ends by itself. All other jobs wait for the player to collect them.
        var done = _finishWaitingjobs.Values.Where(static job => job is BuildJob && job.IsALotOfWaitting()).ToArray();
        if (done.Length > 0)
            Finish(done, isAutomatic: true);
    }

    private static void Finish(TimerJob[] jobs, bool isAutomatic = false)
    {
        foreach (var job in jobs)
        {
            job.DoneTimeCheck();
            HoldPowerUntilEnd(job);
        }
        var request = new CS_TIME_JOB_FINISH { data = [.. jobs.Select(static job => job.JobId)] };
        if (isAutomatic)
            NetworkManager.Instance.Send<SC_TIME_JOB_FINISH>(request, isAutomatic: true).Forget();
        else
            NetworkManager.Instance.SendToServer(request);
    }

    // Keeps the power counter unchanged until the job has ended, when an animation carries a building's gain there. The gain itself arrives
    // earlier.
    private static void HoldPowerUntilEnd(TimerJob job)
    {
        var hold = GovernorManager.Instance.HoldGodPower();
        job.OnFinished.Listen(_ =>
        {
            // If the server answers late, `HoldGodPower` has ended by itself, and `Dispose` would update nothing.
            GovernorManager.Instance.UpdateGodPower();
            hold.Dispose();
        });
    }

    private void Clear()
    {
        foreach (var job in AllJobs)
            job.Dispose();
        _jobs.Clear();
        _finishWaitingjobs.Clear();
        _waitingForCity.Clear();
    }
}
