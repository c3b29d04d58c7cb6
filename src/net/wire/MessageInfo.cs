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
public abstract class MessageInfo(string name, ushort id, MessageReading read)
{
    public string Name => name;
    public ushort Id => id;
    public MessagePrefix Prefix { get; } = Enum.Parse<MessagePrefix>(name.AsSpan(0, 2));

    /// The id of the one message that answers this one, or 0.
    public ushort Reply { get; init; }
    public MessageMarks Marks { get; init; }

    /// The least time between two sendings, in milliseconds.
    public int Gap { get; init; }

    /// Reads the fields that follow the id. The result counts only while the reader has no fault.
    public MessageReading Read => read;

    public abstract Type Type { get; }
    public abstract INetworkSerializable Create();
}

internal sealed class MessageInfo<T>(string name, ushort id, MessageReading read) : MessageInfo(name, id, read) where T : INetworkSerializable, new()
{
    public override Type Type => typeof(T);
    public override INetworkSerializable Create() => new T();
}
