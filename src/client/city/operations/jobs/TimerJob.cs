using ClientNetwork;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// A job that the server runs for the player's city, such as building or training. Its times are the server's, and only the server ends it.
/// `TimeJobManager` creates and keeps the jobs.
/// </summary>
public abstract class TimerJob : IDisposable
{
    private const float TickSeconds = 0.03f;
    private const double AskAgainSeconds = 3;

    private readonly IDisposable _timeJobTicker;
    private DateTime _checkTime;
    private UIPopupBase? _warningPopup;

    protected TimerJob(TimeJobData data)
    {
        (JobId, Jobtype, StartTime) = (data.jobObjectId, data.jobType, data.startTime);
        Duration.Value = data.needTime;
        Take(data);
        UpdateTime();
        _timeJobTicker = Util.PeriodicCall(UpdateTime, TickSeconds);
    }

    public ObjectIdType JobId { get; }
    public ETimeJobType Jobtype { get; }
    public DateTime StartTime { get; }

    /// <summary>Seconds that speed-ups have taken off, the alliance's help included.</summary>
    public int TimeReduced { get; private set; }

    /// <summary>The part of `TimeReduced` that comes from the alliance's help.</summary>
    public int SupportTimeReduced { get; private set; }
    public bool SupportRegistered { get; private set; }

    /// <summary>Seconds that the job takes without speed-ups.</summary>
    public ReactiveProperty<int> Duration { get; } = new();

    /// <summary>Seconds that have passed, with those that speed-ups have taken off.</summary>
    public ReactiveProperty<int> PassedSeconds { get; } = new();
    public ReactiveProperty<bool> CancelReserved { get; } = new();

    public Signal<ObjectIdType> OnTimeReduced { get; } = new();

    /// <summary>
    /// Raised when the job's time is over. Building work then ends by itself; all other jobs wait for the player to collect them.
    /// </summary>
    public Signal<ObjectIdType> OnDone { get; } = new();

    /// <summary>Raised when the server has ended the job.</summary>
    public Signal<ObjectIdType> OnFinished { get; } = new();
    public Signal<ObjectIdType> OnCanceled { get; } = new();

    /// <summary>Creates the job from the server's data; null for a type of job that this client does not know.</summary>
    public static TimerJob? CreateJob(TimeJobData data) => TimeJobManager.Instance.Kinds.GetValueOrDefault(data.jobType)?.Invoke(data);

    // --- Times

    public DateTime GetEndTime() => StartTime.AddSeconds(Duration.Value);

    public DateTime GetReduceEndTime() => GetEndTime().AddSeconds(-TimeReduced);

    /// <summary>Returns the start that would lead to the same end without any speed-up.</summary>
    public DateTime GetReduceStartTime() => StartTime.AddSeconds(-TimeReduced);

    public int GetPassedSeconds() => TimeReduced + (int)(TimeUtil.Now - StartTime).TotalSeconds;

    /// <summary>Returns the seconds that are left; below 0 when the job is overdue.</summary>
    public int GetRemainSeconds() => Duration.Value - GetPassedSeconds();

    /// <summary>Returns how much of the time has passed, from 0 to 1; above 1 when the job is overdue.</summary>
    public float GetPassedRatio() =>
        Duration.Value > 0 ? (float)(TimeReduced + (TimeUtil.Now - StartTime).TotalSeconds) / Duration.Value : 1;

    public bool IsDone() => (TimeUtil.Now - StartTime).TotalSeconds + TimeReduced >= Duration.Value;

    /// <summary>Notes that the server is being asked to end the job.</summary>
    public void DoneTimeCheck() => _checkTime = TimeUtil.Now;

    /// <summary>Whether the server should be asked to end the job: it was not asked yet, or more than `AskAgainSeconds` ago.</summary>
    public bool IsALotOfWaitting() => (TimeUtil.Now - _checkTime).TotalSeconds > AskAgainSeconds;

    // --- Changes to the job

    public void OnCreate() => Notify();

    public void OnUpdate(TimeJobData data)
    {
        Take(data);
        OnTimeReduced.Raise(JobId);
        Notify();
    }

    public void OnJobDone()
    {
        OnDone.Raise(JobId);
        _warningPopup.OrNull()?.Close();
    }

    public void OnFinish() => End(OnFinished);

    public void OnCancel()
    {
        CancelReserved.Value = true;
        End(OnCanceled);
    }

    public void Dispose() => _timeJobTicker.Dispose();

    // --- Requests by the player

    /// <summary>Cancels the job, after the player has confirmed it. `postAction` runs once the server has agreed.</summary>
    public void CancelJob(Action? postAction = null)
    {
        if (WarningPopupId is not { } warning)
        {
            AskForCancel(postAction).Forget();
            return;
        }
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(
            warning,
            popup =>
            {
                _warningPopup = popup;
                popup.SubscribeButtonEvents(_ => AskForCancel(postAction).Forget());
            }
        );
    }

    /// <summary>Spends hourglasses from the player's inventory on the job.</summary>
    public void Accelerate(int itemTemplateId, int count) =>
        NetworkManager.Instance.SendToServer(
            new CS_TIME_JOB_REDUCE
            {
                jobObjectId = JobId,
                itemTemplateId = itemTemplateId,
                count = count,
            }
        );

    // --- What each type of job defines

    /// <summary>The window that asks for confirmation before the job is cancelled; null for none.</summary>
    protected virtual string? WarningPopupId => null;

    /// <summary>The kind of hourglasses that shorten the job.</summary>
    public EItemAccelerateType AccelerateType => TimeJobRules.HourglassOf(Jobtype);

    /// <summary>Returns in a few words what is being done.</summary>
    public abstract string GetStatus();

    /// <summary>Returns the address of a picture of what the job brings; null for none.</summary>
    public abstract string? GetImagePath();

    /// <summary>The address of a picture for places without an icon's frame, where a soldier is shown as a whole; null for none.</summary>
    public virtual string? LargePicture => GetImagePath();

    /// <summary>
    /// The notification that the device shows at the job's end, even if the game does not run then, with the id of what it is about; null
    /// for none.
    /// </summary>
    protected virtual (long Id, EPushMessageType Type)? Notice => null;

    /// <summary>What the player collects at the job's end, as it is shown above the building.</summary>
    public virtual IReadOnlyList<WorkResult> Results => [new WorkResult(GetImagePath(), 0)];

    public abstract bool BelongsTo(ObjectIdType building);

    private async Task AskForCancel(Action? postAction)
    {
        var reply = await NetworkManager.Instance.Send<SC_TIME_JOB_CANCEL>(new CS_TIME_JOB_CANCEL { data = [JobId] });
        if (reply?.result == EResultCS.Success)
            postAction?.Invoke();
    }

    private void Take(TimeJobData data) =>
        (TimeReduced, SupportTimeReduced, SupportRegistered) = (data.reduceTime, data.supportReduceTime, data.supportRegistered);

    private void Notify()
    {
        if (Notice is var (id, type))
            BWKelvarManager.Instance.LocalPushSend(id, type, GetReduceEndTime());
    }

    private void UpdateTime() => PassedSeconds.Value = GetPassedSeconds();

    private void End(Signal<ObjectIdType> how)
    {
        _warningPopup.OrNull()?.Close();
        how.Raise(JobId);
        Dispose();
    }

    protected static bool IsOfType(ObjectIdType building, EBuildingType type) =>
        VillageManager.MyVillageData.Find(building.objectId)?.BasicData.Id == type;
}
