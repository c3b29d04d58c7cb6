using Engine;

namespace Verdanth;

/// <summary>Shows, of many things on the map, those that the camera sees: call `Update` as it moves.</summary>
public abstract class QuadTreeSpawner<T>(QuadTree<T> quadTree)
    where T : class
{
    private readonly Dictionary<long, T> _spawnedObjects = [];
    private readonly List<T> _found = [],
        _leaving = [];
    private readonly HashSet<long> _candidates = [];
    private Predicate<T>? _isHidden,
        _isShown;

    /// <summary>All things, shown or not.</summary>
    protected QuadTree<T> Records => quadTree;

    protected abstract long GetKey(T data);

    /// <summary>False hides it although it is in sight.</summary>
    protected abstract bool CanSpawnData(T data);

    /// <summary>Shows it; false when nothing came of it.</summary>
    protected abstract bool InternalSpawnObject(T data);

    protected abstract void InternalDespawnObject(T data);

    /// <summary>It is shown with the next update.</summary>
    public void AddData(T data) => quadTree.AddData(data);

    public void RemoveData(T data)
    {
        Withdraw(data);
        quadTree.RemoveData(data);
    }

    /// <summary>What has left the rectangle goes before anything new comes.</summary>
    public void Update(in Area cameraRect)
    {
        quadTree.SearchArea(cameraRect, _found);
        _found.RemoveAll(_isHidden ??= one => !CanSpawnData(one));
        _candidates.Clear();
        foreach (var one in _found)
            _candidates.Add(GetKey(one));
        _leaving.Clear();
        foreach (var (key, one) in _spawnedObjects)
            if (!_candidates.Contains(key))
                _leaving.Add(one);
        _found.RemoveAll(_isShown ??= one => _spawnedObjects.ContainsKey(GetKey(one)));
        Change(_leaving, _found);
    }

    /// <summary>Hides everything; the next update may show it again.</summary>
    [Listed]
    public void DespawnAllObjects() => Change([.. _spawnedObjects.Values], []);

    /// <summary>Hides and forgets everything.</summary>
    public void Clear()
    {
        Change([], []);
        foreach (var one in _spawnedObjects.Values.ToArray())
            Despawn(one);
        quadTree.ClearAll();
    }

    /// <summary>It is hidden, or not shown after all.</summary>
    protected virtual void Withdraw(T data) => Despawn(data);

    /// <summary>Both lists are used again after the call.</summary>
    protected virtual void Change(List<T> leaving, List<T> coming)
    {
        foreach (var one in leaving)
            Despawn(one);
        foreach (var one in coming)
            Spawn(one);
    }

    protected bool Spawn(T data)
    {
        if (_spawnedObjects.ContainsKey(GetKey(data)) || !InternalSpawnObject(data))
            return false;
        _spawnedObjects[GetKey(data)] = data;
        return true;
    }

    protected bool Despawn(T data)
    {
        if (!_spawnedObjects.Remove(GetKey(data), out var shown))
            return false;
        InternalDespawnObject(shown);
        return true;
    }
}

/// <summary>
/// Shows and hides a few things at a time, fewer when the game is slow. Between `Start` and `Stop` it works in an update group.
/// </summary>
public abstract class QueuedQuadTreeSpawner<T>(
    QuadTree<T> quadTree,
    UpdaterPresetType updaterPresetType,
    Func<FPSUpdater.FPSState, int> batchCount
) : QuadTreeSpawner<T>(quadTree)
    where T : class
{
    private readonly Queue<T> _spawnQueue = [],
        _despawnQueue = [];
    private ComponentListenerHandleBase? _update;

    public void Start()
    {
        Stop();
        _update = UpdateManager.Instance.Add(updaterPresetType, OnUpdate);
    }

    public void Stop()
    {
        _update?.Clear();
        _update = null;
    }

    // Each look at the map says all that is to be done; what was left of the last one is out of date.
    protected override void Change(List<T> leaving, List<T> coming)
    {
        _despawnQueue.Clear();
        _spawnQueue.Clear();
        foreach (var one in leaving)
            _despawnQueue.Enqueue(one);
        foreach (var one in coming)
            _spawnQueue.Enqueue(one);
    }

    protected override void Withdraw(T data)
    {
        var key = GetKey(data);
        for (var left = _spawnQueue.Count; left > 0; left--)
        {
            var waiting = _spawnQueue.Dequeue();
            if (GetKey(waiting) != key)
                _spawnQueue.Enqueue(waiting);
        }
        base.Withdraw(data);
    }

    internal void OnUpdate() => Work(batchCount(FPSUpdater.FPSStateReactive.Value));

    /// <summary>Hides and shows at most so many of those that wait for it. What comes to nothing does not count.</summary>
    public void Work(int most)
    {
        for (var done = 0; done < most && _despawnQueue.TryDequeue(out var leaving); )
            if (Despawn(leaving))
                done++;
        for (var done = 0; done < most && _spawnQueue.TryDequeue(out var coming); )
            if (Spawn(coming))
                done++;
    }
}
