using ClientNetwork;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>One builder and the present job.</summary>
public sealed class BuildInfo(int queueIndex)
{
    public int QueueIndex => queueIndex;

    /// <summary>Null while the builder is idle.</summary>
    public BuildJob? Job { get; internal set; }

    public bool UnderConstruction => Job is not null;
    public ObjectIdType BuildingObjectId => Job?.BuildingObjectId ?? ObjectIdType.Null;

    [Listed]
    public ObjectIdType JobId => Job?.JobId ?? ObjectIdType.Null;
}

/// <summary>
/// Manages the city's builders. Each works on one building at a time. Some are the city's own, others are hired for a while.
/// </summary>
public sealed class BuildManager : ComponentSingleton<BuildManager>
{
    private const int MinQueues = 2;
    private static readonly TimeSpan FirstRequestPause = TimeSpan.FromSeconds(1);
    private const string HirePriceId = "Building_BuildCenter";

    private readonly List<BuildInfo> _buildQueues = [];
    private List<HiredWorkerData> _employed = [];
    private DateTime _askAgain;
    private TimeSpan _requestPause = FirstRequestPause;

    public int AlwaysOpened { get; private set; }

    [Listed]
    public IReadOnlyList<HiredWorkerData> Employed => _employed;
    public IReadOnlyList<BuildInfo> BuildQueues => _buildQueues;

    /// <summary>Raised when the city has got or lost a builder.</summary>
    public Subject<Unit> UpdateBuildQueueInfoEvent { get; } = new();

    /// <summary>
    /// Raised with the builder whose job has begun, become shorter or ended; with null after an upgrade that gems have bought at once.
    /// </summary>
    public Subject<BuildInfo?> OnUpdatedObservable { get; } = new();

    private static ConstructionManager Construction => ConstructionManager.Instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        FillQueues(Math.Max(MinQueues, GetMaxQueueCount()));
        Life.Add(Util.PeriodicCall(SendHome, 1));
        TimeJobManager.Instance.OnJobsDropped.Listen(Life, ClearQueues);
        TimeJobManager.Instance.OnInitTimerJob.OfType<TimerJob, BuildJob>().Subscribe(Life, PatchBuild);
        // When the city's view has been built again, its buildings must be told what work goes on in them.
        Construction.OnTilerChanged.Subscribe(
            Life,
            _ =>
            {
                foreach (var queue in _buildQueues)
                    ShowWork(queue);
            }
        );
    }

    // --- Messages from the server

    public void OnWorkerInfo(SC_CONSTRUCTION_WORKER_INFO message)
    {
        AlwaysOpened = Math.Min(message.defaultCount, GetMaxQueueCount());
        _employed = message.hiredWorkers;
        UpdateBuildQueue();
    }

    public void OnWorkerAdd(SC_CONSTRUCTION_WORKER_HIRE message)
    {
        if (message.result != EResultCS.Success)
            return;
        _employed = [message.data];
        UpdateBuildQueue();
    }

    /// <summary>Ends an upgrade that was paid for with gems.</summary>
    public void ImmediateUpgrade(ObjectIdType building)
    {
        Construction.FinishWork(building, isUpgrade: true, instant: true);
        OnUpdatedObservable.OnNext(null);
    }

    // Gives a new job to its builder, and follows it to its end.
    private void PatchBuild(BuildJob job)
    {
        FillQueues(job.BuildQueueIndex + 1);
        var queue = _buildQueues[job.BuildQueueIndex];
        queue.Job = job;
        job.OnTimeReduced.Listen(_ => OnUpdatedObservable.OnNext(queue));
        job.OnFinished.Listen(_ =>
        {
            Free(queue, job);
            Construction.FinishWork(job.BuildingObjectId, job.IsUpgrade, instant: false);
            OnUpdatedObservable.OnNext(queue);
        });
        job.OnCanceled.Listen(_ =>
        {
            Free(queue, job);
            Construction.CancelConstruction(job.BuildingObjectId);
            OnUpdatedObservable.OnNext(queue);
        });
        UpdateCanConstruction();
        ShowWork(queue);
        OnUpdatedObservable.OnNext(queue);
        GovernorManager.Instance.UpdateGodPower();
    }

    private void ClearQueues()
    {
        foreach (var queue in _buildQueues)
            queue.Job = null;
        UpdateCanConstruction();
    }

    // --- The builders' state

    public int GetMaxQueueCount() => EGeneralSetting.BuildLineMax.GetNodeValue();

    /// <summary>Whether one of the builders that the city has now is free.</summary>
    public bool CanConstruct() => _buildQueues.Exists(queue => !queue.UnderConstruction && IsAvailableBuildQueue(queue.QueueIndex));

    public bool IsPermanent(int index) => index < AlwaysOpened;

    public bool IsAvailableBuildQueue(int index) => index < AlwaysOpened + _employed.Count;

    public bool IsUnderConstruction(int index) => index < _buildQueues.Count && _buildQueues[index].UnderConstruction;

    /// <summary>Returns the building that a builder works on; null while the builder is idle.</summary>
    public Building? GetUnderConstructionBuildingByIndex(int index) =>
        IsUnderConstruction(index) ? Construction.Tiler?.GetBuilding(_buildQueues[index].BuildingObjectId) : null;

    /// <summary>Returns the building of the first busy builder; null for none.</summary>
    [Listed]
    public Building? GetUnderConstructionBuilding() =>
        _buildQueues.Find(static queue => queue.UnderConstruction) is { } busy
            ? GetUnderConstructionBuildingByIndex(busy.QueueIndex)
            : null;

    /// <summary>Whether the building is being built for the first time, and is of no use yet.</summary>
    public bool IsUnfinished(ObjectIdType building) =>
        _buildQueues.Exists(queue => queue.Job is { Jobtype: ETimeJobType.BuildBuilding } && queue.BuildingObjectId == building);

    /// <summary>Returns when a hired builder leaves; null for the city's own builders.</summary>
    public DateTime? GetExpireTime(int index) =>
        !IsPermanent(index) && IsAvailableBuildQueue(index) ? _employed[index - AlwaysOpened].expiredTime : null;

    public string GetStatus(int index)
    {
        if (_buildQueues[index].Job is not { } job)
            return StringTable.GetUIString(IsAvailableBuildQueue(index) ? "BuildLineIsEmpty" : "BuildLineBuy") ?? "";
        return Construction.Tiler?.GetBuilding(job.BuildingObjectId) is { } building
            ? StringUtil.FormatUI("BuildLineIsBusy", job.LevelAtComplete, building.BuildingName)
            : "";
    }

    public string GetQueueStatus(int index)
    {
        var text = (IsPermanent(index), IsUnderConstruction(index)) switch
        {
            (true, true) => "BuildLineIsBusyNotice",
            (true, false) => "BuildLineIsEmptyNotice",
            (false, false) when !IsAvailableBuildQueue(index) => "BuildLineBuyNotice",
            (false, true) when !IsAvailableBuildQueue(index) => "BuildLineLastWorkNotice",
            _ => "BuildLineRemainTime",
        };
        return StringTable.GetUIString(text) ?? "";
    }

    // --- Hiring builders

    /// <summary>
    /// Returns the price of a builder: an item or, if the player has too few of it, gems. Null when the tables have no price.
    /// </summary>
    public (EStuffType Type, string Id, long Amount)? GetHirePrice()
    {
        if (DataContext.Tables.BuildingBuildCenter.GetDataNode(HirePriceId)?.PreBuildLineAddCostNode is not { } cost)
            return null;
        if (StuffUtil.IsEnoughStuff(cost))
            return (cost.StuffType, cost.StuffId, cost.StuffAmount);
        return DataContext.Tables.StoreNormal.GetDataNode(cost.StuffId)?.CostNode is { } price
            ? (price.StuffType, price.StuffId, price.StuffAmount)
            : null;
    }

    public bool CanPayHire => GetHirePrice() is var (type, id, amount) && StuffUtil.IsEnoughStuff(type, id, amount);

    /// <summary>The price of a builder as text, for buttons and lists.</summary>
    public string HirePriceText =>
        GetHirePrice() switch
        {
            { Type: EStuffType.Currency } gems => StringUtil.FormatUI("PriceInGems", gems.Amount.ToThousandSeperated()),
            var (type, id, amount) => $"{StuffUtil.GetName(type, id)} × {amount}",
            null => "",
        };

    public async Task HireWorker()
    {
        if (GetHirePrice() is not { } price)
            return;
        var reply = await NetworkManager.Instance.Send<SC_CONSTRUCTION_WORKER_HIRE>(
            new CS_CONSTRUCTION_WORKER_HIRE { amount = 1, useGem = price.Type == EStuffType.Currency }
        );
        if (reply?.result == EResultCS.Success)
            UIToastManager.Instance.ShowToast("BuildLineActivation");
    }

    // --- Helpers

    private void FillQueues(int count)
    {
        while (_buildQueues.Count < count)
            _buildQueues.Add(new BuildInfo(_buildQueues.Count));
    }

    private void UpdateBuildQueue()
    {
        FillQueues(AlwaysOpened + _employed.Count);
        UpdateCanConstruction();
        UpdateBuildQueueInfoEvent.OnNext(Unit.Default);
    }

    // Asks the server to remove hired builders whose time is over, until it has done so. Each time the pause before the next request
    // doubles.
    private void SendHome()
    {
        var now = TimeUtil.Now;
        var isOver = false;
        foreach (var worker in _employed)
            isOver |= worker.expiredTime < now;
        if (!isOver)
            _requestPause = FirstRequestPause;
        else if (_askAgain <= now)
        {
            NetworkManager.Instance.SendToServer(new CS_CONSTRUCTION_WORKER_INFO());
            _askAgain = now + _requestPause;
            _requestPause *= 2;
        }
    }

    private void Free(BuildInfo queue, BuildJob job)
    {
        if (queue.Job == job)
            queue.Job = null;
        UpdateCanConstruction();
    }

    private void UpdateCanConstruction() => Construction.CanConstruction.Value = CanConstruct();

    private static void ShowWork(BuildInfo queue)
    {
        if (queue.Job is { } job)
            Construction.StartConstruction(job.BuildingObjectId, job.Jobtype, job.GetPassedRatio);
    }
}
