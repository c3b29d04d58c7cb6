namespace Engine;

/// <summary>One asset that is loading or loaded, shared by everybody who has asked for it.</summary>
public sealed class AssetEntry
{
    internal AssetEntry(AssetLoader loader, string name)
    {
        Loader = loader;
        Name = name;
    }

    internal AssetLoader Loader { get; }
    internal Task<object?>? Reading;
    internal long ReadingSince;
    internal readonly List<(AssetEntry Entry, bool First)> Required = [];
    internal readonly List<(IAssetWait Wait, bool WithPictures)> Waiting = [];
    internal int References,
        LastSearch;
    internal bool HasRequired,
        IsFreed;

    public string Name { get; }

    /// <summary>What `AssetLoader.Read` has returned; null once the load has ended.</summary>
    public object? Source { get; internal set; }

    /// <summary>The asset, or null until it is ready and after a failure.</summary>
    public object? Value { get; set; }

    public bool IsOver { get; internal set; }

    /// <summary>
    /// Requests another asset, which stays loaded as long as this one. With `first`, this one is finished only after the other.
    /// </summary>
    public AssetEntry Require(Type type, string address, bool first = true)
    {
        var entry = AssetStore.Current.Request(type, address);
        Required.Add((entry, first));
        return entry;
    }

    public override string ToString() => $"{Loader.Type.Name} '{Name}'";
}
