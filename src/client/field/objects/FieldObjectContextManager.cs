using System.Collections.Frozen;
using R3;

namespace Verdanth;

/// <summary>
/// Holds all map objects that the client knows, except memorials: those near the point that the camera looks at, and the player's own
/// wherever they are. The server's messages are applied in `FieldObjectContextManager.Sync.cs`.
/// </summary>
public sealed partial class FieldObjectContextManager : VanillaSingleton<FieldObjectContextManager>
{
    private readonly FrozenDictionary<Type, FieldObjectKind> _kinds = FieldObjectKind.ByRecord();
    private readonly Dictionary<long, Entry> _fieldObjects = [];
    private readonly ListenerObserver<FieldObjectCommon> _onSpawned = new();

    private readonly record struct Entry(FieldObjectCommon Object, FieldObjectKind Kind);

    /// <summary>Raised when a whole list of objects has been added or removed.</summary>
    public Subject<Unit> OnSpawnOrDespawn { get; } = new();

    /// <summary>Raised just before an object is removed, while its data is still complete.</summary>
    public Signal<FieldObjectCommon> OnDestroying { get; } = new();

    /// <summary>
    /// Whether the object has left the map for good. False if it is only too far away, or if all objects are removed at once. Only valid
    /// while `OnDestroying` is raised.
    /// </summary>
    public bool IsGoneForGood { get; private set; }

    /// <summary>Raised after a change from the server has been applied to its object.</summary>
    public Signal<(FieldObjectCommon Object, FieldObjectUpdateData Change)> OnUpdated { get; } = new();

    public IEnumerable<FieldObjectCommon> FieldObjects => _fieldObjects.Values.Select(static entry => entry.Object);

    /// <summary>
    /// Returns the newest monster that was made for this player's tutorial, or any other such monster if the newest is not on the map. Null
    /// when there is none.
    /// </summary>
    public FieldObjectNpcTroop? GetTutorialNPC() =>
        GetFieldObject(ForcedTutorialManager.Instance.LatestTutorialNpcObjectId) as FieldObjectNpcTroop
        ?? FieldObjects.OfType<FieldObjectNpcTroop>().FirstOrDefault(static npc => npc.IsMyTutorial);

    public ComponentListenerHandleBase AddSpawnedListener(Action<FieldObjectCommon> listener) => _onSpawned.AddListener(listener);

    public FieldObjectCommon? GetFieldObject(long objectId) => _fieldObjects.GetValueOrDefault(objectId).Object;

    public T? GetFieldObject<T>(long objectId)
        where T : FieldObjectCommon => GetFieldObject(objectId) as T;

    public FieldObjectCity? GetCity(long objectId) => GetFieldObject<FieldObjectCity>(objectId);

    [Listed]
    public FieldObjectGatherable? GetGatherable(long objectId) => GetFieldObject<FieldObjectGatherable>(objectId);

    public FieldObjectTroop? GetTroop(long objectId) => GetFieldObject<FieldObjectTroop>(objectId);

    public FieldObjectUserTroop? GetUserTroop(long objectId) => GetFieldObject<FieldObjectUserTroop>(objectId);

    [Listed]
    public FieldObjectNpcTroop? GetNPC(long objectId) => GetFieldObject<FieldObjectNpcTroop>(objectId);

    public static bool CheckMyFieldObjects(long id) =>
        MyCharacterContextManager.Instance.IsMyCity(id) || TroopManager.Instance.IsMyTroop(id);

    /// <summary>
    /// Makes an object from the server's data, in place of an older one with the same id. Returns null when the client doesn't know the
    /// kind of object, or when the data is faulty.
    /// </summary>
    public FieldObjectCommon? CreateFieldObject(FieldObjectData? record, bool isFieldSpawnInView)
    {
        if (record is null || !_kinds.TryGetValue(record.GetType(), out var kind))
            return null;
        DestroyFieldObject(record.objectId, EDestroyReason.ChunkSync, force: true);
        var one = kind.Dequeue();
        try
        {
            // Objects that the server sends during the login were already on the map, so they appear without an effect.
            one.InitData(
                record,
                isFieldSpawnInView && GameManager.Instance.IsEndLogin
                    ? FieldObjectCommon.EObjectSpawnReason.FieldSpawn
                    : FieldObjectCommon.EObjectSpawnReason.InOfViewSync
            );
        }
        catch (Exception e)
        {
            Log.Exception(e, $"{record.GetType().Name} {record.objectId}");
            TryClear(one, EDestroyReason.ChunkSync);
            return null;
        }
        _fieldObjects[record.objectId] = new Entry(one, kind);
        if (one is FieldObjectTroop troop)
            TroopManager.Instance.TroopSpawned(troop);
        FieldObjectUpdater.Instance.AddFieldObject(one);
        _onSpawned.Invoke(one);
        return one;
    }

    /// <summary>
    /// Removes an object. The player's own city and troops are only removed with `force`: they stay loaded wherever the camera is, and
    /// other messages tell when they are gone.
    /// </summary>
    public void DestroyFieldObject(long objectId, EDestroyReason reason, bool force = false)
    {
        if (!_fieldObjects.TryGetValue(objectId, out var entry) || !force && CheckMyFieldObjects(objectId))
            return;
        if (entry.Object is FieldObjectTroop troop)
            TroopManager.Instance.TroopDespawned(troop);
        IsGoneForGood = reason != EDestroyReason.ChunkSync && !_isRemovingAll;
        OnDestroying.Raise(entry.Object);
        // Stops the camera from following the object. Otherwise it would follow the next object for which this instance is used.
        if (CameraManager.Instance.TargetFieldSpawnable == entry.Object)
            CameraManager.Instance.StopTracking();
        _fieldObjects.Remove(objectId);
        _chunks.Remove(objectId);
        FieldObjectUpdater.Instance.DelFieldObject(entry.Object);
        if (TryClear(entry.Object, reason))
            entry.Kind.Enqueue(entry.Object);
    }

    // Returns false when clearing the object failed. The instance is then not used again for another object.
    private static bool TryClear(FieldObjectCommon one, EDestroyReason reason)
    {
        try
        {
            one.Clear(reason);
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e, $"{one.GetType().Name} {one.ObjectId}");
            return false;
        }
    }
}
