using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Building, training, research and healing: everything that takes the server's time.</summary>
public sealed class TimeJobManager : ComponentSingleton<TimeJobManager>
{
    private const float CheckSeconds = 0.1f;

    private readonly Dictionary<ObjectIdType, TimerJob> _jobs = [];

    // Their time is over, but the server has not ended them yet.
    private readonly Dictionary<ObjectIdType, TimerJob> _finishWaitingjobs = [];

    // What came before the city stood.
    private readonly Dictionary<ObjectIdType, TimeJobData> _waitingForCity = [];

    /// <summary>By the kind of work: makes a job of what the server tells. A feature adds its lines.</summary>
    public Dictionary<ETimeJobType, Func<TimeJobData, TimerJob>> Kinds { get; } = [];

    /// <summary>Each new job, once it runs. Builders, training, research and healing take theirs over here.</summary>
    public Subject<TimerJob> OnInitTimerJob { get; } = new();

    /// <summary>The server is about to list all jobs anew: those known so far are gone, without an end of their own.</summary>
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

    // --- What the server tells

    /// <summary>All jobs that there are.</summary>
    public void InitJobs(IEnumerable<TimeJobData> jobs)
    {
        Clear();
        OnJobsDropped.Raise();
        foreach (var one in jobs)
            NewJob(one);
    }

    /// <summary>Its buildings must be there before it is.</summary>
    public void NewJob(TimeJobData data)
    {
        if (VillageManager.Instance.MyVillageInitialized)
            Begin(data);
        else
            _waitingForCity[data.jobObjectId] = data;
    }

    /// <summary>The player has just come, and what is at work in the city is not shown yet.</summary>
    public bool IsWaitingForCity => _waitingForCity.Count > 0;

    public void UpdateJob(TimeJobData data)
    {
        if (_jobs.TryGetValue(data.jobObjectId, out var job))
            job.OnUpdate(data);
        else if (_waitingForCity.ContainsKey(data.jobObjectId))
            _waitingForCity[data.jobObjectId] = data;
    }

    /// <summary>The server knows it no more. One whose time was not over was given up.</summary>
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

    /// <summary>
    /// Collects a job without its balloon: one that gems have ended, which the clock may have found done a moment before, or one that is
    /// collected in a window.
    /// </summary>
    public void ImmediateJob(ObjectIdType id)
    {
        if (_jobs.Remove(id, out var running))
            _finishWaitingjobs[id] = running;
        if (!_finishWaitingjobs.TryGetValue(id, out var job))
            return;
        if (job.IsALotOfWaitting())
            Finish([job]);
    }

    /// <summary>The player takes what has been done.</summary>
    public void CollectJob(TimerJob job) => Finish([job]);

    /// <summary>Counts the player's power anew when it has flown from a place to its counter; at once without a place.</summary>
    public void CountPowerFrom(SceneObject? place)
    {
        if (place.IsAlive())
            TrailEffectManager.Instance.TrailOnIncreaseCombatPower(place, GovernorManager.Instance.HoldGodPower().Dispose);
        else
            GovernorManager.Instance.UpdateGodPower();
    }

    // --- Speeding up

    /// <summary>
    /// Spends hourglasses on a job: the player's own, out of a crate, or from the store. Asks first when much of their time would be lost.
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

        // The player may have thought about it until it was over.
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

    // --- Finding

    public TimerJob? FindTimerJob(ObjectIdType jobId) => _jobs.GetValueOrDefault(jobId);

    public IEnumerable<TimerJob> FindTimerJobListByBuildingObjectId(ObjectIdType building) =>
        _jobs.Values.Where(job => job.BelongsTo(building));

    /// <summary>The building's first running job of those that fit.</summary>
    public TimerJob? FindFirstJob(ObjectIdType building, Predicate<TimerJob>? fits = null)
    {
        foreach (var (_, job) in _jobs)
            if (job.BelongsTo(building) && fits?.Invoke(job) != false)
                return job;
        return null;
    }

    public TimerJob? GetTimerJob(ETimeJobType type) => GetTimerJobs(type).FirstOrDefault();

    public IEnumerable<TimerJob> GetTimerJobs(ETimeJobType type) => _jobs.Values.Where(job => job.Jobtype == type);

    /// <summary>What is built or upgraded there.</summary>
    public BuildJob? GetBuildJob(ObjectIdType building) => _jobs.Values.OfType<BuildJob>().FirstOrDefault(job => job.BelongsTo(building));

    /// <summary>The first job of that class that runs or waits to be collected.</summary>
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

    /// <summary>What a building has done for the player to take.</summary>
    public TimerJob? GetFinishWaitingJob(ObjectIdType building)
    {
        foreach (var (_, job) in _finishWaitingjobs)
            if (job is not BuildJob && job.BelongsTo(building))
                return job;
        return null;
    }

    /// <summary>The first job of that kind that waits for its end.</summary>
    public TimerJob? GetFinishWaitingJob(ETimeJobType type) => _finishWaitingjobs.Values.FirstOrDefault(job => job.Jobtype == type);

    // ---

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
        // The player takes everything else.
        var done = _finishWaitingjobs.Values.Where(static job => job is BuildJob && job.IsALotOfWaitting()).ToArray();
        if (done.Length > 0)
            Finish(done);
    }

    private void Finish(TimerJob[] jobs)
    {
        foreach (var job in jobs)
        {
            job.DoneTimeCheck();
            HoldPowerUntilEnd(job);
        }
        NetworkManager.Instance.SendToServer(new CS_TIME_JOB_FINISH { data = [.. jobs.Select(static job => job.JobId)] });
    }

    // The server tells what a job has brought before it ends the job, and a building's trail sets out only at that end.
    private static void HoldPowerUntilEnd(TimerJob job)
    {
        var hold = GovernorManager.Instance.HoldGodPower();
        job.OnFinished.Listen(_ =>
        {
            // After a late answer the hold is over already, and counts nothing.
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
