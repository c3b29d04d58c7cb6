using System.Security.Cryptography;
using System.Text;
using Engine;

namespace Verdanth;

/// <summary>The way to the servers: the title goes it, and a reconnect by itself.</summary>
public static class Login
{
    /// <summary>
    /// Signs the player in, unless that has been done, and connects. A reconnect logs in as the last time, and not while the game server rests.
    /// Null when the way ended before there was a connection.
    /// </summary>
    public static async Task<ConnectionResult?> LogIn(bool isReconnect, CancellationToken token)
    {
        var (platform, network) = (BWKelvarManager.Instance, NetworkManager.Instance);
        if (platform.LoginType == 0)
        {
            if (await platform.Initialize() != EPlatformResult.Success)
                return null;
            if (isReconnect && await platform.CheckMaintenance(network.SocialServerId.ToString()) != EPlatformResult.Success)
                return null;
            token.ThrowIfCancellationRequested();
            platform.ShowPromotion(BWKelvarManager.EBannerID.applaunch);
        }
        if (isReconnect)
            return await network.Connect(GatewayConnector.EConnectionMode.Auth);
        OrvekPlayerPrefs.LoadUnique(AccountKey(platform.BPToken));
        return await Connect(network);
    }

    private static Task<ConnectionResult> Connect(NetworkManager network) =>
        StaticNetworkInfo.LoginType switch
        {
            StaticNetworkInfo.ELoginType.CreateCharacter => network.Connect(
                StaticNetworkInfo.CachedGatewayServerIP,
                StaticNetworkInfo.CachedAccountId,
                GatewayConnector.EConnectionMode.AuthWithCreate
            ),
            StaticNetworkInfo.ELoginType.ChangeCharacter => network.Connect(
                StaticNetworkInfo.CachedGatewayServerIP,
                StaticNetworkInfo.CachedAccountId,
                GatewayConnector.EConnectionMode.Auth
            ),
            _ => network.Connect(UILoginScene.GetIP(), "", GatewayConnector.EConnectionMode.Auth),
        };

    // Names the account's file without giving the token away.
    private static string AccountKey(string token) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(UILoginScene.GetIP() + token)));
}
