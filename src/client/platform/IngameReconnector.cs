namespace Verdanth;

/// <summary>Asks before a reconnect whether the game may go on with the program and the content that it has.</summary>
public static class IngameReconnector
{
    /// <summary>False when only a restart can help, or must first tell the player what has become of the city.</summary>
    public static async Task<bool> CheckBwPatcher()
    {
        using var block = UIManager.Instance.BlockInput(InputBlockUI.EStyle.TransparentIndicator, "The server configuration is fetched");
        return await ClientData.DownloadServerConfig() && ClientData.Keeping is null && await BWKelvarManager.Instance.Kelvar.IsCurrent();
    }
}
