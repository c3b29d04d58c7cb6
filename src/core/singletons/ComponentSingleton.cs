namespace Verdanth;

/// <summary>
/// A manager that is a component: it can run code in each frame, and lives until the game is torn down. Managers that need no frames derive
/// from `VanillaSingleton`.
/// </summary>
public abstract class ComponentSingleton<T> : SingletonProperties
    where T : ComponentSingleton<T>, new()
{
    private static readonly bool KeepsReconnect = typeof(T).IsDefined(typeof(KeepReconnectAttribute), false);
    private static T? _instance;

    /// <summary>The manager's references to objects of the scene; null when their object did not exist before the manager.</summary>
    protected BaseManagerObject? _managerObject;

    /// <summary>
    /// The manager, which is made on first use. Throws when a teardown has already ended everything that may use managers.
    /// </summary>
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

    /// <summary>Whether the manager exists. Unlike `Instance`, this never makes one, so code that may run outside a game can ask.</summary>
    public static bool IsCreated => _instance.IsAlive();

    protected override void OnCreated()
    {
        base.OnCreated();
        _managerObject = BaseManagerObject.GetManagerObject(GetType());
        BindManagerObject();
    }

    // If the next game does not use this manager, the static field would keep the last game's objects in memory.
    protected override void OnDestroyed()
    {
        if (_instance == this)
            _instance = null;
        base.OnDestroyed();
    }

    /// <summary>Override to copy references out of the manager object.</summary>
    protected virtual void BindManagerObject() { }
}
