using OBase.Network;
using Verdanth;
using Verdanth.Entries;

namespace ClientNetwork;

/// <summary>Data of the network that outlives every restart of the game, until the program ends.</summary>
public sealed class NetworkRun : RuntimePart
{
    public static NetworkRun Current => Runtime.Part<NetworkRun>();

    public ConnectionInfo ConnectionInfo { get; } = new();

    public MessageHandlers Handlers { get; } = new();

    /// <summary>What the connections need of the game.</summary>
    public NetworkGame Game { get; set; } = new GameConnection();

    /// <summary>Counts the traffic under way between client and local servers, for tests that step the clock; null otherwise.</summary>
    public TrafficMeter? Meter { get; set; }

    /// <summary>Whether to log all messages, except those that only keep the connection alive.</summary>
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
