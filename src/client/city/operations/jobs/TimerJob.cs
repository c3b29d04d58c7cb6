using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Work that the server runs for the player's city: its times are the server's, and only the server ends it. `TimeJobManager` makes and
/// keeps these.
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

    /// <summary>The alliance's part of it.</summary>
    public int SupportTimeReduced { get; private set; }
    public bool SupportRegistered { get; private set; }

    /// <summary>In seconds, like `PassedSeconds`.</summary>
    public ReactiveProperty<int> Duration { get; } = new();
    public ReactiveProperty<int> PassedSeconds { get; } = new();
    public ReactiveProperty<bool> CancelReserved { get; } = new();

    public Signal<ObjectIdType> OnTimeReduced { get; } = new();

    /// <summary>Its time is over. Building work then ends by itself; everything else waits for the player.</summary>
    public Signal<ObjectIdType> OnDone { get; } = new();

    /// <summary>The server has ended it.</summary>
    public Signal<ObjectIdType> OnFinished { get; } = new();
    public Signal<ObjectIdType> OnCanceled { get; } = new();

    /// <summary>Null for a kind of work that this client does not know.</summary>
    public static TimerJob? CreateJob(TimeJobData data) => TimeJobManager.Instance.Kinds.GetValueOrDefault(data.jobType)?.Invoke(data);

    // --- Times

    public DateTime GetEndTime() => StartTime.AddSeconds(Duration.Value);

    public DateTime GetReduceEndTime() => GetEndTime().AddSeconds(-TimeReduced);

    /// <summary>When the job would have begun to end at its reduced end without any speed-up.</summary>
    public DateTime GetReduceStartTime() => StartTime.AddSeconds(-TimeReduced);

    public int GetPassedSeconds() => TimeReduced + (int)(TimeUtil.Now - StartTime).TotalSeconds;

    /// <summary>Below 0 once it is overdue.</summary>
    public int GetRemainSeconds() => Duration.Value - GetPassedSeconds();

    /// <summary>From 0 to 1, and beyond when it is overdue.</summary>
    public float GetPassedRatio() =>
        Duration.Value > 0 ? (float)(TimeReduced + (TimeUtil.Now - StartTime).TotalSeconds) / Duration.Value : 1;

    public bool IsDone() => (TimeUtil.Now - StartTime).TotalSeconds + TimeReduced >= Duration.Value;

    /// <summary>The server is asked to end it.</summary>
    public void DoneTimeCheck() => _checkTime = TimeUtil.Now;

    /// <summary>It was asked some time ago, or never.</summary>
    public bool IsALotOfWaitting() => (TimeUtil.Now - _checkTime).TotalSeconds > AskAgainSeconds;

    // --- What happens to it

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

    // --- What the player asks for

    /// <summary>Asks the player, then the server. The action runs once the server has given it up.</summary>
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

    /// <summary>Spends hourglasses that the player has.</summary>
    public void Accelerate(int itemTemplateId, int count) =>
        NetworkManager.Instance.SendToServer(
            new CS_TIME_JOB_REDUCE
            {
                jobObjectId = JobId,
                itemTemplateId = itemTemplateId,
                count = count,
            }
        );

    // --- What the kinds differ in

    /// <summary>The question before it is given up; null for none.</summary>
    protected virtual string? WarningPopupId => null;

    /// <summary>What helps to make it shorter.</summary>
    public EItemAccelerateType AccelerateType => TimeJobRules.HourglassOf(Jobtype);

    /// <summary>What is done, in a few words.</summary>
    public abstract string GetStatus();

    /// <summary>The picture of what comes of it.</summary>
    public abstract string? GetImagePath();

    /// <summary>The same, for where there is more room than for an icon.</summary>
    public virtual string? LargePicture => GetImagePath();

    /// <summary>What the device tells a player who is away at its end, and about what; null for nothing.</summary>
    protected virtual (long Id, EPushMessageType Type)? Notice => null;

    /// <summary>What the player collects at its end, as it is shown over the building.</summary>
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
