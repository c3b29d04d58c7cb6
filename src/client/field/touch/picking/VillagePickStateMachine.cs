/*
 * Runs the touch handling as two levels of state machine that share one `FieldObjectPickContext`.
 * The outer machine rests in its entry state and passes control to one of two inner machines: one
 * for buildings that already stand, one for a building under construction. A press on a target
 * starts the first, while the second starts through `PrepareBuildingConstruction`. Conditions on
 * the current touch drive the other steps, and the states call the building's `IInputProcessable`
 * methods as they are entered or panned. Leaving an inner machine clears the building it
 * remembers, so the next entry starts without one.
 */
using System.Numerics;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>
/// Handles touches in the player's own city: a tap selects a building, a drag moves the selected one, and a new building is dragged to its
/// position.
/// </summary>
public sealed class VillagePickStateMachine : FieldObjectPickMachineBase
{
    private readonly BuildingEventStateMachine _buildingEventStateMachine;
    private readonly VillageConstructionStateMachine _villageConstructionStateMachine;

    public VillagePickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        _buildingEventStateMachine = new BuildingEventStateMachine(context);
        _villageConstructionStateMachine = new VillageConstructionStateMachine(context);
        AddTransitionable(NameEntry, new PickEntryState(this));
        AddTransitionable(NameBuildingEvent, _buildingEventStateMachine);
        AddTransitionable(NameConstruction, _villageConstructionStateMachine);

        // The press only hands over control. The release of the same tap then meets the inner
        // machine's condition for `NameSelect`.
        AddTransition(NameEntry, NameBuildingEvent, () => !IsOverUI && Target is not null && IsPressed);
        // Needs a tap on empty ground. `HasMoved` rules out a drag, so moving the camera doesn't
        // end the selection.
        AddTransition(NameBuildingEvent, NameEntry, () => !IsOverUI && IsReleased && !HasMoved && Target is null);
        // Without a handler the call gives null, which is not true, so construction goes on.
        AddTransition(NameConstruction, NameEntry, static () => FieldObjectTouchManager.Instance.IsBuildingPlaced?.Invoke() == true);
    }

    public void SelectVillageBuilding(IInputProcessable building)
    {
        // The outer machine has to be in this state too, or the touches that follow would not
        // reach the inner machine that holds the selection.
        ManuallyMoveState(NameBuildingEvent);
        // `SelectState` reads its building from the context on entry, so the target is set as part
        // of the move.
        _buildingEventStateMachine.ManuallyMoveState(NameSelect, () => Context.TargetProcessable = building);
    }

    /// <summary>
    /// Moves the inner machine only; the outer one stays where it is.
    /// </summary>
    public void UnselectVillageBuilding() => _buildingEventStateMachine.ManuallyMoveState(NameEntry);

    public void PrepareBuildingConstruction(IInputProcessable building) =>
        ManuallyMoveState(NameConstruction, () => _villageConstructionStateMachine.TargetBuilding = building);

    private sealed class BuildingEventStateMachine : FieldObjectPickMachineBase
    {
        /// <summary>
        /// Kept apart from the context's target, which changes with the touch. Comparing the two
        /// shows whether a drag began on the selected building.
        /// </summary>
        private IInputProcessable? _currSelected;

        public BuildingEventStateMachine(FieldObjectPickContext context)
            : base(context)
        {
            AddTransitionable(NameEntry, new PickEntryState(this, Deselect));
            AddTransitionable(NameSelect, new SelectState(this));
            AddTransitionable(NameGrab, new GrabState(this));
            AddTransitionable(NameDrop, new DropState(this));

            AddTransition(NameEntry, NameSelect, () => !IsOverUI && Target is not null && IsReleased && !HasMoved);
            AddTransition(NameSelect, NameGrab, () => !IsOverUI && Target is not null && Touch.IsPanning && Target == _currSelected);
            AddTransition(NameSelect, NameSelect, () => !IsOverUI && Target is not null && IsReleased);
            // If the selection is lost during a drag, the grab ends as well, and `DropState` then
            // has nothing to drop.
            AddTransition(NameGrab, NameDrop, () => _currSelected is null || IsReleased);
            // Dropping is done on entry, so the state is left at once. `SelectState` then runs
            // again and calls `OnSelect2` for the target at its new place.
            AddTransition(NameDrop, NameSelect, static () => true);
        }

        public override void OnExit()
        {
            base.OnExit();
            Deselect();
        }

        private void Deselect()
        {
            // The field is cleared before the call, so a nested or repeated `Deselect` finds null
            // and doesn't notify the building twice.
            var selected = _currSelected;
            _currSelected = null;
            selected?.OnDeselect();
        }

        private sealed class SelectState(BuildingEventStateMachine machine) : FieldObjectPickStateBase(machine)
        {
            protected override void OnStateEnter()
            {
                base.OnStateEnter();
                // Without a target, the earlier selection stays.
                if (Context.TargetProcessable is not { } target)
                    return;
                // If A is selected and B is tapped, A gets `OnDeselect` before B gets `OnSelect2`.
                // If A is tapped again, it gets only `OnSelect2`.
                if (machine._currSelected != target)
                    machine.Deselect();
                target.OnSelect2(Camera.FieldToScreenPoint(new Vector3(target.GetWorldPosition(), 0)));
                machine._currSelected = target;
            }
        }

        private sealed class GrabState : FieldObjectPickStateBase
        {
            private readonly BuildingEventStateMachine _machine;

            public GrabState(BuildingEventStateMachine machine)
                : base(machine)
            {
                _machine = machine;
                CanMoveCameraByDefault = false;
            }

            protected override void OnPan(Vector2 primaryTouchPosition, Vector2 delta)
            {
                if (_machine._currSelected is { } selected && selected == Context.TargetProcessable)
                    selected.OnMove(ToField(primaryTouchPosition), Vector2.Zero);
            }
        }

        private sealed class DropState(BuildingEventStateMachine machine) : FieldObjectPickStateBase(machine)
        {
            protected override void OnStateEnter()
            {
                // Entering a state brings no touch position, unlike `OnPan`, so the drop position
                // is read from the touch itself.
                base.OnStateEnter();
                machine._currSelected?.OnDropTo(ToField(Touch.CurrPrimaryTouch.CurrentPosition));
            }
        }
    }

    private sealed class VillageConstructionStateMachine : FieldObjectPickMachineBase
    {
        public VillageConstructionStateMachine(FieldObjectPickContext context)
            : base(context)
        {
            AddTransitionable(NameEntry, new PickEntryState(this));
            AddTransitionable(NameGrab, new GrabState(this));
            AddTransitionable(NameDrop, new DropState(this));

            // The null check matters: without it, a press on empty ground would match while
            // `TargetBuilding` is null.
            AddTransition(NameEntry, NameGrab, () => Target is not null && IsPressed && Target == TargetBuilding);
            AddTransition(NameGrab, NameDrop, static () => IsReleased);
            // Returns to the entry state with `TargetBuilding` kept, so the building can be
            // dragged again and again until it is placed.
            AddTransition(NameDrop, NameEntry, static () => true);
        }

        public IInputProcessable? TargetBuilding { get; set; }

        public override void OnExit()
        {
            base.OnExit();
            // Forgets the building, so that it can't be grabbed in a later construction.
            TargetBuilding = null;
        }

        private sealed class GrabState : FieldObjectPickStateBase
        {
            private readonly VillageConstructionStateMachine _machine;

            public GrabState(VillageConstructionStateMachine machine)
                : base(machine)
            {
                _machine = machine;
                CanMoveCameraByDefault = false;
            }

            protected override void OnPan(Vector2 primaryTouchPosition, Vector2 delta)
            {
                if (_machine.TargetBuilding is { } building && building == Context.TargetProcessable)
                    building.OnMove(ToField(primaryTouchPosition), delta);
            }
        }

        private sealed class DropState(VillageConstructionStateMachine machine) : FieldObjectPickStateBase(machine)
        {
            protected override void OnStateEnter()
            {
                base.OnStateEnter();
                machine.TargetBuilding?.OnDropTo(ToField(Touch.CurrPrimaryTouch.CurrentPosition));
            }
        }
    }
}
