using Engine;

namespace Verdanth;

/// <summary>
/// The font of the player's language. Fonts are the system's own, found by the language and at hand at once; labels without one of their own follow it.
/// </summary>
public sealed class FontManager : VanillaSingleton<FontManager>
{
    private Font? _curFont;

    public override void Start() => LoadCurrentLanguageFonts();

    public void LoadCurrentLanguageFonts()
    {
        if (LanguageManager.Instance.Node is not { } language)
            return;
        Font.Default = _curFont = Font.Of(DataCenter.TextLanguages.CodeOf(language.Id));
    }

    /// <summary>The built-in one while the game starts. Null while it ends.</summary>
    [Listed]
    public Font? GetFontAsset() =>
        GameStarter.GameState switch
        {
            GameStarter.EGameState.Loading => BuiltInResource.Instance.builtInFont,
            GameStarter.EGameState.Ingame => _curFont,
            _ => null,
        };
}
