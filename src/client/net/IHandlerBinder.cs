using OBase.Network;

namespace ClientNetwork;

/// <summary>Where a session takes what it hears, from the thread that receives.</summary>
public interface IHandlerBinder
{
    void OnMessage(Session session, INetworkSerializable message);

    /// <summary>The connection has ended. Comes once, after the last message.</summary>
    void OnClose(Session session);
}
