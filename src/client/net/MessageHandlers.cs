using NetworkMessage;
using OBase.Network;

namespace ClientNetwork;

/// <summary>Who handles which message, by the message's id.</summary>
public sealed class MessageHandlers
{
    private readonly Action<INetworkSerializable>?[] _handlers = new Action<INetworkSerializable>?[ushort.MaxValue + 1];

    /// <summary>Null when nobody does; the message then only reaches those who await it.</summary>
    public Action<INetworkSerializable>? this[ushort id] => _handlers[id];

    public void Add<T>(Action<T> handler)
        where T : INetworkSerializable
    {
        var info = MessageRegistry.Of<T>();
        if (_handlers[info.Id] != null)
            throw new InvalidOperationException($"{info.Name} is handled twice");
        _handlers[info.Id] = message => handler((T)message);
    }
}
