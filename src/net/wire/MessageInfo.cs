using OBase.Network;

namespace NetworkMessage;

/// Who talks to whom, as the first two letters of a message's name tell.
public enum MessagePrefix
{
    /// Client to gateway and back.
    CG, GC,
    /// Client to game server and back.
    CS, SC,
    /// Client to utility server and back.
    CU, UC,
    /// Envelopes for other messages, either way.
    EE,
}

[Flags]
public enum MessageMarks
{
    None,
    AllowGuest = 1,
    IgnoreFlowControl = 2,
    IgnoreReconnect = 4,
}

public delegate INetworkSerializable MessageReading(ref WireReader reader);

/// What is known of a message's class without an instance.
public sealed class MessageInfo
{
    private readonly int _place;
    private MessageReading? _read;

    internal MessageInfo(int place, string name, ReadOnlySpan<ushort> facts)
    {
        _place = place;
        Name = name;
        (Id, Reply, Prefix, Marks, Gap) = (facts[0], facts[1], (MessagePrefix)facts[2], (MessageMarks)facts[3], facts[4]);
    }

    public string Name { get; }
    public ushort Id { get; }

    /// The id of the one message that answers this one, or 0.
    public ushort Reply { get; }
    public MessagePrefix Prefix { get; }
    public MessageMarks Marks { get; }

    /// The least time between two sendings, in milliseconds.
    public int Gap { get; }

    /// Reads the fields that follow the id. The result counts only while the reader has no fault.
    public MessageReading Read => _read ??= MessageRegistry.Reader(_place);

    /// A new message, complete enough to be sent.
    public INetworkSerializable Create() => MessageRegistry.Create(_place);
}
