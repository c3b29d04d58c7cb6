using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The one door to what is selected, held and dropped on the map. At each press it finds what lies under the finger; other features select
/// and release things here too.
/// </summary>
public sealed class FieldObjectTouchManager : VanillaSingleton<FieldObjectTouchManager>
{
    private readonly FieldObjectPickContext _context = new();
    private FieldObjectPickStateMachine _pickStateMachine = null!;
    private IInputProcessable? _pressed;

    /// <summary>Where a dragging finger is on the map.</summary>
    public FieldInputGrabbableProxy FieldInputGrabbableProxy { get; } = new();

    /// <summary>A touch has ended on open ground without moving: panels beside things close.</summary>
    public Signal OnTouchEndWithoutMove { get; } = new();

    /// <summary>Where the thing that is dragged would go, with each move; null when there is nothing to tell.</summary>
    public Signal<DragIndicator?> OnDragIndicator { get; } = new();

    /// <summary>Opens what can be done at an empty place of the map; its task ends when that closes.</summary>
    public Func<Vector2, Task> OpenEmptyField { get; set; } = UIEmptyFieldLayerPopup.Open;

    /// <summary>
    /// Set while something is placed on the map, an alliance building or the own city: answers it. Nothing else takes touches then.
    /// </summary>
    public Func<IInputProcessable?>? PlacedObject { get; set; }

    /// <summary>Answers whether the building that is placed in the city stands by now, or is given up.</summary>
    public Func<bool>? IsBuildingPlaced { get; set; }

    /// <summary>What the fingers did last, for those who follow: the selected thing or null.</summary>
    public IInputProcessable? LatestSelected => _context.LatestSelected;

    /// <summary>The way down to the deepest state, for logs.</summary>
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

    /// <summary>Each frame, right after the fingers were read.</summary>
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
    /// The panel beside a thing has closed: neither that nor a troop that stays in it is selected any more. One that a finger drags out of it
    /// is still held.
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

    /// <summary>A new building is dragged to its place until `FinishBuildingConstruction`.</summary>
    public void PrepareBuildingConstruction(IInputProcessable building) => _pickStateMachine.PrepareBuildingConstruction(building);

    public void FinishBuildingConstruction() => _pickStateMachine.FinishBuildingConstruction();

    public void GrabFieldTroops(IReadOnlyList<IInputProcessable> troops) => _pickStateMachine.GrabTroops(troops);

    public void SelectFieldTroops(IReadOnlyList<IInputProcessable> troops) => _pickStateMachine.SelectTroops(troops);

    public void ReleaseFieldTroops(IReadOnlyList<IInputProcessable> troops) => _pickStateMachine.ReleaseTroops(troops);

    public void ReleaseAllFieldTroops() => _pickStateMachine.ReleaseAllTroops();

    /// <summary>Ends whatever the fingers do, and every selection.</summary>
    public void ReleaseFieldObjectTouch() => _pickStateMachine.ManuallyMoveState(FieldObjectPickStatics.NameEntry);

    /// <summary>Escape while a finger holds or drags something: it stays where it was. False when none does.</summary>
    public bool GiveUpDrag()
    {
        var finger = NewInputManager.Instance.CurrPrimaryTouch;
        if (!finger.IsActive || finger.HasTouchStartedOverUI || _pickStateMachine.IsIdle)
            return false;
        // Until it leaves, the finger has nothing more to do with the map.
        finger.HasTouchStartedOverUI = true;
        return NavigationBack();
    }

    /// <summary>Escape: gives up what is being placed, or lets go of the selection. False when there is neither.</summary>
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

    /// <summary>A thing has left the map. A troop that has only gone into another thing keeps its selection.</summary>
    public void OnDespawned(IInputProcessable? one, bool hasStayed)
    {
        if (one is not { IsTroop: true } || !hasStayed)
            UnSelectFieldObject(one);
    }

    /// <summary>What lies under a point and can be selected, the one that is meant first.</summary>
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

    /// <summary>Each touch of the same spot goes on to the next of those that lie there.</summary>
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

    /// <summary>What something that is dragged hangs over; null over open ground.</summary>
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
        // A map that still slides stands still under the finger.
        if (!NewInputManager.Instance.CurrPrimaryTouch.HasTouchStartedOverUI)
            CameraManager.Instance.StopAutoSmoothMove();
        var point = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(screenTouchPosition));
        _context.HasPinched = false;
        _context.SelectCandidates = GetSelectCandidates(screenTouchPosition, point);
        // The plan's markers lie above the fog: a tap on one goes to its place.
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

    // What a finger is on gives way a little, so that the touch is felt before it means anything.
    private void Press(IInputProcessable? one)
    {
        var before = _pressed;
        _pressed = one;
        before?.OnPress(false);
        one?.OnPress(true);
    }

    // A name stands below its thing, on ground that is otherwise open.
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
