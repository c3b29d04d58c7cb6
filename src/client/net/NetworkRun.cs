using Engine;
using NetworkMessage;
using OBase.Network;
using Verdanth;
using Verdanth.Entries;

namespace ClientNetwork;

/// <summary>What the network keeps through every restart of the game, until the program ends.</summary>
public sealed class NetworkRun : RuntimePart
{
    public static NetworkRun Current => Runtime.Part<NetworkRun>();

    public ConnectionInfo ConnectionInfo { get; } = new();

    public MessageHandlers Handlers { get; } = new();

    /// <summary>The game around the connections.</summary>
    public NetworkGame Game { get; set; } = new GameConnection();

    /// <summary>Set by tests that step the clock; the realm shares it.</summary>
    public TrafficMeter? Meter { get; set; }

    /// <summary>Writes every message to the log, but for those that only keep the connection.</summary>
    public bool LogsTraffic { get; set; }

    internal void LogTraffic(string direction, INetworkSerializable message)
    {
        if (LogsTraffic && message is not (CS_ACK or SC_ACK or CS_PING or SC_PONG))
            Log.Info($"{direction} {message}");
    }

    protected override void Begin(Runtime runtime)
    {
        foreach (var feature in GameFeatures.All)
            feature.Bind(Handlers);
    }

    protected override void End() => StaticNetworkInfo.Reset();
}
