using R3;

namespace Verdanth;

/// <summary>
/// Keeps the player's own troops on the map, and which of them are selected, and raises signals when any troop changes. The server sends
/// the player's own troops in separate messages, which come here.
/// </summary>
public sealed partial class TroopManager : ComponentSingleton<TroopManager>
{
    /// <summary>How long a troop must stay somewhere before it may leave.</summary>
    public TimeSpan StayLeaveDelay { get; set; } = TimeSpan.FromSeconds(1);

    // The object ids of the player's troops, scouts and carriages, in the order in which they set out.
    private readonly List<long> _playerTroopIds = [];

    private readonly List<long> _currentGrabbedTroops = [];

    // The id of the troop that is being removed from the map, or 0. Listeners who count the troops at that moment don't count this one.
    private long _pendingDelete;

    public ListenerObserver<FieldObjectTroop> OnMyTroopSpawned { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnMyTroopDespawned { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopSpawned { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopDespawned { get; } = new();
    public ListenerObserver<FieldObjectTroop, TroopState> OnTroopStateChanged { get; } = new();

    /// <summary>
    /// Raised with the troop, the id of the place that it has left, and that of the place where it stays now. 0 is no place.
    /// </summary>
    public ListenerObserver<FieldObjectTroop, long, long> OnTroopStayChanged { get; } = new();

    public ListenerObserver<FieldObjectTroop> OnTroopSelected { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopDeselected { get; } = new();

    public ListenerObserver<FieldObjectTroop> OnTroopGrabbed { get; } = new();
    public ListenerObserver<FieldObjectTroop> OnTroopGrabReleased { get; } = new();

    /// <summary>Raised when a commander of one of the player's troops has reached a new level.</summary>
    public Signal<(FieldObjectTroop Troop, bool IsSubCommander)> OnTroopLevelup { get; } = new();

    /// <summary>Whether troops come home by themselves when they have beaten a monster. Stored separately for each character.</summary>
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

    /// <summary>
    /// Returns the number of troops and carriages on the map, each of which takes one of the places for marches. Troops in an adventure
    /// don't count.
    /// </summary>
    public int PlayerTroopsCount(bool bWithScoutTroop) =>
        GetPlayerTroops(bWithScoutTroop).Count(static troop => troop.FieldObjectDataType == EFieldObjectDataType.Field);

    /// <summary>Returns the player's troops without scouts and carriages.</summary>
    public IEnumerable<FieldObjectUserTroop> GetPlayerUserTroops() =>
        GetPlayerTroops(bWithScoutTroop: false).OfType<FieldObjectUserTroop>();

    /// <summary>Returns a troop that waits on the map for orders and has more than `moreThan` soldiers; null when there is none.</summary>
    public FieldObjectUserTroop? FindWaiting(long moreThan) =>
        GetPlayerUserTroops()
            .FirstOrDefault(troop =>
                troop.CurrentTroopState == TroopState.Holding && troop.IsMultiSelectable() && troop.CurrentSoldierCount > moreThan
            );

    public IEnumerable<FieldObjectUserTroop> GetPlayerUserTroopsInAdventureField() =>
        GetPlayerUserTroops().Where(static troop => troop.FieldObjectDataType == EFieldObjectDataType.InstanceDungeon);

    /// <summary>Returns the id of the player's troop that stays in this place; 0 when there is none.</summary>
    public long FindMyTroopStayAt(long objectId) =>
        GetPlayerTroops(bWithScoutTroop: false).FirstOrDefault(troop => troop.StayingInfo.StayAt == objectId)?.ObjectId ?? 0;

    public bool IsExistMyTroopMovingForFieldObject(long objectId) =>
        GetPlayerTroops(bWithScoutTroop: false).Any(troop => troop.IsMovingState && troop.MoveTargetObjectId == objectId);

    /// <summary>Returns the player's troops on the screen that can get a common order together with `touched`. That one is first.</summary>
    public List<FieldObjectTroop> GetTroopsWithinFrustum(FieldObjectTroop touched)
    {
        if (touched.CurrentTroopState == TroopState.Defeating)
            return [];
        var view = CameraManager.Instance.ViewBox2D;
        return GetGrabbable(touched, troop => IsInPresentField(troop) && view.Contains(troop.GetWorldPosition()));
    }

    /// <summary>Whether several troops can be selected at the present zoom level.</summary>
    public static bool CanGrabNow => CanGrabAt(CameraManager.Instance.CurrentLod);

    /// <summary>
    /// Selects all of the player's troops on the map, or all in an adventure, that can get a common order, even those outside the screen.
    /// `first` becomes the first of the selected troops.
    /// </summary>
    public void GrabTroopsOnField(FieldObjectTroop? first, EFieldObjectDataType dataType)
    {
        if (!CanGrabNow)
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

    /// <summary>
    /// Puts one of the player's troops, scouts or carriages on the map. Returns null when the server's data cannot be used.
    /// </summary>
    public FieldObjectTroop? OnAddUserTroopData(FieldObjectData added)
    {
        // The id is added before the record is made, since the record asks whether it is the player's.
        if (!_playerTroopIds.Contains(added.objectId))
            _playerTroopIds.Add(added.objectId);
        var troop = FieldObjectContextManager.Instance.CreateFieldObject(added, isFieldSpawnInView: true) as FieldObjectTroop;
        if (troop is null)
            _playerTroopIds.Remove(added.objectId);
        return troop;
    }

    /// <summary>Updates a troop, scout or carriage of the player's. One that is not on the map is ignored.</summary>
    public void On_Update_TROOP_DATA(FieldObjectData updated) =>
        FieldObjectContextManager.Instance.GetTroop(updated.objectId)?.UpdateOwnData(updated);

    /// <summary>
    /// Draws the player's troops as the server knows them. Called when the server refuses an order: its troop has already turned or stopped,
    /// and the refusal doesn't name it.
    /// </summary>
    public void OnOrderRefused()
    {
        foreach (var troop in GetPlayerUserTroops())
            troop.OnMoveDataChanged.Raise();
    }

    /// <summary>Removes troops, scouts and carriages that have come home or were destroyed.</summary>
    public void On_Delete_SCOUT_OR_TROOP_DATA(IEnumerable<long> deleted)
    {
        foreach (var id in deleted)
        {
            if (!IsMyTroop(id))
                continue;
            Remove(id, EDestroyReason.DeleteLatest);
        }
    }

    /// <summary>Removes all of the player's troops. The server then sends them anew.</summary>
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
            if (troop.PrimaryCommanderId == commander.TemplateId || troop.SecondaryCommanderId == commander.TemplateId)
                Life.Run(token => ShowLevelup(troop, commander, token));
    }

    // A troop in a rally is hidden in the rally's army, and shows the new level when it is drawn again.
    private async Task ShowLevelup(FieldObjectUserTroop troop, CommanderData commander, CancellationToken token)
    {
        var id = troop.ObjectId;
        if (RallyManager.IsJoinedRally(id))
            await Wait.Until(() => troop.IsComponentSpawned || !troop.IsStill(id), token);
        if (!troop.IsStill(id) || commander.Level <= commander.PreviousLevel)
            return;
        troop.OnLevelup.Raise(commander);
        OnTroopLevelup.Raise((troop, troop.SecondaryCommanderId == commander.TemplateId));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        CameraManager
            .Instance.CurrentLodReactive.Select(CanGrabAt)
            .DistinctUntilChanged()
            .Where(isNear => !isNear && MultiSelected)
            .Subscribe(Life, _ => ReleaseGrab());
    }

    // Whether several troops can be selected at this zoom level. They cannot when troops are drawn as mere markers.
    private static bool CanGrabAt(ELevelOfDetail level) =>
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

    // Removes the record first and the id after it, so that the troop still counts as the player's while listeners hear of its end.
    private void Remove(long id, EDestroyReason reason)
    {
        _pendingDelete = id;
        FieldObjectContextManager.Instance.DestroyFieldObject(id, reason, force: true);
        _playerTroopIds.Remove(id);
        _pendingDelete = 0;
    }
}
