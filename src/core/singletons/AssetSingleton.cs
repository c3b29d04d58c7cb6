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
    where T : AssetSingleton<T>, new()
{
    private static readonly T Unset = new();
    private static T? _instance;

    /// <summary>Ends when the asset is let go.</summary>
    protected readonly Lifetime _disposables = new();

    /// <summary>Until the settings are loaded, those that the class begins with.</summary>
    public static T Instance => _instance ?? Unset;

    /// <summary>The settings are loaded.</summary>
    public static bool IsCreated => _instance is not null;

    /// <summary>For what is also shown before the settings are loaded, and then looks otherwise.</summary>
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

    // What follows from the values is worked out again when the file has changed.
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
