using R3;
using Verdanth.Entries;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth;

/// <summary>
/// Opens and closes floating interface when the events happen that the rows of `UIFloatingResource` name. A feature connects its events in
/// `GameFeature.BindFloating`, or calls `ExecuteTrigger`.
/// </summary>
public sealed class UIFloatingEventControl : IDisposable
{
    private sealed record PendingOpen(IFloatable Target, EFloatingId Id, int Call)
    {
        public bool IsCancelled;
    }

    private readonly UIFloatingManager _manager;
    private readonly List<PendingOpen> _pending = [];
    private int _calls;

    public UIFloatingEventControl(UIFloatingManager manager)
    {
        _manager = manager;
        GameFeatures.Tell(feature => feature.BindFloating(this));
        TimeUtil.OnDayHasPassed.Subscribe(
            Life,
            _ =>
            {
                foreach (var one in VillageObjects().ToArray())
                    ExecuteTrigger(DayPassed, one);
            }
        );
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, _ => OnLODChanged());
    }

    /// <summary>The features' subscriptions to events end with this.</summary>
    public Lifetime Life { get; } = new();

    /// <summary>Handles an event that has happened to the target. `list` is passed on to the interface that opens.</summary>
    public void ExecuteTrigger(EFloatingEventTriggerType trigger, IFloatable target, params object[]? list)
    {
        if (!UIFloatingResource.TryGetInstance(out var resource))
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
        Life.Dispose();
        foreach (var open in _pending)
            open.IsCancelled = true;
    }

    /// <summary>Handles the event for each target that the source names.</summary>
    public void On<T>(Signal<T> source, EFloatingEventTriggerType trigger)
        where T : class, IFloatable => source.Listen(target => ExecuteTrigger(trigger, target)).EndWith(Life);

    public void On<T>(Observable<T> source, EFloatingEventTriggerType trigger)
        where T : class?, IFloatable? =>
        source.Subscribe(
            Life,
            target =>
            {
                if (target is not null)
                    ExecuteTrigger(trigger, target);
            }
        );

    public void On(ListenerObserver<FieldObjectTroop> source, EFloatingEventTriggerType trigger) =>
        source.AddListener(troop => ExecuteTrigger(trigger, troop)).EndWith(Life);

    /// <summary>Handles an event that has happened to an object of the map. Does nothing while the object is out of view.</summary>
    public void ExecuteTrigger(EFloatingEventTriggerType trigger, FieldObjectCommon one)
    {
        if (FieldObjectManager.Instance.GetFieldObject(one.ViewId) is { } view)
            ExecuteTrigger(trigger, view);
    }

    /// <summary>Handles an event for all buildings of the player's city, or for those of one type.</summary>
    public void ExecuteTriggerForBuildings(EFloatingEventTriggerType trigger, EBuildingType? type = null)
    {
        foreach (var building in VillageObjects().OfType<Building>().ToArray())
            if (type is null || building.BuildingType == type)
                ExecuteTrigger(trigger, building);
    }

    // Opens the interface in the frame's spare time, if the conditions hold then.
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

    // Closes the interface. If an earlier event is about to open it, that is cancelled.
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
        if (!UIFloatingResource.TryGetInstance(out var resource))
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

    // Returns the objects in the city and on the map over which a name tag, a bar or a balloon can hang. Markers at the farthest zoom are
    // left out.
    private static IEnumerable<IFloatable> Targets() => VillageObjects().Concat(FieldObjectManager.Instance.FieldObjects.Values);

    private static IEnumerable<IFloatable> VillageObjects() =>
        ConstructionManager.Instance.Tiler?.WholeVillageObjects ?? Enumerable.Empty<IFloatable>();

    private static bool IsThere(IFloatable target) => target.GetTargetTransform() is { IsDead: false, IsParked: false };
}
