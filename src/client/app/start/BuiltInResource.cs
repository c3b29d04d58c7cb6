namespace Verdanth;

/// <summary>Settings that are needed before any other asset is loaded.</summary>
public sealed class BuiltInResource : AssetSingleton<BuiltInResource>
{
    private string _fontLanguage = "en";

    /// <summary>Web address of the server configurations.</summary>
    public string ConfigAddress { get; private set; } = "";

    /// <summary>The font that `FontManager.GetFontAsset` returns while the game starts.</summary>
    public Font builtInFont => Font.Of(_fontLanguage);
}
