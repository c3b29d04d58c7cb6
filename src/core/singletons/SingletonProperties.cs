using Engine;
using R3;

namespace Verdanth;

/// <summary>What all component managers share. They live on two persistent objects: a reconnect destroys one and keeps the other.</summary>
public abstract class SingletonProperties : Component
{
    private static SceneObject? _sharedSceneObject;
    private static SceneObject? _keepReconnectSceneObject;

    /// <summary>Publishes each outcome that FinishInitialize reports.</summary>
    public Subject<bool> OnDoneInitialize { get; } = new();

    /// <summary>True from the start, unless the manager prepares itself later and says so.</summary>
    public bool DoneInitialize { get; private set; } = true;

    [Listed]
    public bool IsEnable => IsActive;

    /// <summary>The game is being torn down: end subscriptions and let go of everything.</summary>
    public virtual void OnWillExit() { }

    public void FinishInitialize(bool isDone)
    {
        DoneInitialize = isDone;
        OnDoneInitialize.OnNext(isDone);
    }

    public static List<SingletonProperties> GetAllSingletons()
    {
        var all = new List<SingletonProperties>();
        foreach (var holder in (SceneObject?[])[_sharedSceneObject, _keepReconnectSceneObject])
            if (holder.IsAlive())
                all.AddRange(holder.Components.OfType<SingletonProperties>());
        return all;
    }

    /// <summary>Of all managers at once, so that none hears of another's end.</summary>
    internal static void EndSubscriptions(EFlushMode mode)
    {
        foreach (var holder in HoldersThatGo(mode))
            holder.Life.Clear();
    }

    /// <summary>Destroys the managers, the youngest first; a reconnect keeps those that are marked for it.</summary>
    internal static void DestroyAll(EFlushMode mode)
    {
        foreach (var holder in HoldersThatGo(mode))
        {
            foreach (var manager in holder.Components.Reverse().ToArray())
                manager.Remove();
            holder.DestroyNow();
        }
    }

    private static IEnumerable<SceneObject> HoldersThatGo(EFlushMode mode)
    {
        if (_sharedSceneObject.IsAlive())
            yield return _sharedSceneObject;
        if (mode != EFlushMode.Reconnect && _keepReconnectSceneObject.IsAlive())
            yield return _keepReconnectSceneObject;
    }

    private protected static T FindOrAdd<T>(bool keepReconnect)
        where T : SingletonProperties, new()
    {
        // Found rather than known when a manager asks for itself while it is being created.
        if ((_sharedSceneObject.OrNull()?.Find<T>() ?? _keepReconnectSceneObject.OrNull()?.Find<T>()) is { } found)
            return found;
        ref var holder = ref keepReconnect ? ref _keepReconnectSceneObject : ref _sharedSceneObject;
        if (!holder.IsAlive())
        {
            holder = SceneObject.Detached(keepReconnect ? "ManagersThatStay" : "Managers");
            holder.Place(null, Runtime.Current.Scenes.Persistent);
        }
        return holder.Add<T>();
    }
}

/// <summary>On a manager's class: it survives a reconnect with its state.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class KeepReconnectAttribute : Attribute;
