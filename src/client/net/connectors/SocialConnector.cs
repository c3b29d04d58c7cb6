using OBase.Network;

namespace ClientNetwork;

/// <summary>The connection to the game server: logs in, notices when the server falls silent, and resumes a lost session.</summary>
public sealed class SocialConnector : Connector, IThreadPoolWorkItem
{
    public enum ELoginMode
    {
        Default,

        /// <summary>A visit to another world, where only a few requests are allowed.</summary>
        Guest,
    }

    private readonly ReconnectController _reconnectController;

    // Waits for the gateway to answer while the game server cannot be reached.
    private readonly Lifetime _search = new();
    private bool _isSearching,
        _isGatewayThere;
    private (Session Session, double At, long BytesHeard)? _ping;

    // The server answers pings in order, so counting them is enough. Pings of an earlier connection count as answered.
    private long _sentPings,
        _answeredPings;
    private double _networkCheckedAt;
    private volatile bool _isNetworkGone;

    public SocialConnector(NetworkManager manager)
        : base(manager, MessagePrefix.SC) => _reconnectController = new ReconnectController(this);

    public ELoginMode LoginMode { get; private set; }

    internal ReconnectController ReconnectController => _reconnectController;

    internal long SentRequests => _reconnectController.SentRequests;

    public void Start(string address, ushort port, ELoginMode loginMode)
    {
        LoginMode = loginMode;
        Start(address, port);
    }

    /// <summary>Asks the server to create the account's character, with the chosen civilization.</summary>
    public void CreateAccount(ECivilizationType civilizationType)
    {
        var request = new CS_CREATE_ACCOUNT();
        request.SetData(
            Game.NewCharacterName,
            Info.IdByPublisher,
            Info.IdNameByPublisher,
            Info.OneTimeKey,
            civilizationType,
            Manager.ClientInfo,
            Game.Language
        );
        Session?.Send(request);
    }

    public override void Disconnect()
    {
        base.Disconnect();
        EndSearch();
        _reconnectController.Reset();
    }

    internal void ConnectAgain() => After(NetworkUtil.ReconnectIntervalSec, Manager.ConnectSocial);

    /// <summary>
    /// Gives the connection up when the server does not answer the request to resume the session, even if it answers pings.
    /// </summary>
    internal void LimitHandshake() =>
        After(
            NetworkUtil.ConnectionTimeOutSec,
            () =>
            {
                if (_reconnectController.CurrentState == ReconnectController.State.ReconnectHandshake)
                    CutSilent(Session!);
            }
        );

    internal override bool CanSendMeesage(INetworkSerializable message) => LoginMode != ELoginMode.Guest || message.IsAllowGuest();

    internal override bool Send(INetworkSerializable message) => _reconnectController.Send(message);

    protected override void OnSessionConnected()
    {
        Manager.OnProgress();
        EndSearch();
        _answeredPings = _sentPings;
        if (_reconnectController.IsReconnectAvailable)
            _reconnectController.ReconnectStart();
        else
            RequestLogin();
    }

    protected override void OnSessionConnectFailed()
    {
        // The gateway answers again. A game server that has restarted has a new address, which only the gateway knows.
        if (_isGatewayThere)
        {
            Manager.StartAgain();
            return;
        }
        if (_reconnectController.IsReconnectAvailable)
            Search();
        OnDisconnect();
    }

    protected override void OnDisconnect()
    {
        Game.OnConnectionLost();
        // A message that could not be read would come again if the session were resumed.
        if (Session?.Fault != null)
            _reconnectController.Reset();
        if (_reconnectController.IsReconnectAvailable)
            _reconnectController.TryToReconnect();
        else
            Manager.OnLost(EConnector.Social);
    }

    internal override void OnReceive(INetworkSerializable message)
    {
        if (message is SC_PONG)
            _answeredPings++;
        else
            Manager.OnProgress();
        _reconnectController.OnReceive(message);
        switch (message)
        {
            case SC_RECONNECT_CONTROL_INIT when !_reconnectController.Initialize():
            case SC_ACK ack when !_reconnectController.OnAck(ack.lastReceivedIndex):
                Manager.StartAgain();
                break;
            case SC_RECONNECT_CONTROL_START resumed:
                OnResumed(resumed);
                break;
            case SC_NEED_CREATE_ACCOUNT:
                Manager.OnLoginEnd();
                break;
            case SC_LOGIN_END end:
                Info.SetServerRevision(end.revisionNum);
                _reconnectController.EstablishFirstLogin();
                Manager.OnLoginEnd();
                break;
            case SC_CREATE_ACCOUNT { result: EResultCS.Success } created:
                Info.SetCharacterId(created.characterId);
                // The new character exists now. A login after a lost connection must ask for this one, not for yet another.
                if (StaticNetworkInfo.LoginType == StaticNetworkInfo.ELoginType.CreateCharacter)
                {
                    StaticNetworkInfo.LoginType = StaticNetworkInfo.ELoginType.ChangeCharacter;
                    StaticNetworkInfo.CachedCharacterId = created.characterId;
                }
                Manager.ConnectUtilityWithGateway();
                break;
            case SC_CREATE_ACCOUNT:
                Manager.OnLoginEnd();
                break;
            case SC_CHANGE_CHARACTER_DATA character:
                Info.SetCharacterId(character.characterId);
                break;
        }
    }

    /// <summary>
    /// Whether the server has answered everything that was sent before a ping. It answers in order, so this is true once the ping's answer
    /// has been handled. If `ping` is null, a new ping is sent.
    /// </summary>
    internal bool HasAnswered(ref long? ping)
    {
        // Replies that are missing while the connection is lost may still come once the session is resumed.
        if (Status != ConnectStatus.SessionConnected || _reconnectController.IsComingBack)
            return false;
        if (ping is { } number)
            return _answeredPings >= number;
        Ping(Session!);
        ping = _sentPings;
        return false;
    }

    /// <summary>Pings a silent server, and gives the connection up when nothing comes back. Called in each frame.</summary>
    internal void CheckSilence()
    {
        if (Session is not { IsClosed: false } session)
            return;
        var now = GameClock.RealTime;
        var silence = session.Silence.TotalSeconds;
        // While messages arrive, there must be a network.
        if (silence >= 1)
            CheckNetwork(now);
        if (IsAwaitingPong(session))
        {
            if (now - _ping!.Value.At >= NetworkUtil.PingpongTimeSec)
                CutSilent(session);
        }
        else if (silence >= NetworkUtil.PingpongTimeSec || _isNetworkGone)
        {
            _isNetworkGone = false;
            Ping(session);
        }
    }

    // Cuts a connection on which the server is silent. If the server accepts connections but never replies, it hangs, and more attempts
    // would only keep the player waiting.
    private void CutSilent(Session session)
    {
        if (_reconnectController.CurrentState == ReconnectController.State.ReconnectHandshake)
            _reconnectController.EndAttempts();
        session.Cut();
    }

    private bool IsAwaitingPong(Session session) => _ping is { } ping && ping.Session == session && session.BytesHeard == ping.BytesHeard;

    private void Ping(Session session)
    {
        // Another ping does not extend the time that a silent server has to answer the first one.
        if (!IsAwaitingPong(session))
            _ping = (session, GameClock.RealTime, session.BytesHeard);
        session.Send(new CS_PING());
        _sentPings++;
    }

    // Asks on another thread whether there is a network, since the answer takes a moment.
    private void CheckNetwork(double now)
    {
        if (now - _networkCheckedAt < 1)
            return;
        _networkCheckedAt = now;
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    void IThreadPoolWorkItem.Execute() => _isNetworkGone = Session is { IsInsideMachine: false } && !Device.HasNetwork;

    private void OnResumed(SC_RECONNECT_CONTROL_START message)
    {
        if (message.result == EResultCS.Success && _reconnectController.Establish(message.lastReceivedIndex))
        {
            Manager.OnResumed(message.lastReceivedIndex);
            Game.OnReconnectEstablished();
        }
        // The server has forgotten the session, so the game logs in again.
        else if (message.result is not (EResultCS.FailedInvalidOneTimeKey or EResultCS.FailedInvalidCharacter))
            Manager.StartAgain();
    }

    /// <summary>
    /// Waits until the gateway answers, and then connects or logs in again. Goes on while a popup tells the player that all attempts have
    /// failed.
    /// </summary>
    internal void Search()
    {
        if (_isSearching)
            return;
        _isSearching = true;
        _search.Run(async token =>
        {
            await Manager.GatewayConnector.WaitUntilThere(token);
            _isGatewayThere = true;
            if (_reconnectController.IsReconnectAvailable)
                Manager.ConnectSocial();
            else
                Manager.StartAgain();
        });
    }

    private void EndSearch()
    {
        _search.Clear();
        _isSearching = _isGatewayThere = false;
    }

    private void RequestLogin()
    {
        ISocialAuthPacket login = LoginMode == ELoginMode.Guest ? new CS_GUEST_AUTH() : new CS_AUTH();
        login.SetData(Info.IdByPublisher, Info.IdNameByPublisher, Info.OneTimeKey, Manager.ClientInfo, Game.Language);
        Session!.Send((INetworkSerializable)login);
    }
}
