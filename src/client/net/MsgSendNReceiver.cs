using OBase.Network;

namespace ClientNetwork;

/// <summary>A request together with the callback for its reply.</summary>
public abstract class MsgReceiver(INetworkSerializable message)
{
    public INetworkSerializable Message => message;

    /// <summary>True when the callback tells the player of a refusal itself. The ordinary error popup is then left out.</summary>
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
