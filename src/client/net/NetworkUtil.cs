using System.Net;
using System.Net.Sockets;
using NetworkMessage;

namespace ClientNetwork;

/// <summary>The network's limits, and what the client tells of the device.</summary>
public static class NetworkUtil
{
    public const double ConnectionTimeOutSec = 10;

    /// <summary>Silence before the game server is asked whether it is there, and again before the connection is given up.</summary>
    public const double PingpongTimeSec = 5;

    public const double ReconnectIntervalSec = 2;
    public const double UtilityReconnectRetrySec = 5;

    /// <summary>How long a login may stand still.</summary>
    public const double LoginLimitSec = 20;

    /// <summary>How long a request may wait for its reply.</summary>
    public const double ReplyLimitSec = 5;

    /// <summary>The address itself or the first one of that name, IPv4 before IPv6; null when there is none.</summary>
    public static async Task<IPAddress?> GetIPAddress(string address, CancellationToken token)
    {
        if (IPAddress.TryParse(address, out var known))
            return known;
        var found = await Dns.GetHostAddressesAsync(address, token).ConfigureAwait(false);
        return found.FirstOrDefault(ip => ip.AddressFamily == AddressFamily.InterNetwork) ?? found.FirstOrDefault();
    }

    public static EDeviceType GetRuntimePlatform() => OperatingSystem.IsWindows() ? EDeviceType.Windows : EDeviceType.Unknown;

    // The servers know stores and account platforms by these numbers.
    public static int GetMarketType() => 1;

    public static int GetPlatformType() => 3;
}
