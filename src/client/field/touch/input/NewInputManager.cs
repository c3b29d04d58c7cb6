using System.Numerics;

namespace Verdanth;

/// <summary>The movement of two fingers in one frame of a pinch: where both were in the last frame, and where they are now.</summary>
public readonly record struct PinchStep(Vector2 PrevPrimary, Vector2 PrevSecondary, Vector2 Primary, Vector2 Secondary);

public enum EInputBlockReason
{
    /// <summary>The player is dragging a list.</summary>
    ScrollRect,
    AdvancedTroopPanning,
    Tutorial,
}

/// <summary>
/// Turns the fingers and the mouse's wheel into gestures: press, tap, drag, pinch and zoom. The signals are also raised for touches that
/// began over the interface; `CurrPrimaryTouch` tells whether the current touch began there.
/// </summary>
[FrameOrder(CameraManager.Order - 1)]
public sealed class NewInputManager : ComponentSingleton<NewInputManager>
{
    private readonly InputContext _inputData = new();
    private readonly Dictionary<EInputBlockReason, int> _blockedReason = [];
    private readonly TouchStateMachine _touchStateMachine;
    private readonly HandSwing _swing = new();

    public NewInputManager() => _touchStateMachine = new TouchStateMachine(_inputData, this);

    public Signal<Vector2> OnPrimaryTouchPressed { get; } = new();
    public Signal<Vector2> OnPrimaryTouchReleased { get; } = new();
    public Signal<Vector2> OnPanStart { get; } = new();

    /// <summary>Raised in each frame of a drag, even if the finger has not moved since the last frame.</summary>
    public Signal<(Vector2 Point, Vector2 Delta)> OnPan { get; } = new();

    /// <summary>
    /// Raised at the end of a drag. `Delta` is how many pixels the finger would move in the next `SwingSeconds` if it kept its speed.
    /// `MovingTime` is for how many seconds the finger had been moving.
    /// </summary>
    public Signal<(Vector2 Delta, float MovingTime)> OnPanEnd { get; } = new();

    public Signal<Vector2> OnTap { get; } = new();
    public Signal<PinchStep> OnPinch { get; } = new();

    /// <summary>Raised when the wheel is turned over the map. `Notches` is positive when it turns away from the player.</summary>
    public Signal<(Vector2 Point, float Notches)> OnWheel { get; } = new();

    public const float SwingSeconds = 0.1f;

    /// <summary>Raised when a gesture has ended, and when the game's window loses the focus.</summary>
    public Signal OnInputHappened { get; } = new();

    /// <summary>The first finger in this frame.</summary>
    public VirtualTouchData CurrPrimaryTouch => _inputData.GetTouchData(0);

    /// <summary>The first finger at the end of the last frame.</summary>
    public VirtualTouchData PrevPrimaryTouch => _inputData.GetPrevFrameTouchData(0);

    [Listed]
    public VirtualTouchData CurrSecondaryTouch => _inputData.GetTouchData(1);

    [Listed]
    public VirtualTouchData PrevSecondaryTouch => _inputData.GetPrevFrameTouchData(1);

    public bool IsPanning => _touchStateMachine.IsPanning;
    public bool IsPinching => _touchStateMachine.IsPinching;

    // `PrimaryTouchJustPressed` and `PrimaryTouchJustReleased` are true only in the frame in which the finger is put down or lifted. They
    // also work while the signals are blocked.
    public bool PrimaryTouchJustPressed => CurrPrimaryTouch.IsActive && !PrevPrimaryTouch.IsActive && _inputData.ActiveTouches == 1;
    public bool PrimaryTouchJustReleased => !CurrPrimaryTouch.IsActive && PrevPrimaryTouch.IsActive && _inputData.ActiveTouches == 0;
    public bool PrimaryTouchDown => CurrPrimaryTouch.IsActive;
    public bool HasPrimaryTouchMoved => CurrPrimaryTouch.HasMoved;

    public bool CanFireInputEvent => _blockedReason.Count == 0 && !TutorialManager.HoldsMap;

    /// <summary>Stops all signals until `Unblock` has been called as often as `Block`.</summary>
    public void Block(EInputBlockReason reason) => _blockedReason[reason] = _blockedReason.GetValueOrDefault(reason) + 1;

    public void Unblock(EInputBlockReason reason)
    {
        if (!_blockedReason.TryGetValue(reason, out var count))
            return;
        if (count > 1)
            _blockedReason[reason] = count - 1;
        else
            _blockedReason.Remove(reason);
    }

    public void UnblockAll() => _blockedReason.Clear();

    [Listed]
    public void UnblockAll(EInputBlockReason reason) => _blockedReason.Remove(reason);

    public bool IsAnyPointerOverUIObject()
    {
        foreach (var touch in _inputData.AllTouchDatas)
            if (touch.IsActive && Hits.First(touch.CurrentPosition) is not null)
                return true;
        return false;
    }

    // Whether the mouse's wheel zooms the map although a part of the interface is at this point. The main screen and the signs above map
    // objects don't use the wheel themselves, so it zooms the map there, too.
    private static bool IsOverMap(Vector2 point) =>
        Hits.First(point)?.Object is { } hit
        && (hit.FindAbove<UIScene>() is { LockCameraZoom: false } || hit.FindAbove<UIFloatingBase>() is not null);

    /// <summary>The speed of the first finger when it was lifted, in pixels a second.</summary>
    internal Vector2 SwingAtRelease { get; private set; }

    protected override void OnActivated()
    {
        Fingers.Pressed.Listen(Shown, OnFingerDown);
        Fingers.Moved.Listen(Shown, OnFingerMove);
        Fingers.Released.Listen(Shown, OnFingerUp);
        Fingers.WheelTurned.Listen(
            Shown,
            turn =>
            {
                if (!turn.IsOverUi || IsOverMap(turn.Point))
                    Tell(OnWheel, (turn.Point, turn.Amount.Y));
            }
        );
        Screen
            .FocusChanged.Listen(hasFocus =>
            {
                if (!hasFocus)
                    OnInputHappened.Raise();
            })
            .EndWith(Shown);
    }

    protected override void OnFirstFrame() => _touchStateMachine.OnEnter();

    protected override void OnFrame()
    {
        _touchStateMachine.OnUpdate(TimeUtil.DeltaTime);
        FieldObjectTouchManager.Instance.Update(TimeUtil.DeltaTime);
    }

    protected override void OnLateFrame() => _inputData.KeepFrame();

    internal void Tell<T>(Signal<T> signal, T value)
    {
        if (CanFireInputEvent)
            signal.Raise(value);
    }

    internal void Tell(Signal signal)
    {
        if (CanFireInputEvent)
            signal.Raise();
    }

    private void OnFingerDown(Finger finger)
    {
        var touch = _inputData.GetTouchData(finger.Index);
        touch.IsActive = true;
        touch.StartPosition = touch.CurrentPosition = finger.Point;
        touch.StartTime = TimeUtil.Time;
        touch.HasTouchStartedOverUI = finger.BeganOverUi;
        touch.HasMoved = false;
        if (finger.Index == 0)
            _swing.Begin(finger.Point, finger.Time);
        _touchStateMachine.TryTransition();
    }

    private void OnFingerMove(Finger finger)
    {
        _inputData.GetTouchData(finger.Index).CurrentPosition = finger.Point;
        if (finger.Index == 0)
            _swing.MoveTo(finger.Point, finger.Time);
        _touchStateMachine.TryTransition();
    }

    private void OnFingerUp(Finger finger)
    {
        var touch = _inputData.GetTouchData(finger.Index);
        touch.CurrentPosition = finger.Point;
        touch.IsActive = false;
        touch.EndTime = TimeUtil.Time;
        if (finger.Index == 0)
            SwingAtRelease = _swing.SpeedAt(finger.Time, TimeUtil.UnscaledDeltaTime);
        _touchStateMachine.TryTransition();
    }
}
