using DataCenter;

namespace Verdanth;

/// <summary>
/// The language of all texts, as the code of its column in the text tables: "en", "ko" ... It is the platform's language until the player
/// chooses one.
/// </summary>
[KeepReconnect]
public sealed class LanguageManager : VanillaSingleton<LanguageManager>
{
    public const string DefaultLanguage = "en";

    private const string Key = "Language";

    private string _isoLanguage = DefaultLanguage;

    /// <summary>Sets the language, also for the text tables that are loaded next. A language that is not offered becomes English.</summary>
    public string IsoLanguage
    {
        set
        {
            var type = TypeOf(TextLanguages.Normalise(value));
            var isOffered = Table is null || Table.GetDataNode(type) is not null;
            _isoLanguage = isOffered ? TextLanguages.CodeOf(type) : DefaultLanguage;
            DataManager.ForLoadCachedISOLanguage = _isoLanguage;
        }
    }

    public string GetISOLanguage() => _isoLanguage;

    /// <summary>Returns the language of all texts, or English if its code is unknown.</summary>
    public ELanguageType GetELanguageType() => TypeOf(_isoLanguage);

    /// <summary>The language's row, or that of English. Null until the first tables are loaded.</summary>
    public DataCenter.LanguageSetting.DataNode? Node => Table?.GetDataNode(GetELanguageType()) ?? Table?.GetDataNode(ELanguageType.en);

    private static DataCenter.LanguageSetting.Root? Table => DataManager.IsCreated ? DataManager.Instance.LanguageSetting : null;

    /// <summary>Sets the language and saves it for the next start.</summary>
    public void SetLanguage(string isoLanguage)
    {
        IsoLanguage = isoLanguage;
        SaveLanguageSetting();
    }

    public void SetLanguage(EBPLocaleType locale) => SetLanguage(GetISOLanguage(locale));

    [Listed]
    public void SetLanguageByCultureName(string cultureName) => SetLanguage(GetISOLanguage(cultureName));

    /// <summary>Returns the code of the first language whose row lists this locale.</summary>
    public string GetISOLanguage(EBPLocaleType locale) => LanguageOf(locale.ToString());

    public string GetISOLanguage(string cultureName) => LanguageOf(GetBPCode(cultureName));

    /// <summary>Returns a culture's name as the platform writes it.</summary>
    public string GetBPCode(string cultureName) =>
        cultureName.ToLowerInvariant() switch
        {
            "zh-cht" or "zh-hant" => "zht",
            "zh-chs" or "zh-hans" => "zhs",
            var name => name.Replace('-', '_'),
        };

    public void SaveLanguageSetting() => OrvekPlayerPrefs.SetStringGlobal(Key, _isoLanguage);

    public void LoadLanguageSetting() => IsoLanguage = OrvekPlayerPrefs.GetStringGlobal(Key, DefaultLanguage);

    public bool HasLanguageSetting() => OrvekPlayerPrefs.HasGlobal(Key);

    /// <summary>The platform's name for the language.</summary>
    public EBPLocaleType GetBPLocale() =>
        Enum.TryParse<EBPLocaleType>(Node?.LocalesList.FirstOrDefault()?.LocaleCode, true, out var locale) ? locale : EBPLocaleType.EN_US;

    /// <summary>
    /// Returns the web page for coupons. The account's token is left out of the address, since the page opens in a browser outside the
    /// game.
    /// </summary>
    public string GetWebCouponURL() =>
        StringUtil.SafeFormat(Node?.CouponURLLiveAOS, BWKelvarManager.Instance.BPSN, "", NetworkManager.ConnectionInfo.CharacterId);

    /// <summary>Sets the language's font as soon as all texts are loaded.</summary>
    public void LoadLanguageFonts() =>
        DataManager.Instance.OnDoneInitialize.Subscribe(
            Disposables,
            isDone =>
            {
                // The texts may arrive while the game is already being torn down.
                if (isDone && !GameStarter.GameWillExit)
                    FontManager.Instance.LoadCurrentLanguageFonts();
            }
        );

    private static string LanguageOf(string locale) =>
        Table?.DataList.FirstOrDefault(row =>
            row.LocalesList.Any(entry => entry.LocaleCode.Equals(locale, StringComparison.OrdinalIgnoreCase))
        )
            is { } found
            ? TextLanguages.CodeOf(found.Id)
            : DefaultLanguage;

    // Returns the language with a code such as "ko", or English for an unknown code.
    private static ELanguageType TypeOf(string code) =>
        Enum.TryParse<ELanguageType>(code, true, out var type) && Enum.IsDefined(type) ? type : ELanguageType.en;
}
