using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The language that the player reads, held as its text code: "en", "ko" ... Where none was chosen yet, the platform's decides.
/// </summary>
[KeepReconnect]
public sealed class LanguageManager : VanillaSingleton<LanguageManager>
{
    public const string DefaultLanguage = "en";

    private const string Key = "Language";

    private string _isoLanguage = DefaultLanguage;

    /// <summary>The text tables keep this language when they load next. One that is not offered gives English.</summary>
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

    /// <summary>English for a code that is none.</summary>
    public ELanguageType GetELanguageType() => TypeOf(_isoLanguage);

    /// <summary>The language's row, or that of English. Null until the first tables are there.</summary>
    public DataCenter.LanguageSetting.DataNode? Node => Table?.GetDataNode(GetELanguageType()) ?? Table?.GetDataNode(ELanguageType.en);

    private static DataCenter.LanguageSetting.Root? Table => DataManager.IsCreated ? DataManager.Instance.LanguageSetting : null;

    /// <summary>Also for the next start.</summary>
    public void SetLanguage(string isoLanguage)
    {
        IsoLanguage = isoLanguage;
        SaveLanguageSetting();
    }

    public void SetLanguage(EBPLocaleType locale) => SetLanguage(GetISOLanguage(locale));

    [Listed]
    public void SetLanguageByCultureName(string cultureName) => SetLanguage(GetISOLanguage(cultureName));

    /// <summary>The first language that lists the locale.</summary>
    public string GetISOLanguage(EBPLocaleType locale) => LanguageOf(locale.ToString());

    public string GetISOLanguage(string cultureName) => LanguageOf(GetBPCode(cultureName));

    /// <summary>A culture's name as the platform writes it.</summary>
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
    /// The page for coupons. It opens in a browser outside the game, which must not learn the account's token: its place stays empty.
    /// </summary>
    public string GetWebCouponURL() =>
        StringUtil.SafeFormat(Node?.CouponURLLiveAOS, BWKelvarManager.Instance.BPSN, "", NetworkManager.ConnectionInfo.CharacterId);

    /// <summary>Once all texts are there, labels take the language's font.</summary>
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

    // The enumeration has two names for Indonesian.
    private static ELanguageType TypeOf(string code) =>
        Enum.TryParse<ELanguageType>(code, true, out var type) && Enum.IsDefined(type) ? type : ELanguageType.en;
}
