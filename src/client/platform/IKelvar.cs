using NetworkMessage;

namespace Verdanth;

/// <summary>The platform's own codes; others come as their number.</summary>
public enum EPlatformResult
{
    Success = 0,
    Failed = -1,
    Maintenance = -9,

    /// <summary>A guest has no membership to close.</summary>
    GuestAccount = 90022,
}

/// <summary>How the player's account is kept.</summary>
public enum BWPAuthenticationEnvironment
{
    UNKNOWN,
    KELVARBPSN,
    TPA,
    KRPC,
    JPPC,
    PLAZA,
}

/// <summary>Who has signed in. The token proves it to the servers and is shown to nobody.</summary>
public sealed record PlatformUser(long Serial, string Token, string Code, int LoginType)
{
    public override string ToString() => Code;
}

/// <summary>What the platform that publishes the game does for it. Everything the game asks of one goes through here.</summary>
public interface IKelvar
{
    string CountryCode { get; }

    IStore Store { get; }

    /// <summary>The language and country in which the platform speaks to the player.</summary>
    EBPLocaleType Locale { get; set; }

    /// <summary>False where there are no other accounts, no help centre and no forum.</summary>
    bool HasPages { get; }

    /// <summary>The player, or null when nobody could sign in.</summary>
    Task<PlatformUser?> SignIn();

    /// <summary>Deletes the account in this game; the next one is new.</summary>
    Task<EPlatformResult> DeleteAccount();

    /// <summary>Closes the player's membership of the platform.</summary>
    Task<EPlatformResult> DeleteMembership();

    /// <summary>Lets the player join or change accounts; true when another one has signed in.</summary>
    Task<bool> ShowAccountMenu();

    BWPAuthenticationEnvironment GetAuthenticationEnvironment();

    /// <summary>Asks about the game server with this id.</summary>
    Task<EPlatformResult> CheckMaintenance(string gameServerCode);

    /// <summary>False when the program is too old for the servers, or its content is.</summary>
    Task<bool> IsCurrent();

    /// <summary>How many megabytes of new content wait to be fetched.</summary>
    Task<double> GetPatchSize();

    /// <summary>Fetches new content and tells how much of it is there, from 0 to 1. False when that is not enough or has failed.</summary>
    Task<bool> Patch(Action<double> fetched);

    Task<bool> RequestPermissions();

    Task<string> GetAdvertisingId();

    string GetCommonField(string key);

    /// <summary>A step on the way that players take through the game.</summary>
    void SendFunnel(string step);

    void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters);

    /// <summary>The data is a JSON text.</summary>
    bool SendBWLog(string type, string logData);

    void SendAssignInfoUser(string key, string value);

    void SetBrenwickAnalyticsUserExtraInfo(string key, string value);

    /// <summary>An error that nobody expected, with what the player did last.</summary>
    void Report(string error, string context);

    /// <summary>
    /// Shows the banner of this place in the game; false when there is none. A touch on one that leads into the game is told with the
    /// banner's word for where.
    /// </summary>
    Task<bool> ShowPromotion(string placement, Action<string> clicked);

    /// <summary>Shows one of the platform's own pages; false when there is none.</summary>
    Task<bool> ShowPage(EPlatformPage page);

    /// <summary>Tells the player at that time, also when the game does not run.</summary>
    void ScheduleNotification(EPushCategory category, long id, string title, string message, DateTime time);

    /// <summary>Without an id, all of the category.</summary>
    void CancelNotification(EPushCategory category, long? id);
}

public enum EPlatformPage
{
    Notice,
    Community,
    HelpCenter,
}
