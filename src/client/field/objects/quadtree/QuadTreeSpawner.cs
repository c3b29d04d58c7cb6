namespace Verdanth;

/// <summary>
/// Shows those things on the map that the camera sees, and hides the others. `Update` must be called when the camera moves.
/// </summary>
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

    /// <summary>Whether the thing may be shown when the camera sees it.</summary>
    protected abstract bool CanSpawnData(T data);

    /// <summary>Shows the thing. Returns false when that failed.</summary>
    protected abstract bool InternalSpawnObject(T data);

    protected abstract void InternalDespawnObject(T data);

    /// <summary>Adds a thing, which is shown at the next `Update` if the camera sees it.</summary>
    public void AddData(T data) => quadTree.AddData(data);

    public void RemoveData(T data)
    {
        Withdraw(data);
        quadTree.RemoveData(data);
    }

    /// <summary>Hides what has left the camera's rectangle, then shows what has come into it.</summary>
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

    /// <summary>Hides everything. The next `Update` may show it again.</summary>
    [Listed]
    public void DespawnAllObjects() => Change([.. _spawnedObjects.Values], []);

    /// <summary>Hides and removes everything.</summary>
    public void Clear()
    {
        Change([], []);
        foreach (var one in _spawnedObjects.Values.ToArray())
            Despawn(one);
        quadTree.ClearAll();
    }

    /// <summary>Hides a thing that is being removed. `QueuedQuadTreeSpawner` also takes it off the list of things to be shown.</summary>
    protected virtual void Withdraw(T data) => Despawn(data);

    /// <summary>Hides and shows the given things. Both lists are reused by the caller, so overrides must copy them.</summary>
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
/// Shows and hides only a few things at a time, and fewer if the frame rate is low. Does so only between `Start` and `Stop`.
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

    // Replaces what is left in the queues, since the new lists contain everything that has to be hidden or shown.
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

    /// <summary>
    /// Hides up to `most` of the waiting things, and shows up to `most`. Things that need no change, or that cannot be shown, don't count.
    /// </summary>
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
