using Engine;

namespace Verdanth;

/// <summary>What the game needs before any other asset is loaded.</summary>
public sealed class BuiltInResource : AssetSingleton<BuiltInResource>
{
    private string _fontLanguage = "en";

    /// <summary>Where the server configurations lie.</summary>
    public string ConfigAddress { get; private set; } = "";

    /// <summary>Shows texts until the player's language has brought its own.</summary>
    public Font builtInFont => Font.Of(_fontLanguage);
}
