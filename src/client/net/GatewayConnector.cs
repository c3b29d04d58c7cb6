/*
 * Logs in at the gateway or asks it for a utility server, depending on the mode given to `Start`.
 * When the session is connected, `OnSessionConnected` sends the one request of that mode.
 * `OnReceive` stores the addresses and one-time keys from the answers in `Info` and then lets
 * `Manager` go on. A refused login matches no case here and is dealt with by
 * `HandlerBinder.OnFailure`, which in turn leaves a refused utility request to the retry here.
 */
using NetworkMessage;
using OBase.Network;

namespace ClientNetwork;

/// The way to the gateway, which knows the account and names the other servers.
public sealed class GatewayConnector(NetworkManager manager) : Connector(manager, MessagePrefix.GC)
{
    public enum EConnectionMode
    {
        Auth,
        /// For a new character on a chosen server.
        AuthWithCreate,
        /// Only asks for a utility server.
        Utility,
    }

    private EConnectionMode _connectionMode;
    /// <summary>
    /// True from `Start` until the gateway has answered about the utility server, with success or
    /// refusal. While it is true, losing the connection leads to a new request.
    /// </summary>
    private bool _awaitsUtility;

    public void Start(string address, ushort port, EConnectionMode mode)
    {
        _connectionMode = mode;
        // Set before connecting, because a failed attempt also ends in `OnDisconnect`, which reads
        // it.
        _awaitsUtility = true;
        Start(address, port);
    }

    protected override void OnSessionConnected()
    {
        var (device, target) = (NetworkUtil.GetRuntimePlatform(), Target());
        var revision = Game.Revision;
        Manager.OnProgress();
        // A utility request names the character in `Info`, not the one from `Target`, and carries
        // no revisions.
        Send(_connectionMode switch
        {
            EConnectionMode.Utility => new CG_RECONNECT_UTILITY
            {
                publishserId = Info.IdByPublisher,
                bpToken = Info.BPToken,
                bpaCode = Info.BPACode,
                characterId = Info.CharacterId,
                deviceType = device,
            },
            EConnectionMode.AuthWithCreate => new CG_AUTH_WITH_CREATE
            {
                publishserId = Info.IdByPublisher,
                bpToken = Info.BPToken,
                bpaCode = Info.BPACode,
                serverId = target.Server,
                deviceType = device,
                binaryRevision = revision.Client,
                resourceRevision = revision.Resource,
            },
            _ => new CG_AUTH
            {
                publishserId = Info.IdByPublisher,
                bpToken = Info.BPToken,
                bpaCode = Info.BPACode,
                characterId = target.Character,
                deviceType = device,
                binaryRevision = revision.Client,
                resourceRevision = revision.Resource,
            },
        });
    }

    protected override void OnSessionConnectFailed() => OnDisconnect();

    // After the gateway's answers its connection is of no more use, so its loss is none.
    protected override void OnDisconnect()
    {
        if (_awaitsUtility) AskAgain();
        Manager.OnLost(EConnector.Gateway);
    }

    internal override void OnReceive(INetworkSerializable message)
    {
        switch (message)
        {
            case GC_AUTH { result: EResultCS.Success } auth:
                // Stored before `Manager` is told of the success. `_awaitsUtility` stays true,
                // since the utility server comes in a separate message.
                Info.SetSocialInfo(auth.socialPublicIp, auth.socialListenPort, auth.oneTimeKey, auth.socialServerId);
                Manager.OnAuthSuccess();
                break;
            case GC_REGISTER_UTILITY { result: EResultCS.Success } utility:
                _awaitsUtility = false;
                Info.SetUtilityInfo(utility.utilityPublicIp, utility.utilityListenPort, utility.oneTimeKey);
                Manager.ConnectUtility();
                break;
            case GC_REGISTER_UTILITY:
                // Cleared before asking again, or the loss of this connection would schedule a
                // second request beside this one.
                _awaitsUtility = false;
                AskAgain();
                break;
        }
    }

    private void AskAgain() => After(NetworkUtil.UtilityReconnectRetrySec, Manager.ConnectUtilityWithGateway);

    /// The character and the server that a login asks for; 0 leaves them to the gateway.
    private (long Character, int Server) Target() => StaticNetworkInfo.LoginType switch
    {
        StaticNetworkInfo.ELoginType.ChangeCharacter => (StaticNetworkInfo.CachedCharacterId, StaticNetworkInfo.CachedSocialServerId),
        StaticNetworkInfo.ELoginType.CreateCharacter => (0, StaticNetworkInfo.CachedSocialServerId),
        _ => (Info.GetLocalSavedCharacterId(), Info.SocialServerId),
    };
}
