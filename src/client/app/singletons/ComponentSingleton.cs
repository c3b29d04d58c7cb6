using System.Diagnostics.CodeAnalysis;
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

    /// <summary>
    /// Made on first use. Null while the game is being torn down: code that may run then asks IsCreated or TryGetInstance.
    /// </summary>
    public static T Instance
    {
        get
        {
            if (GameStarter.GameWillExit)
                return null!;
            if (_instance.IsAlive())
                return _instance;
            // One that were made now would outlive the run.
            return Runtime.Current.IsEnding ? null! : _instance = FindOrAdd<T>(KeepsReconnect);
        }
    }

    /// <summary>Never makes the manager.</summary>
    public static bool IsCreated => _instance.IsAlive();

    public static bool TryGetInstance([NotNullWhen(true)] out T? instance)
    {
        instance = Instance;
        return instance.IsAlive();
    }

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
