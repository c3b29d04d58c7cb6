using System.Net;
using System.Net.Sockets;

namespace ClientNetwork;

/// <summary>The network's time limits, and the client's data about its device.</summary>
public static class NetworkUtil
{
    public const double ConnectionTimeOutSec = 10;

    /// <summary>
    /// A game server that is silent for this time gets a ping. The connection is given up when the ping is not answered for the same time.
    /// </summary>
    public const double PingpongTimeSec = 5;

    public const double ReconnectIntervalSec = 2;
    public const double UtilityReconnectRetrySec = 5;

    /// <summary>A login fails after this time without progress.</summary>
    public const double LoginLimitSec = 20;

    /// <summary>A request may wait this long for its reply.</summary>
    public const double ReplyLimitSec = 5;

    /// <summary>
    /// Returns the address itself, or the first address of a host's name, IPv4 before IPv6. Null when the name has no address; throws a
    /// `SocketException` when it is unknown.
    /// </summary>
    public static async Task<IPAddress?> GetIPAddress(string address, CancellationToken token)
    {
        if (IPAddress.TryParse(address, out var known))
            return known;
        var found = await Dns.GetHostAddressesAsync(address, token).ConfigureAwait(false);
        return found.FirstOrDefault(ip => ip.AddressFamily == AddressFamily.InterNetwork) ?? found.FirstOrDefault();
    }

    public static EDeviceType GetRuntimePlatform() => OperatingSystem.IsWindows() ? EDeviceType.Windows : EDeviceType.Unknown;

    // The number by which the servers know the store.
    public static int GetMarketType() => 1;

    // The number by which the servers know the account platform.
    public static int GetPlatformType() => 3;
}
