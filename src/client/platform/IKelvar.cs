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

/// What the platform that publishes the game does for it.
public interface IKelvar
{
    string CountryCode { get; }

    /// The language and country that the platform speaks to the player in.
    EBPLocaleType Locale { get; set; }

    /// The player, or null when nobody could sign in.
    Task<PlatformUser?> SignIn();

    /// Deletes the account that has signed in; the next one is new.
    Task<EPlatformResult> DeleteAccount();

    BWPAuthenticationEnvironment GetAuthenticationEnvironment();

    /// Asks about the game server with this id.
    Task<EPlatformResult> CheckMaintenance(string gameServerCode);

    Task<string> GetAdvertisingId();

    string GetCommonField(string key);

    /// A step on the way that players take through the game.
    void SendFunnel(string step);

    void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters);

    /// The data is a JSON text.
    bool SendBWLog(string type, string logData);

    void SendAssignInfoUser(string key, string value);

    void SetBrenwickAnalyticsUserExtraInfo(string key, string value);

    /// Shows the banner of this place in the game; false when there is none.
    Task<bool> ShowPromotion(string placement);

    /// Tells the player at that time, also when the game does not run.
    void ScheduleNotification(long id, string title, string message, DateTime time);

    void CancelNotification(long id);
}
