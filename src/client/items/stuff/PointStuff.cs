using DataCenter;
using DataCenter.Point;
using R3;

namespace Verdanth;

/// <summary>
/// Points of one kind, such as action points. Some kinds grow by themselves, one at a time, up to a maximum. Some are reset each day.
/// </summary>
public sealed class PointStuff : ResourceStuffBase
{
    private const float ClockCheckSeconds = 0.5f;

    private readonly TimeUpdater _autoChargeUpdater = new(ClockCheckSeconds);
    private readonly TimeUpdater _dayChangeUpdater = new(ClockCheckSeconds);

    public PointStuff(PointData record)
        : base(EStuffType.Point, record.amount)
    {
        PointType = record.type;
        Id = record.type.ToString();
        Node = DataContext.Tables.Point.GetPointDataNode(record.type);
        UpdateLastChargeTime(record.lastChargeTime);
    }

    public PointDataNode? Node { get; }
    public EPointType PointType { get; }
    public override string Id { get; }
    public override int TemplateId => (int)PointType;

    /// <summary>When the amount will grow by one. Only valid while it grows.</summary>
    public DateTime NextChargeTime { get; private set; }

    public override bool IsAutoCharge => Node?.IsAutoCharge ?? false;
    public override int MaxChargeCount =>
        Node?.MaxChargeCount is { } most ? most + (int)ActionPointBonus("ActionPoint_PointMaxChargeCountBonus") : 0;
    public override EResetType ResetType => Node?.ResetType ?? EResetType.None;

    public override int GetChargeIntervalMS()
    {
        if (Node?.AutoChargeCount is not (> 0 and var plainRate))
            return NeverMS;
        var bonus = ActionPointBonus("ActionPoint_PointAutoChargeCountBonus");
        var perSecond = TroopRules.Increase(StatManager.Instance, plainRate, bonus);
        return (int)Math.Min(1000 / perSecond, NeverMS);
    }

    /// <summary>Starts the wait for the next point, counted from `date`.</summary>
    public void UpdateLastChargeTime(DateTime date)
    {
        Dispose();
        LastChargeTime = date;
        if (ResetType != EResetType.None)
            _dayChangeUpdater.AsDayChangedObservable(date).Subscribe(OnDayChanged);
        if (!IsAutoCharge || Amount >= MaxChargeCount)
            return;
        NextChargeTime = date.AddMilliseconds(GetChargeIntervalMS());
        _autoChargeUpdater.AsReachedObservable(NextChargeTime).Subscribe(_ => OnNextChargeTime(NextChargeTime));
    }

    public override void Dispose()
    {
        base.Dispose();
        _autoChargeUpdater.Reset();
        _dayChangeUpdater.Reset();
    }

    private float ActionPointBonus(string statId) =>
        PointType == EPointType.ActionPoint ? StatManager.Instance.GetStatFloatValue(statId) : 0;

    // Adds a point. The wait for the next point counts from the time at which this one was due, not from now: the clock is only checked at
    // intervals, and these delays must not add up.
    private void OnNextChargeTime(DateTime due)
    {
        if (Amount >= MaxChargeCount)
            return;
        Amount++;
        UpdateLastChargeTime(due);
        MyCharacterContextManager.Instance.OnChangedPoint(this);
    }

    // Resets the kinds of points that the player gets anew each day. Weekly and monthly resets come from the server.
    private void OnDayChanged(DateTime now)
    {
        if (Node?.GetCountOfNewDay() is not { } count)
            return;
        if (PointType == EPointType.ActionPointFreeChargeCount)
            OrvekPlayerPrefs.DeleteUnique(OrvekPlayerPrefsKey.SeenFreeActionPoints);
        Amount = count;
        UpdateLastChargeTime(now);
        MyCharacterContextManager.Instance.OnChangedPoint(this);
    }
}
