namespace Verdanth;

/// <summary>Templates whose pools are filled during the start, since many of their objects are needed as soon as the game begins.</summary>
public sealed class PreloadPoolingResource : AssetSingleton<PreloadPoolingResource>
{
    // How many objects of each template to make.
    public Map<AssetRef<Template>, int> KeyList { get; private set; } = [];

    /// <summary>Fills the pools. Returns false when a template is missing.</summary>
    public async Task<bool> PreloadAll()
    {
        var pools = ObjectPoolManager.Instance;
        var loads = KeyList.Select(entry => (Template: AssetStorageManager.Instance.RequestForAsset(entry.Key), entry.Value)).ToArray();
        foreach (var (loading, count) in loads)
        {
            if (await loading is not { } template)
                return false;
            for (var i = 0; i < count; i++)
                pools.Keep(template.Make(shown: false));
        }
        return true;
    }
}
