using R3;

namespace Verdanth;

/// <summary>
/// The base of all managers that are components. They are added to one of two persistent objects: a reconnect destroys one of these and
/// keeps the other.
/// </summary>
public abstract class SingletonProperties : Component
{
    private static SceneObject? _sharedSceneObject;
    private static SceneObject? _keepReconnectSceneObject;

    /// <summary>Sends each value that is passed to `FinishInitialize`.</summary>
    public Subject<bool> OnDoneInitialize { get; } = new();

    /// <summary>Whether the manager is ready. True from the start, unless the manager calls `FinishInitialize(false)`.</summary>
    public bool DoneInitialize { get; private set; } = true;

    [Listed]
    public bool IsEnable => IsActive;

    /// <summary>
    /// Called when the game is torn down; at a reconnect also on managers that survive it. Override to release what does not end with
    /// `Life`.
    /// </summary>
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

    /// <summary>
    /// Ends the subscriptions of all managers before the first one is destroyed, so that none reacts to the end of another.
    /// </summary>
    internal static void EndSubscriptions(EFlushMode mode)
    {
        foreach (var holder in HoldersThatGo(mode))
            holder.Life.Clear();
    }

    /// <summary>Destroys the managers, the youngest first. A reconnect keeps those with the attribute `KeepReconnect`.</summary>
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
        // A manager that uses its own `Instance` while it is being created is found here.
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

/// <summary>Marks the class of a manager that survives a reconnect with its state.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class KeepReconnectAttribute : Attribute;
