using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>One of the player's troops that is out: who leads it, what it does, and when it arrives.</summary>
public sealed class UITroopIcon : UIWidget
{
    private readonly AssetSlot<Sprite> _face = new();
    private Picture? _portrait;
    private Label? _txtmState,
        _txtmTime;
    private UIORVEKButton? _button;
    private FieldObjectTroop? _troop;

    public FieldObjectTroop? FieldObjectTroop
    {
        get => _troop;
        set
        {
            _troop = value;
            if (
                value is not null
                && DataContext.Tables.CommanderBasic.GetDataNodeByIndex(value.PrimaryCommanderId)?.FacePortraitPath is { } path
            )
                _portrait.SetSpriteSafe(_face.Get($"portraits/{path}-round", Life));
        }
    }

    /// <summary>What the camera goes to: the troop, or the place that it is in.</summary>
    public ICameraFocusable? CameraFollowingTarget =>
        _troop is { IsStay: true } staying
            ? FieldObjectContextManager.Instance.GetFieldObject(staying.StayingInfo.StayAt) ?? staying
            : _troop;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _troop?.OnTroopStateChanged.Listen(_disposables, _ => ShowState());
        _troop?.OnMoveDataChanged.Listen(_disposables, ShowState);
        Observable.Interval(TimeSpan.FromSeconds(1)).Subscribe(_disposables, _ => ShowState());
        _button
            .OnClickAddListenerSafe(() => CameraManager.Instance.MoveToTargetFieldObjectAndSelect(CameraFollowingTarget).Forget())
            .EndWith(_disposables);
        ShowState();
    }

    private void ShowState()
    {
        if (_troop is null)
            return;
        _txtmState.SetTextSafe(_troop.GetStateText());
        var left = _troop.GetEstimatedArrivalTime();
        _txtmTime.SetActiveSafe(left > TimeSpan.Zero);
        _txtmTime.SetTextSafe(FieldObjectTimeUtil.GetCountDownText(left));
    }
}
