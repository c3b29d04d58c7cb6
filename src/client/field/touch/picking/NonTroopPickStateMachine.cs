/*
 * Turns the touch state and the object under the finger into selecting, holding, moving or
 * dropping a single object. Each state does its work on entry, and the transitions added in the
 * constructor decide which state follows. The three object fields carry the current object between
 * states, and `LetGo` empties them whenever a new candidate or selection takes over. `GrabState`
 * fills the shared `_search` during a drag, and `DropState` reads the target from it afterwards.
 * `Reset` clears all of this, on leaving the machine and before starting over.
 */
using System.Numerics;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>
/// Handles touches on objects that are no troops: a tap selects one, and some can be dragged. Only one can be selected at a time.
/// </summary>
internal sealed class NonTroopPickStateMachine : FieldObjectPickMachineBase
{
    private readonly DragSearch _search = new();
    /// <summary>
    /// After a long press turns into a grab, the candidate stays set beside `_currGrabbed`. Both
    /// can then name the same object, and `LetGo` calls `OnReleaseGrab` once for each field.
    /// </summary>
    private IInputProcessable? _currGrabCandidate,
        _currSelected,
        _currGrabbed;

    public NonTroopPickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        AddTransitionable(NameEntry, new PickEntryState(this, BeginAnew));
        AddTransitionable(NamePrepareGrab, new PrepareGrabState(this));
        AddTransitionable(NameGrab, new GrabState(this));
        AddTransitionable(NameDrop, new DropState(this));
        AddTransitionable(NameSelect, new SelectState(this));

        AddTransition(NameEntry, NamePrepareGrab, () => !IsOverUI && IsPressed && Target?.IsGrabbableAtLongpressed() == true);
        AddTransition(NameEntry, NameGrab, () => !IsOverUI && IsPressed && Target?.IsGrabbableAtBeginTouch() == true);
        AddTransition(NameEntry, NameSelect, IsEntryToSelect);
        // An object that can be held by a long press leaves the entry state as soon as it is
        // pressed, so its taps are recognized here: press, `PrepareGrabState`, release before the
        // term is over, select.
        AddTransition(NamePrepareGrab, NameSelect, () => IsCandidateReleased);
        AddTransition(
            NamePrepareGrab,
            NameGrab,
            () => Touch.PrimaryTouchDown && GetCurrTransitionableActiveTime() >= InputStatics.TermOfLongpressFire
        );
        // A release without movement also meets the condition of the drop below, so this
        // transition has to be tried first.
        AddTransition(NameGrab, NameSelect, () => IsCandidateReleased && !HasMoved);
        AddTransition(NameGrab, NameDrop, static () => IsReleased);
        // Tapping another object selects that one. Tapping the latest selected object enters the
        // state again only if its `IsCancelSelectionOnDblTouch` is false; it then gets
        // `OnDeselect` followed by `OnSelect2`.
        AddTransition(
            NameSelect,
            NameSelect,
            () =>
                !IsOverUI
                && IsReleased
                && !HasMoved
                && Target is not null
                && (Target != Context.LatestSelected || !Target.IsCancelSelectionOnDblTouch())
        );
    }

    private bool IsCandidateReleased => Target is not null && Target == _currGrabCandidate && IsReleased;

    public bool IsEntryToSelect() => !IsOverUI && Target is not null && IsReleased && !HasMoved && !Context.HasPinched;

    /// <summary>
    /// An object still waiting for its long press counts too.
    /// </summary>
    public bool IsGrabbedOrSelected(IInputProcessable one) => one == _currSelected || one == _currGrabbed || one == _currGrabCandidate;

    public override void OnExit()
    {
        base.OnExit();
        Reset();
    }

    /// <summary>
    /// The reset must come first: a transition may store the object of the new touch, which a later
    /// reset would wipe out.
    /// </summary>
    private void BeginAnew()
    {
        Reset();
        TryTransition();
    }

    private void Reset()
    {
        // Cleared before `LetGo`, so that code run by `OnDeselect` no longer finds the old
        // selection here.
        Context.LatestSelected = null;
        LetGo();
        _search.Forget();
    }

    // `OnDeselect` and `OnReleaseGrab` may select something else, so the fields are cleared before they are called.
    private void LetGo()
    {
        var (selected, candidate, grabbed) = (_currSelected, _currGrabCandidate, _currGrabbed);
        _currSelected = _currGrabCandidate = _currGrabbed = null;
        selected?.OnDeselect();
        candidate?.OnReleaseGrab();
        grabbed?.OnReleaseGrab();
    }

    private sealed class PrepareGrabState(NonTroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            // Must run before the new candidate is stored, or it would release that one at once.
            machine.LetGo();
            machine._currGrabCandidate = Context.TargetProcessable;
            Context.TargetProcessable?.OnPrepareGrab();
        }
    }

    private sealed class SelectState(NonTroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            machine.LetGo();
            if (Context.TargetProcessable is not { } target)
                return;
            // Stored before `OnSelect2`, so code called from there already sees the new selection.
            // The object that `OnSelect2` returns is not used.
            machine._currSelected = Context.LatestSelected = target;
            target.OnSelect2(Touch.CurrPrimaryTouch.CurrentPosition);
        }
    }

    private sealed class GrabState : FieldObjectPickStateBase
    {
        private readonly NonTroopPickStateMachine _machine;
        private IReadOnlyList<IInputProcessable> _held = [];

        public GrabState(NonTroopPickStateMachine machine)
            : base(machine)
        {
            _machine = machine;
            CanMoveCameraByDefault = CanPinchCameraByDefault = false;
        }

        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            if (Context.TargetProcessable is not { } target)
                return;
            _machine._currGrabbed = target;
            // The search takes lists, so the one held object is wrapped here and reused for each
            // update and pan.
            _held = [target];
            _machine._search.Begin();
            target.OnGrab();
        }

        protected override void OnStateUpdate(float deltaTime) => _machine._search.HandleGrabNotifier(_held, GetActiveTime());

        protected override void OnStateExit()
        {
            base.OnStateExit();
            // Needs `_held` before it is emptied. The search is hidden but not forgotten, because
            // `DropState` still reads `DropTarget`.
            _machine._search.Hide(_held);
            _held = [];
        }

        protected override void OnPanStart(Vector2 touchPosition)
        {
            base.OnPanStart(touchPosition);
            _machine._search.StartDrag();
        }

        protected override void OnPan(Vector2 primaryTouchPosition, Vector2 delta)
        {
            // A pan is ignored once the target is no longer the object that was picked up.
            if (_machine._currGrabbed is not { } grabbed || grabbed != Context.TargetProcessable)
                return;
            // Being droppable takes precedence: an object that is also movable gets no `OnMove`.
            if (grabbed.IsDroppable())
            {
                _machine._search.Update(primaryTouchPosition, grabbed, _held);
                if (!_machine._search.HasTaker)
                    Camera.TryMoveByReachEdgeOfScreen(primaryTouchPosition);
            }
            else if (grabbed.IsMovableAtGrabbed())
                grabbed.OnMove(ToField(primaryTouchPosition), delta);
        }
    }

    private sealed class DropState(NonTroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            if (machine._currGrabbed is not { } grabbed)
                return;
            // The result of `OnDrop` is ignored, so a refused drop does not fall back to
            // `OnDropTo`. The object stays in `_currGrabbed` until the next `LetGo` releases it.
            if (machine._search.DropTarget is { } dropTarget)
                dropTarget.OnDrop([grabbed]);
            else
                grabbed.OnDropTo(ToField(Touch.CurrPrimaryTouch.CurrentPosition));
        }
    }
}
