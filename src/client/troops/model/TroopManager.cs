using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// The player's own troops on the map, and what happens to troops at all. The server tells of the player's own in messages of their own,
/// which come here.
/// </summary>
public sealed partial class TroopManager : ComponentSingleton<TroopManager>
{
    /// <summary>How long a troop must stay somewhere before it may leave.</summary>
    public TimeSpan StayLeaveDelay { get; set; } = TimeSpan.FromSeconds(1);

    // In the order in which they set out.
    private readonly List<long> _playerTroopIds = [];

    private readonly List<long> _currentGrabbedTroops = [];

    // The troop that is just leaving the map: those who hear of that count it no more.
    private long _pendingDelete;

    public ListenerObserver<FieldObjectTroop> OnMyTroopSpawned { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnMyTroopDespawned { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopSpawned { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopDespawned { get; } = new();
    public ListenerObserver<FieldObjectTroop, TroopState> OnTroopStateChanged { get; } = new();

    /// <summary>The ids of the place that it left and of the one where it stays now, 0 for none.</summary>
    public ListenerObserver<FieldObjectTroop, long, long> OnTroopStayChanged { get; } = new();

    public ListenerObserver<FieldObjectTroop> OnTroopSelected { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopDeselected { get; } = new();

    public ListenerObserver<FieldObjectTroop> OnTroopGrabbed { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopGrabReleased { get; } = new();

    /// <summary>A commander of one of the player's troops has reached a new level.</summary>
    public Signal<(FieldObjectTroop Troop, bool IsSubCommander)> OnTroopLevelup { get; } = new();

    /// <summary>Whether troops come home by themselves when they have beaten a monster. Each character has its own answer.</summary>
    public bool ReturnOnNPCBattleEnd
    {
        get => OrvekPlayerPrefs.GetBoolGlobal(ReturnKey, true);
        set => OrvekPlayerPrefs.SetBoolGlobal(ReturnKey, value);
    }

    private static string ReturnKey => $"ReturnOnNPCBattleEnd_{MyCharacterContextManager.Instance.CharacterId}";

    public long CurrentSelectedTroop { get; private set; }

    public bool MultiSelected => _currentGrabbedTroops.Count > 0;

    public bool IsMyTroop(long fieldObjectId) => _playerTroopIds.Contains(fieldObjectId);

    public bool IsGrabbed(long fieldObjectId) => _currentGrabbedTroops.Contains(fieldObjectId);

    public bool IsSelected(long fieldObjectId) => fieldObjectId != 0 && CurrentSelectedTroop == fieldObjectId;

    public IEnumerable<FieldObjectTroop> GetPlayerTroops(bool bWithScoutTroop) =>
        _playerTroopIds
            .Where(id => id != _pendingDelete)
            .Select(FieldObjectContextManager.Instance.GetTroop)
            .OfType<FieldObjectTroop>()
            .Where(troop => bWithScoutTroop || troop.FieldObjectType != EFieldObjectType.Scout);

    /// <summary>Troops and carriages on the map: each takes one of the places for marches. The troops of a stage don't.</summary>
    public int PlayerTroopsCount(bool bWithScoutTroop) =>
        GetPlayerTroops(bWithScoutTroop).Count(static troop => troop.FieldObjectDataType == EFieldObjectDataType.Field);

    /// <summary>Without scouts and carriages.</summary>
    public IEnumerable<FieldObjectUserTroop> GetPlayerUserTroops() =>
        GetPlayerTroops(bWithScoutTroop: false).OfType<FieldObjectUserTroop>();

    /// <summary>One that waits outside for orders, with more soldiers than that; null for none.</summary>
    public FieldObjectUserTroop? FindWaiting(long moreThan) =>
        GetPlayerUserTroops()
            .FirstOrDefault(troop =>
                troop.CurrentTroopState == TroopState.Holding && troop.IsMultiSelectable() && troop.CurrentSoldierCount > moreThan
            );

    public IEnumerable<FieldObjectUserTroop> GetPlayerUserTroopsInAdventureField() =>
        GetPlayerUserTroops().Where(static troop => troop.FieldObjectDataType == EFieldObjectDataType.InstanceDungeon);

    /// <summary>0 when none of the player's stays there.</summary>
    public long FindMyTroopStayAt(long objectId) =>
        GetPlayerTroops(bWithScoutTroop: false).FirstOrDefault(troop => troop.StayingInfo.StayAt == objectId)?.ObjectId ?? 0;

    public bool IsExistMyTroopMovingForFieldObject(long objectId) =>
        GetPlayerTroops(bWithScoutTroop: false).Any(troop => troop.IsMovingState && troop.MoveTargetObjectId == objectId);

    /// <summary>All that can be sent together with this one: the player's own in view, it first.</summary>
    public List<FieldObjectTroop> GetTroopsWithinFrustum(FieldObjectTroop touched)
    {
        if (touched.CurrentTroopState == TroopState.Defeating)
            return [];
        var view = CameraManager.Instance.ViewBox2D;
        return GetGrabbable(touched, troop => IsInPresentField(troop) && view.Contains(troop.GetWorldPosition()));
    }

    /// <summary>Takes all of the player's troops in a field that can be sent, in view or not; this one first.</summary>
    public void GrabTroopsOnField(FieldObjectTroop? first, EFieldObjectDataType dataType)
    {
        if (!CanHoldFrom(CameraManager.Instance.CurrentLod))
            return;
        var troops = GetGrabbable(first, troop => troop.FieldObjectDataType == dataType);
        ReleaseGrab();
        FieldObjectTouchManager.Instance.SelectFieldTroops(troops);
    }

    public void ReleaseGrab() => FieldObjectTouchManager.Instance.ReleaseAllFieldTroops();

    public void AllMoveToHome() => OrderGrabbed(static troop => troop.RequestMoveToHome());

    public void AllHold() => OrderGrabbed(static troop => troop.RequestHold());

    public static bool IsAllSelectableTroop(FieldObjectTroop? troop) =>
        troop is FieldObjectUserTroop { IsStay: false, CurrentTroopState: not (TroopState.Defeating or TroopState.Gathering) };

    /// <summary>Puts a troop, scout or carriage of the player's on the map. Null when the record cannot be used.</summary>
    public FieldObjectTroop? OnAddUserTroopData(FieldObjectData added)
    {
        // It is the player's already while it is made.
        if (!_playerTroopIds.Contains(added.objectId))
            _playerTroopIds.Add(added.objectId);
        var troop = FieldObjectContextManager.Instance.CreateFieldObject(added, isFieldSpawnInView: true) as FieldObjectTroop;
        if (troop is null)
            _playerTroopIds.Remove(added.objectId);
        return troop;
    }

    /// <summary>For troops, scouts and carriages alike; one that is not on the map is skipped.</summary>
    public void On_Update_TROOP_DATA(FieldObjectData updated) =>
        FieldObjectContextManager.Instance.GetTroop(updated.objectId)?.UpdateOwnData(updated);

    /// <summary>They are home, or no more.</summary>
    public void On_Delete_SCOUT_OR_TROOP_DATA(IEnumerable<long> deleted)
    {
        foreach (var id in deleted)
        {
            if (!IsMyTroop(id))
                continue;
            Remove(id, EDestroyReason.DeleteLatest);
        }
    }

    /// <summary>The server tells of all of them anew.</summary>
    public void ClearData()
    {
        foreach (var id in _playerTroopIds.ToArray())
            Remove(id, EDestroyReason.ChunkSync);
    }

    public void GrabTroop(FieldObjectTroop troop)
    {
        if (IsGrabbed(troop.ObjectId) || !IsInPresentField(troop))
            return;
        _currentGrabbedTroops.Add(troop.ObjectId);
        troop.OnSelectionChanged.Raise();
        OnTroopGrabbed.Invoke(troop);
    }

    public void ReleaseGrabTroop(FieldObjectTroop troop)
    {
        if (!_currentGrabbedTroops.Remove(troop.ObjectId))
            return;
        troop.OnSelectionChanged.Raise();
        OnTroopGrabReleased.Invoke(troop);
    }

    public void SelectTroop(FieldObjectTroop troop)
    {
        if (!IsInPresentField(troop))
            return;
        CurrentSelectedTroop = troop.ObjectId;
        troop.OnSelectionChanged.Raise();
        OnTroopSelected.Invoke(troop);
    }

    public void DeselectTroop(FieldObjectTroop troop)
    {
        if (!IsSelected(troop.ObjectId))
            return;
        CurrentSelectedTroop = 0;
        troop.OnSelectionChanged.Raise();
        OnTroopDeselected.Invoke(troop);
    }

    internal void TroopSpawned(FieldObjectTroop troop)
    {
        if (troop.IsMine())
            OnMyTroopSpawned.Invoke(troop);
        OnTroopSpawned.Invoke(troop);
    }

    internal void TroopDespawned(FieldObjectTroop troop)
    {
        DeselectTroop(troop);
        ReleaseGrabTroop(troop);
        if (troop.IsMine())
            OnMyTroopDespawned.Invoke(troop);
        OnTroopDespawned.Invoke(troop);
    }

    internal void TroopStateChanged(FieldObjectTroop troop, TroopState state)
    {
        if (state == TroopState.Defeating)
            DeselectTroop(troop);
        OnTroopStateChanged.Invoke(troop, state);
    }

    internal void TroopStayAtChanged(FieldObjectTroop troop, long previous, long current) =>
        OnTroopStayChanged.Invoke(troop, previous, current);

    internal void OnCommanderUpdated(CommanderData commander)
    {
        if (commander.Level <= commander.PreviousLevel)
            return;
        foreach (var troop in GetPlayerUserTroops())
        {
            var isSubCommander = troop.SecondaryCommanderId == commander.TemplateId;
            if (!isSubCommander && troop.PrimaryCommanderId != commander.TemplateId)
                continue;
            troop.OnLevelup.Raise(commander);
            OnTroopLevelup.Raise((troop, isSubCommander));
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        CameraManager
            .Instance.CurrentLodReactive.Select(CanHoldFrom)
            .DistinctUntilChanged()
            .Where(isNear => !isNear && MultiSelected)
            .Subscribe(Life, _ => ReleaseGrab());
    }

    // Troops cannot be held from so far away that they are only markers.
    private static bool CanHoldFrom(ELevelOfDetail level) =>
        LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, level);

    private static bool IsInPresentField(FieldObjectTroop troop) => FieldGame.Current.CanSpawn(troop.FieldObjectDataType);

    private List<FieldObjectTroop> GetGrabbable(FieldObjectTroop? first, Func<FieldObjectTroop, bool> suits)
    {
        var troops = GetPlayerTroops(bWithScoutTroop: false)
            .Where(troop => troop != first && IsAllSelectableTroop(troop) && suits(troop))
            .ToList();
        if (IsAllSelectableTroop(first))
            troops.Insert(0, first!);
        return troops;
    }

    private void OrderGrabbed(Action<FieldObjectTroop> order)
    {
        foreach (var id in _currentGrabbedTroops.ToArray())
            if (FieldObjectContextManager.Instance.GetTroop(id) is { } troop)
                order(troop);
        ReleaseGrab();
    }

    // The troop is still the player's while it says goodbye.
    private void Remove(long id, EDestroyReason reason)
    {
        _pendingDelete = id;
        FieldObjectContextManager.Instance.DestroyFieldObject(id, reason, force: true);
        _playerTroopIds.Remove(id);
        _pendingDelete = 0;
    }
}
