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

    /// <summary>Destroys the managers; a reconnect keeps those that are marked for it.</summary>
    internal static void DestroyAll(GameStarter.EFlushMode mode)
    {
        _sharedSceneObject.OrNull()?.DestroyNow();
        if (mode != GameStarter.EFlushMode.Reconnect)
            _keepReconnectSceneObject.OrNull()?.DestroyNow();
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
