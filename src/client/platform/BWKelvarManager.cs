using ClientNetwork;
using NetworkMessage;

namespace Verdanth;

/// The way from the game to the platform that publishes it.
public sealed class BWKelvarManager : ComponentSingleton<BWKelvarManager>
{
    public IKelvar Kelvar { get; set; } = new LocalKelvar();

    public long BPSN { get; private set; }
    public string BPToken { get; private set; } = "";

    /// The account code that the player may show to support.
    public string BPACode { get; private set; } = "";

    /// 0 until the player has signed in; 9999 is a guest.
    public int LoginType { get; private set; }

    /// Signs the player in and tells the network who it is.
    public async Task<EPlatformResult> Initialize()
    {
        if (await Kelvar.SignIn() is not { } user) return EPlatformResult.Failed;
        (BPSN, BPToken, BPACode, LoginType) = (user.Serial, user.Token, user.Code, user.LoginType);
        NetworkManager.Instance.SetValidateBPToken(BPSN, BPToken, BPACode, -1);
        return EPlatformResult.Success;
    }

    public Task<EPlatformResult> CheckMaintenance(string gameServerCode) => Kelvar.CheckMaintenance(gameServerCode);

    public void SetUserID(string userId) => Kelvar.SendAssignInfoUser("userid", userId);

    public string GetCountryCode() => Kelvar.CountryCode;

    public EBPLocaleType GetLocale() => Kelvar.Locale;

    public Task<string> GetAdvertisingId() => Kelvar.GetAdvertisingId();

    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters = null) => Kelvar.TrackEvent(eventName, parameters);
}
