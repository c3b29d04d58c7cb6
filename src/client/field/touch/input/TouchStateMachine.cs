/*
 * Two nested state machines turn the touch data of a shared `InputContext` into events of
 * `NewInputManager`. The outer one picks its state by `ActiveTouches`; while that state is
 * `OneTouch`, the inner one separates a resting finger from a pan. The transitions only choose the
 * state, and the events are sent when a state is entered, updated or left. A single finger gives a
 * press, perhaps a pan, then a release and perhaps a tap, whereas a pinch is told frame by frame.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>
/// Counts the fingers and tells the listeners of `NewInputManager` what they do. A gesture of two fingers ends only when the last finger is
/// lifted, not when one is left.
/// </summary>
internal sealed class TouchStateMachine : StateMachineInstance<InputContext>
{
    private const string Entry = "Entry";
    private const string OneTouch = "OneTouch";
    private const string Stationary = "Stationary";
    private const string Panning = "Panning";
    private const string OneToZero = "OneToZero";
    private const string TwoTouch = "TwoTouch";
    private const string ThreeTouch = "ThreeTouch";
    private const string FourTouch = "FourTouch";

    private readonly NewInputManager _manager;
    private readonly OneTouchStateMachine _oneTouch;

    public TouchStateMachine(InputContext context, NewInputManager manager)
        : base(context)
    {
        // Must be set before the next line, because the constructor of `OneTouchStateMachine`
        // copies this field.
        _manager = manager;
        _oneTouch = new OneTouchStateMachine(this);
        AddTransitionable(Entry, new ZeroTouchState(this));
        AddTransitionable(OneTouch, _oneTouch);
        AddTransitionable(OneToZero, new OneToZeroTouchState(this));
        AddTransitionable(TwoTouch, new TwoTouchState(this));
        // Three and more fingers do nothing on the map.
        AddTransitionable(ThreeTouch, new TouchState(this));
        AddTransitionable(FourTouch, new TouchState(this));
        SetEntryName(Entry);

        AddTransition(Entry, OneTouch, () => Context.ActiveTouches == 1);
        AddTransition(Entry, TwoTouch, () => Context.ActiveTouches == 2);
        AddTransition(Entry, ThreeTouch, () => Context.ActiveTouches == 3);
        AddTransition(Entry, FourTouch, () => Context.ActiveTouches > 3);
        AddTransition(OneTouch, TwoTouch, () => Context.ActiveTouches == 2);
        AddTransition(OneTouch, OneToZero, () => Context.ActiveTouches == 0);
        AddTransition(OneTouch, ThreeTouch, () => Context.ActiveTouches == 3);
        AddTransition(OneTouch, FourTouch, () => Context.ActiveTouches > 3);
        // `OneToZero` does its work on entry, so nothing holds the machine there.
        AddTransition(OneToZero, Entry, static () => true);
        // Fewer fingers change the state only when none is left. If three become two, the machine
        // stays in `ThreeTouch`, and no pinch can begin until all are lifted.
        AddTransition(TwoTouch, Entry, () => Context.ActiveTouches == 0);
        AddTransition(TwoTouch, ThreeTouch, () => Context.ActiveTouches == 3);
        AddTransition(TwoTouch, FourTouch, () => Context.ActiveTouches > 3);
        AddTransition(ThreeTouch, Entry, () => Context.ActiveTouches == 0);
        AddTransition(ThreeTouch, FourTouch, () => Context.ActiveTouches > 3);
        AddTransition(FourTouch, Entry, () => Context.ActiveTouches == 0);
    }

    public bool IsPanning => GetCurrTransitionableName() == OneTouch && _oneTouch.GetCurrTransitionableName() == Panning;

    /// <summary>
    /// Stays true when one of the two fingers is lifted, although no `OnPinch` is sent then.
    /// </summary>
    public bool IsPinching => GetCurrTransitionableName() == TwoTouch;

    private class TouchState(TouchStateMachine machine) : StateBase(machine)
    {
        protected NewInputManager Manager => machine._manager;
        protected InputContext Context => machine.Context;
    }

    private sealed class ZeroTouchState(TouchStateMachine machine) : TouchState(machine)
    {
        protected override void OnStateEnter() => Manager.Tell(Manager.OnInputHappened);
    }

    private sealed class OneTouchStateMachine : StateMachineInstance<InputContext>
    {
        private readonly NewInputManager _manager;

        public OneTouchStateMachine(TouchStateMachine machine)
            : base(machine.Context)
        {
            _manager = machine._manager;
            AddTransitionable(Stationary, new TouchState(machine));
            AddTransitionable(Panning, new PanningState(machine));
            SetEntryName(Stationary);
            AddTransition(Stationary, Panning, HasMoved);
        }

        /// <summary>
        /// Two fingers that land before the next check go from `Entry` straight to `TwoTouch` and
        /// give no press. If a second finger follows the first, the press gets no
        /// `OnPrimaryTouchReleased` here, as only `OneToZero` sends it.
        /// </summary>
        public override void OnEnter()
        {
            base.OnEnter();
            _manager.Tell(_manager.OnPrimaryTouchPressed, Context.GetTouchData(0).CurrentPosition);
        }

        /// <summary>
        /// Measures the straight distance from the start, not the length of the way, so a finger
        /// that trembles in place does not start a pan.
        /// </summary>
        private bool HasMoved()
        {
            var finger = Context.GetTouchData(0);
            return InputStatics.ToScreenCentimeters(Vector2.Distance(finger.CurrentPosition, finger.StartPosition))
                >= InputStatics.MinPanningDistanceCm;
        }
    }

    private sealed class PanningState(TouchStateMachine machine) : TouchState(machine)
    {
        // The map begins to move only after the finger has moved a little, so it is behind the finger at first. It then catches up: after
        // this many seconds, a third of the gap is left.
        private const float CatchUpSeconds = 0.03f;

        // If the map is less than this many pixels behind the dragging finger, the map catches up at once.
        private const float MinStray = 0.25f;

        /// <summary>
        /// `_point` is the finger's position at the last step, and `_stray` is the movement that
        /// the map still lacks. The deltas sent so far plus `_stray` equal `_point` minus the
        /// finger's start.
        /// </summary>
        private Vector2 _point,
            _stray;
        private double _lastStationaryTime;

        protected override void OnStateEnter()
        {
            var finger = Context.GetTouchData(0);
            // `OneToZeroTouchState` gives no tap for a finger with this mark, even if the touch
            // was short.
            finger.HasMoved = true;
            _lastStationaryTime = TimeUtil.Time;
            var way = finger.CurrentPosition - finger.StartPosition;
            var pause = InputStatics.MinPanningDistanceCm * InputStatics.ScreenPixelsPerCm;
            // Only the way up to the threshold becomes the gap; the first `Follow` sends the rest
            // at once. With a threshold of 20 pixels and a way of 50, the factor is 0.4 and the
            // gap is 20 pixels.
            _stray = way * Math.Min(1, MathUtil.SafeDivide(pause, way.Length(), 0));
            _point = finger.StartPosition + _stray;
            Manager.Tell(Manager.OnPanStart, finger.CurrentPosition);
        }

        protected override void OnStateUpdate(float deltaTime)
        {
            if (Context.GetTouchData(0).CurrentPosition == _point)
                _lastStationaryTime = TimeUtil.Time;
            // The decay depends on elapsed time, so the frame rate does not change its speed.
            // After 0.015 seconds, a gap of 20 pixels has about 12.1 left, and 7.9 go into this
            // step.
            var left = _stray.Length() > MinStray ? _stray * MathF.Exp(-TimeUtil.UnscaledDeltaTime / CatchUpSeconds) : Vector2.Zero;
            Follow(_stray - left);
        }

        protected override void OnStateExit()
        {
            // Moves the map once more if the finger has moved between the last frame and its release.
            if (Context.GetTouchData(0).CurrentPosition != _point)
                Follow(_stray);
            // Counts from the last frame in which the finger rested, so a finger that stops before
            // its release gives a short time.
            var movingTime = Math.Clamp(TimeUtil.Time - _lastStationaryTime, 0, GetActiveTime());
            Manager.Tell(Manager.OnPanEnd, (Manager.SwingAtRelease * NewInputManager.SwingSeconds, (float)movingTime));
        }

        private void Follow(Vector2 caughtUp)
        {
            var point = Context.GetTouchData(0).CurrentPosition;
            // In the example of 20 and 50 pixels, the first step is 30 + 7.9 = 37.9, and later
            // steps add the other 12.1.
            var delta = point - _point + caughtUp;
            (_point, _stray) = (point, _stray - caughtUp);
            Manager.Tell(Manager.OnPan, (point, delta));
        }
    }

    private sealed class OneToZeroTouchState(TouchStateMachine machine) : TouchState(machine)
    {
        protected override void OnStateEnter()
        {
            var finger = Context.GetTouchData(0);
            Manager.Tell(Manager.OnPrimaryTouchReleased, finger.CurrentPosition);
            // A tap comes after the release event, and a touch of exactly `TapSensitivity` is too
            // long for one.
            if (finger.TouchTime < InputStatics.TapSensitivity && !finger.HasMoved)
                Manager.Tell(Manager.OnTap, finger.CurrentPosition);
            StateMachineBase.TryTransition();
        }
    }

    private sealed class TwoTouchState(TouchStateMachine machine) : TouchState(machine)
    {
        protected override void OnStateUpdate(float deltaTime)
        {
            var (first, second) = (Context.GetTouchData(0), Context.GetTouchData(1));
            var (firstBefore, secondBefore) = (Context.GetPrevFrameTouchData(0), Context.GetPrevFrameTouchData(1));
            // A finger that has just landed has no earlier position to compare with, so the first
            // step waits until both fingers were down in two successive frames.
            if (first.IsActive && second.IsActive && firstBefore.IsActive && secondBefore.IsActive)
                Manager.Tell(
                    Manager.OnPinch,
                    new PinchStep(firstBefore.CurrentPosition, secondBefore.CurrentPosition, first.CurrentPosition, second.CurrentPosition)
                );
        }
    }
}
