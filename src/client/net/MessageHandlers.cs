using NetworkMessage;
using OBase.Network;

namespace ClientNetwork;

/// <summary>Who handles which message, by the message's id, and which refusals are told by others than the ordinary error.</summary>
public sealed class MessageHandlers
{
    private readonly Dictionary<ushort, Action<INetworkSerializable>> _handlers = [];
    private readonly Dictionary<ushort, EResultCS[]> _ownRefusals = [];

    /// <summary>Null when nobody does; the message then only reaches those who await it.</summary>
    public Action<INetworkSerializable>? this[ushort id] => _handlers.GetValueOrDefault(id);

    public void Add<T>(Action<T> handler)
        where T : INetworkSerializable
    {
        var info = MessageRegistry.Of<T>();
        if (!_handlers.TryAdd(info.Id, message => handler((T)message)))
            throw new InvalidOperationException($"{info.Name} is handled twice");
    }

    /// <summary>The message's feature tells the player of these refusals by itself; none named: of all.</summary>
    public void TellRefusals<T>(params EResultCS[] codes)
        where T : INetworkSerializable => _ownRefusals[MessageRegistry.Of<T>().Id] = codes;

    /// <summary>The ordinary error is left out.</summary>
    public bool TellsRefusal(ushort id, EResultCS code) =>
        _ownRefusals.TryGetValue(id, out var codes) && (codes.Length == 0 || codes.Contains(code));
}
