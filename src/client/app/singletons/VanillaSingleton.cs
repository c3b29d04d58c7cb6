using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Engine;

namespace Verdanth;

/// <summary>The plain managers, in the order of their making.</summary>
public abstract class VanillaSingletonBase
{
    private protected static List<VanillaSingletonBase> Singletons => Runtime.Part<Living>().Singletons;

    /// <summary>Called once, right after the manager was made.</summary>
    public virtual void Start() { }

    /// <summary>Called when the game is torn down; the next use makes a new manager.</summary>
    public virtual void Restart() { }

    /// <summary>Ends what the manager holds and forgets it, whatever its `Restart` has done.</summary>
    private protected abstract void LetGo();

    /// <summary>A reconnect leaves those alone that are marked for it.</summary>
    public static void RestartVanillaSingletons(GameStarter.EFlushMode mode)
    {
        var singletons = Singletons;
        // What a restart brings to life anew is restarted too, but two managers may not keep this going for ever.
        for (var (next, left) = (0, 2 * singletons.Count); next < singletons.Count && left > 0; left--)
        {
            var singleton = singletons[next];
            if (mode == GameStarter.EFlushMode.Reconnect && singleton.GetType().IsDefined(typeof(KeepReconnectAttribute), false))
            {
                next++;
                continue;
            }
            try
            {
                singleton.Restart();
            }
            catch (Exception e)
            {
                Log.Exception(e, singleton.GetType().Name);
            }
            singleton.LetGo();
            singletons.Remove(singleton);
        }
    }

    private sealed class Living : RuntimePart
    {
        public readonly List<VanillaSingletonBase> Singletons = [];

        protected override void End() => RestartVanillaSingletons(GameStarter.EFlushMode.Quit);
    }
}

/// <summary>A manager without frame hooks, made on first use and dropped whenever the game is torn down.</summary>
public abstract class VanillaSingleton<T> : VanillaSingletonBase
    where T : VanillaSingleton<T>, new()
{
    private static T? _instance;

    /// <summary>Ends with the manager.</summary>
    public Lifetime Disposables { get; } = new();

    /// <summary>Null if there is none yet while the game is being torn down.</summary>
    public static T Instance
    {
        get
        {
            if (_instance is not null)
                return _instance;
            if (GameStarter.GameWillExit)
                return null!;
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

    public static bool TryGetInstance([NotNullWhen(true)] out T? instance) => (instance = Instance) is not null;

    public override void Restart() => LetGo();

    private protected sealed override void LetGo()
    {
        Disposables.Clear();
        if (_instance == this)
            _instance = null;
    }
}
