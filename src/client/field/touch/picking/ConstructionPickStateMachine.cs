/*
 * Runs a press on the placed object through three states: Entry waits, Grab passes each pan on to
 * the object, and Drop hands it the release position and falls back to Entry. Entering Entry asks
 * FieldObjectTouchManager for the placed object and stores it in a field that the states share, so
 * a replaced object is noticed only at the next entry.
 */
using System.Numerics;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>
/// Handles touches while something is being placed on the map. Only that object can be touched and dragged. Elsewhere a drag pans the map,
/// and a tap moves the object there.
/// </summary>
internal sealed class ConstructionPickStateMachine : FieldObjectPickMachineBase
{
    private IInputProcessable? _targetFieldObject;

    public ConstructionPickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        AddTransitionable(NameEntry, new EntryState(this));
        AddTransitionable(NameGrab, new GrabState(this));
        AddTransitionable(NameDrop, new DropState(this));

        // The null test matters when nothing is placed: both sides would then be null, and a press
        // on open ground would count as a grab.
        AddTransition(NameEntry, NameGrab, () => Target is not null && IsPressed && Target == _targetFieldObject);
        AddTransition(NameGrab, NameDrop, static () => IsReleased);
        AddTransition(NameDrop, NameEntry, static () => true);
    }

    public override void OnExit()
    {
        // The field is cleared after the base call, so that OnReleaseGrab still reaches the object
        // if that call leaves Grab.
        base.OnExit();
        _targetFieldObject = null;
    }

    private abstract class ConstructionState : FieldObjectPickStateBase
    {
        protected ConstructionState(ConstructionPickStateMachine machine)
            : base(machine)
        {
            Machine = machine;
        }

        protected ConstructionPickStateMachine Machine { get; }
    }

    private sealed class EntryState(ConstructionPickStateMachine machine) : ConstructionState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            Machine._targetFieldObject = FieldObjectTouchManager.Instance.PlacedObject?.Invoke();
        }

        protected override void OnSingleTap(Vector2 screenTouchPosition)
        {
            // A tap on the object itself changes nothing, while a tap on another map object still
            // calls the placed one there.
            if (!Touch.CurrPrimaryTouch.HasTouchStartedOverUI && Context.TargetProcessable != Machine._targetFieldObject)
                Machine._targetFieldObject?.OnCalledTo(ToField(screenTouchPosition));
        }
    }

    private sealed class GrabState : ConstructionState
    {
        public GrabState(ConstructionPickStateMachine machine)
            : base(machine) => CanMoveCameraByDefault = CanPinchCameraByDefault = false;

        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            Machine._targetFieldObject?.OnGrab();
        }

        protected override void OnStateExit()
        {
            base.OnStateExit();
            Machine._targetFieldObject?.OnReleaseGrab();
        }

        /// <summary>
        /// The base method is not called, so CameraMoved stays false. The position is converted to
        /// the map, but the delta is passed on as received.
        /// </summary>
        protected override void OnPan(Vector2 primaryTouchPosition, Vector2 delta) =>
            Machine._targetFieldObject?.OnMove(ToField(primaryTouchPosition), delta);
    }

    private sealed class DropState(ConstructionPickStateMachine machine) : ConstructionState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            Machine._targetFieldObject?.OnDropTo(ToField(Touch.CurrPrimaryTouch.CurrentPosition));
        }
    }
}
