using System.Numerics;

namespace Verdanth;

/// <summary>The data about the current touch and the selection. All state machines that handle touches share it.</summary>
public sealed class FieldObjectPickContext : StateContext
{
    /// <summary>Whether a second finger has been put down during the current touch.</summary>
    public bool HasPinched { get; set; }

    /// <summary>The object that the gesture is about; null over open ground.</summary>
    public IInputProcessable? TargetProcessable { get; set; }

    /// <summary>The selected object on the map, never a building in the city. It stays selected after the touch has ended.</summary>
    public IInputProcessable? LatestSelected { get; set; }

    /// <summary>All objects under the press that can be selected, with the best match first.</summary>
    public List<IInputProcessable> SelectCandidates { get; set; } = [];
}

/// <summary>The names of the states of the machines that handle touches. Each machine starts in its own state "EmptyPick".</summary>
public static class FieldObjectPickStatics
{
    public const string NameEntry = "EmptyPick";
    public const string NamePrepareGrab = "PrepareGrab";
    public const string NameGrab = "Grab";
    public const string NameSelect = "Select";
    public const string NameSelectToSelectMany = "SelectToSelectMany";
    public const string NameSelectMany = "SelectMany";
    public const string NameDrop = "Drop";
    public const string NameVillage = "Village";
    public const string NameField = "Field";
    public const string NameFieldView = "FieldView";
    public const string NameMinimalizeFieldView = "MinimalizeField";
    public const string NameNonTroop = "NonTroop";
    public const string NameTroop = "Troop";
    public const string NameEmptyField = "EmptyField";
    public const string NameConstruction = "Construction";
    public const string NameCommander = "Commander";
    public const string NameBuildingEvent = "BuildingEvent";
}

/// <summary>The base of all state machines that decide what a touch on the map or in the city does.</summary>
public abstract class FieldObjectPickMachineBase : StateMachineInstance<FieldObjectPickContext>
{
    protected FieldObjectPickMachineBase(FieldObjectPickContext context)
        : base(context) => SetEntryName(FieldObjectPickStatics.NameEntry);

    protected static NewInputManager Touch => NewInputManager.Instance;
    protected static bool IsOverUI => Touch.CurrPrimaryTouch.HasTouchStartedOverUI;
    protected static bool IsPressed => Touch.PrimaryTouchJustPressed;
    protected static bool IsReleased => Touch.PrimaryTouchJustReleased;
    protected static bool HasMoved => Touch.HasPrimaryTouchMoved;

    protected IInputProcessable? Target => Context.TargetProcessable;

    /// <summary>Whether nothing is pressed, held or selected.</summary>
    public bool IsIdle =>
        GetCurrTransitionable() is FieldObjectPickMachineBase below ? below.IsIdle : IsIn(FieldObjectPickStatics.NameEntry);

    public bool IsIn(string name) => GetCurrTransitionableName() == name;

    protected void EnsureState(string name)
    {
        if (!IsIn(name))
            ManuallyMoveState(name);
    }
}

/// <summary>A state that reacts to gestures. By default gestures move the camera; derived states can let them do something else.</summary>
public abstract class FieldObjectPickStateBase(StateMachineInstance<FieldObjectPickContext> machine) : StateBase(machine)
{
    private IDisposable[] _bound = [];

    protected FieldObjectPickContext Context => machine.Context;
    protected static NewInputManager Touch => NewInputManager.Instance;
    protected static CameraManager Camera => CameraManager.Instance;

    /// <summary>Whether the current drag has moved the camera.</summary>
    protected bool CameraMoved { get; set; }

    protected bool CanMoveCameraByDefault { get; init; } = true;
    protected bool CanPinchCameraByDefault { get; init; } = true;

    protected override void OnStateEnter()
    {
        UnbindEvents();
        var touch = Touch;
        _bound =
        [
            touch.OnPanStart.Listen(OnPanStart),
            touch.OnPan.Listen(pan => OnPan(pan.Point, pan.Delta)),
            touch.OnPanEnd.Listen(end => OnPanEnd(end.Delta, end.MovingTime)),
            touch.OnPinch.Listen(OnPinchChanged),
            touch.OnWheel.Listen(turn => OnWheel(turn.Point, turn.Notches)),
            touch.OnTap.Listen(OnSingleTap),
        ];
        CameraMoved = false;
    }

    protected override void OnStateExit()
    {
        CameraMoved = false;
        UnbindEvents();
    }

    protected virtual void OnPanStart(Vector2 touchPosition) => Camera.StopAutoSmoothMove();

    protected virtual void OnPan(Vector2 primaryTouchPosition, Vector2 delta)
    {
        if (CanMoveCameraByDefault)
            CameraMoved = PanCamera(primaryTouchPosition, delta);
    }

    protected virtual void OnPanEnd(Vector2 touchDelta, float panningTime)
    {
        Camera.OnEndPan(CameraMoved, touchDelta, panningTime);
        CameraMoved = false;
    }

    protected virtual void OnPinchChanged(PinchStep pinch)
    {
        if (CanPinchCameraByDefault && !Touch.IsAnyPointerOverUIObject())
            Camera.OnPinch(pinch.PrevPrimary, pinch.PrevSecondary, pinch.Primary, pinch.Secondary);
    }

    protected virtual void OnWheel(Vector2 screenPoint, float notches)
    {
        if (CanPinchCameraByDefault)
            Camera.OnWheel(screenPoint, notches);
    }

    protected virtual void OnSingleTap(Vector2 screenTouchPosition) { }

    /// <summary>
    /// Pans the camera. Returns false when the touch began over the interface, or while the tutorial lets the player place a building.
    /// </summary>
    protected static bool PanCamera(Vector2 primaryTouchPosition, Vector2 delta) =>
        !Touch.CurrPrimaryTouch.HasTouchStartedOverUI && !ForcedTutorialManager.IsPlacing && Camera.OnPan(primaryTouchPosition, delta);

    protected static Vector2 ToField(Vector2 screenPoint) => MathUtil.SwizzleXY(Camera.ScreenToFieldPoint(screenPoint));

    private void UnbindEvents()
    {
        foreach (var listener in _bound)
            listener.Dispose();
        _bound = [];
    }
}

/// <summary>
/// The state in which a state machine for touches starts, and to which it returns. `entered` is called each time. It cleans up after the
/// last touch, or moves on to another state.
/// </summary>
internal sealed class PickEntryState(FieldObjectPickMachineBase machine, Action? entered = null) : FieldObjectPickStateBase(machine)
{
    protected override void OnStateEnter()
    {
        base.OnStateEnter();
        entered?.Invoke();
    }
}
