using System.Globalization;

namespace Verdanth;

/// <summary>
/// Stands in for a publishing platform on a computer that has none. The account is a file, there is no maintenance, and reports to the
/// platform only go to the log. A player who asks for one of the platform's pages is told that there is none.
/// </summary>
internal class LocalKelvar : IKelvar
{
    private const int Guest = 9999;

    private static string AccountFile => Path.Combine(Runtime.Current.Options.DataFolder, LocalAccount.FileName);

    public string CountryCode => Locale.ToString()[^2..];

    public IStore Store { get; } = new LocalStore();

    public bool HasPages => false;

    public EBPLocaleType Locale { get; set; } = LocaleOf(CultureInfo.InstalledUICulture.Name);

    /// <summary>
    /// Reads the account, or makes one. If the file is damaged, the player is asked before a new account, and so a new city, is made; null
    /// when the player quits instead.
    /// </summary>
    public virtual async Task<PlatformUser?> SignIn()
    {
        while (true)
            try
            {
                var known = LocalAccount.Read(AccountFile, Log.Error);
                if (
                    known is null
                    && LocalAccount.IsThere(AccountFile)
                    && !await UIManager.Instance.AskAsync("UIAccountDamagedPopup", LocalAccount.FindFile(AccountFile))
                )
                {
                    Runtime.Current.Quit();
                    return null;
                }
                known ??= LocalAccount.Make(AccountFile, Log.Error);
                return new PlatformUser(known.Serial, known.Token, $"L{known.Serial:D10}", Guest);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"The account cannot be read: {e.Message}");
                await UIManager.Instance.AskAsync("UIAccountShutPopup", AccountFile);
            }
    }

    public Task<EPlatformResult> DeleteAccount()
    {
        try
        {
            LocalAccount.Delete(AccountFile);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The account cannot be deleted: {e.Message}");
            return Task.FromResult(EPlatformResult.Failed);
        }
        return Task.FromResult(EPlatformResult.Success);
    }

    public Task<EPlatformResult> DeleteMembership() => Task.FromResult(EPlatformResult.GuestAccount);

    public virtual Task<bool> ShowAccountMenu() => NoPage();

    public virtual BWPAuthenticationEnvironment GetAuthenticationEnvironment() => BWPAuthenticationEnvironment.UNKNOWN;

    public virtual Task<EPlatformResult> CheckMaintenance(string gameServerCode) => Task.FromResult(EPlatformResult.Success);

    /// <summary>Always true, since the program and its content are installed together.</summary>
    public Task<bool> IsCurrent() => Task.FromResult(true);

    public virtual Task<double> GetPatchSize() => Task.FromResult(0.0);

    public virtual Task<bool> Patch(Action<double> fetched) => Task.FromResult(true);

    public Task<bool> RequestPermissions() => Task.FromResult(true);

    /// <summary>Empty, since there is no advertising here.</summary>
    public Task<string> GetAdvertisingId() => Task.FromResult("");

    public string GetCommonField(string key) => key == "appplayertype" ? "NoEmulator" : "";

    public void SendFunnel(string step) => Tell($"step {step}");

    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters) =>
        Tell(
            string.Join(
                " ",
                [$"event {eventName}", .. (parameters ?? new Dictionary<string, string>()).Select(pair => $"{pair.Key}={pair.Value}")]
            )
        );

    public bool SendBWLog(string type, string logData)
    {
        Tell($"log {type} {logData}");
        return true;
    }

    public void SendAssignInfoUser(string key, string value) => Tell($"player {key}={value}");

    public void SetBrenwickAnalyticsUserExtraInfo(string key, string value) => Tell($"player {key}={value}");

    public void Report(string error, string context) => Tell($"report {error} ({context})");

    // The game shows most banners by itself, and goes on silently when there is none. Only the help centre is opened by the player, who is
    // therefore told that there is none.
    public Task<bool> ShowPromotion(string placement, Action<string> clicked) =>
        placement == nameof(BWKelvarManager.EBannerID.servicecenter) ? NoPage() : Task.FromResult(false);

    public Task<bool> ShowPage(EPlatformPage page) => NoPage();

    public void ScheduleNotification(EPushCategory category, long id, string title, string message, DateTime time) =>
        Tell($"notification {category} {id} at {time:u}: {title} {message}");

    public void CancelNotification(EPushCategory category, long? id) => Tell($"no notification {category} {id}");

    private static Task<bool> NoPage()
    {
        NetworkRun.Current.Game.ShowToast("Platform_NoPage");
        return Task.FromResult(false);
    }

    private static void Tell(string text) => Log.Info($"[Platform] {text}");

    // Returns the platform's locale for a culture. The platform treats Latin American Spanish as a language of its own, with the code ET.
    private static EBPLocaleType LocaleOf(string culture)
    {
        var name = culture.Replace('-', '_').ToUpperInvariant();
        return Enum.TryParse<EBPLocaleType>(name, out var locale) || Enum.TryParse(name.Replace("ES_", "ET_"), out locale)
            ? locale
            : Enum.GetValues<EBPLocaleType>()
                .FirstOrDefault(
                    known => known.ToString().StartsWith(name.Split('_')[0] + "_", StringComparison.Ordinal),
                    EBPLocaleType.EN_US
                );
    }
}
