using ClientNetwork;
using Realm;

namespace Verdanth;

internal static class GameServers
{
    /// <summary>Makes the game log in to this realm, and fetch its configuration there.</summary>
    public static void Use(RealmHost realm)
    {
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{realm.ConfigPort}";
    }
}
