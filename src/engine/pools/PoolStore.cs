using System.Numerics;

namespace Engine;

/// <summary>The pools of one run, by the file of their template.</summary>
internal sealed class PoolStore : RuntimePart
{
    private sealed class Pool
    {
        public readonly Queue<SceneObject> Parked = new();
        public double LastUsed,
            IdleSeconds;

        public bool IsShort => IdleSeconds is >= 0 and <= ShortSeconds;
    }

    // A pool that keeps idle objects for no more than these seconds is short-lived. As a rule, its objects come and go as the camera's view
    // moves.
    private const double ShortSeconds = 60;

    private static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(1);

    private readonly Dictionary<string, Pool> _pools = [];
    private SceneObject? _holder;

    protected internal override void Begin(Runtime runtime) =>
        runtime.Clock.CreateTimer(static store => ((PoolStore)store!).Expire(), this, CheckInterval, CheckInterval);

    public SceneObject Take(Template template, SceneObject? parent, Vector3? at, bool shown)
    {
        var made = Reuse(template.Path);
        if (made is null)
            made = template.Make(parent, at, shown: false);
        else
            Making.Restore(made, template.Plan, parent, at);
        Tell(made, static pooled => pooled.OnReused());
        if (shown && !made.IsDead)
            made.Active = template.Plan.Objects[0].Active;
        return made;
    }

    public void Keep(SceneObject instance, double idleSeconds)
    {
        if (instance.IsParked)
        {
            Log.Warning($"{instance.Name} is in its pool already");
            return;
        }
        if (instance.MadeFrom is not { } template)
        {
            Log.Error($"{instance.Path} was made from no template, so no pool can keep it");
            instance.Destroy();
            return;
        }

        instance.IsParked = true;
        instance.Active = false;
        instance.EndUse();
        Tell(instance, static pooled => pooled.OnReturn());
        // A hook may have destroyed the object.
        if (instance.IsDead)
            return;
        if (!_holder.IsAlive())
        {
            _holder = SceneObject.Detached("Pool", active: false);
            _holder.Place(null, Runtime.Current.Scenes.Persistent);
        }
        instance.SetParent(_holder);
        if (!_pools.TryGetValue(template.Path, out var pool))
            _pools[template.Path] = pool = new Pool();
        pool.Parked.Enqueue(instance);
        pool.IdleSeconds = idleSeconds;
        pool.LastUsed = GameClock.RealTime;
    }

    public bool Has(string address) =>
        _pools.GetValueOrDefault(AssetStore.Current.NameOf(typeof(Template), address) ?? address)?.Parked.Any(parked => !parked.IsDead)
        ?? false;

    public void Clear()
    {
        var parked = _pools.Values.SelectMany(static pool => pool.Parked).ToArray();
        _pools.Clear();
        foreach (var instance in parked)
            instance.DestroyNow();
    }

    /// <summary>Destroys all objects in a template's pool, because the template has changed or nothing has used them for long.</summary>
    public void Drop(string template)
    {
        if (_pools.Remove(template, out var pool))
            Empty(pool);
    }

    private SceneObject? Reuse(string template)
    {
        if (!_pools.TryGetValue(template, out var pool))
            return null;
        while (pool.Parked.TryDequeue(out var instance))
        {
            if (instance.IsDead)
                continue;
            pool.LastUsed = GameClock.RealTime;
            instance.IsParked = false;
            return instance;
        }
        return null;
    }

    /// <summary>
    /// When an object was last taken from or put into a short-lived pool. As a rule, that is when the view last moved far.
    /// </summary>
    public double LastShortUse =>
        _pools.Values.Where(static pool => pool.IsShort).Select(static pool => pool.LastUsed).DefaultIfEmpty(double.NegativeInfinity).Max();

    /// <summary>Destroys all objects in short-lived pools. To be called while the player does nothing.</summary>
    public void EndShort()
    {
        // Destroying an object may put others back, and so add pools. Hence the copy.
        foreach (var pool in _pools.Values.Where(static pool => pool.IsShort).ToArray())
            while (pool.Parked.TryDequeue(out var instance))
                instance.DestroyNow();
    }

    private void Expire()
    {
        foreach (var (template, pool) in _pools)
            if (pool.IdleSeconds >= 0 && GameClock.RealTime - pool.LastUsed > pool.IdleSeconds)
                Drop(template);
    }

    private static void Empty(Pool pool)
    {
        foreach (var instance in pool.Parked)
            instance.Destroy();
        pool.Parked.Clear();
    }

    private static void Tell(SceneObject instance, Action<IPooled> what)
    {
        if (instance.Find<IPooled>() is not { } pooled)
            return;
        try
        {
            what(pooled);
        }
        catch (Exception e)
        {
            Log.Exception(e, instance.Path);
        }
    }
}
