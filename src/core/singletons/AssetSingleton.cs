using System.Diagnostics.CodeAnalysis;

namespace Verdanth;

/// <summary>Settings that the game reads from a file of `content/settings` and never changes. Each class has one instance.</summary>
public abstract class AssetSingletonBase : Settings
{
    /// <summary>Makes this the instance of its class, unless the class has one already.</summary>
    public abstract void Initialize();

    public abstract void Destroy();

    /// <summary>Destroys the instances of all settings classes.</summary>
    internal static void DestroyAll()
    {
        foreach (var asset in Runtime.Part<Registered>().Assets.ToArray())
            asset.Destroy();
    }

    // Destroys the instances that are left when the engine's run ends.
    private protected sealed class Registered : RuntimePart
    {
        public readonly List<AssetSingletonBase> Assets = [];

        protected override void End() => DestroyAll();
    }
}

public abstract class AssetSingleton<T> : AssetSingletonBase
    where T : AssetSingleton<T>, new()
{
    private static readonly T Unset = new();
    private static T? _instance;

    /// <summary>Ends when these settings are destroyed, and each time before `OnInitialize` is called again for a changed file.</summary>
    protected readonly Lifetime _disposables = new();

    /// <summary>The loaded settings; until they are loaded, an instance with the class's default values.</summary>
    public static T Instance => _instance ?? Unset;

    /// <summary>Whether the settings are loaded.</summary>
    public static bool IsCreated => _instance is not null;

    /// <summary>Returns false until the settings are loaded. For code that must know whether it would only get default values.</summary>
    public static bool TryGetInstance([NotNullWhen(true)] out T? instance) => (instance = _instance) is not null;

    public override void Initialize()
    {
        if (IsCreated)
            return;
        _instance = (T)this;
        Runtime.Part<Registered>().Assets.Add(this);
        OnInitialize();
    }

    public override void Destroy()
    {
        if (_instance == this)
            _instance = null;
        Runtime.Part<Registered>().Assets.Remove(this);
        _disposables.Clear();
        OnRelease();
    }

    // Calls `OnInitialize` again when the settings' file has changed, since its results depend on the values.
    protected override void OnRefilled()
    {
        if (_instance != this)
            return;
        _disposables.Clear();
        OnInitialize();
    }

    protected virtual void OnInitialize() { }

    protected virtual void OnRelease() { }
}
