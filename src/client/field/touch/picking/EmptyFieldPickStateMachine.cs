/*
 * Follows a press on open ground from Entry through PrepareGrab, where a circle is shown, and
 * Grab, where the ring appears, to Drop, which opens the panel at the release position. A press
 * that ends early or turns into a pan or pinch has no transition here: FieldViewStateMachine then
 * leaves this whole machine, and OnExit removes the marks. The panel's task can outlive the press,
 * and while it runs, the ring is kept and no new long press begins.
 */
using System.Numerics;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>Handles touches on open ground: a long press draws a ring there and opens a panel with what can be done.</summary>
internal sealed class EmptyFieldPickStateMachine : FieldObjectPickMachineBase
{
    /// <summary>
    /// Starts as completed so that the first press is let through. A failed task counts as
    /// completed too, so it does not block later presses.
    /// </summary>
    private Task _popup = Task.CompletedTask;

    public EmptyFieldPickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        AddTransitionable(NameEntry, new EntryState(this));
        AddTransitionable(NamePrepareGrab, new PrepareGrabState(this));
        AddTransitionable(NameGrab, new GrabState(this));
        AddTransitionable(NameDrop, new DropState(this));

        AddTransition(NameEntry, NamePrepareGrab, () => !IsOverUI && Target is null && IsPressed && _popup.IsCompleted && CanLongpress);
        AddTransition(NamePrepareGrab, NameGrab, () => GetCurrTransitionableActiveTime() >= InputStatics.TermOfLongpressFire);
        AddTransition(NameGrab, NameDrop, static () => IsReleased);
        AddTransition(NameDrop, NameEntry, static () => true);
    }

    /// <summary>
    /// Only an explicit false forbids the long press: without a current field state machine, null
    /// is compared with false, which gives true.
    /// </summary>
    private static bool CanLongpress => FieldManager.Instance.GetCurrFieldStateMachine()?.CanLongpressEmptyField() != false;

    public override void OnExit()
    {
        base.OnExit();
        HideMarks();
    }

    // Removes the circle that fills during a long press. The ring around the picked position stays as long as its panel is open.
    private void HideMarks()
    {
        SpatialUIManager.Instance.HideFieldPicker();
        // Entry calls this right after Drop, when the panel is usually still open. The unfinished
        // task then keeps the ring, and Open removes it later.
        if (_popup.IsCompleted)
            SpatialUIManager.Instance.HideFieldSelectorUI();
    }

    private async Task Open(Vector2 place)
    {
        SpatialUIManager.Instance.ShowFieldSelectorUI(place, UIEmptyFieldLayerPopup.Radius);
        await FieldObjectTouchManager.Instance.OpenEmptyField(place);
        SpatialUIManager.Instance.HideFieldSelectorUI();
    }

    private abstract class EmptyFieldState(EmptyFieldPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected EmptyFieldPickStateMachine Machine => machine;
        /// <summary>
        /// Read anew at each use, so the circle, the ring and the panel take the finger's position
        /// at the moment their own state is entered.
        /// </summary>
        protected static Vector2 Place => ToField(Touch.CurrPrimaryTouch.CurrentPosition);
    }

    private sealed class EntryState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            Machine.HideMarks();
            // The press that led into this machine counts as just pressed only briefly, so the
            // step to PrepareGrab is tried at once.
            Machine.TryTransition();
        }
    }

    private sealed class PrepareGrabState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            SpatialUIManager.Instance.ShowFieldPicker(Place, UIEmptyFieldLayerPopup.Radius);
        }
    }

    private sealed class GrabState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            SpatialUIManager.Instance.ShowFieldSelectorUI(Place, UIEmptyFieldLayerPopup.Radius);
        }
    }

    private sealed class DropState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            Camera.SetCameraTrackingTarget(null);
            Machine._popup = Machine.Open(Place);
        }
    }
}
