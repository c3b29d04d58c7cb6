using OBase.Network;

namespace ClientNetwork;

/// <summary>The handler of each message, by the message's id, and the refusals that features show to the player themselves.</summary>
public sealed class MessageHandlers
{
    private readonly Dictionary<ushort, Action<INetworkSerializable>> _handlers = [];
    private readonly Dictionary<ushort, EResultCS[]> _ownRefusals = [];

    /// <summary>The handler of a message; null if it has none. The message then only reaches the code that awaits it.</summary>
    public Action<INetworkSerializable>? this[ushort id] => _handlers.GetValueOrDefault(id);

    public void Add<T>(Action<T> handler)
        where T : INetworkSerializable
    {
        var info = MessageRegistry.Of<T>();
        if (!_handlers.TryAdd(info.Id, message => handler((T)message)))
            throw new InvalidOperationException($"{info.Name} is handled twice");
    }

    /// <summary>
    /// Turns off the ordinary error popup for these codes in the reply `T`, since a feature tells the player itself. Without codes, this
    /// holds for all refusals in that reply.
    /// </summary>
    public void TellRefusals<T>(params EResultCS[] codes)
        where T : INetworkSerializable => _ownRefusals[MessageRegistry.Of<T>().Id] = codes;

    /// <summary>Whether a feature tells the player of this refusal, instead of the ordinary error popup.</summary>
    public bool TellsRefusal(ushort id, EResultCS code) =>
        _ownRefusals.TryGetValue(id, out var codes) && (codes.Length == 0 || codes.Contains(code));
}
