using OBase.Network;

namespace NetworkMessage;

/// <summary>Tells a session how to treat a message that it sends or receives.</summary>
public static class NetworkMessageExtensions
{
    public static bool IsAllowGuest(this INetworkSerializable message) => Has(message, MessageMarks.AllowGuest);

    public static bool IsIgnoreFlowControl(this INetworkSerializable message) => Has(message, MessageMarks.IgnoreFlowControl);

    public static bool IsIgnoreReconnect(this INetworkSerializable message) => Has(message, MessageMarks.IgnoreReconnect);

    /// <summary>The least time between two sendings of this request, in milliseconds.</summary>
    public static long GetPacketTime(this INetworkSerializable message) => MessageRegistry.Of(message).Gap;

    private static bool Has(INetworkSerializable message, MessageMarks mark) => (MessageRegistry.Of(message).Marks & mark) != 0;
}

/// <summary>Finds the reply that belongs to a request.</summary>
public static class MessagePair
{
    public static bool IsPairType(INetworkSerializable message) => GetPairType(message) != 0;

    /// <summary>Returns the id of the message that replies to this request, or 0 when none does.</summary>
    public static ushort GetPairType(INetworkSerializable message) => MessageRegistry.Of(message).Reply;
}

/// <summary>A reply that tells whether its request succeeded.</summary>
public interface IHasResult
{
    EResultCS Result { get; set; }
}
