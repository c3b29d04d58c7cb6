using System.Reflection;

namespace Verdanth;

/// <summary>The base of all managers that are plain objects. Keeps a list of them, in the order in which their `Start` ended.</summary>
public abstract class VanillaSingletonBase
{
    private protected static List<VanillaSingletonBase> Singletons => Runtime.Part<Living>().Singletons;

    /// <summary>Called once, right after the manager was made.</summary>
    public virtual void Start() { }

    /// <summary>Called when the game is torn down; the next use makes a new manager.</summary>
    public virtual void Restart() { }

    /// <summary>Ends the manager's subscriptions while all other managers still exist.</summary>
    private protected abstract void EndSubscriptions();

    /// <summary>Releases what the manager holds and removes it from `Instance`, even if an overridden `Restart` has not done so.</summary>
    private protected abstract void LetGo();

    /// <summary>
    /// Ends the subscriptions of all managers before the first one is restarted, so that none reacts to the end of another.
    /// </summary>
    internal static void EndSubscriptions(EFlushMode mode)
    {
        foreach (var singleton in Singletons.FindAll(one => Goes(one, mode)))
            singleton.EndSubscriptions();
    }

    /// <summary>Ends all managers, the youngest first. A reconnect keeps those with the attribute `KeepReconnect`.</summary>
    public static void RestartVanillaSingletons(EFlushMode mode)
    {
        var singletons = Singletons;
        for (var i = singletons.Count - 1; i >= 0; i--)
        {
            var singleton = singletons[i];
            if (!Goes(singleton, mode))
                continue;
            try
            {
                singleton.Restart();
            }
            catch (Exception e)
            {
                Log.Exception(e, singleton.GetType().Name);
            }
            singleton.LetGo();
            singletons.RemoveAt(i);
        }
    }

    private static bool Goes(VanillaSingletonBase singleton, EFlushMode mode) =>
        mode != EFlushMode.Reconnect || !singleton.GetType().IsDefined(typeof(KeepReconnectAttribute), false);

    private sealed class Living : RuntimePart
    {
        public readonly List<VanillaSingletonBase> Singletons = [];
    }
}

/// <summary>A manager without frame hooks, made on first use and dropped whenever the game is torn down.</summary>
public abstract class VanillaSingleton<T> : VanillaSingletonBase
    where T : VanillaSingleton<T>, new()
{
    private static T? _instance;

    /// <summary>Subscriptions that are added to this lifetime end with the manager.</summary>
    public Lifetime Disposables { get; } = new();

    /// <summary>The manager, which is made on first use.</summary>
    public static T Instance
    {
        get
        {
            if (_instance is not null)
                return _instance;
            ManagerRun.ThrowIfOver(typeof(T));
            var made = new T();
            _instance = made;
            try
            {
                made.Start();
            }
            finally
            {
                Singletons.Add(made);
            }
            return made;
        }
    }

    public override void Restart() => LetGo();

    private protected sealed override void EndSubscriptions() => Disposables.Clear();

    private protected sealed override void LetGo()
    {
        Disposables.Clear();
        if (_instance == this)
            _instance = null;
    }
}
