using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The way from the game to the platform that publishes it.</summary>
public sealed class BWKelvarManager : ComponentSingleton<BWKelvarManager>
{
    /// <summary>Places in the game where the platform may show a banner, by the names that it knows them by.</summary>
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

    public const int GuestLogin = 9999;

    private static NetworkGame Game => NetworkRun.Current.Game;

    /// <summary>The player has touched a banner that leads into the game: to the events by "GoEvent", to the shop by "GoPackage".</summary>
    public Signal<string> BannerClickedEvent { get; } = new();

    public IKelvar Kelvar { get; set; } = new LocalKelvar();

    /// <summary>The account's serial number.</summary>
    public long BPSN { get; private set; }
    public string BPToken { get; private set; } = "";

    /// <summary>The account code that the player may show to support.</summary>
    public string BPACode { get; private set; } = "";

    /// <summary>0 until the player has signed in.</summary>
    public int LoginType { get; private set; }

    /// <summary>Signs the player in and tells the network who it is.</summary>
    public async Task<EPlatformResult> Initialize()
    {
        if (await Kelvar.SignIn() is not { } user)
            return EPlatformResult.Failed;
        (BPSN, BPToken, BPACode, LoginType) = (user.Serial, user.Token, user.Code, user.LoginType);
        NetworkManager.Instance.SetValidateBPToken(BPSN, BPToken, BPACode, -1);
        return EPlatformResult.Success;
    }

    /// <summary>While the server rests, the player is told so and can only wait.</summary>
    public async Task<EPlatformResult> CheckMaintenance(string gameServerCode)
    {
        var result = await Kelvar.CheckMaintenance(gameServerCode);
        if (result == EPlatformResult.Maintenance && !IsAskedAgain)
            Game.ShowPopup("UIMaintenancePopup", static () => { });
        return result;
    }

    // A reconnect that finds the server at rest ends in the title, whose login asks and tells for good.
    private static bool IsAskedAgain =>
        !NetworkManager.Instance.IsLoggingIn && Runtime.Current.Scenes.All.Any(static scene => scene.Name == "GameReconnect");

    public Task<bool> RequestPermissions() => Kelvar.RequestPermissions();

    public void SetUserID(string userId) => Kelvar.SendAssignInfoUser("userid", userId);

    public string GetCountryCode() => Kelvar.CountryCode;

    public EBPLocaleType GetLocale() => Kelvar.Locale;

    public void SetLocale(EBPLocaleType locale) => Kelvar.Locale = locale;

    public Task<string> GetAdvertisingId() => Kelvar.GetAdvertisingId();

    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters = null) =>
        Kelvar.TrackEvent(eventName, parameters);

    /// <summary>After the login: from where the player plays, and whom.</summary>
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

    /// <summary>A page in the player's browser. Where there is none, the player at least learns the address.</summary>
    public void ShowWeb(string url)
    {
        if (!Device.OpenAddress(url))
            UIToastManager.Instance.ShowToastFormat("Platform_NoBrowser", url);
    }

    /// <summary>Another account restarts the game; the task ends when the player stays.</summary>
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

    /// <summary>Deletes the account in this game; the next start begins a new one.</summary>
    public async Task UnregisterService()
    {
        // The device forgets the account first, since the server refuses one that it has given up. The farewell comes last: the player may close
        // the game at it.
        if (await Kelvar.DeleteAccount() != EPlatformResult.Success)
            return;
        // Nothing leads back to the account, whatever the server answers.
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
    /// Tells the player at that time what has been done, in the language of the game. Only work and daily rewards are told.
    /// </summary>
    public void LocalPushSend(long pushId, EPushMessageType messageType, DateTime time)
    {
        if (CategoryOf(messageType) is not (not EPushCategory.None and var category))
            return;
        if (DataContext.Tables.PushMessage?.GetDataNode(messageType)?.GetMessageNode(Game.Language) is { } text)
            Kelvar.ScheduleNotification(category, pushId, text.Title, text.Message, time);
    }

    /// <summary>Below 1: all notifications of the category.</summary>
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
