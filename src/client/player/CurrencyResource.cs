namespace Verdanth;

/// <summary>The icons of currencies, points and items. Their rows in the tables name the icons.</summary>
public sealed class CurrencyResource : AssetSingleton<CurrencyResource>
{
    private AssetRef<Atlas> _iconAtlas;
    private Atlas? _icons;

    public Sprite? GetIcon(string path) => _icons?.Sprite(path);

    protected override void OnInitialize() => _icons = Assets.GetBare(_iconAtlas.Address).EndWith(_disposables).Value;

    protected override void OnRelease() => _icons = null;
}
