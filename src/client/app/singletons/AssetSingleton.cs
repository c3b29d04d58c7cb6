using System.Diagnostics.CodeAnalysis;
using Engine;

namespace Verdanth;

/// <summary>A settings asset: values that are set in a file of `content/settings` and only read by the game.</summary>
public abstract class AssetSingletonBase : Settings
{
    /// <summary>Makes this the asset of its class, unless there is one.</summary>
    public abstract void Initialize();

    public abstract void Destroy();

    /// <summary>Lets go of all assets.</summary>
    internal static void DestroyAll()
    {
        foreach (var asset in Runtime.Part<Registered>().Assets.ToArray())
            asset.Destroy();
    }

    // Ends what nobody ended, so that nothing outlives the run.
    private protected sealed class Registered : RuntimePart
    {
        public readonly List<AssetSingletonBase> Assets = [];

        protected override void End() => DestroyAll();
    }
}

public abstract class AssetSingleton<T> : AssetSingletonBase
    where T : AssetSingleton<T>
{
    /// <summary>Ends when the asset is let go.</summary>
    protected readonly Lifetime _disposables = new();

    /// <summary>Null until the settings are loaded.</summary>
    public static T Instance { get; private set; } = null!;

    public static bool TryGetInstance([NotNullWhen(true)] out T? instance) => (instance = Instance) is not null;

    public override void Initialize()
    {
        if (Instance is not null)
            return;
        Instance = (T)this;
        Runtime.Part<Registered>().Assets.Add(this);
        OnInitialize();
    }

    public override void Destroy()
    {
        if (Instance == this)
            Instance = null!;
        Runtime.Part<Registered>().Assets.Remove(this);
        _disposables.Clear();
        OnRelease();
    }

    // What follows from the values is worked out again when the file has changed.
    protected override void OnRefilled()
    {
        if (Instance != this)
            return;
        _disposables.Clear();
        OnInitialize();
    }

    protected virtual void OnInitialize() { }

    protected virtual void OnRelease() { }
}
