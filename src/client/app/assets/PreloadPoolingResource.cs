using Engine;

namespace Verdanth;

/// <summary>What the pools hold from the start on: templates that are shown in numbers as soon as the game begins.</summary>
public sealed class PreloadPoolingResource : AssetSingleton<PreloadPoolingResource>
{
    public Map<AssetRef<Template>, int> KeyList { get; private set; } = [];

    /// <summary>True when all templates were there and their pools are filled.</summary>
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
