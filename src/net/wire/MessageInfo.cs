using OBase.Network;

namespace NetworkMessage;

/// <summary>The sender and the receiver of a message: the first two letters of its name.</summary>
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

    /// <summary>A message that contains another message, or a part of one. Client and servers send these.</summary>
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

/// <summary>What is known of a message's class: its id, its name, its reply and how to read it.</summary>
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

    /// <summary>The id of the message that replies to this one, or 0.</summary>
    public ushort Reply { get; }
    public MessagePrefix Prefix { get; }
    public MessageMarks Marks { get; }

    /// <summary>The least time between two sendings of this message, in milliseconds.</summary>
    public int Gap { get; }

    /// <summary>Reads the fields that follow the message's id. The message is valid only if the reader's `Fault` is still null.</summary>
    public MessageReading Read => _read ??= MessageRegistry.Reader(_place);

    /// <summary>Creates a message whose lists and records are not null, so that it can be sent.</summary>
    public INetworkSerializable Create() => MessageRegistry.Create(_place);
}
