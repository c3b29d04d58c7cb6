using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Keeps the objects around the view point in step with the server. Long lists are worked off one by one in the frames' spare time, in the
/// order in which they came.
/// </summary>
public sealed partial class FieldObjectContextManager
{
    private readonly ChunkRegister _chunks = new();

    // What was told of a field that the player has left since is void.
    private int _field;

    // All objects are leaving at once.
    private bool _isStartingOver;

    // What is too far away goes at the end of a flight.
    private bool _dropsLater;

    // Questions for what stands around that have no answer yet.
    private int _loadsAsked;

    // By object id: the newest record that waits for its turn.
    private readonly Dictionary<long, Arrival> _arrivals = [];

    /// <summary>A record that waits for its turn, and the changes that were told of its object behind it.</summary>
    private sealed class Arrival(FieldObjectData record)
    {
        public FieldObjectData Record => record;
        public List<FieldObjectUpdateData> Changes { get; } = [];

        /// <summary>One of the changes found no object.</summary>
        public bool HasMissedChange { get; set; }
    }

    /// <summary>The server has yet to tell what stands around a place for which it was asked.</summary>
    public bool IsAwaitingWord => _loadsAsked > 0;

    public override void Start()
    {
        CameraManager.Instance.OnSyncChunk.Listen(Disposables, place => ResyncObject(place.X, place.Y));
        CameraManager.Instance.MapSyncPaused.Where(isPaused => !isPaused && _dropsLater).Subscribe(Disposables, _ => DropFar());
    }

    /// <summary>The view point has reached another place: drops what is too far away and asks the server what stands around.</summary>
    public void ResyncObject(int targetPositionX, int targetPositionY)
    {
        // The map with icons shows more ground, and the server knows when it does.
        var showsIcons = LODViewResource.IsFieldMinimalizeView(CameraManager.Instance.LodBeforePropagation);
        _chunks.KeepAround(targetPositionX, targetPositionY, beyond: showsIcons ? 1 : 0);
        // A flight still passes over what lies before its goal.
        _dropsLater = CameraManager.Instance.MapSyncPaused.CurrentValue;
        if (!_dropsLater)
            DropFar();
        if (MyCharacterContextManager.Instance.CharacterId != 0 && !ForcedTutorialBattleManager.IsBattleAhead)
        {
            _loadsAsked++;
            NetworkManager.Instance.SendToServer(new CS_LOAD_NEIGHBORS { x = targetPositionX, y = targetPositionY });
        }
    }

    private void DropFar()
    {
        _dropsLater = false;
        // Between two messages a troop may have walked into another chunk.
        foreach (var id in _chunks.Ids.ToArray())
            if (GetFieldObject(id) is FieldObjectTroop troop)
                _chunks.Put(id, troop.GetWorldPosition());
        DestroyFieldObjects(_chunks.TakeOthers(), EDestroyReason.ChunkSync);
    }

    public void ResyncObject()
    {
        var here = CameraManager.Instance.ViewPointOnField;
        ResyncObject((int)here.X, (int)here.Y);
    }

    /// <summary>For small fields that are kept whole; the bounds are inside.</summary>
    public void PreapreChunkSyncByAdventure(int minX, int maxX, int minY, int maxY) => _chunks.KeepRange(minX, maxX, minY, maxY);

    public void SC_LOAD_NEIGHBORS(List<FieldObjectData> fieldObjects) =>
        Spawn(fieldObjects, isFieldSpawnInView: false, static record => !CheckMyFieldObjects(record.objectId), ForgetLostLand);

    /// <summary>With `isMainChunk` only what appears near the view point counts. Cities come by `SC_LOAD_NEIGHBORS` alone.</summary>
    public void SC_SPAWN_FIELD_OBJECT(List<FieldObjectData> fieldObjects, bool isMainChunk) =>
        Spawn(
            fieldObjects,
            isFieldSpawnInView: true,
            record => record is not CityData && !IsMyFieldObjectByCharacter(record) && (!isMainChunk || _chunks.IsKnown(record.position))
        );

    public void SC_DESPAWN_FIELD_OBJECT(List<long> objectIds) => DestroyFieldObjects(objectIds, EDestroyReason.DeleteLatest);

    /// <summary>At once, for the few of a small field.</summary>
    [Listed]
    public void SC_DESPAWN_FIELD_OBJECT_NotUseThrottler(List<long> objectIds)
    {
        foreach (var id in objectIds)
            if (!StaysWhenTold(id, EDestroyReason.DeleteLatest))
                DestroyFieldObject(id, EDestroyReason.DeleteLatest);
        OnSpawnOrDespawn.OnNext(Unit.Default);
    }

    /// <summary>All changes that came together are done.</summary>
    public Signal Updated { get; } = new();

    /// <summary>The player's own troops are told of whole, and in another message.</summary>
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

    /// <summary>The player's own troops, and objects that are not there, take no change.</summary>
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

    /// <summary>One by one.</summary>
    public void DestroyFieldObjects(List<long> objectIds, EDestroyReason reason)
    {
        var next = 0;
        TimeSliceThrottler.Instance.ReserveFunc(() =>
        {
            while (next < objectIds.Count)
            {
                var id = objectIds[next++];
                if (!_fieldObjects.ContainsKey(id) || StaysWhenTold(id, reason))
                    continue;
                DestroyFieldObject(id, reason);
                return true;
            }
            OnSpawnOrDespawn.OnNext(Unit.Default);
            return false;
        });
    }

    /// <summary>The field is left, or told of from the start: only the player's own stay, and what this client has made itself.</summary>
    public void DestroyAllFieldObjects(EDestroyReason reason = EDestroyReason.DeleteLatest)
    {
        _field++;
        _loadsAsked = 0;
        _arrivals.Clear();
        _isStartingOver = true;
        foreach (var id in _chunks.Ids.ToArray())
            DestroyFieldObject(id, reason);
        _isStartingOver = false;
        _chunks.Clear();
        if (reason == EDestroyReason.DeleteLatest)
            AllianceBoundaryManager.Instance.RemoveLandOf(static (_, _) => true);
        OnSpawnOrDespawn.OnNext(Unit.Default);
    }

    // A city that moves by itself to another place is taken down here and put up there.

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

    // What was left behind may have been told of anew since. Cities leave by other messages than the rest.
    private bool StaysWhenTold(long id, EDestroyReason reason) =>
        reason == EDestroyReason.ChunkSync ? _chunks.Contains(id) : GetFieldObject(id) is FieldObjectCity;

    // A building whose land has stayed on the map may be gone when the player comes back to it. Only the latest answer tells all that is near.
    private void ForgetLostLand()
    {
        _loadsAsked = Math.Max(0, _loadsAsked - 1);
        if (_loadsAsked == 0)
            AllianceBoundaryManager.Instance.RemoveLandOf((id, place) => GetFieldObject(id) is null && _chunks.IsKept(place));
    }

    private void Spawn(List<FieldObjectData> records, bool isFieldSpawnInView, Predicate<FieldObjectData> concernsUs, Action? worked = null)
    {
        var (field, next) = (_field, 0);
        var arrivals = records.OfType<FieldObjectData>().Select(static record => new Arrival(record)).ToList();
        foreach (var arrival in arrivals)
            _arrivals[arrival.Record.objectId] = arrival;
        TimeSliceThrottler.Instance.ReserveFunc(() =>
        {
            while (next < arrivals.Count && field == _field)
            {
                var arrival = arrivals[next++];
                var record = arrival.Record;
                if (_arrivals.GetValueOrDefault(record.objectId) == arrival)
                    _arrivals.Remove(record.objectId);
                var isNew = !_chunks.Contains(record.objectId) && concernsUs(record);
                if (isNew)
                    Add(record, isFieldSpawnInView);
                if (isNew || arrival.HasMissedChange)
                    arrival.Changes.ForEach(Apply);
                if (isNew)
                    return true;
            }
            if (field == _field)
                worked?.Invoke();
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
