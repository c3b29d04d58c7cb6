using Engine;

namespace Verdanth;

/// <summary>
/// A manager that is a component: it has frame hooks and lives until the game is torn down. For a manager without
/// them see VanillaSingleton.
/// </summary>
public abstract class ComponentSingleton<T> : SingletonProperties
    where T : ComponentSingleton<T>, new()
{
    private static readonly bool KeepsReconnect = typeof(T).IsDefined(typeof(KeepReconnectAttribute), false);
    private static T? _instance;

    /// <summary>The scene references that belong to this manager, if its template was there before it.</summary>
    protected BaseManagerObject? _managerObject;

    /// <summary>Made on first use. A teardown ends whoever could ask before it ends the managers.</summary>
    public static T Instance
    {
        get
        {
            if (_instance.IsAlive())
                return _instance;
            ManagerRun.ThrowIfOver(typeof(T));
            return _instance = FindOrAdd<T>(KeepsReconnect);
        }
    }

    /// <summary>Never makes the manager. For what may run before the game has begun, or beside it.</summary>
    public static bool IsCreated => _instance.IsAlive();

    protected override void OnCreated()
    {
        base.OnCreated();
        _managerObject = BaseManagerObject.GetManagerObject(GetType());
        BindManagerObject();
    }

    // A manager that the next game does not ask for would keep all of the last one in memory.
    protected override void OnDestroyed()
    {
        if (_instance == this)
            _instance = null;
        base.OnDestroyed();
    }

    /// <summary>Override to copy references out of the manager object.</summary>
    protected virtual void BindManagerObject() { }
}
