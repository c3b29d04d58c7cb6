namespace Verdanth;

/// <summary>Asks before a reconnect whether the game may go on with the program and the content that it has.</summary>
public static class IngameReconnector
{
    /// <summary>False when only a restart can help.</summary>
    public static async Task<bool> CheckBwPatcher()
    {
        using var block = UIManager.Instance.BlockInput(InputBlockUI.EStyle.TransparentIndicator, "The server configuration is fetched");
        return await ClientData.DownloadServerConfig() && await BWKelvarManager.Instance.Kelvar.IsCurrent();
    }
}
