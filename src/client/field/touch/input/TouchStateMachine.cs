using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Counts the fingers and tells `NewInputManager`'s listeners what they do. From two fingers there is no way back to one: the gesture ends
/// with the last finger.
/// </summary>
internal sealed class TouchStateMachine : StateMachineInstance<InputContext>
{
    private const string Entry = "Entry",
        OneTouch = "OneTouch",
        Stationary = "Stationary",
        Panning = "Panning",
        OneToZero = "OneToZero",
        TwoTouch = "TwoTouch",
        ThreeTouch = "ThreeTouch",
        FourTouch = "FourTouch";

    private readonly NewInputManager _manager;
    private readonly OneTouchStateMachine _oneTouch;

    public TouchStateMachine(InputContext context, NewInputManager manager)
        : base(context)
    {
        _manager = manager;
        _oneTouch = new OneTouchStateMachine(this);
        AddTransitionable(Entry, new ZeroTouchState(this));
        AddTransitionable(OneTouch, _oneTouch);
        AddTransitionable(OneToZero, new OneToZeroTouchState(this));
        AddTransitionable(TwoTouch, new TwoTouchState(this));
        // Nothing on the map is done with so many.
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
        AddTransition(OneToZero, Entry, static () => true);
        AddTransition(TwoTouch, Entry, () => Context.ActiveTouches == 0);
        AddTransition(TwoTouch, ThreeTouch, () => Context.ActiveTouches == 3);
        AddTransition(TwoTouch, FourTouch, () => Context.ActiveTouches > 3);
        AddTransition(ThreeTouch, Entry, () => Context.ActiveTouches == 0);
        AddTransition(ThreeTouch, FourTouch, () => Context.ActiveTouches > 3);
        AddTransition(FourTouch, Entry, () => Context.ActiveTouches == 0);
    }

    public bool IsPanning => GetCurrTransitionableName() == OneTouch && _oneTouch.GetCurrTransitionableName() == Panning;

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

        public override void OnEnter()
        {
            base.OnEnter();
            _manager.Tell(_manager.OnPrimaryTouchPressed, Context.GetTouchData(0).CurrentPosition);
        }

        private bool HasMoved()
        {
            var finger = Context.GetTouchData(0);
            return InputStatics.ToScreenCentimeters(Vector2.Distance(finger.CurrentPosition, finger.StartPosition))
                >= InputStatics.MinPanningDistanceCm;
        }
    }

    private sealed class PanningState(TouchStateMachine machine) : TouchState(machine)
    {
        // The swing of the hand is what it did in this time. A hand that has come to rest since has none.
        private const double SwingSeconds = 0.1,
            RestSeconds = 0.05;

        private readonly Queue<(double Time, Vector2 Point)> _latest = new();
        private double _lastStationaryTime;

        private Vector2 Delta
        {
            get
            {
                var (now, before) = (Context.GetTouchData(0), Context.GetPrevFrameTouchData(0));
                return now.CurrentPosition - now.StartPosition - (before.CurrentPosition - before.StartPosition);
            }
        }

        protected override void OnStateEnter()
        {
            var finger = Context.GetTouchData(0);
            finger.HasMoved = true;
            _lastStationaryTime = TimeUtil.Time;
            _latest.Clear();
            _latest.Enqueue((TimeUtil.Time, finger.CurrentPosition));
            Manager.Tell(Manager.OnPanStart, finger.CurrentPosition);
        }

        protected override void OnStateUpdate(float deltaTime)
        {
            var (point, delta) = (Context.GetTouchData(0).CurrentPosition, Delta);
            if (delta.Length() < Geometry.NoLength)
                _lastStationaryTime = TimeUtil.Time;
            _latest.Enqueue((TimeUtil.Time, point));
            while (_latest.Peek().Time < TimeUtil.Time - SwingSeconds)
                _latest.Dequeue();
            Manager.Tell(Manager.OnPan, (point, delta));
        }

        protected override void OnStateExit()
        {
            // The last bit of the way came with the release.
            var (point, delta) = (Context.GetTouchData(0).CurrentPosition, Delta);
            if (delta.Length() >= Geometry.NoLength)
                Manager.Tell(Manager.OnPan, (point, delta));
            var (whole, end) = (WayWithin(SwingSeconds), WayWithin(RestSeconds));
            var movingTime = Math.Clamp(TimeUtil.Time - _lastStationaryTime, 0, GetActiveTime());
            Manager.Tell(Manager.OnPanEnd, (end.Length() < whole.Length() ? end : whole, (float)movingTime));
        }

        // The finger's way in the last seconds, as long as it would be in all of the swing's time. The frame of the release is not counted: nobody knows how much of it the finger was down.
        private Vector2 WayWithin(double seconds)
        {
            var (end, last) = _latest.Last();
            foreach (var (time, point) in _latest)
            {
                var age = end - time;
                if (age < seconds + RestSeconds / 10)
                    return age > 0 ? (last - point) * (float)(SwingSeconds / age) : Vector2.Zero;
            }
            return Vector2.Zero;
        }
    }

    private sealed class OneToZeroTouchState(TouchStateMachine machine) : TouchState(machine)
    {
        protected override void OnStateEnter()
        {
            var finger = Context.GetTouchData(0);
            Manager.Tell(Manager.OnPrimaryTouchReleased, finger.CurrentPosition);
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
            if (first.IsActive && second.IsActive && firstBefore.IsActive && secondBefore.IsActive)
                Manager.Tell(
                    Manager.OnPinch,
                    new PinchStep(firstBefore.CurrentPosition, secondBefore.CurrentPosition, first.CurrentPosition, second.CurrentPosition)
                );
        }
    }
}
