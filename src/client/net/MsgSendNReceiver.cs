using NetworkMessage;
using OBase.Network;

namespace ClientNetwork;

/// <summary>A request together with what its reply is for.</summary>
public abstract class MsgReceiver(INetworkSerializable message)
{
    public INetworkSerializable Message => message;

    /// <summary>The callback shows a refusal itself, so the ordinary error is left out.</summary>
    public bool HandlesErrors { get; init; }

    internal abstract ushort Reply { get; }

    internal abstract void OnReceive(INetworkSerializable message);
}

public sealed class MsgSendNReceiver<T>(INetworkSerializable message, Action<T>? onReceived) : MsgReceiver(message)
    where T : INetworkSerializable
{
    internal override ushort Reply => MessageRegistry.Of<T>().Id;

    internal override void OnReceive(INetworkSerializable message) => onReceived?.Invoke((T)message);
}
