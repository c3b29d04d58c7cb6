using System.Numerics;

namespace Verdanth;

/// <summary>
/// Selects, picks up and drops objects on the map and in the city when the player touches them. Other features can also select objects
/// through this class.
/// </summary>
public sealed class FieldObjectTouchManager : VanillaSingleton<FieldObjectTouchManager>
{
    private readonly FieldObjectPickContext _context = new();
    private FieldObjectPickStateMachine _pickStateMachine = null!;

    // The object that the finger presses; null for none.
    private IInputProcessable? _pressed;

    /// <summary>The position on the map that is under a dragging finger.</summary>
    public FieldInputGrabbableProxy FieldInputGrabbableProxy { get; } = new();

    /// <summary>Raised when a finger is lifted from open ground without having moved. Panels beside objects then close.</summary>
    public Signal OnTouchEndWithoutMove { get; } = new();

    /// <summary>
    /// Raised whenever a dragging finger moves. Tells what would happen if the finger were lifted now; null when there is nothing to show.
    /// </summary>
    public Signal<DragIndicator?> OnDragIndicator { get; } = new();

    /// <summary>Opens the panel for an empty position on the map. Its task ends when the panel closes.</summary>
    public Func<Vector2, Task> OpenEmptyField { get; set; } = UIEmptyFieldLayerPopup.Open;

    /// <summary>
    /// Returns the alliance building or the city that the player is placing on the map. Null while nothing is being placed; otherwise only
    /// that object takes touches.
    /// </summary>
    public Func<IInputProcessable?>? PlacedObject { get; set; }

    /// <summary>Returns whether the new building in the city has been placed or given up.</summary>
    public Func<bool>? IsBuildingPlaced { get; set; }

    /// <summary>The object on the map that is selected; null when there is none. Never a building in the city.</summary>
    public IInputProcessable? LatestSelected => _context.LatestSelected;

    /// <summary>The names of the current states, from the outermost to the innermost, for logs.</summary>
    [Listed]
    public string? State => _pickStateMachine.GetCurrTransitionableDisplayName();

    public override void Start()
    {
        var input = NewInputManager.Instance;
        input.OnPrimaryTouchPressed.Listen(Disposables, OnTouchBegin);
        input.OnPrimaryTouchReleased.Listen(Disposables, _ => OnTouchEnd());
        input.OnPanStart.Listen(Disposables, _ => Press(null));
        input.OnPinch.Listen(Disposables, _ => OnPinch());
        FieldObjectContextManager.Instance.OnDestroying.Listen(Disposables, one => OnDespawned(one, hasStayed: false));
        _pickStateMachine = new FieldObjectPickStateMachine(_context);
        _pickStateMachine.OnEnter();
        Disposables.OnEnd(_pickStateMachine.OnExit);
    }

    /// <summary>Runs in each frame, right after the fingers have been read.</summary>
    internal void Update(float deltaTime) => _pickStateMachine.OnUpdate(deltaTime);

    public void SelectFieldObject(IInputProcessable? one)
    {
        if (one is { IsTroop: true })
            _pickStateMachine.SelectTroop(one);
        else if (one is not null)
            _pickStateMachine.SelectNonTroopFieldObject(one);
    }

    public void UnSelectFieldObject(IInputProcessable? one)
    {
        if (one is { IsTroop: true })
            _pickStateMachine.ReleaseTroops([one]);
        else if (one is not null)
            _pickStateMachine.UnSelectNonTroopFieldObject(one);
    }

    /// <summary>
    /// Ends the selection when the panel of an object has closed. If a troop was chosen in that panel, the troop's selection ends, unless a
    /// finger is already dragging the troop.
    /// </summary>
    public void OnPanelClosed(FieldObjectCommon? one)
    {
        if (LatestSelected is not FieldObjectTroop { SelectedPlace: { } place } troop || place != one)
            UnSelectFieldObject(one);
        else if (!NewInputManager.Instance.IsPanning || troop != _context.TargetProcessable)
            UnSelectFieldObject(troop);
    }

    public void SelectVillageBuilding(IInputProcessable building) => _pickStateMachine.SelectVillageBuilding(building);

    public void UnSelectVillageBuilding() => _pickStateMachine.UnSelectVillageBuilding();

    /// <summary>Lets the player drag a new building to its position in the city, until `FinishBuildingConstruction`.</summary>
    public void PrepareBuildingConstruction(IInputProcessable building) => _pickStateMachine.PrepareBuildingConstruction(building);

    public void FinishBuildingConstruction() => _pickStateMachine.FinishBuildingConstruction();

    public void GrabFieldTroops(IReadOnlyList<IInputProcessable> troops) => _pickStateMachine.GrabTroops(troops);

    public void SelectFieldTroops(IReadOnlyList<IInputProcessable> troops) => _pickStateMachine.SelectTroops(troops);

    public void ReleaseFieldTroops(IReadOnlyList<IInputProcessable> troops) => _pickStateMachine.ReleaseTroops(troops);

    public void ReleaseAllFieldTroops() => _pickStateMachine.ReleaseAllTroops();

    /// <summary>Ends the current gesture and every selection.</summary>
    public void ReleaseFieldObjectTouch() => _pickStateMachine.ManuallyMoveState(FieldObjectPickStatics.NameEntry);

    /// <summary>
    /// Cancels a drag, for instance when the player presses Escape: the object stays where it was, and a new building in the city is given
    /// up. Returns false when no finger holds anything.
    /// </summary>
    public bool GiveUpDrag()
    {
        var finger = NewInputManager.Instance.CurrPrimaryTouch;
        if (!finger.IsActive || finger.HasTouchStartedOverUI || _pickStateMachine.IsIdle)
            return false;
        // From now on the map ignores this finger until it is lifted.
        finger.HasTouchStartedOverUI = true;
        return NavigationBack();
    }

    /// <summary>
    /// Handles Escape: gives up the new building that is being placed in the city, or ends the selection. Returns false when there is
    /// neither.
    /// </summary>
    public bool NavigationBack()
    {
        if (ConstructionManager.Instance.Tiler is { IsTemporaryConstructionMode: true })
            ConstructionManager.Instance.OnBuildCancelBtnClicked();
        else if (_pickStateMachine.IsIdle)
            return false;
        else
            ReleaseFieldObjectTouch();
        return true;
    }

    /// <summary>
    /// Ends the selection of an object that has left the map. With `hasStayed` a troop stays selected: it has only gone into another
    /// object.
    /// </summary>
    public void OnDespawned(IInputProcessable? one, bool hasStayed)
    {
        if (one is not { IsTroop: true } || !hasStayed)
            UnSelectFieldObject(one);
    }

    /// <summary>Returns the objects at a point that can be selected, with the best match first.</summary>
    public List<IInputProcessable> GetSelectCandidates(Vector2 screenTouchPosition, Vector2 worldTouchPosition)
    {
        var stage = AdventureFieldStateMachine.Current;
        if (stage?.FindOwnTroop(screenTouchPosition, worldTouchPosition)?.CreateProxy() is { } own && own.IsSelectCandidatable())
            return [own];
        return
        [
            .. InputStatics
                .FindAllInputReceiver2D(screenTouchPosition, worldTouchPosition)
                .Select(static receiver => receiver.CreateProxy())
                .OfType<IInputProcessable>()
                .Where(static one => one.IsSelectCandidatable()),
        ];
    }

    /// <summary>
    /// Returns which of the objects under the finger this touch selects. Each further touch of the same spot selects the next object there.
    /// </summary>
    public IInputProcessable? GetNextSelectionCandidate(IReadOnlyList<IInputProcessable> candidates)
    {
        if (candidates.Count == 0)
            return null;
        if (_context.LatestSelected is not { } latest)
            return candidates[0];
        for (var i = 0; i < candidates.Count; i++)
            if (candidates[i].GetIdentification() == latest.GetIdentification())
                return latest.IsIgnoreSelectRotation() ? latest : candidates[(i + 1) % candidates.Count];
        return candidates[0];
    }

    /// <summary>Returns the object under the finger that drags something; null over open ground.</summary>
    public IInputProcessable? GetDropTarget(Vector2 screenTouchPosition, Vector2 worldTouchPosition)
    {
        if (AdventureFieldStateMachine.Current?.FindEnemy(worldTouchPosition)?.CreateProxy() is { } enemy)
            return enemy;
        var found = InputStatics.FindAllInputReceiver2D(screenTouchPosition, worldTouchPosition).FirstOrDefault()?.CreateProxy();
        return found is { IsGround: true } ? null : found;
    }

    internal static void ShowGrabCancelNotifier() => FieldGame.Current.ShowToast("DragCancel");

    internal void ShowDragIndicator(DragIndicator? indicator) => OnDragIndicator.Raise(indicator);

    private void OnTouchBegin(Vector2 screenTouchPosition)
    {
        // A finger on the map stops the camera if it is still moving by itself.
        if (!NewInputManager.Instance.CurrPrimaryTouch.HasTouchStartedOverUI)
            CameraManager.Instance.StopAutoSmoothMove();
        var point = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(screenTouchPosition));
        _context.HasPinched = false;
        _context.SelectCandidates = GetSelectCandidates(screenTouchPosition, point);
        // On the map at the farthest zoom, a tap on an icon moves the camera to what the icon stands for. So a finger on an icon does not
        // touch the fog below it.
        if (
            _context.SelectCandidates is [{ IsGround: true }, ..]
            && FilterViewManager.IsCreated
            && FilterViewManager.Instance.FindPlaceAt(screenTouchPosition) is not null
        )
            _context.SelectCandidates = [];
        if (_context.SelectCandidates.Count == 0)
            _context.SelectCandidates = GetNamedCandidates(screenTouchPosition);
        _context.TargetProcessable = GetNextSelectionCandidate(_context.SelectCandidates);
        Press(NewInputManager.Instance.CurrPrimaryTouch.HasTouchStartedOverUI ? null : _context.TargetProcessable);
    }

    private void OnPinch()
    {
        _context.HasPinched = true;
        Press(null);
    }

    // Tells an object that a finger is on it. The object can then react at once, before it is known whether the finger taps or drags.
    private void Press(IInputProcessable? one)
    {
        var before = _pressed;
        _pressed = one;
        before?.OnPress(false);
        one?.OnPress(true);
    }

    // Returns the object whose name is at this point of the screen, or an empty list. Names stand below their objects, so a finger on a
    // name does not touch the object itself.
    private static List<IInputProcessable> GetNamedCandidates(Vector2 screenTouchPosition) =>
        (NamePlates.Instance.FindNamed(screenTouchPosition) as IInputReceiver)?.CreateProxy() is { } named && named.IsSelectCandidatable()
            ? [named]
            : [];

    private void OnTouchEnd()
    {
        Press(null);
        var touch = NewInputManager.Instance.CurrPrimaryTouch;
        if (!touch.HasTouchStartedOverUI && !touch.HasMoved && _context.TargetProcessable is null)
            OnTouchEndWithoutMove.Raise();
    }
}
