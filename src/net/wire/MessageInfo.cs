using OBase.Network;

namespace NetworkMessage;

/// <summary>Who talks to whom, as the first two letters of a message's name tell.</summary>
public enum MessagePrefix
{
    /// <summary>Client to gateway and back.</summary>
    CG,
    GC,

    /// <summary>Client to game server and back.</summary>
    CS,
    SC,

    /// <summary>Client to utility server and back.</summary>
    CU,
    UC,

    /// <summary>Envelopes for other messages, either way.</summary>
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

/// <summary>What is known of a message's class without an instance.</summary>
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

    /// <summary>The id of the one message that answers this one, or 0.</summary>
    public ushort Reply { get; }
    public MessagePrefix Prefix { get; }
    public MessageMarks Marks { get; }

    /// <summary>The least time between two sendings, in milliseconds.</summary>
    public int Gap { get; }

    /// <summary>Reads the fields that follow the id. The result counts only while the reader has no fault.</summary>
    public MessageReading Read => _read ??= MessageRegistry.Reader(_place);

    /// <summary>A new message, complete enough to be sent.</summary>
    public INetworkSerializable Create() => MessageRegistry.Create(_place);
}
