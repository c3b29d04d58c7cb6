using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The player's own troops on the map, and what happens to troops at all. The server tells of the player's own in messages of their own,
/// which come here.
/// </summary>
public sealed class TroopManager : ComponentSingleton<TroopManager>
{
    /// <summary>How long a troop must stay somewhere before it may leave.</summary>
    public static readonly TimeSpan StayLeaveDelay = TimeSpan.FromSeconds(1);

    // In the order in which they set out.
    private readonly List<long> _playerTroopIds = [];

    private readonly List<long> _currentGrabbedTroops = [];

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

    /// <summary>Whether troops come home by themselves when they have beaten a monster. Each character has its own answer.</summary>
    public bool ReturnOnNPCBattleEnd
    {
        get => OrvekPlayerPrefs.GetBoolGlobal(ReturnKey, true);
        set => OrvekPlayerPrefs.SetBoolGlobal(ReturnKey, value);
    }

    private static string ReturnKey => $"ReturnOnNPCBattleEnd_{MyCharacterContextManager.Instance.CharacterId}";

    public long CurrentSelectedTroop { get; private set; }

    public bool IsMyTroop(long fieldObjectId) => _playerTroopIds.Contains(fieldObjectId);

    public bool IsGrabbed(long fieldObjectId) => _currentGrabbedTroops.Contains(fieldObjectId);

    public bool IsSelected(long fieldObjectId) => fieldObjectId != 0 && CurrentSelectedTroop == fieldObjectId;

    public IEnumerable<FieldObjectTroop> GetPlayerTroops(bool bWithScoutTroop) =>
        _playerTroopIds
            .Select(FieldObjectContextManager.Instance.GetTroop)
            .OfType<FieldObjectTroop>()
            .Where(troop => bWithScoutTroop || troop.FieldObjectType != EFieldObjectType.Scout);

    /// <summary>0 when none of the player's stays there.</summary>
    public long FindMyTroopStayAt(long objectId) =>
        GetPlayerTroops(bWithScoutTroop: false).FirstOrDefault(troop => troop.StayingInfo.StayAt == objectId)?.ObjectId ?? 0;

    public bool IsExistMyTroopMovingForFieldObject(long objectId) =>
        GetPlayerTroops(bWithScoutTroop: false).Any(troop => troop.IsMovingState && troop.MoveTargetObjectId == objectId);

    /// <summary>All that can be sent together with this one: the player's own in view, it first.</summary>
    public List<FieldObjectTroop> GetTroopsWithinFrustum(FieldObjectTroop touched)
    {
        var view = CameraManager.Instance.ViewBox2D;
        var troops = GetPlayerTroops(bWithScoutTroop: false)
            .Where(troop => troop != touched && IsAllSelectableTroop(troop) && view.Contains(troop.GetWorldPosition()));
        return touched.CurrentTroopState == TroopState.Defeating ? [] : [touched, .. troops];
    }

    public static bool IsAllSelectableTroop(FieldObjectTroop troop) =>
        troop is FieldObjectUserTroop { IsStay: false, CurrentTroopState: not (TroopState.Defeating or TroopState.Gathering) };

    public void OnAddUserTroopData(UserTroopData added)
    {
        if (!_playerTroopIds.Contains(added.objectId))
            _playerTroopIds.Add(added.objectId);
        FieldObjectContextManager.Instance.CreateFieldObject(added, isFieldSpawnInView: true);
    }

    public void On_Update_TROOP_DATA(UserTroopData updated) =>
        FieldObjectContextManager.Instance.GetUserTroop(updated.objectId)?.UpdateTroopData(updated);

    /// <summary>They are home, or no more.</summary>
    public void On_Delete_SCOUT_OR_TROOP_DATA(IEnumerable<long> deleted)
    {
        foreach (var id in deleted)
        {
            if (!IsMyTroop(id))
                continue;
            // It is still the player's while it says goodbye.
            FieldObjectContextManager.Instance.DestroyFieldObject(id, EDestroyReason.DeleteLatest, force: true);
            _playerTroopIds.Remove(id);
        }
    }

    /// <summary>The server tells of all of them anew.</summary>
    public void ClearData()
    {
        foreach (var id in _playerTroopIds)
            FieldObjectContextManager.Instance.DestroyFieldObject(id, EDestroyReason.ChunkSync, force: true);
        _playerTroopIds.Clear();
    }

    public void GrabTroop(FieldObjectTroop troop)
    {
        if (IsGrabbed(troop.ObjectId))
            return;
        _currentGrabbedTroops.Add(troop.ObjectId);
        OnTroopGrabbed.Invoke(troop);
    }

    public void ReleaseGrabTroop(FieldObjectTroop troop)
    {
        if (_currentGrabbedTroops.Remove(troop.ObjectId))
            OnTroopGrabReleased.Invoke(troop);
    }

    public void SelectTroop(FieldObjectTroop troop)
    {
        CurrentSelectedTroop = troop.ObjectId;
        OnTroopSelected.Invoke(troop);
    }

    public void DeselectTroop(FieldObjectTroop troop)
    {
        if (!IsSelected(troop.ObjectId))
            return;
        CurrentSelectedTroop = 0;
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
}
