using NetworkMessage;

namespace Verdanth;

/// The platform's own codes; others come as their number.
public enum EPlatformResult
{
    Success = 0,
    Failed = -1,
    Maintenance = -9,
    /// A guest has no membership to close.
    GuestAccount = 90022,
}

/// How the player's account is kept.
public enum BWPAuthenticationEnvironment { UNKNOWN, KELVARBPSN, TPA, KRPC, JPPC, PLAZA }

/// Who has signed in. The token proves it to the servers and is shown to nobody.
public sealed record PlatformUser(long Serial, string Token, string Code, int LoginType)
{
    public override string ToString() => Code;
}

/// What the platform that publishes the game does for it. Everything the game asks of one goes through here.
public interface IKelvar
{
    string CountryCode { get; }

    /// The language and country in which the platform speaks to the player.
    EBPLocaleType Locale { get; set; }

    /// False where there are no other accounts, no help centre and no forum.
    bool HasPages { get; }

    /// The player, or null when nobody could sign in.
    Task<PlatformUser?> SignIn();

    /// Deletes the account in this game; the next one is new.
    Task<EPlatformResult> DeleteAccount();

    /// Closes the player's membership of the platform.
    Task<EPlatformResult> DeleteMembership();

    /// Lets the player join or change accounts; true when another one has signed in.
    Task<bool> ShowAccountMenu();

    BWPAuthenticationEnvironment GetAuthenticationEnvironment();

    /// Asks about the game server with this id.
    Task<EPlatformResult> CheckMaintenance(string gameServerCode);

    /// False when the program is too old for the servers, or its content is.
    Task<bool> IsCurrent();

    /// Fetches new content and tells how much of it is there, from 0 to 1. False when that is not enough or has failed.
    Task<bool> Patch(Action<double> fetched);

    Task<bool> RequestPermissions();

    Task<string> GetAdvertisingId();

    string GetCommonField(string key);

    /// A step on the way that players take through the game.
    void SendFunnel(string step);

    void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters);

    /// The data is a JSON text.
    bool SendBWLog(string type, string logData);

    void SendAssignInfoUser(string key, string value);

    void SetBrenwickAnalyticsUserExtraInfo(string key, string value);

    /// An error that nobody expected, with what the player did last.
    void Report(string error, string context);

    /// Shows the banner of this place in the game; false when there is none.
    Task<bool> ShowPromotion(string placement);

    /// Shows one of the platform's own pages; false when there is none.
    Task<bool> ShowPage(EPlatformPage page);

    /// Tells the player at that time, also when the game does not run.
    void ScheduleNotification(EPushCategory category, long id, string title, string message, DateTime time);

    /// Without an id, all of the category.
    void CancelNotification(EPushCategory category, long? id);
}

public enum EPlatformPage { Notice, Community, HelpCenter }
