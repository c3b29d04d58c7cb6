using OBase.Network;

namespace ClientNetwork;

/// <summary>The connection to the gateway, which knows the account and sends the addresses of the other servers.</summary>
public sealed class GatewayConnector(NetworkManager manager) : Connector(manager, MessagePrefix.GC)
{
    public enum EConnectionMode
    {
        Auth,

        /// <summary>Logs in for a new character on a chosen server.</summary>
        AuthWithCreate,

        /// <summary>Only asks for a utility server, which the game needs for letters, other kingdoms and early warnings.</summary>
        Utility,
    }

    private EConnectionMode _connectionMode;
    private bool _awaitsUtility;

    public void Start(string address, ushort port, EConnectionMode mode)
    {
        _connectionMode = mode;
        _awaitsUtility = true;
        Start(address, port);
    }

    /// <summary>
    /// Tries to reach the gateway every two seconds, until it answers a message. Being connected is not enough: the operating system
    /// accepts connections even for a program that hangs.
    /// </summary>
    public async Task WaitUntilThere(CancellationToken token)
    {
        while (true)
        {
            Start(Info.GatewayIp, Info.GatewayPort, EConnectionMode.Utility);
            await Wait.Until(() => !_awaitsUtility || Status == ConnectStatus.SessionClosed, token);
            if (!_awaitsUtility)
                return;
            await Wait.RealSeconds(NetworkUtil.ReconnectIntervalSec, token);
        }
    }

    protected override void OnSessionConnected()
    {
        Manager.OnProgress();
        var device = NetworkUtil.GetRuntimePlatform();
        if (_connectionMode == EConnectionMode.Utility)
        {
            var question = new CG_RECONNECT_UTILITY();
            question.SetData(Info.IdByPublisher, Info.IdNameByPublisher, Info.BPToken, Info.BPACode, Info.CharacterId, device);
            Send(question);
            After(NetworkUtil.ConnectionTimeOutSec, OnUtilityUnanswered);
            return;
        }
        var (character, server) = Target();
        var revision = Game.Revision;
        IGatewayAuthPacket login = _connectionMode == EConnectionMode.AuthWithCreate ? new CG_AUTH_WITH_CREATE() : new CG_AUTH();
        login.SetData(
            Info.IdByPublisher,
            Info.IdNameByPublisher,
            Info.BPToken,
            Info.BPACode,
            device,
            revision.Client,
            revision.Resource,
            character,
            server
        );
        Send((INetworkSerializable)login);
    }

    protected override void OnSessionConnectFailed() => OnDisconnect();

    // Once the gateway has answered, its connection is no longer needed, and its loss does no harm.
    protected override void OnDisconnect()
    {
        if (_awaitsUtility)
            AskAgain();
        Manager.OnLost(EConnector.Gateway);
    }

    internal override void OnReceive(INetworkSerializable message)
    {
        switch (message)
        {
            case GC_AUTH { result: EResultCS.Success } auth:
                Info.SetSocialInfo(auth.socialPublicIp, auth.socialListenPort, auth.oneTimeKey, auth.socialServerId);
                Manager.OnAuthSuccess();
                break;
            case GC_REGISTER_UTILITY { result: EResultCS.Success } utility:
                _awaitsUtility = false;
                Info.SetUtilityInfo(utility.utilityPublicIp, utility.utilityListenPort, utility.oneTimeKey);
                Manager.ConnectUtility();
                break;
            case GC_REGISTER_UTILITY:
                _awaitsUtility = false;
                AskAgain();
                break;
        }
    }

    private void OnUtilityUnanswered()
    {
        if (_awaitsUtility)
            AskAgain();
    }

    private void AskAgain() => After(NetworkUtil.UtilityReconnectRetrySec, Manager.ConnectUtilityWithGateway);

    // Returns the character and the server to ask for at a login. 0 lets the gateway choose.
    private (long Character, int Server) Target() =>
        StaticNetworkInfo.LoginType switch
        {
            StaticNetworkInfo.ELoginType.ChangeCharacter => (StaticNetworkInfo.CachedCharacterId, StaticNetworkInfo.CachedSocialServerId),
            StaticNetworkInfo.ELoginType.CreateCharacter => (0, StaticNetworkInfo.CachedSocialServerId),
            _ => (Info.GetLocalSavedCharacterId(), Info.SocialServerId),
        };
}
