/*
 * Follows one finger from press to release and hands the objects under it to the input control.
 * The press picks the finger and resets what is known of the touch, moves decide whether it has
 * strayed far enough to be a drag, and the release reports the tap and the end. While a block is
 * in force nothing is passed on, though the press and the release are still tracked.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>Passes one finger's touches to the objects of a test scene, without the map's state machines.</summary>
public sealed partial class InputManager_CommanderSceneTest : Component
{
    /// <summary>
    /// A reason is a key here only while its count is at least one, so IsBlocked need only look at
    /// the number of keys.
    /// </summary>
    private readonly Dictionary<EInputBlockReason, int> _blockedReason = [];
    private readonly InputControl _inputControl = new();
    private Finger? _finger;
    private bool _hasStrayed,
        _beganWithFocus;

    [Required]
    private Lens _targetCam;

    /// <summary>Raised when a touch has ended at exactly the point where it began.</summary>
    public Signal<Vector2> OnEndTouchWithoutMove { get; } = new();

    /// <summary>Raised when a touch has ended, or when the window has lost the focus.</summary>
    public Signal OnInputHappened { get; } = new();

    public bool IsBlocked => _blockedReason.Count > 0;

    public void Block(EInputBlockReason reason) => _blockedReason[reason] = _blockedReason.GetValueOrDefault(reason) + 1;

    /// <summary>
    /// Blocks with the same reason add up: after two of them, the first Unblock lowers the count to
    /// 1 and the second removes the key. One without a matching Block changes nothing.
    /// </summary>
    public void Unblock(EInputBlockReason reason)
    {
        if (_blockedReason.GetValueOrDefault(reason) > 1)
            _blockedReason[reason]--;
        else
            _blockedReason.Remove(reason);
    }

    public Vector2 ScreenToFieldPoint(Vector2 screenPoint) => MathUtil.SwizzleXY(_targetCam.GroundPoint(screenPoint));

    protected override void OnCreated()
    {
        Fingers.Pressed.Listen(Life, OnPressed);
        Fingers.Moved.Listen(Life, OnMoved);
        Fingers.Released.Listen(Life, OnReleased);
        Screen.FocusChanged.Listen(Life, OnFocusChanged);
    }

    protected override void OnFrame() => _inputControl.Update(TimeUtil.DeltaTime);

    private void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus)
            OnInputHappened.Raise();
    }

    private void OnPressed(Finger finger)
    {
        // Later fingers are ignored until the followed one is lifted.
        if (_finger is not null)
            return;
        _finger = finger;
        _hasStrayed = false;
        _beganWithFocus = Screen.HasFocus;
        if (!finger.BeganOverUi && !IsBlocked)
            _inputControl.OnTouchBegin(CandidatesUnder(finger));
    }

    private void OnMoved(Finger finger)
    {
        if (IsBlocked)
            return;
        if (Fingers.AllDown.Count() > 1)
        {
            _inputControl.OnPinchStart();
            return;
        }
        // Once set, this stays set for the touch, even if the finger comes back to its start.
        _hasStrayed |= InputStatics.ToScreenCentimeters(Vector2.Distance(finger.Start, finger.Point)) >= InputStatics.MinPanningDistanceCm;
        if (finger == _finger && _hasStrayed && !finger.BeganOverUi)
            _inputControl.OnTouchMoving(CandidatesUnder(finger), finger, ScreenToFieldPoint(finger.Point));
    }

    private void OnReleased(Finger finger)
    {
        if (finger != _finger)
            return;
        // Cleared before the check for blocks, or a touch that ends during a block would keep out
        // every later finger.
        _finger = null;
        // A touch that ended because the window has lost the focus is no tap.
        var isLostTap = _beganWithFocus && !Screen.HasFocus && !_hasStrayed;
        if (IsBlocked || isLostTap)
            return;
        // Stricter than the test for straying: a finger that moved by less than the panning
        // distance is no drag, but gets no tap signal either.
        if (finger.Start == finger.Point && !finger.BeganOverUi)
            OnEndTouchWithoutMove.Raise(finger.Point);
        OnInputHappened.Raise();
        if (!finger.BeganOverUi)
            _inputControl.OnTouchEnd(CandidatesUnder(finger), finger, ScreenToFieldPoint(finger.Point));
    }

    private List<IInputProcessable> CandidatesUnder(Finger finger) =>
        [
            .. InputStatics
                .FindAllInputReceiver2D(finger.Point, ScreenToFieldPoint(finger.Point))
                .Select(static receiver => receiver.CreateProxy())
                .OfType<IInputProcessable>(),
        ];
}
