namespace Verdanth;

/// <summary>Checks before a reconnect whether the game can go on with its present program and content.</summary>
public static class IngameReconnector
{
    /// <summary>
    /// Returns false when the game must restart instead of reconnecting: to load newer content, to tell the player of a problem with the
    /// saved city, or because the server configuration could not be fetched.
    /// </summary>
    public static async Task<bool> CheckBwPatcher()
    {
        using var block = UIManager.Instance.BlockInput(InputBlockUI.EStyle.TransparentIndicator, "The server configuration is fetched");
        return await ClientData.DownloadServerConfig() && ClientData.Keeping is null && await BWKelvarManager.Instance.Kelvar.IsCurrent();
    }
}
