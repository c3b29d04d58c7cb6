using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Realm;

/// <summary>
/// Runs building, training, research and healing. When a job's time is over, the client asks for its end; while the client is away,
/// building work ends without that. Other work counts as done when its time is over, but its results wait until the player collects them.
/// </summary>
internal sealed class TimeJobFeature : Feature
{
    // How much the client's clock may differ from the realm's.
    private static readonly TimeSpan Tolerance = TimeSpan.FromSeconds(1);

    // How often the realm looks again whether an online client has asked for the end of building work. If the client has left meanwhile,
    // the realm ends the work itself.
    private static readonly TimeSpan ClientDelay = TimeSpan.FromSeconds(10);

    private sealed record Kind(
        Action<Player, TimeJobData> Finished,
        Action<Player, TimeJobData> Cancelled,
        Action<Player, TimeJobData>? Counted
    );

    private readonly Dictionary<ETimeJobType, Kind> _kinds = [];

    private ItemFeature Items => Realm.Feature<ItemFeature>();

    protected override void Begin()
    {
        // A job that the message names twice ends only once.
        On<CS_TIME_JOB_FINISH>((player, message) => Finish(player, [.. message.data.Distinct()]));
        On<CS_TIME_JOB_CANCEL>((player, message) => Cancel(player, [.. message.data.Distinct()]));
        On<CS_TIME_JOB_REDUCE>(ReduceByItem);
        On<CS_TIME_JOB_REDUCE_INSTANT>(ReduceByGems);
        On<CS_ACCELERATE_GOODS_BUY_AND_USE>(ReduceByGoods);
        On<CS_ACCELERATE_RESUPPLY_BY_SELECT>(ReduceByChoice);
    }

    public override void Create(Player player) => Return(player);

    public override void Return(Player player)
    {
        foreach (var job in Of(player))
            AwaitEnd(player, job);
    }

    public override void Login(Player player) => player.Send(new SC_INIT_TIME_JOB_DATA { timeJobs = [.. Of(player)] });

    /// <summary>
    /// Sets what happens when a kind of work ends or is cancelled. If its results wait for the player, `counted` is called as soon as the
    /// time is over.
    /// </summary>
    public void Handle(
        ETimeJobType type,
        Action<Player, TimeJobData> finished,
        Action<Player, TimeJobData> cancelled,
        Action<Player, TimeJobData>? counted = null
    ) => _kinds[type] = new Kind(finished, cancelled, counted);

    public IEnumerable<TimeJobData> Of(Player player) => player.Part<TimeJobs>().Running.Values;

    /// <summary>Whether the job's time is over and its results wait until the player collects them. Building work never waits.</summary>
    public bool WaitsForPlayer(TimeJobData job) => !IsBuilding(job) && EndOf(job) <= Realm.Now.UtcDateTime;

    /// <summary>
    /// Takes the price of training, research or healing, calls `paid`, and begins the job. With `instant` it takes gems as well, and ends
    /// the job at once.
    /// </summary>
    public EResultCS Buy(Player player, TimeJobData job, List<StuffData> price, bool instant, Action paid)
    {
        var result = instant ? Realm.Wallet.PayAtOnce(player, price, job.needTime) : Realm.Wallet.Pay(player, price);
        if (result != EResultCS.Success)
            return result;
        paid();
        if (instant)
            End(player, job);
        else
            Start(player, job);
        return result;
    }

    /// <summary>Gives back the part of the price that is refunded for cancelled work.</summary>
    public void RefundPart(Player player, List<StuffData> price)
    {
        var percent = Realm.Tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.CancelReturnCurrency);
        foreach (var part in price)
            part.amount = part.amount * percent / 100;
        Realm.Wallet.Refund(player, price);
    }

    public void Start(Player player, TimeJobData data)
    {
        data.jobObjectId = Realm.NextId();
        data.startTime = Realm.Now.UtcDateTime;
        player.Part<TimeJobs>().Running[data.jobObjectId] = data;
        AwaitEnd(player, data);
        player.Send(new SC_CHANGE_TIME_JOB_DATA { added = [data] });
    }

    // The timer needs no cancelling: `OnTimeOver` ignores jobs that were shortened, cancelled or ended meanwhile.
    private void AwaitEnd(Player player, TimeJobData job) => Realm.After(EndOf(job) - Realm.Now.UtcDateTime, () => OnTimeOver(player, job));

    private void OnTimeOver(Player player, TimeJobData job)
    {
        var jobs = player.Part<TimeJobs>();
        if (!jobs.Running.ContainsKey(job.jobObjectId) || EndOf(job) > Realm.Now.UtcDateTime)
            return;
        if (!IsBuilding(job))
        {
            if (jobs.Counted.Add(job.jobObjectId))
                _kinds[job.jobType].Counted?.Invoke(player, job);
            return;
        }
        // An online client asks for the end itself, so the job waits for that. If the realm has just slept, so has the client, and the job
        // ends here.
        if (player.IsOnline && Realm.Missed == TimeSpan.Zero)
        {
            Realm.After(ClientDelay, () => OnTimeOver(player, job));
            return;
        }
        jobs.Running.Remove(job.jobObjectId);
        End(player, job);
    }

    private void End(Player player, TimeJobData job)
    {
        var kind = _kinds[job.jobType];
        kind.Finished(player, job);
        if (!player.Part<TimeJobs>().Counted.Remove(job.jobObjectId))
            kind.Counted?.Invoke(player, job);
        Realm.Raise(player, DeedKind.Fetched);
    }

    private void Finish(Player player, List<ObjectIdType> ids)
    {
        var running = player.Part<TimeJobs>().Running;
        var soon = Realm.Now.UtcDateTime + Tolerance;
        if (ids.Any(id => running.TryGetValue(id, out var job) && EndOf(job) > soon))
        {
            player.Send(new SC_TIME_JOB_FINISH { result = EResultCS.FailedTimeJobFinish, data = ids });
            return;
        }
        var ended = ids.Where(running.ContainsKey).ToList();
        foreach (var id in ended)
        {
            running.Remove(id, out var job);
            End(player, job!);
        }
        player.Send(new SC_TIME_JOB_FINISH { data = ids });
        if (ended.Count > 0)
            player.Send(new SC_CHANGE_TIME_JOB_DATA { deleted = ended });
    }

    private void Cancel(Player player, List<ObjectIdType> ids)
    {
        var running = player.Part<TimeJobs>().Running;
        // Work that already counts as done can't be cancelled.
        if (!ids.All(running.ContainsKey) || ids.Exists(player.Part<TimeJobs>().Counted.Contains))
        {
            player.Send(new SC_TIME_JOB_CANCEL { result = EResultCS.FailedTimeJobCancel, data = ids });
            return;
        }
        foreach (var id in ids)
        {
            running.Remove(id, out var job);
            _kinds[job!.jobType].Cancelled(player, job);
        }
        player.Send(new SC_TIME_JOB_CANCEL { data = ids });
        player.Send(new SC_CHANGE_TIME_JOB_DATA { deleted = ids });
    }

    private void ReduceByItem(Player player, CS_TIME_JOB_REDUCE message)
    {
        var item = Realm.Tables.ItemNormal.GetDataNodeByIndex(message.itemTemplateId);
        var result = Hurry(player, message.jobObjectId, item, message.count, () => Take(player, message.itemTemplateId, message.count));
        player.Send(new SC_TIME_JOB_REDUCE { result = result, jobObjectId = message.jobObjectId });
    }

    private void ReduceByGoods(Player player, CS_ACCELERATE_GOODS_BUY_AND_USE message)
    {
        var item = Items.Goods(message.goodsTID);
        var result = Hurry(player, message.timeJobOID, item, message.amount, () => Items.Buy(player, message.goodsTID, message.amount));
        player.Send(new SC_ACCELERATE_GOODS_BUY_AND_USE { result = result, timeJobOID = message.timeJobOID });
    }

    private void ReduceByChoice(Player player, CS_ACCELERATE_RESUPPLY_BY_SELECT message)
    {
        var (crate, item) = Items.Choice(player, message.selectItemOID, message.index) ?? default;
        var result = Hurry(player, message.timeJobOID, item, message.amount, () => Take(player, crate, message.amount));
        player.Send(new SC_ACCELERATE_RESUPPLY_BY_SELECT { result = result, timeJobOID = message.timeJobOID });
    }

    private EResultCS Take(Player player, int itemTemplateId, long count) =>
        Realm.Wallet.TakeItem(player, itemTemplateId, count) ? EResultCS.Success : EResultCS.FailedInsufficientItem;

    private void ReduceByGems(Player player, CS_TIME_JOB_REDUCE_INSTANT message)
    {
        var result = EResultCS.FailedTimeJobReduce;
        if (player.Part<TimeJobs>().Running.TryGetValue(message.jobObjectId, out var job))
        {
            result = Realm.Wallet.PayAtOnce(player, [], (long)(EndOf(job) - Realm.Now.UtcDateTime).TotalSeconds);
            if (result == EResultCS.Success)
                Reduce(player, job, job.needTime);
        }
        player.Send(
            new SC_TIME_JOB_REDUCE
            {
                result = result,
                jobObjectId = message.jobObjectId,
                byInstant = true,
            }
        );
    }

    // Uses hourglasses on a job, or none of them if they can't be paid for.
    private EResultCS Hurry(Player player, ObjectIdType jobId, ItemRow? hourglass, long count, Func<EResultCS> pay)
    {
        if (hourglass is null || !player.Part<TimeJobs>().Running.TryGetValue(jobId, out var job))
            return EResultCS.FailedTimeJobReduce;
        if (!Fits(hourglass, job))
            return EResultCS.FailedTimeJobCanNotUsableItem;
        var result = pay();
        if (result != EResultCS.Success)
            return result;
        var seconds = (hourglass.AccelerateInfoNode?.AccelerateTime ?? 0) * count;
        // An hourglass that saves no time any more is reported too, since quests count hourglasses.
        var saved = Math.Min(seconds, Math.Max(1, (long)(EndOf(job) - Realm.Now.UtcDateTime).TotalSeconds));
        Reduce(player, job, seconds);
        Realm.Raise(player, DeedKind.Accelerated, saved, level: (int)count);
        return result;
    }

    public void Reduce(Player player, TimeJobData job, long seconds)
    {
        job.reduceTime = (int)Math.Min(job.needTime, job.reduceTime + seconds);
        AwaitEnd(player, job);
        player.Send(new SC_CHANGE_TIME_JOB_DATA { updated = [job] });
    }

    private bool Fits(ItemRow item, TimeJobData job) =>
        DataCenter.TimeJobRules.Fits(
            item,
            job.jobType,
            DataCenter.TimeJobRules.HourglassOf(job.jobType) == EItemAccelerateType.Training
                ? Realm.Tables.Soldier.GetDataNodeByIndex(job.templateId)
                : null
        );

    private static bool IsBuilding(TimeJobData job) => job.jobType is ETimeJobType.BuildBuilding or ETimeJobType.UpgradeBuilding;

    private static DateTime EndOf(TimeJobData job) => job.startTime.AddSeconds(Math.Max(0, job.needTime - job.reduceTime));
}
