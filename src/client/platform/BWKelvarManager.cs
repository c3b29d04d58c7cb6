using DataCenter;

namespace Verdanth;

/// <summary>Connects the game with the platform that publishes it.</summary>
public sealed class BWKelvarManager : ComponentSingleton<BWKelvarManager>
{
    /// <summary>Places in the game where the platform may show a banner. The names are the platform's own.</summary>
    public enum EBannerID
    {
        applaunch = 0,
        enterlobby = 1,
        package = 2,
        entermail = 3,
        enterevent = 4,
        guestenterlobby = 5,
        guestenterstore = 6,
        rating = 7,
        legendary = 11,
        settings = 12,
        inventory = 13,
        servicecenter = 14,
        character = 15,
        account = 16,
        redeemcode = 17,
        chat = 18,
        guide = 19,
    }

    /// <summary>The `LoginType` of a guest.</summary>
    public const int GuestLogin = 9999;

    private static NetworkGame Game => NetworkRun.Current.Game;

    /// <summary>
    /// Raised when the player taps a banner that leads into the game: "GoEvent" stands for the events, "GoPackage" for the shop.
    /// </summary>
    public Signal<string> BannerClickedEvent { get; } = new();

    public IKelvar Kelvar { get; set; } = new LocalKelvar();

    /// <summary>The account's serial number.</summary>
    public long BPSN { get; private set; }
    public string BPToken { get; private set; } = "";

    /// <summary>The account code that the player may show to support.</summary>
    public string BPACode { get; private set; } = "";

    /// <summary>0 until the player has signed in.</summary>
    public int LoginType { get; private set; }

    /// <summary>Signs the player in and passes the account on to the network.</summary>
    public async Task<EPlatformResult> Initialize()
    {
        if (await Kelvar.SignIn() is not { } user)
            return EPlatformResult.Failed;
        (BPSN, BPToken, BPACode, LoginType) = (user.Serial, user.Token, user.Code, user.LoginType);
        NetworkManager.Instance.SetValidateBPToken(BPSN, BPToken, BPACode, -1);
        return EPlatformResult.Success;
    }

    /// <summary>Checks whether the game server is under maintenance, and tells the player if it is.</summary>
    public async Task<EPlatformResult> CheckMaintenance(string gameServerCode)
    {
        var result = await Kelvar.CheckMaintenance(gameServerCode);
        if (result == EPlatformResult.Maintenance && !IsCheckedAgain)
            Game.ShowPopup("UIMaintenancePopup", static () => { });
        return result;
    }

    // True for the check that a reconnect makes before it logs in. If that check fails, the login screen checks again and tells the player.
    private static bool IsCheckedAgain =>
        !NetworkManager.Instance.IsLoggingIn && Runtime.Current.Scenes.All.Any(static scene => scene.Name == "GameReconnect");

    public Task<bool> RequestPermissions() => Kelvar.RequestPermissions();

    public void SetUserID(string userId) => Kelvar.SendAssignInfoUser("userid", userId);

    public string GetCountryCode() => Kelvar.CountryCode;

    public EBPLocaleType GetLocale() => Kelvar.Locale;

    public void SetLocale(EBPLocaleType locale) => Kelvar.Locale = locale;

    public Task<string> GetAdvertisingId() => Kelvar.GetAdvertisingId();

    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters = null) =>
        Kelvar.TrackEvent(eventName, parameters);

    /// <summary>Reports the player's address and character to the platform, after the login.</summary>
    public void StartSendAssignInfoUser()
    {
        var network = NetworkManager.Instance;
        Kelvar.SendAssignInfoUser("ip", network.GetClientIP);
        Kelvar.SendAssignInfoUser("iptype", network.MyIPVersion);
        Kelvar.SendAssignInfoUser("port", network.GetClientPort);
        Kelvar.SendAssignInfoUser("characterid", NetworkManager.ConnectionInfo.CharacterId.ToString());
    }

    /// <summary>Shows the banner of this place, if the platform has one for it.</summary>
    public void ShowPromotion(EBannerID banner) => Kelvar.ShowPromotion(banner.ToString(), BannerClickedEvent.Raise).Forget();

    public void ShowNotice() => Kelvar.ShowPage(EPlatformPage.Notice).Forget();

    public void ShowCommunity() => Kelvar.ShowPage(EPlatformPage.Community).Forget();

    public void ShowHelpCenter() => Kelvar.ShowPage(EPlatformPage.HelpCenter).Forget();

    /// <summary>Opens a page in the player's browser, or shows its address if there is no browser.</summary>
    public void ShowWeb(string url)
    {
        if (!Device.OpenAddress(url))
            UIToastManager.Instance.ShowToastFormat("Platform_NoBrowser", url);
    }

    /// <summary>Shows the platform's account menu, and restarts the game if the player changes the account.</summary>
    public async Task ShowAccountMenu()
    {
        if (await Kelvar.ShowAccountMenu())
            Game.Flush(EFlushMode.Restart);
    }

    public void Logout()
    {
        Game.ShowToast("Success_Logout");
        Game.Flush(EFlushMode.Restart);
    }

    /// <summary>Deletes the account in this game. The next start makes a new one.</summary>
    public async Task UnregisterService()
    {
        // Deletes the account on this device first, so that the game never logs in with one that the server has deleted. The popup comes
        // last, since the player may quit the game there.
        if (await Kelvar.DeleteAccount() != EPlatformResult.Success)
            return;
        // This device can no longer log in to the deleted account, so the server's reply makes no difference.
        await NetworkManager.Instance.Send<SC_RESET_ACCOUNT>(new CS_RESET_ACCOUNT());
        if (Game.IsInGame)
            Game.ShowPopup("UISuccessAccountClosePopup", static () => Game.Flush(EFlushMode.Restart));
    }

    public async Task UnregisterBrenwickMembership()
    {
        var result = await Kelvar.DeleteMembership();
        if (result == EPlatformResult.GuestAccount)
            Game.ShowToast("Failed_AccountClose_GuestAccount");
        if (
            result == EPlatformResult.Success
            && await NetworkManager.Instance.Send<SC_LEAVE_ACCOUNT>(new CS_LEAVE_ACCOUNT()) is { result: EResultCS.Success }
        )
            Game.Flush(EFlushMode.Restart);
    }

    /// <summary>
    /// Schedules a notification for a time, in the game's language. Only finished work and daily rewards have notifications.
    /// </summary>
    public void LocalPushSend(long pushId, EPushMessageType messageType, DateTime time)
    {
        if (CategoryOf(messageType) is not (not EPushCategory.None and var category))
            return;
        if (DataContext.Tables.PushMessage?.GetDataNode(messageType)?.GetMessageNode(Game.Language) is { } text)
            Kelvar.ScheduleNotification(category, pushId, text.Title, text.Message, time);
    }

    /// <summary>Cancels a notification, or all of its category if `id` is below 1.</summary>
    public void DeleteLocalPushPrefs(EPushCategory pushCategory, long id) => Kelvar.CancelNotification(pushCategory, id > 0 ? id : null);

    private static EPushCategory CategoryOf(EPushMessageType type) =>
        type switch
        {
            EPushMessageType.UnitTrainingComplete => EPushCategory.UnitTrainingComplete,
            EPushMessageType.BuildingUpgradeComplete => EPushCategory.BuildingUpgradeComplete,
            EPushMessageType.ResearchComplete => EPushCategory.ResearchComplete,
            EPushMessageType.DispatchComplete => EPushCategory.DispatchComplete,
            >= EPushMessageType.VIPDailyReward and < EPushMessageType.Count => EPushCategory.VIPDailyReward,
            _ => EPushCategory.None,
        };
}
