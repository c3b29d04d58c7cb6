using System.Numerics;
using NetworkMessage;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// A long press on open ground marks the place and opens what can be done there.
internal sealed class EmptyFieldPickStateMachine : FieldObjectPickMachineBase
{
    private Task _popup = Task.CompletedTask;

    public EmptyFieldPickStateMachine(FieldObjectPickContext context) : base(context)
    {
        AddTransitionable(NameEntry, new EntryState(this));
        AddTransitionable(NamePrepareGrab, new PrepareGrabState(this));
        AddTransitionable(NameGrab, new GrabState(this));
        AddTransitionable(NameDrop, new DropState(this));

        AddTransition(NameEntry, NamePrepareGrab, () => FieldObjectTouchManager.Instance.OpenEmptyField is not null && FieldManager.Instance.GetCurrFieldStateMachine()?.CanLongpressEmptyField() != false
            && _popup.IsCompleted && !IsOverUI && Target is null && IsPressed);
        AddTransition(NamePrepareGrab, NameGrab, () => GetCurrTransitionableActiveTime() >= InputStatics.TermOfLongpressFire);
        AddTransition(NameGrab, NameDrop, static () => IsReleased);
        AddTransition(NameDrop, NameEntry, static () => true);
    }

    private static float Radius => DataCenter.DataContext.Tables?.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.RadiusEmptyField) ?? 0;

    public override void OnExit()
    {
        base.OnExit();
        HideMarks();
    }

    private static void HideMarks()
    {
        SpatialUIManager.Instance?.HideFieldSelectorUI();
        SpatialUIManager.Instance?.HideFieldPicker();
    }

    private abstract class EmptyFieldState(EmptyFieldPickStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        protected EmptyFieldPickStateMachine Machine => machine;
        protected static Vector2 Place => ToField(Touch.CurrPrimaryTouch.CurrentPosition);
    }

    private sealed class EntryState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            HideMarks();
            Machine.TryTransition();
        }
    }

    private sealed class PrepareGrabState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            SpatialUIManager.Instance.ShowFieldPicker(Place, Radius);
        }
    }

    private sealed class GrabState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            SpatialUIManager.Instance.ShowFieldSelectorUI(Place, Radius);
        }

        protected override void OnStateExit()
        {
            base.OnStateExit();
            SpatialUIManager.Instance?.HideFieldSelectorUI();
        }
    }

    private sealed class DropState(EmptyFieldPickStateMachine machine) : EmptyFieldState(machine)
    {
        protected override void OnStateEnter()
        {
            base.OnStateEnter();
            Camera.SetCameraTrackingTarget(null);
            Machine._popup = FieldObjectTouchManager.Instance.OpenEmptyField?.Invoke(Place) ?? Task.CompletedTask;
        }
    }
}
