using OBase.Network;

namespace ClientNetwork;

/// <summary>Gets what a session receives, on the thread that receives it.</summary>
public interface IHandlerBinder
{
    void OnMessage(Session session, INetworkSerializable message);

    /// <summary>Called once when the connection has ended, after the last message.</summary>
    void OnClose(Session session);
}
