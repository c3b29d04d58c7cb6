using OBase.Network;

namespace NetworkMessage;

/// What a session asks of a message before it sends or acknowledges it.
public static class NetworkMessageExtensions
{
    public static bool IsAllowGuest(this INetworkSerializable message) => Has(message, MessageMarks.AllowGuest);

    public static bool IsIgnoreFlowControl(this INetworkSerializable message) => Has(message, MessageMarks.IgnoreFlowControl);

    public static bool IsIgnoreReconnect(this INetworkSerializable message) => Has(message, MessageMarks.IgnoreReconnect);

    /// The least time between two sendings of this request, in milliseconds.
    public static long GetPacketTime(this INetworkSerializable message) => MessageRegistry.Of(message).Gap;

    private static bool Has(INetworkSerializable message, MessageMarks mark) => (MessageRegistry.Of(message).Marks & mark) != 0;
}

/// Requests that one particular message answers.
public static class MessagePair
{
    public static bool IsPairType(INetworkSerializable message) => GetPairType(message) != 0;

    /// The id of the answer, or 0.
    public static ushort GetPairType(INetworkSerializable message) => MessageRegistry.Of(message).Reply;
}

/// A message that tells how a request went.
public interface IHasResult
{
    EResultCS Result { get; set; }
}
