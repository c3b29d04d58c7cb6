using R3;

namespace Verdanth;

/// <summary>
/// Applies the server's messages about objects on the map. Long lists are spread over several frames, one object after the other, in the
/// order in which they came.
/// </summary>
public sealed partial class FieldObjectContextManager
{
    private readonly ChunkRegister _chunks = new();

    // Goes up by one each time all objects are removed, for example because the player leaves the map. Objects that the server sent before
    // that are no longer added.
    private int _fieldNumber;

    // True while all objects are removed at once.
    private bool _isRemovingAll;

    // Whether distant objects have to be removed when the camera's flight ends.
    private bool _removesFarAfterFlight;

    // How many requests for the objects around a position the server has not answered yet.
    private int _openLoadRequests;

    // Objects' data that the server has sent and that has not been applied yet, by object id. Only the newest data of each object is kept.
    private readonly Dictionary<long, Arrival> _arrivals = [];

    /// <summary>An object's data that has yet to be applied, and the changes that the server has sent for the object meanwhile.</summary>
    private sealed class Arrival(FieldObjectData record)
    {
        public FieldObjectData Record => record;
        public List<FieldObjectUpdateData> Changes { get; } = [];

        /// <summary>
        /// Whether a change could not be applied because its object did not exist yet. If so, all changes are applied again when the object
        /// has been added.
        /// </summary>
        public bool HasMissedChange { get; set; }
    }

    /// <summary>Whether the server has not yet answered a request for the objects around a position.</summary>
    public bool IsAwaitingWord => _openLoadRequests > 0;

    public override void Start()
    {
        CameraManager.Instance.OnSyncChunk.Listen(Disposables, place => ResyncObject(place.X, place.Y));
        CameraManager
            .Instance.MapSyncPaused.Where(isPaused => !isPaused && _removesFarAfterFlight)
            .Subscribe(Disposables, _ => RemoveFar());
    }

    /// <summary>
    /// Called when the camera has moved to this position. Removes the objects that are too far from it, and asks the server for those
    /// around it.
    /// </summary>
    public void ResyncObject(int targetPositionX, int targetPositionY)
    {
        // When the camera is so far away that objects are shown as icons, the screen shows a larger area, so more chunks are kept. The
        // server also sends objects from a larger area then. To a guest in another kingdom it always does.
        var isLarge =
            LODViewResource.IsFieldMinimalizeView(CameraManager.Instance.LodBeforePropagation)
            || SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;
        _chunks.KeepAround(targetPositionX, targetPositionY, beyond: isLarge ? 1 : 0);
        // While the camera flies to another position, distant objects stay until it has arrived.
        _removesFarAfterFlight = CameraManager.Instance.MapSyncPaused.CurrentValue;
        if (!_removesFarAfterFlight)
            RemoveFar();
        if (MyCharacterContextManager.Instance.CharacterId != 0 && !ForcedTutorialBattleManager.IsBattleAhead)
        {
            _openLoadRequests++;
            NetworkManager.Instance.SendToServer(new CS_LOAD_NEIGHBORS { x = targetPositionX, y = targetPositionY });
        }
    }

    private void RemoveFar()
    {
        _removesFarAfterFlight = false;
        // A troop may have walked into another chunk since the server's last message, so the positions of troops are updated first.
        foreach (var id in _chunks.Ids.ToArray())
            if (GetFieldObject(id) is FieldObjectTroop troop)
                _chunks.Put(id, troop.GetWorldPosition());
        DestroyFieldObjects(_chunks.RemoveOutside(), EDestroyReason.ChunkSync);
    }

    public void ResyncObject()
    {
        var here = CameraManager.Instance.ViewPointOnField;
        ResyncObject((int)here.X, (int)here.Y);
    }

    /// <summary>
    /// Makes the client keep all objects of a small map, such as an adventure's, wherever the camera looks. The parameters are the first
    /// and the last indices of the map's chunks.
    /// </summary>
    public void PreapreChunkSyncByAdventure(int minX, int maxX, int minY, int maxY) => _chunks.KeepRange(minX, maxX, minY, maxY);

    public void SC_LOAD_NEIGHBORS(List<FieldObjectData> fieldObjects) =>
        Spawn(fieldObjects, isFieldSpawnInView: false, static record => !CheckMyFieldObjects(record.objectId), RemoveLostTerritory);

    /// <summary>
    /// Adds objects that have just appeared on the map. If `isMainChunk` is true, those outside the loaded part of the map are left out.
    /// Cities are always left out, since `SC_LOAD_NEIGHBORS` brings them.
    /// </summary>
    public void SC_SPAWN_FIELD_OBJECT(List<FieldObjectData> fieldObjects, bool isMainChunk) =>
        Spawn(
            fieldObjects,
            isFieldSpawnInView: true,
            record => record is not CityData && !IsMyFieldObjectByCharacter(record) && (!isMainChunk || _chunks.IsKnown(record.position))
        );

    public void SC_DESPAWN_FIELD_OBJECT(List<long> objectIds) => DestroyFieldObjects(objectIds, EDestroyReason.DeleteLatest);

    /// <summary>
    /// Removes the objects in this frame instead of spreading them over several frames. Meant for small maps, such as an adventure's.
    /// </summary>
    [Listed]
    public void SC_DESPAWN_FIELD_OBJECT_NotUseThrottler(List<long> objectIds)
    {
        foreach (var id in objectIds)
            if (!IsToStay(id, EDestroyReason.DeleteLatest))
                DestroyFieldObject(id, EDestroyReason.DeleteLatest);
        OnSpawnOrDespawn.OnNext(Unit.Default);
    }

    /// <summary>Raised when all changes of one message have been applied.</summary>
    public Signal Updated { get; } = new();

    /// <summary>
    /// Applies the changes in a message to their objects. The player's own troops are left out, since another message brings all their
    /// data.
    /// </summary>
    public void OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(SC_UPDATE_FIELD_OBJECT_OPTIMIZED message)
    {
        foreach (var change in message.updatedOptimized)
        {
            if (_arrivals.TryGetValue(change.objectId, out var arrival))
            {
                arrival.Changes.Add(change);
                arrival.HasMissedChange |= !_fieldObjects.ContainsKey(change.objectId);
            }
            Apply(change);
        }
        Updated.Raise();
    }

    /// <summary>
    /// Applies one change to its object. Nothing happens for the player's own troops and for objects that the client doesn't have.
    /// </summary>
    public void Apply(FieldObjectUpdateData change)
    {
        if (TroopManager.Instance.IsMyTroop(change.objectId) || GetFieldObject(change.objectId) is not { } one)
            return;
        if (change is UpdateTroopMoveData move && _chunks.Contains(change.objectId))
            _chunks.Put(change.objectId, move.position);
        try
        {
            one.Update(change);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"{change.GetType().Name} {change.objectId}");
        }
        OnUpdated.Raise((one, change));
    }

    /// <summary>Removes the objects one by one over the next frames.</summary>
    public void DestroyFieldObjects(List<long> objectIds, EDestroyReason reason)
    {
        var next = 0;
        TimeSliceThrottler.Instance.ReserveFunc(() =>
        {
            while (next < objectIds.Count)
            {
                var id = objectIds[next++];
                if (!_fieldObjects.ContainsKey(id) || IsToStay(id, reason))
                    continue;
                DestroyFieldObject(id, reason);
                return true;
            }
            OnSpawnOrDespawn.OnNext(Unit.Default);
            return false;
        });
    }

    /// <summary>
    /// Removes all objects, because the player leaves the map or the map is loaded again. The player's own objects stay, and so do those
    /// that the client has made itself.
    /// </summary>
    public void DestroyAllFieldObjects(EDestroyReason reason = EDestroyReason.DeleteLatest)
    {
        _fieldNumber++;
        _openLoadRequests = 0;
        _arrivals.Clear();
        _isRemovingAll = true;
        foreach (var id in _chunks.Ids.ToArray())
            DestroyFieldObject(id, reason);
        _isRemovingAll = false;
        _chunks.Clear();
        if (reason == EDestroyReason.DeleteLatest)
            AllianceBoundaryManager.Instance.RemoveLandOf(static (_, _) => true);
        OnSpawnOrDespawn.OnNext(Unit.Default);
    }

    // The members below are used when another player's city is teleported: it is removed at its old position and added at the new one.

    public bool CheckOtherCityInSyncArea(long objectId) => _chunks.Contains(objectId);

    public bool IsMovingToCurrentSyncArea(FieldObjectData teleportedCity) => _chunks.IsKept(teleportedCity.position);

    public FieldObjectCity? SpawnOtherCityFieldObject(FieldObjectData city) =>
        _chunks.IsKnown(city.position) ? Add(city, isFieldSpawnInView: true) as FieldObjectCity : null;

    public void DespawnOtherCityFieldObject(FieldObjectData city) => DestroyFieldObject(city.objectId, EDestroyReason.DeleteLatest);

    public static bool IsMyFieldObjectByCharacter(FieldObjectData record) =>
        CheckMyFieldObjects(record.objectId)
        || MyCharacterContextManager.Instance.IsMyCharacter(
            record switch
            {
                UserTroopData troop => troop.characterId,
                CityData city => city.characterId,
                ScoutObjectData scout => scout.characterId,
                AssistCarriageObjectData carriage => carriage.characterId,
                _ => 0,
            }
        );

    // Whether an object stays although it is on a list to be removed: it has come back into the kept area since, or it is a city, which
    // other messages remove.
    private bool IsToStay(long id, EDestroyReason reason) =>
        reason == EDestroyReason.ChunkSync ? _chunks.Contains(id) : GetFieldObject(id) is FieldObjectCity;

    // Removes territory from the loaded part of the map if its building no longer exists. Such territory can be left over, since territory
    // stays on the map while its building is too far away to be loaded. Waits until the server has answered all requests for objects, since
    // only then all buildings in that part are known.
    private void RemoveLostTerritory()
    {
        _openLoadRequests = Math.Max(0, _openLoadRequests - 1);
        if (_openLoadRequests == 0)
            AllianceBoundaryManager.Instance.RemoveLandOf((id, place) => GetFieldObject(id) is null && _chunks.IsKept(place));
    }

    private void Spawn(List<FieldObjectData> records, bool isFieldSpawnInView, Predicate<FieldObjectData> isWanted, Action? onDone = null)
    {
        var (field, next) = (_fieldNumber, 0);
        var arrivals = records.OfType<FieldObjectData>().Select(static record => new Arrival(record)).ToList();
        foreach (var arrival in arrivals)
            _arrivals[arrival.Record.objectId] = arrival;
        TimeSliceThrottler.Instance.ReserveFunc(() =>
        {
            while (next < arrivals.Count && field == _fieldNumber)
            {
                var arrival = arrivals[next++];
                var record = arrival.Record;
                if (_arrivals.GetValueOrDefault(record.objectId) == arrival)
                    _arrivals.Remove(record.objectId);
                var isNew = !_chunks.Contains(record.objectId) && isWanted(record);
                if (isNew)
                    Add(record, isFieldSpawnInView);
                if (isNew || arrival.HasMissedChange)
                    arrival.Changes.ForEach(Apply);
                if (isNew)
                    return true;
            }
            if (field == _fieldNumber)
                onDone?.Invoke();
            OnSpawnOrDespawn.OnNext(Unit.Default);
            return false;
        });
    }

    private FieldObjectCommon? Add(FieldObjectData record, bool isFieldSpawnInView)
    {
        var one = CreateFieldObject(record, isFieldSpawnInView);
        if (one is not null)
            _chunks.Put(record.objectId, record.position);
        return one;
    }
}
