namespace Verdanth;

/// <summary>Icons and portraits by the names in the tables' rows, and the backgrounds that show how rare an item is.</summary>
public sealed class ItemNormalResource : AssetSingleton<ItemNormalResource>
{
    // The addresses of atlases. When two hold a sprite of the same name, the earlier one counts.
    private List<string> _iconAtlases = [];
    private Map<EItemRarity, Sprite> _itemBackground = [];
    private readonly List<Atlas> _icons = [];

    public Sprite? FindBackground(EItemRarity rarity) => _itemBackground.Get(rarity);

    /// <summary>Returns the background for a soldier's tier. Higher tiers look like rarer items.</summary>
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
