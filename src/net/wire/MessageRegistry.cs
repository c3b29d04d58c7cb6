/*
 * Turns a table of names and a table of numbers, five for each name, into one `MessageInfo` per
 * message. `Find` goes from an id through `PlaceById` to that object. `Of<T>` searches by class
 * name once and keeps the result in `Cache<T>`.
 */
using OBase.Network;

namespace NetworkMessage;

/// <summary>Finds the `MessageInfo` of a message, by the message's id or by its class.</summary>
public static partial class MessageRegistry
{
    private const int FactsEach = 5;

    private static readonly MessageInfo[] Messages =
    [
        .. Names.Split(' ').Select((name, place) => new MessageInfo(place, name, Facts.Slice(place * FactsEach, FactsEach))),
    ];
    /// <summary>
    /// Must stay below `Messages`: static fields are set in text order, and `Places` reads that
    /// array. It holds place + 1, so that 0 can mean no message; the first message is stored as 1
    /// and found at `Messages[0]`.
    /// </summary>
    private static readonly ushort[] PlaceById = Places();

    public static ReadOnlySpan<MessageInfo> All => Messages;

    /// <summary>Returns null when no message has this id.</summary>
    public static MessageInfo? Find(ushort id) => PlaceById[id] is > 0 and var place ? Messages[place - 1] : null;

    public static MessageInfo Of<T>()
        where T : INetworkSerializable => Cache<T>.Info;

    public static MessageInfo Of(INetworkSerializable message) => Find(message.GetTypeNum())!;

    private static ushort[] Places()
    {
        var places = new ushort[ushort.MaxValue + 1];
        for (int i = 0; i < Messages.Length; i++)
            places[Messages[i].Id] = (ushort)(i + 1);
        return places;
    }

    private static class Cache<T>
    {
        public static readonly MessageInfo Info = Messages.First(info => info.Name == typeof(T).Name);
    }
}
