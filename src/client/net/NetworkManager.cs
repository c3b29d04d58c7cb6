using Engine;
using NetworkMessage;
using R3;
using Verdanth;

namespace ClientNetwork;

/// <summary>
/// The connections to gateway, game server and utility server, and the road from one to the next at a login. Requests are
/// in the other half.
/// </summary>
public sealed partial class NetworkManager : ComponentSingleton<NetworkManager>
{
    /// <summary>What a lost connection means depends on how far the login has come.</summary>
    private enum Stage
    {
        Out,

        /// <summary>The gateway is asked for a game server.</summary>
        Gateway,

        /// <summary>The game server is asked in, and tells about the player.</summary>
        GameServer,
        In,
    }

    private readonly ConnectionResult _connectionResult = new();
    private readonly ClientInfo _clientInfo = new();
    private readonly Lifetime _disposables = new();
    private Stage _stage;
    private double _progressAt;
    private int _login;

    /// <summary>Plays without the utility server: no other kingdoms, no early warnings.</summary>
    public bool IgnoreUtility { get; set; }

    /// <summary>The code of each refusal that the player was told in the ordinary way.</summary>
    public Subject<EResultCS> OnNetworkErrorEvent { get; } = new();

    public GatewayConnector GatewayConnector { get; private set; } = null!;
    public SocialConnector SocialConnector { get; private set; } = null!;
    public UtilityConnector UtilityConnector { get; private set; } = null!;

    public static ConnectionInfo ConnectionInfo => NetworkRun.Current.ConnectionInfo;
    public int SocialServerId => ConnectionInfo.SocialServerId;

    [Listed]
    public string CharacterName => ConnectionInfo.IdNameByPublisher;
    public int ServerRevision => ConnectionInfo.ServerRevision;

    /// <summary>This end's address, as the gateway's connection shows it.</summary>
    public string GetClientIP => GatewayConnector.Session?.IpAddress ?? "";
    public string GetClientPort => GatewayConnector.Session?.Port ?? "";
    public string MyIPVersion => GatewayConnector.Session?.MyIPVersion ?? "";

    internal ClientInfo ClientInfo => _clientInfo;

    /// <summary>From the first step to the gateway until the game server has told everything.</summary>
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

    /// <summary>The platform knows who the player is.</summary>
    public void SetValidateBPToken(long bpSN, string bpToken, string bpaCode, long brenwickSN)
    {
        ConnectionInfo.SetUserInfo(bpSN, bpToken, bpaCode, brenwickSN);
        BWKelvarManager.Instance.SetUserID(bpSN.ToString());
    }

    /// <summary>Logs in by way of the gateway at this address.</summary>
    public async Task<ConnectionResult> Connect(string ip, string account, GatewayConnector.EConnectionMode connectionMode)
    {
        DisconnectAll();
        await SetClientInfo();
        ConnectionInfo.SetGatewayInfo(ip, account);
        Begin(Stage.Gateway);
        GatewayConnector.Start(ip, ConnectionInfo.GatewayPort, connectionMode);
        return await Outcome();
    }

    /// <summary>Logs in again as the last time. Who was making a further character goes on with it.</summary>
    public Task<ConnectionResult> Connect(GatewayConnector.EConnectionMode connectionMode) =>
        Connect(
            ConnectionInfo.GatewayIp,
            ConnectionInfo.IdNameByPublisher,
            StaticNetworkInfo.LoginType == StaticNetworkInfo.ELoginType.CreateCharacter
                ? GatewayConnector.EConnectionMode.AuthWithCreate
                : connectionMode
        );

    /// <summary>Logs in at another world's game server, to look around there.</summary>
    public Task<ConnectionResult> ConnectSocialOnly(string ip, ushort port, SocialConnector.ELoginMode loginMode)
    {
        Begin(Stage.GameServer);
        ConnectionInfo.SetSocialInfo(ip, port);
        SocialConnector.Start(ip, port, loginMode);
        return Outcome();
    }

    /// <summary>Goes to the game server as the last time; a session that can be resumed is.</summary>
    internal void ConnectSocial() => SocialConnector.Start(ConnectionInfo.ServerIp, ConnectionInfo.ServerPort, SocialConnector.LoginMode);

    /// <summary>The game shows what the server told: the login has succeeded.</summary>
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

    /// <summary>Call this after dropping what waited to be handled.</summary>
    internal void CheckSessions()
    {
        foreach (var connector in Enum.GetValues<EConnector>())
            ConnectorOf(connector).CheckSession();
    }

    /// <summary>The gateway has named a game server.</summary>
    internal void OnAuthSuccess()
    {
        if (_stage != Stage.Gateway)
            return;
        Begin(Stage.GameServer);
        BWKelvarManager.Instance.TrackEvent("006_Server_Select");
        EnterWhenOpen().Forget();
    }

    /// <summary>The login has come a step further.</summary>
    internal void OnProgress() => _progressAt = GameClock.RealTime;

    /// <summary>The game server has no more to tell; the rest is the game's own work.</summary>
    internal void OnLoginEnd() => _stage = Stage.In;

    /// <summary>The login is over without success.</summary>
    internal void Fail(bool isTold)
    {
        DisconnectAll();
        // Who chose a civilization has no login scene to go back to.
        if (_connectionResult.State == ConnectionResult.EState.Connecting)
            _connectionResult.SetFail(isTold);
        else
            StartAgain();
    }

    /// <summary>A connection is lost and will not come back by itself.</summary>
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

    /// <summary>Gives the whole game up and logs in anew, without the player.</summary>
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

    /// <summary>Asks the gateway for a utility server. A login that is at the gateway gets one anyway.</summary>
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
        _login++;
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
        var login = _login;
        var answer = await BWKelvarManager.Instance.CheckMaintenance(SocialServerId.ToString());
        if (login != _login || _stage != Stage.GameServer)
            return;
        switch (answer)
        {
            case EPlatformResult.Success:
                ConnectSocial();
                break;
            // The player has been told, and can only leave.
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
