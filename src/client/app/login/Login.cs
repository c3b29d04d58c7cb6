using System.Security.Cryptography;
using System.Text;

namespace Verdanth;

/// <summary>Logs in to the servers, for the login screen and for a reconnect.</summary>
public static class Login
{
    /// <summary>
    /// Signs the player in, if that has not been done, and connects. A reconnect uses the data of the last login, and fails while the
    /// server is under maintenance. Returns null if the login ended before a connection was tried.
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

    // Returns a file name for the account that does not reveal its token.
    private static string AccountKey(string token) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(UILoginScene.GetIP() + token)));
}
