using System.Collections.Frozen;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// All map objects that the client knows of: around the view point, and the player's own wherever they are. What the server tells of them
/// comes in by the other half.
/// </summary>
public sealed partial class FieldObjectContextManager : VanillaSingleton<FieldObjectContextManager>
{
    private readonly FrozenDictionary<Type, FieldObjectKind> _kinds = FieldObjectKind.ByRecord();
    private readonly Dictionary<long, Entry> _fieldObjects = [];
    private readonly ListenerObserver<FieldObjectCommon> _onSpawned = new();

    private readonly record struct Entry(FieldObjectCommon Object, FieldObjectKind Kind);

    /// <summary>A list of objects that came or went has been worked off.</summary>
    public Subject<Unit> OnSpawnOrDespawn { get; } = new();

    /// <summary>An object is about to leave; it still knows everything.</summary>
    public Signal<FieldObjectCommon> OnDestroying { get; } = new();

    /// <summary>
    /// Whether what leaves now has left the world. Otherwise it is out of reach, or all are told of anew, and it may well stand there still.
    /// </summary>
    public bool IsGoneForGood { get; private set; }

    /// <summary>The server told a change, and the object has taken it.</summary>
    public Signal<(FieldObjectCommon Object, FieldObjectUpdateData Change)> OnUpdated { get; } = new();

    public IEnumerable<FieldObjectCommon> FieldObjects => _fieldObjects.Values.Select(static entry => entry.Object);

    /// <summary>The newest enemy of the player's tutorial, or any other of them; null when none is on the map.</summary>
    public FieldObjectNpcTroop? GetTutorialNPC() =>
        GetFieldObject(ForcedTutorialManager.Instance.LatestTutorialNpcObjectId) as FieldObjectNpcTroop
        ?? FieldObjects.OfType<FieldObjectNpcTroop>().FirstOrDefault(static npc => npc.IsMyTutorial);

    public ComponentListenerHandleBase AddSpawnedListener(Action<FieldObjectCommon> listener) => _onSpawned.AddListener(listener);

    public FieldObjectCommon? GetFieldObject(long objectId) => _fieldObjects.GetValueOrDefault(objectId).Object;

    public T? GetFieldObject<T>(long objectId)
        where T : FieldObjectCommon => GetFieldObject(objectId) as T;

    public FieldObjectCity? GetCity(long objectId) => GetFieldObject<FieldObjectCity>(objectId);

    public FieldObjectGatherable? GetGatherable(long objectId) => GetFieldObject<FieldObjectGatherable>(objectId);

    public FieldObjectTroop? GetTroop(long objectId) => GetFieldObject<FieldObjectTroop>(objectId);

    public FieldObjectUserTroop? GetUserTroop(long objectId) => GetFieldObject<FieldObjectUserTroop>(objectId);

    public FieldObjectNpcTroop? GetNPC(long objectId) => GetFieldObject<FieldObjectNpcTroop>(objectId);

    public static bool CheckMyFieldObjects(long id) =>
        MyCharacterContextManager.Instance.IsMyCity(id) || TroopManager.Instance.IsMyTroop(id);

    /// <summary>
    /// Makes the object that a record tells of; one with the same id goes first. Null for kinds that the client does not know, and for
    /// records that it cannot use.
    /// </summary>
    public FieldObjectCommon? CreateFieldObject(FieldObjectData? record, bool isFieldSpawnInView)
    {
        if (record is null || !_kinds.TryGetValue(record.GetType(), out var kind))
            return null;
        DestroyFieldObject(record.objectId, EDestroyReason.ChunkSync, force: true);
        var one = kind.Dequeue();
        try
        {
            // What comes while the login still runs has been there before.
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

    /// <summary>The player's own only go when forced to: the server tells of them in another way.</summary>
    public void DestroyFieldObject(long objectId, EDestroyReason reason, bool force = false)
    {
        if (!_fieldObjects.TryGetValue(objectId, out var entry) || !force && CheckMyFieldObjects(objectId))
            return;
        if (entry.Object is FieldObjectTroop troop)
            TroopManager.Instance.TroopDespawned(troop);
        IsGoneForGood = reason != EDestroyReason.ChunkSync && !_isStartingOver;
        OnDestroying.Raise(entry.Object);
        // The camera would follow whatever is made of the object next.
        if (CameraManager.Instance.TargetFieldSpawnable == entry.Object)
            CameraManager.Instance.StopTracking();
        _fieldObjects.Remove(objectId);
        _chunks.Remove(objectId);
        FieldObjectUpdater.Instance.DelFieldObject(entry.Object);
        if (TryClear(entry.Object, reason))
            entry.Kind.Enqueue(entry.Object);
    }

    // What could not let go of everything is not used again.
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
