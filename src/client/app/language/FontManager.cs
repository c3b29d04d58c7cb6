namespace Verdanth;

/// <summary>
/// Sets the font of the player's language, which all labels without a font of their own use. Fonts belong to the system and need no
/// loading.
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

    /// <summary>Returns the font for new texts: the built-in one while the game starts, and null while it ends.</summary>
    [Listed]
    public Font? GetFontAsset() =>
        GameStarter.GameState switch
        {
            GameStarter.EGameState.Loading => BuiltInResource.Instance.builtInFont,
            GameStarter.EGameState.Ingame => _curFont,
            _ => null,
        };
}
