using OBase.Network;

namespace ClientNetwork;

/// <summary>
/// Says who handles the messages of one subject. Each feature has one such class and names it in `BindAll`. A handler
/// looks its managers up when it is called, since they change with every restart of the game.
/// </summary>
public abstract class PacketHandler
{
    private MessageHandlers _handlers = null!;

    /// <summary>Calls `On` for every message of the subject.</summary>
    protected abstract void Bind();

    /// <summary>Runs on the main thread, in the order of arrival. A message has one handler; a second one is refused.</summary>
    protected void On<T>(Action<T> handler)
        where T : INetworkSerializable => _handlers.Add(handler);

    internal static void BindAll(MessageHandlers handlers)
    {
        PacketHandler[] subjects =
        [
            new AccountPacketHandler(),
            new PlayerPacketHandler(),
            new MapPacketHandler(),
            new CityPacketHandler(),
            new WorkPacketHandler(),
        ];
        foreach (var subject in subjects)
        {
            subject._handlers = handlers;
            subject.Bind();
        }
    }
}
