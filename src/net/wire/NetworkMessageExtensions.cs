using OBase.Network;

namespace NetworkMessage;

/// <summary>What a session asks of a message before it sends or acknowledges it.</summary>
public static class NetworkMessageExtensions
{
    public static bool IsAllowGuest(this INetworkSerializable message) => Has(message, MessageMarks.AllowGuest);

    public static bool IsIgnoreFlowControl(this INetworkSerializable message) => Has(message, MessageMarks.IgnoreFlowControl);

    public static bool IsIgnoreReconnect(this INetworkSerializable message) => Has(message, MessageMarks.IgnoreReconnect);

    /// <summary>The least time between two sendings of this request, in milliseconds.</summary>
    public static long GetPacketTime(this INetworkSerializable message) => MessageRegistry.Of(message).Gap;

    private static bool Has(INetworkSerializable message, MessageMarks mark) => (MessageRegistry.Of(message).Marks & mark) != 0;
}

/// <summary>Requests that one particular message answers.</summary>
public static class MessagePair
{
    public static bool IsPairType(INetworkSerializable message) => GetPairType(message) != 0;

    /// <summary>The id of the answer, or 0.</summary>
    public static ushort GetPairType(INetworkSerializable message) => MessageRegistry.Of(message).Reply;
}

/// <summary>A message that tells how a request went.</summary>
public interface IHasResult
{
    EResultCS Result { get; set; }
}
