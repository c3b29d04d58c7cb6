namespace Engine;

/// <summary>Marks classes whose instances a content file names by their address, such as sprites and templates.</summary>
public interface IAsset;

internal interface IAssetRef
{
    string Address { get; }
    Type Type { get; }
}

/// <summary>
/// The address of an asset that is loaded only when it is needed. A member whose type is an `IAsset` is loaded with its template instead.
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
