using System.Numerics;
using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>
/// Handles touches on the map. From near, objects can be tapped and dragged; from farther out they are icons that can only be tapped.
/// </summary>
internal sealed class FieldPickStateMachine : FieldObjectPickMachineBase
{
    private readonly FieldViewStateMachine _fieldView;
    private readonly MinimalizeFieldViewStateMachine _minimalizeFieldView;

    public FieldPickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        _fieldView = new FieldViewStateMachine(context);
        _minimalizeFieldView = new MinimalizeFieldViewStateMachine(context);
        AddTransitionable(NameEntry, new PickEntryState(this, () => TryTransition()));
        AddTransitionable(NameFieldView, _fieldView);
        AddTransitionable(NameMinimalizeFieldView, _minimalizeFieldView);

        AddTransition(NameEntry, NameFieldView, IsFieldView);
        AddTransition(NameEntry, NameMinimalizeFieldView, IsMinimalizeFieldView);
        AddTransition(NameFieldView, NameMinimalizeFieldView, IsMinimalizeFieldView);
        AddTransition(NameMinimalizeFieldView, NameFieldView, IsFieldView);
    }

    // The state machine for the map as it is shown now: with its objects drawn in full, or with icons. Null while neither is entered.
    private FieldViewMachineBase? View => GetCurrTransitionable() as FieldViewMachineBase;

    public void SelectNonTroopFieldObject(IInputProcessable one)
    {
        Context.TargetProcessable = one;
        View?.EnterNonTroop().ManuallyMoveState(NameSelect);
    }

    public void UnSelectNonTroopFieldObject(IInputProcessable one) => View?.UnSelectNonTroopFieldObject(one);

    public void SelectTroop(IInputProcessable troop)
    {
        if (View is null)
            Context.TargetProcessable = troop;
        View?.EnterTroop().ManuallyMoveState(NameSelect, () => Context.TargetProcessable = troop);
    }

    /// <summary>Picks up more troops, beside those that are held already.</summary>
    public void GrabTroops(IReadOnlyList<IInputProcessable> troops)
    {
        Context.TargetProcessable = troops.FirstOrDefault();
        if (View is not { } view)
            return;
        // Entering the state machine releases all held troops, so they are listed before that.
        IInputProcessable[] held = [.. troops, .. view.TroopPickStateMachine.CurrGrabbed];
        view.EnterTroop().Enter(NameGrab, held);
    }

    public void SelectTroops(IReadOnlyList<IInputProcessable> troops)
    {
        Context.TargetProcessable = troops.FirstOrDefault();
        View?.EnterTroop().Enter(NameSelectMany, troops, () => Context.LatestSelected = Context.TargetProcessable);
    }

    public void ReleaseTroops(IReadOnlyList<IInputProcessable> troops)
    {
        FieldViewMachineBase? view = null;
        if (IsFieldView())
            view = _fieldView;
        else if (IsMinimalizeFieldView())
            view = _minimalizeFieldView;
        if (view?.TroopPickStateMachine.Release(troops) == true)
            ReleaseAllTroops();
    }

    public void ReleaseAllTroops() => View?.LeaveTroop();

    private static bool IsFieldView() => LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    private static bool IsMinimalizeFieldView() =>
        LODViewResource.IsFieldMinimalizeView(CameraManager.Instance.CurrentLod)
        || LODViewResource.IsFilterView(CameraManager.Instance.CurrentLod);
}

/// <summary>
/// Handles touches on the map. One derived class is for the map with objects drawn in full, the other for the map with icons. Each touch is
/// passed on to the state machine for the kind of object that is touched.
/// </summary>
internal abstract class FieldViewMachineBase(FieldObjectPickContext context) : FieldObjectPickMachineBase(context)
{
    protected NonTroopPickStateMachine NonTroopPickStateMachine { get; } = new(context);
    public TroopPickStateMachine TroopPickStateMachine { get; } = new(context);

    /// <summary>Whether the player is placing something on the map.</summary>
    protected static bool IsConstructionMode => FieldObjectTouchManager.Instance.PlacedObject is not null;

    public NonTroopPickStateMachine EnterNonTroop()
    {
        EnsureState(NameNonTroop);
        return NonTroopPickStateMachine;
    }

    public TroopPickStateMachine EnterTroop()
    {
        EnsureState(NameTroop);
        return TroopPickStateMachine;
    }

    public void LeaveTroop()
    {
        if (IsIn(NameTroop))
            ManuallyMoveState(NameEntry);
    }

    public void UnSelectNonTroopFieldObject(IInputProcessable one)
    {
        if (IsIn(NameNonTroop) && NonTroopPickStateMachine.IsGrabbedOrSelected(one))
            ManuallyMoveState(NameEntry);
    }
}

/// <summary>
/// Handles touches on the map while the camera is so near that objects are drawn in full, not as icons. A press is passed on at once to the
/// state machine for what is touched: a troop, another object or open ground.
/// </summary>
internal sealed class FieldViewStateMachine : FieldViewMachineBase
{
    private readonly EmptyFieldPickStateMachine _emptyFieldPickStateMachine;

    // The number of the frame in which a touch on the selected object has ended its selection. The same touch must not select the object
    // again.
    private long _letGoIn;

    public FieldViewStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        _emptyFieldPickStateMachine = new EmptyFieldPickStateMachine(context);
        AddTransitionable(NameEntry, new PickEntryState(this, () => TryTransition()));
        AddTransitionable(NameEmptyField, _emptyFieldPickStateMachine);
        AddTransitionable(NameNonTroop, NonTroopPickStateMachine);
        AddTransitionable(NameTroop, TroopPickStateMachine);
        AddTransitionable(NameConstruction, new ConstructionPickStateMachine(context));

        AddTransition(NameEntry, NameEmptyField, () => !IsOverUI && IsPressed && Target is null);
        AddTransition(NameEntry, NameNonTroop, IsNonTroopTouch);
        AddTransition(NameEntry, NameTroop, IsTroopTouch);
        AddTransition(NameEntry, NameConstruction, static () => IsConstructionMode);
        AddTransition(NameEmptyField, NameEntry, IsExitEmptyFieldTouch);
        AddTransition(NameNonTroop, NameTroop, IsTroopTouch);
        AddTransition(NameNonTroop, NameEntry, IsExitNonTroopTouch);
        AddTransition(NameTroop, NameNonTroop, IsNonTroopTouch);
        AddTransition(NameTroop, NameEntry, IsExitTroopTouch);
        AddTransition(NameConstruction, NameEntry, static () => !IsConstructionMode);
    }

    private bool IsNonTroopTouch() => !IsOverUI && IsPressed && Target is { IsTroop: false } && _letGoIn != GameClock.Frame;

    private bool IsTroopTouch() => !IsOverUI && IsPressed && Target is { IsTroop: true };

    private bool IsExitEmptyFieldTouch() =>
        IsPressed && !IsOverUI
        || Touch.IsPanning
        || Touch.IsPinching
        || IsReleased && !_emptyFieldPickStateMachine.IsIn(NameGrab) && !_emptyFieldPickStateMachine.IsIn(NameDrop);

    private bool IsExitNonTroopTouch()
    {
        if (IsOverUI)
            return false;
        if (Context.HasPinched)
            return true;
        return NonTroopPickStateMachine.GetCurrTransitionableName() switch
        {
            NameDrop => true,
            NamePrepareGrab => Touch.IsPinching || Touch.IsPanning,
            NameGrab => Touch.IsPinching,
            NameSelect => IsPressed && (Target is null or { IsTroop: true } || IsSelectedLetGo()),
            _ => IsReleased && !NonTroopPickStateMachine.IsEntryToSelect(),
        };
    }

    private bool IsSelectedLetGo()
    {
        if (Target != Context.LatestSelected || !Target!.IsCancelSelectionOnDblTouch())
            return false;
        _letGoIn = GameClock.Frame;
        return true;
    }

    private bool IsExitTroopTouch() =>
        TroopPickStateMachine.GetCurrTransitionableName() switch
        {
            NameDrop => true,
            NamePrepareGrab => Touch.IsPinching || Touch.IsPanning,
            NameGrab => Touch.IsPinching,
            _ => !IsOverUI && IsReleased && !HasMoved && Target is not { IsTroop: true },
        };
}

/// <summary>
/// Handles touches while the camera is so far away that the map shows icons. A tap on an icon selects its object, up to the zoom level
/// `FieldObjectInputInteractionMaxLod`. Farther out, and beside the icons, a tap moves the camera near to that position.
/// </summary>
internal sealed class MinimalizeFieldViewStateMachine : FieldViewMachineBase
{
    public MinimalizeFieldViewStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        AddTransitionable(NameEntry, new IconsState(this));
        AddTransitionable(NameNonTroop, NonTroopPickStateMachine);
        AddTransitionable(NameTroop, TroopPickStateMachine);

        AddTransition(
            NameEntry,
            NameNonTroop,
            () => !IsOverUI && IsReleased && !HasMoved && Target is { IsTroop: false } && !IsConstructionMode
        );
        AddTransition(NameNonTroop, NameEntry, () => Touch.IsPinching || !IsOverUI && IsReleased && !HasMoved && Target is null);
        AddTransition(NameTroop, NameEntry, IsExitTroopTouch);
    }

    private bool IsExitTroopTouch() =>
        Touch.IsPinching
        || !IsOverUI && (TroopPickStateMachine.IsIn(NameDrop) || IsReleased && !HasMoved && Target is not { IsTroop: true });

    private sealed class IconsState(MinimalizeFieldViewStateMachine machine) : FieldObjectPickStateBase(machine)
    {
        private static Vector2? FindMarkedPlace(Vector2 screenPoint) =>
            FilterViewManager.IsCreated ? FilterViewManager.Instance.FindPlaceAt(screenPoint) : null;

        protected override void OnSingleTap(Vector2 screenTouchPosition)
        {
            var place = FindMarkedPlace(screenTouchPosition) ?? ToField(screenTouchPosition);
            var placed = FieldObjectTouchManager.Instance.PlacedObject?.Invoke();
            if (
                Touch.CurrPrimaryTouch.HasTouchStartedOverUI
                || Context.TargetProcessable is not null && placed is null
                || !Camera.WorldBounds.Contains(place)
            )
                return;
            placed?.OnCalledTo(place);
            CameraSettingResource
                .Instance.TryCameraAction(
                    CameraActionTargetType.FieldSelect,
                    CameraSettingResource.CameraActionAdditionalParam.Create(place)
                )
                .Forget();
        }
    }
}
