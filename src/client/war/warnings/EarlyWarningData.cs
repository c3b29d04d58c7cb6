using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>One warning, for as long as it is reported. Its effect is on until its time is up or the player mutes it; that is stored.</summary>
public sealed class EarlyWarningData(EarlyWarningReport report)
{
    private EarlyWarningReport _report = report;
    private readonly Lifetime _effectEnd = new();
    private bool _isOver;

    public EEarlyWarningCategory Category => _report.Category;
    public EarlyWarningReport.ActionOwner ActionOwnerData => _report.ActionOwnerData;
    public EarlyWarningReport.TargetOwner TargetOwnerData => _report.TargetOwnerData;
    public string Key => _report.Key;

    /// <summary>Where it set out; null while the server has not told.</summary>
    public Vector2? From { get; } = report.ActionOwnerData.DetailData?.From;

    /// <summary>When the server told of it; the rest of the way counts from then.</summary>
    public DateTime StartMoveTime { get; private set; } = report.ActionOwnerData.DetailData?.ToldTime ?? TimeUtil.Now;

    /// <summary>Who is coming has lost soldiers on the way, or has another way.</summary>
    public Signal OnDetailsChanged { get; } = new();

    public bool EffectEnabled { get; private set; } = true;
    public Signal OnEffectEnabledChanged { get; } = new();

    /// <summary>Null without details.</summary>
    public DateTime? ArrivalTime =>
        ActionOwnerData.DetailData is { } troop
            ? StartMoveTime + FieldObjectTimeUtil.GetEstimatedArrivalTime(troop.Path, troop.MoveSpeed)
            : null;

    /// <summary>A newer report of the same warning. One without details takes none away.</summary>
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

    /// <summary>Counts the effect's time from now on, where its category has one.</summary>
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

    /// <summary>It stores nothing from now on.</summary>
    internal void End()
    {
        _isOver = true;
        _effectEnd.Clear();
    }
}
