using Engine;

namespace Verdanth;

/// What the game needs before any other asset is loaded.
public sealed class BuiltInResource : AssetSingleton<BuiltInResource>
{
    private string _fontLanguage = "en";

    /// Where the server configurations lie.
    public string ConfigAddress { get; private set; } = "";

    /// Shows texts until the player's language has brought its own.
    public Font builtInFont => Font.Of(_fontLanguage);
}
