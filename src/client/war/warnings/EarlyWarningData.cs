using System.Numerics;

namespace Verdanth;

/// <summary>
/// A warning, from its first report until the reports no longer contain it. The screen's edge glows for it until its time is up or the
/// player mutes it. That it is muted is stored.
/// </summary>
public sealed class EarlyWarningData(EarlyWarningReport report)
{
    private EarlyWarningReport _report = report;
    private readonly Lifetime _effectEnd = new();
    private bool _isOver;

    public EEarlyWarningCategory Category => _report.Category;
    public EarlyWarningReport.ActionOwner ActionOwnerData => _report.ActionOwnerData;
    public EarlyWarningReport.TargetOwner TargetOwnerData => _report.TargetOwnerData;
    public string Key => _report.Key;

    /// <summary>The position from which the approaching troop set out; null when the server has not told it.</summary>
    public Vector2? From { get; } = report.ActionOwnerData.DetailData?.From;

    /// <summary>When the server told of the troop's way. The arrival time is counted from then.</summary>
    public DateTime StartMoveTime { get; private set; } = report.ActionOwnerData.DetailData?.ToldTime ?? TimeUtil.Now;

    /// <summary>Raised when the server has told new details of the approaching troop, for example that it has lost soldiers.</summary>
    public Signal OnDetailsChanged { get; } = new();

    public bool EffectEnabled { get; private set; } = true;
    public Signal OnEffectEnabledChanged { get; } = new();

    /// <summary>When the troop arrives; null while its way is unknown.</summary>
    public DateTime? ArrivalTime =>
        ActionOwnerData.DetailData is { } troop
            ? StartMoveTime + FieldObjectTimeUtil.GetEstimatedArrivalTime(troop.Path, troop.MoveSpeed)
            : null;

    /// <summary>Takes a newer report of the same warning. One without details is ignored, so that known details stay.</summary>
    internal void Take(EarlyWarningReport newer)
    {
        if (newer.ActionOwnerData.DetailData is not { } details || details.ToldTime == ActionOwnerData.DetailData?.ToldTime)
            return;
        _report = newer;
        StartMoveTime = details.ToldTime;
        OnDetailsChanged.Raise();
    }

    public void SetEffectEnable(bool isEnable)
    {
        if (_isOver)
            return;
        EffectEnabled = isEnable;
        BindEffectEndEvent();
        if (isEnable)
            ClearStoredEffectOffState();
        else
            OrvekPlayerPrefs.SetBoolEarlyWarning(Key, false);
        OnEffectEnabledChanged.Raise();
    }

    /// <summary>Starts the time after which the screen's edge stops glowing. Some categories have no such time.</summary>
    internal void BindEffectEndEvent()
    {
        _effectEnd.Clear();
        if (EffectEnabled && EarlyWarningResource.Instance.TryGetEffectDuration(Category, out var seconds))
            _effectEnd.Run(async token =>
            {
                await Wait.Seconds(seconds, token);
                SetEffectEnable(false);
            });
    }

    internal void ClearStoredEffectOffState()
    {
        if (OrvekPlayerPrefs.TryGetBoolEarlyWarning(Key, out _))
            OrvekPlayerPrefs.DeleteEarlyWarningContent(Key);
    }

    /// <summary>Ends the warning. From now on `SetEffectEnable` does nothing.</summary>
    internal void End()
    {
        _isOver = true;
        _effectEnd.Clear();
    }
}
