namespace DataCenter.LanguageSetting;

/// Languages of the game: fonts, number format and the locales that choose them.
[Table(144, Blob.BuiltIn)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("LanguageName")]
public sealed partial class DataNode
{
    [Key] public ELanguageType Id { get; private set; }
    [Index] public int Order { get; private set; }
    public EFormatType FormatType { get; private set; }
    public string CommunityURLFacebook { get; private set; }
    public string CommunityFBURLFacebook { get; private set; }
    public string CommunityURLDiscord { get; private set; }
    [Asset] public string? FontAsset { get; private set; }
    [Asset] public string? TmpFontAsset { get; private set; }
    [Asset] public string? DropShadowBlack { get; private set; }
    [Asset] public string? ExtraBold { get; private set; }
    [Asset] public string? OutlineBlack { get; private set; }
    [Asset] public string? OutlineBlack2 { get; private set; }
    [Asset] public string? Package { get; private set; }
    [Asset] public string? CommanderOutlineShadowBlack { get; private set; }
    [Asset] public string? GlowYellow { get; private set; }
    public string? CouponURLDevAOS { get; private set; }
    public string? CouponURLStageAOS { get; private set; }
    public string? CouponURLLiveAOS { get; private set; }
    public string? TranLangCode { get; private set; }
    public LocalesNode[] LocalesList { get; private set; }
}

[Row]
public sealed partial class LocalesNode
{
    public string LocaleCode { get; private set; }
}
