namespace Verdanth;

/// <summary>The platform's result codes. A code that is not listed here comes as its number.</summary>
public enum EPlatformResult
{
    Success = 0,
    Failed = -1,
    Maintenance = -9,

    /// <summary>A guest has no membership to close.</summary>
    GuestAccount = 90022,
}

/// <summary>The kind of the player's account.</summary>
public enum BWPAuthenticationEnvironment
{
    UNKNOWN,
    KELVARBPSN,
    TPA,
    KRPC,
    JPPC,
    PLAZA,
}

/// <summary>The player who has signed in. The token proves this to the servers, and must not be shown to anybody.</summary>
public sealed record PlatformUser(long Serial, string Token, string Code, int LoginType)
{
    public override string ToString() => Code;
}

/// <summary>What the publishing platform does for the game. The game only uses the platform through this interface.</summary>
public interface IKelvar
{
    string CountryCode { get; }

    IStore Store { get; }

    /// <summary>The language and country in which the platform speaks to the player.</summary>
    EBPLocaleType Locale { get; set; }

    /// <summary>False on a platform that has no other accounts, no help centre and no forum.</summary>
    bool HasPages { get; }

    /// <summary>Signs the player in. Returns null when that fails.</summary>
    Task<PlatformUser?> SignIn();

    /// <summary>Deletes the account in this game. The next sign-in makes a new one.</summary>
    Task<EPlatformResult> DeleteAccount();

    /// <summary>Closes the player's membership of the platform.</summary>
    Task<EPlatformResult> DeleteMembership();

    /// <summary>Lets the player link or change the account. Returns true when another account has signed in.</summary>
    Task<bool> ShowAccountMenu();

    BWPAuthenticationEnvironment GetAuthenticationEnvironment();

    /// <summary>Checks whether the game server with this id is under maintenance.</summary>
    Task<EPlatformResult> CheckMaintenance(string gameServerCode);

    /// <summary>Returns false when the program or its content is too old for the servers.</summary>
    Task<bool> IsCurrent();

    /// <summary>Returns how many megabytes of new content can be downloaded.</summary>
    Task<double> GetPatchSize();

    /// <summary>
    /// Downloads new content, and calls `fetched` with the finished fraction, from 0 to 1. Returns false when that fails, or when the game
    /// is still too old for the servers afterwards.
    /// </summary>
    Task<bool> Patch(Action<double> fetched);

    Task<bool> RequestPermissions();

    Task<string> GetAdvertisingId();

    string GetCommonField(string key);

    /// <summary>Reports that the player has reached a step of the game.</summary>
    void SendFunnel(string step);

    void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters);

    /// <summary>Sends an entry for the platform's log. Its data is a JSON text.</summary>
    bool SendBWLog(string type, string logData);

    void SendAssignInfoUser(string key, string value);

    void SetBrenwickAnalyticsUserExtraInfo(string key, string value);

    /// <summary>Reports an unexpected error, with what the player did last.</summary>
    void Report(string error, string context);

    /// <summary>
    /// Shows the platform's banner for a place in the game. Returns false when there is none. If the player taps a banner that leads into
    /// the game, `clicked` gets the banner's word for the target.
    /// </summary>
    Task<bool> ShowPromotion(string placement, Action<string> clicked);

    /// <summary>Shows one of the platform's own pages; false when there is none.</summary>
    Task<bool> ShowPage(EPlatformPage page);

    /// <summary>Shows the player a notification at this time, even if the game does not run then.</summary>
    void ScheduleNotification(EPushCategory category, long id, string title, string message, DateTime time);

    /// <summary>Cancels a notification, or all of the category if `id` is null.</summary>
    void CancelNotification(EPushCategory category, long? id);
}

public enum EPlatformPage
{
    Notice,
    Community,
    HelpCenter,
}
