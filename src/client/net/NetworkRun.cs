using Engine;
using NetworkMessage;
using OBase.Network;

namespace ClientNetwork;

/// What the network keeps through every restart of the game, until the program ends.
public sealed class NetworkRun : RuntimePart
{
    public static NetworkRun Current => Runtime.Part<NetworkRun>();

    public ConnectionInfo ConnectionInfo { get; } = new();

    public MessageHandlers Handlers { get; } = new();

    /// The game around the connections.
    public NetworkGame Game { get; set; } = new();

    /// Set by tests that step the clock; the realm shares it.
    public TrafficMeter? Meter { get; set; }

    /// Writes every message to the log, but for those that only keep the connection.
    public bool LogsTraffic { get; set; }

    internal void LogTraffic(string direction, INetworkSerializable message)
    {
        if (LogsTraffic && message is not (CS_ACK or SC_ACK or CS_PING or SC_PONG)) Log.Info($"{direction} {message}");
    }

    protected override void Begin(Runtime runtime) => PacketHandler.BindAll(Handlers);

    protected override void End() => StaticNetworkInfo.Reset();
}
