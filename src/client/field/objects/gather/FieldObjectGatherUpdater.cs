using DataCenter;

namespace Verdanth;

/// <summary>
/// Fetches the server's details of a gather point, and from then on estimates every second how much has been gathered and how much is left.
/// </summary>
public sealed class FieldObjectGatherUpdater : IDisposable
{
    // Ends when `Reset` is called: the estimates stop, and replies to earlier requests are ignored.
    private readonly Lifetime _use = new();
    private Running? _ticker;
    private DateTime _timeWhenDataReceived;

    public bool IsGathering => !string.IsNullOrEmpty(Data?.gathererCharacterName);
    public bool IsOneByOne => DataNode?.GetProgressType() == EGatherProgressType.TimeReference;
    public long CurrentLoadAmount { get; private set; }
    public long MaxLoadAmount { get; private set; }
    public long CurrentBalanceAmount { get; private set; }

    /// <summary>
    /// How much of `MaxLoadAmount` the troop has gathered, from 0 to 1. If the resources are gathered one by one, this is the progress of
    /// the next one instead.
    /// </summary>
    public float ProgressRatio { get; private set; }

    /// <summary>When the gathering ends. If the resources are gathered one by one, this is when the next one is finished.</summary>
    public DateTime EndDate { get; private set; }
    public long ObjectId { get; private set; }

    /// <summary>What the server has last sent about the gather point. Null before the first reply and after `Reset`.</summary>
    public SC_GET_GATHER_OBJECT_DATA? Data { get; private set; }
    public DataCenter.FieldObjectGather.DataNode? DataNode { get; private set; }
    public DataCenter.FieldObjectGatherLevel.DataNode? LevelDataNode { get; private set; }

    /// <summary>Raised each time the gathered and the remaining amount have been estimated.</summary>
    public Signal<FieldObjectGatherUpdater> OnUpdateEvent { get; } = new();

    public string GathererCharacterName => Data?.gathererCharacterName ?? "";
    public long GatherCharacterId => Data?.gathererCharacterId ?? 0;
    public string GathererAllianceInitial => Data?.gathererAllianceInitial ?? "";

    /// <summary>The alliance on whose territory the gather point lies.</summary>
    public string AllienceInitial => Data?.allienceInitial ?? "";
    public string AllienceName => Data?.allienceName ?? "";

    /// <summary>
    /// Fetches the gather point's details from the server. Returns false, and changes nothing, when the server refuses or doesn't answer,
    /// or when `Reset` was called meanwhile.
    /// </summary>
    /// <param name="isQuiet">Whether a refusal is kept from the player, who has not asked for the details.</param>
    public async Task<bool> SyncGahterData(long objectId, bool isQuiet = false)
    {
        var use = _use.Number;
        // The reply does not name its gather point, so a second request waits until the first is answered.
        var reply = await NetworkManager.Instance.Send<SC_GET_GATHER_OBJECT_DATA>(
            new CS_GET_GATHER_OBJECT_DATA { objectId = objectId },
            waitForPrevPacketResponse: true,
            handlesErrors: isQuiet
        );
        if (reply is not { result: EResultCS.Success } || _use.Number != use)
            return false;
        UpdateData(objectId, reply);
        return true;
    }

    /// <summary>Fetches the gather point's details, and tries again until the server has sent them or `Reset` is called.</summary>
    public void Follow(long objectId)
    {
        const float SecondsToNextTry = 5;
        _use.Run(async token =>
        {
            while (!await SyncGahterData(objectId, isQuiet: true))
                await Wait.RealSeconds(SecondsToNextTry, token);
        });
    }

    public void UpdateData(long objectId, SC_GET_GATHER_OBJECT_DATA data)
    {
        ObjectId = objectId;
        Data = data;
        LevelDataNode = DataContext.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(data.levelTemplateId);
        DataNode = LevelDataNode is { } level ? FieldObjectGatherExtensions.GetDataNode(level.GatherObjectType) : null;
        _timeWhenDataReceived = TimeUtil.Now;
        _ticker?.Dispose();
        Update(TimeUtil.Now);
        if (IsGathering && Data == data)
            _ticker = _use.Run(Tick);
    }

    public void Update(DateTime now)
    {
        if (Data is not { } data)
            return;
        if (!IsGathering || DataNode is null)
            SetGained(data, 0);
        else if (DataNode.GetProgressType() == EGatherProgressType.QuantityReference)
            EstimateByRate(data, now);
        else
            EstimateOneByOne(data, now);
        OnUpdateEvent.Raise(this);
    }

    /// <summary>
    /// Returns the weight of the gathered resources, divided by `load`. If `load` is 1, the result can be compared with the troop's
    /// `MaxLoadage`, the greatest weight that the troop can carry.
    /// </summary>
    public long GetCurrentLoadAmountByRatio(float load) => (long)(CurrentLoadAmount * (DataNode?.CurrencyLoad ?? 1) / load);

    /// <summary>
    /// Returns the amount that is gathered in a second, with the gatherer's bonus. If the resources are gathered one by one, returns the
    /// seconds that each one takes.
    /// </summary>
    [Listed]
    public float GetSpeedUpIncreaseFactor()
    {
        if (DataNode is not { } row)
            return 0;
        var formula = StatManager.Instance.GetStatFormula(
            row.GetProgressType() == EGatherProgressType.QuantityReference ? "LoadSpeed" : "LoadTime"
        );
        return formula?.GetResult(
                (EStatCalcArg.Arg0, row.GetIncreaseFactor()),
                (EStatCalcArg.Arg1, (float)(Data?.gatherData.speedUpGathering ?? 0))
            )
            ?? row.GetIncreaseFactor();
    }

    public void Reset()
    {
        _use.Clear();
        Data = null;
        CurrentBalanceAmount = CurrentLoadAmount = MaxLoadAmount = 0;
        ProgressRatio = 0;
        EndDate = default;
    }

    public void Dispose() => Reset();

    private async Task Tick(CancellationToken token)
    {
        while (CurrentBalanceAmount > 0 && !GameStarter.GameWillExit)
        {
            await Wait.RealSeconds(1, token);
            Update(TimeUtil.Now);
        }
    }

    private void EstimateByRate(SC_GET_GATHER_OBJECT_DATA data, DateTime now)
    {
        SetGained(data, (long)(data.gatherData.speedUpGathering * (long)(now - _timeWhenDataReceived).TotalSeconds));
        EndDate = data.gatherData.endTime;
        ProgressRatio = MathUtil.SafeDivide((float)CurrentLoadAmount, MaxLoadAmount, 0);
    }

    private void EstimateOneByOne(SC_GET_GATHER_OBJECT_DATA data, DateTime now)
    {
        var speed = data.gatherData.speedUpGathering;
        var before = (_timeWhenDataReceived - data.gatherData.startTime).TotalSeconds * speed;
        var progress = before % 1 + (now - _timeWhenDataReceived).TotalSeconds * speed;
        SetGained(data, (long)progress);
        ProgressRatio = (float)(progress % 1);
        EndDate = now.AddSeconds(MathUtil.SafeDivide(1 - ProgressRatio, speed, 0));
    }

    // Sets how much has been gathered since the server's reply: at most what the gather point still holds and what the troop can carry.
    private void SetGained(SC_GET_GATHER_OBJECT_DATA data, long gained)
    {
        var (load, balance) = (data.gatherData.amount, Math.Max(0, data.balance));
        MaxLoadAmount = Math.Min(data.gatherData.maxLoadAmount, load + balance);
        gained = Math.Clamp(gained, 0, Math.Max(0, MaxLoadAmount - load));
        CurrentLoadAmount = load + gained;
        CurrentBalanceAmount = balance - gained;
    }
}
