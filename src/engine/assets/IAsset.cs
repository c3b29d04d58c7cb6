namespace Engine;

/// <summary>Something that a member of a content file names by its address: a sprite, a template, a sound.</summary>
public interface IAsset;

internal interface IAssetRef
{
    string Address { get; }
    Type Type { get; }
}

/// <summary>
/// The address of an asset, for members whose asset is loaded only when it is needed. An `IAsset` in a member is loaded with its template
/// instead.
/// </summary>
public readonly record struct AssetRef<T>(string Address) : IAssetRef
    where T : class
{
    public bool IsEmpty => string.IsNullOrEmpty(Address);

    Type IAssetRef.Type => typeof(T);

    /// <summary>See `Assets.Get`.</summary>
    public Asset<T> Get() => Assets.Get<T>(Address);

    public static AssetRef<T> Parse(string text) => new(text.Trim());

    public override string ToString() => Address ?? "";
}
