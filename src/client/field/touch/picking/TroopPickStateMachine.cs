using System.Numerics;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>
/// Handles touches on troops. A tap selects one; a drag picks the selected ones up and sends them where they are dropped; a quick second
/// tap selects all troops that the camera sees.
/// </summary>
internal sealed partial class TroopPickStateMachine : FieldObjectPickMachineBase
{
    // When the player touches a selected troop again within this many seconds, all troops that the camera sees are selected.
    private const float DoubleTouchSeconds = InputStatics.TapSensitivity;

    private readonly List<IInputProcessable> _currGrabbed = [];
    private readonly List<IInputProcessable> _targetGrabs = [];
    private readonly DragSearch _search = new();
    private IInputProcessable? _currGrabCandidate;

    public TroopPickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        AddTransitionable(NameEntry, new PickEntryState(this, BeginAnew));
        AddTransitionable(NameSelect, new SelectState(this));
        AddTransitionable(NameSelectToSelectMany, new SelectToSelectManyState(this));
        AddTransitionable(NameSelectMany, new SelectManyState(this));
        AddTransitionable(NamePrepareGrab, new PrepareGrabState(this));
        AddTransitionable(NameGrab, new GrabState(this));
        AddTransitionable(NameDrop, new DropState(this));

        AddTransition(NameEntry, NamePrepareGrab, () => !IsOverUI && Target?.IsGrabbableAtLongpressed() == true && Touch.PrimaryTouchDown);
        AddTransition(NameEntry, NameGrab, () => !IsOverUI && IsPressed && Target?.IsGrabbableAtBeginTouch() == true);
        AddTransition(NameEntry, NameSelect, () => !IsOverUI && Target is not null && IsReleased && !HasMoved);
        AddTransition(
            NamePrepareGrab,
            NameGrab,
            () => Touch.PrimaryTouchDown && GetCurrTransitionableActiveTime() >= InputStatics.TermOfLongpressFire
        );
        AddTransition(NamePrepareGrab, NameSelect, () => Target is not null && Target == _currGrabCandidate && IsReleased);
        AddTransition(NameSelect, NameSelectToSelectMany, IsSelectToSelectMany);
        AddTransition(NameSelect, NameSelect, () => !IsOverUI && IsPressed && Target is { IsTroop: true });
        AddTransition(NameSelect, NameGrab, () => !IsOverUI && Target?.CanGrab() == true && Touch.IsPanning);
        AddTransition(NameSelectToSelectMany, NameSelectMany, static () => true);
        AddTransition(
            NameSelectMany,
            NameGrab,
            () => !IsOverUI && Target is not null && Touch.IsPanning && (Target == Context.LatestSelected || _currGrabbed.Contains(Target))
        );
        AddTransition(
            NameSelectMany,
            NameSelect,
            () => !IsOverUI && IsPressed && !HasMoved && Target is { IsTroop: true } && !_currGrabbed.Contains(Target)
        );
        AddTransition(NameGrab, NameSelect, static () => IsReleased && !HasMoved);
        AddTransition(NameGrab, NameDrop, static () => IsReleased);
    }

    /// <summary>The troops that are held now. They are sent to where they are dropped.</summary>
    public IReadOnlyList<IInputProcessable> CurrGrabbed => _currGrabbed;

    /// <summary>Enters a state in which these troops are held.</summary>
    public void Enter(string state, IReadOnlyList<IInputProcessable> troops, Action? beforeEnter = null) =>
        ManuallyMoveState(
            state,
            () =>
            {
                beforeEnter?.Invoke();
                _targetGrabs.Clear();
                _targetGrabs.AddRange(troops.Distinct());
            }
        );

    /// <summary>
    /// Deselects some troops, or lets go of them if the player has picked them up. Returns true if these were the last troops that the
    /// player had picked up or selected.
    /// </summary>
    public bool Release(IReadOnlyList<IInputProcessable> troops)
    {
        var all = _currGrabbed.Count == troops.Count && _currGrabbed.TrueForAll(troops.Contains);
        var selected = Context.LatestSelected is { } latest && troops.Contains(latest);
        foreach (var troop in troops)
        {
            if (troop == Context.LatestSelected)
                troop.OnDeselect();
            troop.OnReleaseGrab();
            SpatialUIManager.Instance.ClearPathPreview(troop);
            _currGrabbed.Remove(troop);
        }
        return all || selected && _currGrabbed.Count == 0;
    }

    public override void OnExit()
    {
        base.OnExit();
        Reset();
    }

    private void BeginAnew()
    {
        Reset();
        TryTransition();
    }

    private bool IsSelectToSelectMany() =>
        !IsOverUI
        && GetCurrTransitionableActiveTime() < DoubleTouchSeconds
        && IsPressed
        && !HasMoved
        && Target is not null
        && Context.LatestSelected?.CanDblTouch() != false
        && (Target == Context.LatestSelected || Context.SelectCandidates.Contains(Target!));

    // Deselects the selected troop, and lets go of all troops that the player has picked up.
    private void Reset()
    {
        if (Context.LatestSelected is { } latest)
        {
            Context.LatestSelected = null;
            latest.OnDeselect();
            latest.OnReleaseGrab();
            SpatialUIManager.Instance.ClearPathPreview(latest);
        }
        ReleaseHeld();
        _targetGrabs.Clear();
        _search.Forget();
    }

    // `OnReleaseGrab` and `OnDeselect` may release troops themselves, so the lists are cleared before they are called.
    private void ReleaseHeld()
    {
        var (candidate, held) = (_currGrabCandidate, _currGrabbed.ToArray());
        _currGrabCandidate = null;
        _currGrabbed.Clear();
        candidate?.OnReleaseGrab();
        foreach (var one in held)
        {
            one.OnReleaseGrab();
            one.OnDeselect();
            SpatialUIManager.Instance.ClearPathPreview(one);
        }
    }

    private void HoldTargetGrabs()
    {
        IInputProcessable[] taken = [.. _targetGrabs];
        _targetGrabs.Clear();
        foreach (var one in taken)
            Hold(one);
    }

    private void Hold(IInputProcessable one)
    {
        one.OnGrab();
        if (!_currGrabbed.Contains(one))
            _currGrabbed.Add(one);
    }

    private static IInputProcessable? Select(IInputProcessable one) =>
        one.OnSelect2(CameraManager.Instance.FieldToScreenPoint(new Vector3(one.GetWorldPosition(), 0)));

    private sealed class PrepareGrabState(TroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            machine._currGrabCandidate = Context.TargetProcessable;
            Context.TargetProcessable?.OnPrepareGrab();
        }
    }

    private sealed class SelectState(TroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            machine.ReleaseHeld();
            if (Context.TargetProcessable is not { } target)
                return;
            // `OnDeselect` closes the panel of the troop that was selected before. A closing panel also ends the current selection, so the
            // new troop is selected only after that.
            var before = Context.LatestSelected;
            Context.LatestSelected = null;
            before?.OnDeselect();
            Select(target);
            if (target.IsGrabbableAtBeginTouch())
                machine.Hold(target);
            Context.LatestSelected = target;
        }
    }

    private sealed class SelectToSelectManyState(TroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            machine._targetGrabs.Clear();
            if (Context.LatestSelected is { IsTroop: true } touched)
                machine._targetGrabs.AddRange(touched.GetTroopsToSelectWith());
            machine.TryTransition();
        }
    }

    private sealed class SelectManyState(TroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            machine.ReleaseHeld();
            if (Context.LatestSelected is not { } latest)
                return;
            Context.LatestSelected = Select(latest);
            machine.HoldTargetGrabs();
        }
    }

    private sealed class GrabState : FieldObjectPickStateBase
    {
        private readonly TroopPickStateMachine _machine;
        private bool _isDroppable;

        public GrabState(TroopPickStateMachine machine)
            : base(machine)
        {
            _machine = machine;
            CanMoveCameraByDefault = CanPinchCameraByDefault = false;
        }

        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            _machine._search.Begin();
            if (Context.TargetProcessable is not { } target)
                return;
            if (_machine._targetGrabs.Count == 0)
                _machine.Hold(target);
            else
                _machine.HoldTargetGrabs();
            _isDroppable = _machine._currGrabbed.Exists(static one => one.IsDroppable());
        }

        protected override void OnStateUpdate(float deltaTime) =>
            _machine._search.HandleGrabNotifier(_machine._currGrabbed, GetActiveTime());

        protected override void OnStateExit()
        {
            base.OnStateExit();
            foreach (var one in _machine._currGrabbed.ToArray())
                one.OnReleaseGrab();
            _machine._search.Hide(_machine._currGrabbed);
        }

        protected override void OnPanStart(Vector2 touchPosition)
        {
            base.OnPanStart(touchPosition);
            _machine._search.StartDrag();
        }

        protected override void OnPan(Vector2 primaryTouchPosition, Vector2 delta)
        {
            if (Context.TargetProcessable is not { } target)
            {
                PanCamera(primaryTouchPosition, delta);
                return;
            }
            CameraMoved = false;
            if (!_isDroppable)
                return;
            _machine._search.Update(primaryTouchPosition, target, _machine._currGrabbed);
            if (!_machine._search.HasTaker)
                Camera.TryMoveByReachEdgeOfScreen(primaryTouchPosition);
        }
    }

    private sealed class DropState(TroopPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        // When several troops are dropped on open ground, each goes to a random point near the finger, so that they don't all stand on the
        // same spot. The point is at most this many map units away from the finger in x and in y.
        private const float Scatter = 8;

        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            IInputProcessable[] held = [.. machine._currGrabbed];
            machine._currGrabbed.Clear();
            if (machine._search.DropTarget is { } dropTarget)
                dropTarget.OnDrop(held);
            else
            {
                var place = ToField(Touch.CurrPrimaryTouch.CurrentPosition);
                foreach (var one in held)
                    one.OnDropTo(
                        held.Length < 2 ? place : place + new Vector2(Chance.Between(-Scatter, Scatter), Chance.Between(-Scatter, Scatter))
                    );
            }
            foreach (var one in held)
                if (one == Context.LatestSelected)
                    one.OnDeselect();
        }
    }
}
