using OBase.Network;

namespace ClientNetwork;

/// Where a session takes what it hears, from the thread that receives.
public interface IHandlerBinder
{
    void OnMessage(Session session, INetworkSerializable message);

    /// The connection has ended. Comes once, after the last message.
    void OnClose(Session session);
}
