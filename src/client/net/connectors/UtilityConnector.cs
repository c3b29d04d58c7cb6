using OBase.Network;

namespace ClientNetwork;

/// <summary>The connection to the utility server. The player is not told of its failures, since it is tried again.</summary>
public sealed class UtilityConnector(NetworkManager manager) : Connector(manager, MessagePrefix.UC)
{
    public void Start() => Start(Info.UtilityIp, Info.UtilityPort);

    protected override void OnSessionConnected()
    {
        var login = new CU_AUTH();
        login.SetData(Info.IdByPublisher, Info.IdNameByPublisher, Info.OneTimeKeyForUtility, Manager.ClientInfo, Game.Language);
        Send(login);
    }

    /// <summary>Asks the gateway for a new login key, since each key may be valid only once.</summary>
    protected override void OnDisconnect() => After(NetworkUtil.UtilityReconnectRetrySec, Manager.ConnectUtilityWithGateway);

    protected override void OnSessionConnectFailed() => After(NetworkUtil.UtilityReconnectRetrySec, Start);

    internal override void OnReceive(INetworkSerializable message)
    {
        if (message is UC_AUTH { result: not EResultCS.Success })
            Session!.Close();
    }
}
