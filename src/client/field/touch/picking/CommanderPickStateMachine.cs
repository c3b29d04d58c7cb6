using System.Numerics;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>
/// Handles touches on a figure that a screen shows in place of the map, such as a commander. A drag turns the figure, and a tap selects it.
/// The map's camera does not move.
/// </summary>
internal sealed class CommanderPickStateMachine : FieldObjectPickMachineBase
{
    public CommanderPickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        AddTransitionable(NameEntry, new CommanderState(this));
        AddTransitionable(NameGrab, new GrabState(this));
        AddTransitionable(NameSelect, new SelectState(this));

        AddTransition(NameEntry, NameGrab, () => !IsOverUI && Target is not null && Touch.IsPanning);
        AddTransition(NameEntry, NameSelect, () => !IsOverUI && Target is not null && IsReleased && !HasMoved);
        AddTransition(NameGrab, NameEntry, static () => IsReleased);
        AddTransition(NameSelect, NameEntry, static () => true);
    }

    private class CommanderState : FieldObjectPickStateBase
    {
        public CommanderState(CommanderPickStateMachine machine)
            : base(machine) => CanMoveCameraByDefault = CanPinchCameraByDefault = false;
    }

    private sealed class GrabState(CommanderPickStateMachine machine) : CommanderState(machine)
    {
        protected override void OnPan(Vector2 primaryTouchPosition, Vector2 delta) =>
            Context.TargetProcessable?.OnMove(Vector2.Zero, delta);
    }

    private sealed class SelectState(CommanderPickStateMachine machine) : CommanderState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            Context.TargetProcessable?.OnSelect2(Vector2.Zero);
        }
    }
}
