using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The pictures of things: their icons and faces by the name in their rows, and the plates that say how rare they are.</summary>
public sealed class ItemNormalResource : AssetSingleton<ItemNormalResource>
{
    /// <summary>The addresses of atlases; of two sprites with one name the first counts.</summary>
    private List<string> _iconAtlases = [];
    private Map<EItemRarity, Sprite> _itemBackground = [];
    private readonly List<Atlas> _icons = [];

    public Sprite? FindBackground(EItemRarity rarity) => _itemBackground.Get(rarity);

    /// <summary>A soldier's plate becomes nobler with each tier.</summary>
    public Sprite? FindTierBackground(int tier) => FindBackground((EItemRarity)Math.Clamp(tier - 1, 0, (int)EItemRarity.Supreme));

    public Sprite? FindIcon(string? name)
    {
        foreach (var atlas in _icons)
            if (atlas.Sprite(name) is { } sprite)
                return sprite;
        return null;
    }

    protected override void OnInitialize()
    {
        foreach (var address in _iconAtlases)
            if (Assets.GetBare(address).EndWith(_disposables).Value is { } atlas)
                _icons.Add(atlas);
    }

    protected override void OnRelease() => _icons.Clear();
}
