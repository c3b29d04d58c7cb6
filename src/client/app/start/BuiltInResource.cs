using Engine;

namespace Verdanth;

/// <summary>Settings that are needed before any other asset is loaded.</summary>
public sealed class BuiltInResource : AssetSingleton<BuiltInResource>
{
    private string _fontLanguage = "en";

    /// <summary>Web address of the server configurations.</summary>
    public string ConfigAddress { get; private set; } = "";

    /// <summary>The font of all texts until the player's language is known.</summary>
    public Font builtInFont => Font.Of(_fontLanguage);
}
