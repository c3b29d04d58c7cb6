using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// Work that the server runs for the player's city: its times are the server's, and only the server ends it. `TimeJobManager` makes and keeps these.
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

    /// Seconds that speed-ups have taken off, the alliance's help included.
    public int TimeReduced { get; private set; }

    /// The alliance's part of it.
    public int SupportTimeReduced { get; private set; }
    public bool SupportRegistered { get; private set; }

    /// In seconds, like `PassedSeconds`.
    public ReactiveProperty<int> Duration { get; } = new();
    public ReactiveProperty<int> PassedSeconds { get; } = new();
    public ReactiveProperty<bool> CancelReserved { get; } = new();

    public Signal<ObjectIdType> OnAdded { get; } = new();
    public Signal<ObjectIdType> OnTimeReduced { get; } = new();

    /// Its time is over. Building work then ends by itself; everything else waits for the player.
    public Signal<ObjectIdType> OnDone { get; } = new();

    /// The server has ended it.
    public Signal<ObjectIdType> OnFinished { get; } = new();
    public Signal<ObjectIdType> OnCanceled { get; } = new();

    /// Null for a kind of work that this client does not know.
    public static TimerJob? CreateJob(TimeJobData data) => data.jobType switch
    {
        ETimeJobType.BuildBuilding or ETimeJobType.UpgradeBuilding => new BuildJob(data),
        ETimeJobType.SoldierTraining or ETimeJobType.SoldierUpgrade => new TrainingJob(data),
        ETimeJobType.Research => new ResearchJob(data),
        ETimeJobType.Cure => new CureJob(data),
        _ => null,
    };

    // --- Times

    public DateTime GetEndTime() => StartTime.AddSeconds(Duration.Value);
    public DateTime GetReduceEndTime() => GetEndTime().AddSeconds(-TimeReduced);
    public int GetPassedSeconds() => TimeReduced + (int)(TimeUtil.Now - StartTime).TotalSeconds;

    /// Below 0 once it is overdue.
    public int GetRemainSeconds() => Duration.Value - GetPassedSeconds();

    /// From 0 to 1, and beyond when it is overdue.
    public float GetPassedRatio() => Duration.Value > 0 ? (float)(TimeReduced + (TimeUtil.Now - StartTime).TotalSeconds) / Duration.Value : 1;

    public bool IsDone() => (TimeUtil.Now - StartTime).TotalSeconds + TimeReduced >= Duration.Value;

    /// The server is asked to end it.
    public void DoneTimeCheck() => _checkTime = TimeUtil.Now;

    /// It was asked some time ago, or never.
    public bool IsALotOfWaitting() => (TimeUtil.Now - _checkTime).TotalSeconds > AskAgainSeconds;

    // --- What happens to it

    public virtual void OnCreate()
    {
        OnAdded.Raise(JobId);
        Notify();
        ShowWork(EBuildingWork.Busy);
    }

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
        // Its buttons would hide what waits over it now.
        if (WorkBuildings.Any(static building => building.IsSelected)) VillageManager.Instance.MyVillageUnselect();
        ShowWork(EBuildingWork.Done);
    }

    public void OnFinish() => End(OnFinished);

    public void OnCancel()
    {
        CancelReserved.Value = true;
        End(OnCanceled);
    }

    public void Dispose() => _timeJobTicker.Dispose();

    // --- What the player asks for

    /// Asks the player, then the server. The action runs once the server has given it up.
    public void CancelJob(Action? postAction = null)
    {
        if (WarningPopupId is not { } warning)
        {
            AskForCancel(postAction).Forget();
            return;
        }
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(warning, popup =>
        {
            _warningPopup = popup;
            popup.SubscribeButtonEvents(_ => AskForCancel(postAction).Forget());
        }).Subscribe();
    }

    /// Spends hourglasses that the player has.
    public void Accelerate(int itemTemplateId, int count) =>
        NetworkManager.Instance.SendToServer(new CS_TIME_JOB_REDUCE { jobObjectId = JobId, itemTemplateId = itemTemplateId, count = count });

    // --- What the kinds differ in

    /// The question before it is given up; null for none.
    protected virtual string? WarningPopupId => null;

    /// What helps to make it shorter.
    public abstract EItemAccelerateType AccelerateType { get; }

    /// What is done, in a few words.
    public abstract string GetStatus();

    /// The picture of what comes of it.
    public abstract string? GetImagePath();

    /// What the device tells a player who is away at its end, and about what; null for nothing.
    protected virtual (long Id, EPushMessageType Type)? Notice => null;

    /// The buildings that show by their looks that it goes on.
    protected virtual IEnumerable<Building> WorkBuildings => [];

    public abstract bool BelongsTo(ObjectIdType building);

    private async Task AskForCancel(Action? postAction)
    {
        var reply = await NetworkManager.Instance.Send<SC_TIME_JOB_CANCEL>(new CS_TIME_JOB_CANCEL { data = [JobId] });
        if (reply?.result == EResultCS.Success) postAction?.Invoke();
    }

    private void Take(TimeJobData data) => (TimeReduced, SupportTimeReduced, SupportRegistered) = (data.reduceTime, data.supportReduceTime, data.supportRegistered);

    private void Notify()
    {
        if (Notice is var (id, type)) BWKelvarManager.Instance.LocalPushSend(id, type, GetReduceEndTime());
    }

    private void UpdateTime() => PassedSeconds.Value = GetPassedSeconds();

    private void End(Signal<ObjectIdType> how)
    {
        ShowWork(EBuildingWork.Idle);
        _warningPopup.OrNull()?.Close();
        how.Raise(JobId);
        Dispose();
    }

    private void ShowWork(EBuildingWork work)
    {
        foreach (var building in WorkBuildings) building.SetWork(work);
    }
}
