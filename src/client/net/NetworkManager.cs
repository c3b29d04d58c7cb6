using R3;
using Verdanth;

namespace ClientNetwork;

/// <summary>
/// Holds the connections to gateway, game server and utility server, and leads a login from one to the next. The other part of this class
/// handles requests.
/// </summary>
public sealed partial class NetworkManager : ComponentSingleton<NetworkManager>
{
    /// <summary>How far the login has come. A lost connection is handled differently at each stage.</summary>
    private enum Stage
    {
        Out,

        /// <summary>The client has asked the gateway which game server to use.</summary>
        Gateway,

        /// <summary>The client has asked the game server to let the player in, and receives the player's data.</summary>
        GameServer,
        In,
    }

    private readonly ConnectionResult _connectionResult = new();
    private readonly ClientInfo _clientInfo = new();
    private readonly Lifetime _disposables = new();
    private Stage _stage;
    private double _progressAt;
    private int _loginNumber;

    /// <summary>Whether to play without the utility server, and so without letters, other kingdoms and early warnings.</summary>
    public bool IgnoreUtility { get; set; }

    /// <summary>Raised with the code of a refused message. `HandlerBinder.OnFailure` leaves out some codes.</summary>
    public Subject<EResultCS> OnNetworkErrorEvent { get; } = new();

    public GatewayConnector GatewayConnector { get; private set; } = null!;
    public SocialConnector SocialConnector { get; private set; } = null!;
    public UtilityConnector UtilityConnector { get; private set; } = null!;

    public static ConnectionInfo ConnectionInfo => NetworkRun.Current.ConnectionInfo;
    public int SocialServerId => ConnectionInfo.SocialServerId;

    [Listed]
    public string CharacterName => ConnectionInfo.IdNameByPublisher;
    public int ServerRevision => ConnectionInfo.ServerRevision;

    /// <summary>
    /// This computer's own address in the latest connection to the gateway, even after that has ended; empty before the first.
    /// </summary>
    public string GetClientIP => GatewayConnector.Session?.IpAddress ?? "";
    public string GetClientPort => GatewayConnector.Session?.Port ?? "";
    public string MyIPVersion => GatewayConnector.Session?.MyIPVersion ?? "";

    internal ClientInfo ClientInfo => _clientInfo;

    /// <summary>True from the first connection to the gateway until the game server has sent the player's data.</summary>
    internal bool IsLoggingIn => _stage is Stage.Gateway or Stage.GameServer;

    private static NetworkGame Game => NetworkRun.Current.Game;

    protected override void OnCreated()
    {
        base.OnCreated();
        GatewayConnector = new GatewayConnector(this);
        SocialConnector = new SocialConnector(this);
        UtilityConnector = new UtilityConnector(this);
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        _disposables.Dispose();
        DisconnectAll();
        OnNetworkErrorEvent.Dispose();
    }

    protected override void OnDestroyed()
    {
        if (!_disposables.IsOver)
            OnWillExit();
    }

    protected override void OnFrame()
    {
        if (IsLoggingIn && GameClock.RealTime - _progressAt > NetworkUtil.LoginLimitSec)
            Fail(isTold: false);
        SocialConnector.CheckSilence();
        DropLateRequests();
    }

    /// <summary>Stores the ids and the token that the platform has given for the player's account.</summary>
    public void SetValidateBPToken(long bpSN, string bpToken, string bpaCode, long brenwickSN)
    {
        ConnectionInfo.SetUserInfo(bpSN, bpToken, bpaCode, brenwickSN);
        BWKelvarManager.Instance.SetUserID(bpSN.ToString());
    }

    /// <summary>Logs in through the gateway at this address.</summary>
    public async Task<ConnectionResult> Connect(string ip, string account, GatewayConnector.EConnectionMode connectionMode)
    {
        DisconnectAll();
        await SetClientInfo();
        ConnectionInfo.SetGatewayInfo(ip, account);
        Begin(Stage.Gateway);
        GatewayConnector.Start(ip, ConnectionInfo.GatewayPort, connectionMode);
        return await Outcome();
    }

    /// <summary>Logs in again with the data of the last login. A player who was creating another character goes on with that.</summary>
    public Task<ConnectionResult> Connect(GatewayConnector.EConnectionMode connectionMode) =>
        Connect(
            ConnectionInfo.GatewayIp,
            ConnectionInfo.IdNameByPublisher,
            StaticNetworkInfo.LoginType == StaticNetworkInfo.ELoginType.CreateCharacter
                ? GatewayConnector.EConnectionMode.AuthWithCreate
                : connectionMode
        );

    /// <summary>Logs in to another world's game server for a visit.</summary>
    public Task<ConnectionResult> ConnectSocialOnly(string ip, ushort port, SocialConnector.ELoginMode loginMode)
    {
        Begin(Stage.GameServer);
        ConnectionInfo.SetSocialInfo(ip, port);
        SocialConnector.Start(ip, port, loginMode);
        return Outcome();
    }

    /// <summary>Connects to the game server whose address was set last, and resumes the session if that is possible.</summary>
    internal void ConnectSocial() => SocialConnector.Start(ConnectionInfo.ServerIp, ConnectionInfo.ServerPort, SocialConnector.LoginMode);

    /// <summary>Ends the login as successful. `NetworkGame.EndLogin` and `ChooseCivilization` say when the game must call this.</summary>
    public void OnSocialLogined()
    {
        _stage = Stage.In;
        _connectionResult.SetSuccess();
    }

    public void CreateAccount(ECivilizationType civilizationType)
    {
        _stage = Stage.GameServer;
        OnProgress();
        SocialConnector.CreateAccount(civilizationType);
    }

    public void Disconnect(EConnector connector)
    {
        var closing = ConnectorOf(connector);
        DropRequests(closing);
        closing.Disconnect();
    }

    public void DisconnectAll()
    {
        _stage = Stage.Out;
        foreach (var connector in Enum.GetValues<EConnector>())
            Disconnect(connector);
    }

    /// <summary>Cuts one connection, which then tries to come back as after any loss. For tests and the developer menu.</summary>
    public void CloseSession(EConnector type) => ConnectorOf(type).Session?.Cut();

    /// <summary>
    /// Handles connections that have ended. Call this after dropping waiting messages, since the news of an end may have been among them.
    /// </summary>
    internal void CheckSessions()
    {
        foreach (var connector in Enum.GetValues<EConnector>())
            ConnectorOf(connector).CheckSession();
    }

    /// <summary>Called when the gateway has sent the address of a game server.</summary>
    internal void OnAuthSuccess()
    {
        if (_stage != Stage.Gateway)
            return;
        Begin(Stage.GameServer);
        BWKelvarManager.Instance.TrackEvent("006_Server_Select");
        EnterWhenOpen().Forget();
    }

    /// <summary>Restarts the login's time limit, since the login has made progress.</summary>
    internal void OnProgress() => _progressAt = GameClock.RealTime;

    /// <summary>Called when the game server has sent everything for the login. The rest is done by the game alone.</summary>
    internal void OnLoginEnd() => _stage = Stage.In;

    /// <summary>Ends a login that has failed. `isTold` is true when the player already knows why.</summary>
    internal void Fail(bool isTold)
    {
        DisconnectAll();
        // A caller who still waits for the login's result handles the failure. Without such a caller, as after the choice of a
        // civilization, the game logs in again.
        if (_connectionResult.State == ConnectionResult.EState.Connecting)
            _connectionResult.SetFail(isTold);
        else
            StartAgain();
    }

    /// <summary>Called when a connection is lost and does not come back by itself.</summary>
    internal void OnLost(EConnector connector)
    {
        switch (_stage)
        {
            case Stage.Gateway when connector == EConnector.Gateway:
            case Stage.GameServer when connector == EConnector.Social:
                Fail(isTold: false);
                break;
            case Stage.In when connector == EConnector.Social:
                StartAgain();
                break;
        }
    }

    /// <summary>Tears the game down and logs in again automatically.</summary>
    internal void StartAgain()
    {
        var toast = IsOrderOpen ? "OrderLost" : null;
        DisconnectAll();
        Game.Flush(EFlushMode.Reconnect, toast);
    }

    internal void ConnectUtility()
    {
        if (!IgnoreUtility)
            UtilityConnector.Start();
    }

    /// <summary>Asks the gateway for a utility server. Does nothing during a login at the gateway, which gets one anyway.</summary>
    internal void ConnectUtilityWithGateway()
    {
        if (IgnoreUtility || _stage == Stage.Gateway)
            return;
        GatewayConnector.Start(ConnectionInfo.GatewayIp, ConnectionInfo.GatewayPort, GatewayConnector.EConnectionMode.Utility);
    }

    private Connector ConnectorOf(EConnector connector) =>
        connector switch
        {
            EConnector.Gateway => GatewayConnector,
            EConnector.Utility => UtilityConnector,
            _ => SocialConnector,
        };

    private void Begin(Stage stage)
    {
        _stage = stage;
        _loginNumber++;
        OnProgress();
        _connectionResult.StartConnect();
        Game.OnConnecting();
    }

    private async Task<ConnectionResult> Outcome()
    {
        await Wait.Until(() => _connectionResult.State == ConnectionResult.EState.Ended, _disposables.Token);
        return _connectionResult;
    }

    private async Task EnterWhenOpen()
    {
        var login = _loginNumber;
        var answer = await BWKelvarManager.Instance.CheckMaintenance(SocialServerId.ToString());
        if (login != _loginNumber || _stage != Stage.GameServer)
            return;
        switch (answer)
        {
            case EPlatformResult.Success:
                ConnectSocial();
                break;
            // The player has been told of the maintenance, and can only quit.
            case EPlatformResult.Maintenance:
                _stage = Stage.Out;
                break;
            default:
                Log.Error($"The maintenance check failed: {answer}.");
                Fail(isTold: false);
                break;
        }
    }

    private async Task SetClientInfo()
    {
        var platform = BWKelvarManager.Instance;
        (_clientInfo.binaryRevision, _clientInfo.resourceRevision, _clientInfo.networkRevision) = Game.Revision;
        _clientInfo.deviceType = NetworkUtil.GetRuntimePlatform();
        _clientInfo.deviceName = Environment.MachineName;
        _clientInfo.osVersion = Device.SystemName;
        _clientInfo.marketType = NetworkUtil.GetMarketType();
        _clientInfo.platformType = NetworkUtil.GetPlatformType();
        _clientInfo.appPlayerType = platform.Kelvar.GetCommonField("appplayertype");
        _clientInfo.appVersion = typeof(NetworkManager).Assembly.GetName().Version!.ToString(3);
        _clientInfo.countryCode = platform.GetCountryCode();
        _clientInfo.language = platform.GetLocale();
        _clientInfo.idfv = "";
        _clientInfo.brenwickSn = ConnectionInfo.BrenwickSN;
        _clientInfo.deviceId = _clientInfo.adid = await platform.GetAdvertisingId();
        GameStarter.ExtraContextData.SetClientInfo(_clientInfo);
    }
}
