using Engine;
using NetworkMessage;
using R3;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth;

/// <summary>
/// Turns what happens in the game into the events of `UIFloatingResource`, and opens and closes what its rows say. A feature adds its lines
/// to `BindEvent`, or calls `ExecuteTrigger`.
/// </summary>
public sealed class UIFloatingEventControl : IDisposable
{
    private sealed record PendingOpen(IFloatable Target, EFloatingId Id, int Call)
    {
        public bool IsCancelled;
    }

    private readonly UIFloatingManager _manager;
    private readonly Lifetime _subscriptions = new();
    private readonly List<PendingOpen> _pending = [];
    private int _calls;

    public UIFloatingEventControl(UIFloatingManager manager)
    {
        _manager = manager;
        BindEvent();
        CameraManager.Instance.CurrentLodReactive.Skip(1).Subscribe(_subscriptions, _ => OnLODChanged());
    }

    private void BindEvent()
    {
        var construction = ConstructionManager.Instance;
        On(construction.OnPrepareTemporary, BuildingTemporaryConstructionPrepare);
        On(construction.OnCreateConfirmTemporary, BuildingTemporaryConstructionConfirm);
        On(construction.OnStartConstruction, BuildingConstructionStart);
        On(construction.OnCompleteConstruction, BuildingConstructionComplete);
        On(construction.OnCancelConstruction, BuildingConstructionCancel);
        On(construction.OnSelect, BuildingSelect);
        On(construction.OnUnselect, BuildingUnselect);
        On(construction.OnMoving, BuildingMoving);
        On(construction.OnMovingResult, BuildingMovingResult);
        On(construction.OnMovingEnd, BulidingMovingEnd);
        TimeUtil.OnDayHasPassed.Subscribe(
            _subscriptions,
            _ =>
            {
                foreach (var one in VillageObjects().ToArray())
                    ExecuteTrigger(DayPassed, one);
            }
        );

        var views = FieldObjectManager.Instance;
        On(views.OnSpawnCity, CitySpawn);
        On(views.OnUpdateCity, CityUpdate);
        On(views.OnDespawnCity, CityDespawn);
        On(views.OnSpawnGatherObject, GatherObjectSpawn);
        On(views.OnUpdateGatherObject, GatherObjectUpdate);
        On(views.OnDespawnGatherObject, GatherObjectDespawn);
        On(views.OnSpawnTroop, TroopSpawn);
        On(views.OnDespawnTroop, TroopDespawn);

        var troops = TroopManager.Instance;
        On(troops.OnTroopSelected, TroopSelect);
        On(troops.OnTroopDeselected, TroopDeselect);
        On(troops.OnTroopGrabbed, TroopGrab);
        On(troops.OnTroopGrabReleased, TroopGrabRelease);
        troops.OnTroopStayChanged.AddListener((troop, _, _) => Troop(TroopStayChanged, troop)).EndWith(_subscriptions);
        troops
            .OnTroopStateChanged.AddListener(
                (troop, state) =>
                {
                    if (TriggerOf(state) is { } trigger)
                        Troop(trigger, troop);
                }
            )
            .EndWith(_subscriptions);

        var balloons = BuildingBalloonManager.Instance;
        On(balloons.OnBuildingBalloonControlStateChanged.Select(static control => control.Building), BuildingBalloonStateChange);
        On(balloons.OnPromotionChanged, BuildUpdate);
        balloons.OnBuildingMaterialCollect.Subscribe(
            _subscriptions,
            collected =>
            {
                foreach (var one in collected)
                    if (construction.Tiler?.GetBuilding(one.objectId) is { } building)
                        ExecuteTrigger(BuildingMaterialCollect, building, one);
            }
        );
    }

    /// <summary>Something happened to the target. The list reaches what opens.</summary>
    public void ExecuteTrigger(EFloatingEventTriggerType trigger, IFloatable target, params object[]? list)
    {
        if (UIFloatingResource.Instance is not { } resource)
            return;
        var call = ++_calls;
        foreach (var (id, row) in resource.FloatingUIDataMap)
        {
            if (row.OpenEvent.Get(trigger) is { } open)
                ExecuteTrigger_Open(id, open, target, list, call);
            if (row.CloseEvent.Get(trigger) is { } close)
                ExecuteTrigger_Close(id, close, target, call);
        }
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        foreach (var open in _pending)
            open.IsCancelled = true;
    }

    private void On<T>(Observable<T> source, EFloatingEventTriggerType trigger)
        where T : class?, IFloatable? =>
        source.Subscribe(
            _subscriptions,
            target =>
            {
                if (target is not null)
                    ExecuteTrigger(trigger, target);
            }
        );

    private void On(ListenerObserver<FieldObjectTroop> source, EFloatingEventTriggerType trigger) =>
        source.AddListener(troop => Troop(trigger, troop)).EndWith(_subscriptions);

    // Out of view there is nothing that interface could hang over.
    private void Troop(EFloatingEventTriggerType trigger, FieldObjectTroop troop)
    {
        if (FieldObjectManager.Instance.GetFieldObject(troop.ObjectId) is { } view)
            ExecuteTrigger(trigger, view);
    }

    private static EFloatingEventTriggerType? TriggerOf(TroopState state) =>
        state switch
        {
            TroopState.Moving => TroopStateMovingChanged,
            TroopState.Attacking => TroopStateAttackingChanged,
            TroopState.Holding => TroopStateHoldingChanged,
            TroopState.Staying => TroopStateStayingChanged,
            TroopState.ReturningHome => TroopStateReturningChanged,
            TroopState.Defeating => TroopStateDefeatingChanged,
            _ => null,
        };

    // In the frame's spare time; whether it may open is asked then.
    private void ExecuteTrigger_Open(EFloatingId id, UIFloatingEvent open, IFloatable target, object[]? list, int call)
    {
        if (_manager.GetFloating(target, id) is not null)
            return;
        var pending = new PendingOpen(target, id, call);
        _pending.Add(pending);
        TimeSliceThrottler.Instance.ReserveAction(() =>
        {
            _pending.Remove(pending);
            if (!pending.IsCancelled && IsThere(target) && open.IsPassesConditionsList(target))
                _manager.CreateFloating(id, target, list);
        });
    }

    // Also what an earlier event is about to open.
    private void ExecuteTrigger_Close(EFloatingId id, UIFloatingEvent close, IFloatable target, int call)
    {
        var floating = _manager.GetFloating(target, id);
        var pending = _pending.FindAll(open => open.Target == target && open.Id == id && open.Call != call);
        if (floating is null && pending.Count == 0 || !close.IsPassesConditionsList(target))
            return;
        foreach (var open in pending)
            open.IsCancelled = true;
        floating?.Close();
    }

    private void OnLODChanged()
    {
        if (UIFloatingResource.Instance is not { } resource)
            return;
        var targets = Targets().Where(IsThere).ToArray();
        foreach (var (id, row) in resource.FloatingUIDataMap)
            if (row.OpenEvent.Get(LODChanged) is { } open)
                foreach (var target in targets)
                    if (_manager.GetFloating(target, id) is null && open.IsPassesConditionsList(target))
                        _manager.CreateFloating(id, target);
        foreach (var (id, row) in resource.FloatingUIDataMap)
            if (row.CloseEvent.Get(LODChanged) is { } close)
                foreach (var target in targets)
                    if (_manager.GetFloating(target, id) is { } floating && close.IsPassesConditionsList(target))
                        floating.Close();
    }

    /// <summary>Everything that something can hang over.</summary>
    private static IEnumerable<IFloatable> Targets() => VillageObjects().Concat(FieldObjectManager.Instance.FieldObjects.Values);

    private static IEnumerable<IFloatable> VillageObjects() =>
        ConstructionManager.Instance.Tiler?.WholeVillageObjects ?? Enumerable.Empty<IFloatable>();

    private static bool IsThere(IFloatable target) => target.GetTargetTransform() is { IsDead: false, IsParked: false };
}
