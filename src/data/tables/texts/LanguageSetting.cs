/*
 * Describes the languages of the game, found by ELanguageType or by Order. The table lies in the
 * built-in blob, as StringBuiltInUI does, so it is at hand together with the texts for the start
 * of the game. A row joins the fonts, number format and links of a language with the locale codes
 * that select it.
 */
namespace DataCenter.LanguageSetting;

/// <summary>The game's languages: their fonts, how they write numbers, and the device settings that select them.</summary>
[Table(144, Blob.BuiltIn)]
public sealed class Root : TableRoot<ELanguageType, int, DataNode>;

[Row, Texts("LanguageName")]
public sealed partial class DataNode
{
    [Key] public partial ELanguageType Id { get; }
    [Index] public partial int Order { get; }
    public partial EFormatType FormatType { get; }
    public partial string CommunityURLFacebook { get; }
    public partial string CommunityFBURLFacebook { get; }
    public partial string CommunityURLDiscord { get; }
    /// <summary>
    /// Null when the language names no font asset here. The other asset paths down to GlowYellow
    /// can be null as well, so callers need a fallback for each style.
    /// </summary>
    [Asset] public partial string? FontAsset { get; }
    [Asset] public partial string? TmpFontAsset { get; }
    [Asset] public partial string? DropShadowBlack { get; }
    [Asset] public partial string? ExtraBold { get; }
    [Asset] public partial string? OutlineBlack { get; }
    [Asset] public partial string? OutlineBlack2 { get; }
    [Asset] public partial string? Package { get; }
    [Asset] public partial string? CommanderOutlineShadowBlack { get; }
    [Asset] public partial string? GlowYellow { get; }
    public partial string? CouponURLDevAOS { get; }
    public partial string? CouponURLStageAOS { get; }
    public partial string? CouponURLLiveAOS { get; }
    public partial string? TranLangCode { get; }
    /// <summary>
    /// A list, so several locale codes can lead to the same language.
    /// </summary>
    public partial LocalesNode[] LocalesList { get; }
}

[Row]
public sealed partial class LocalesNode
{
    public partial string LocaleCode { get; }
}
