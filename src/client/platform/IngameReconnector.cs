namespace Verdanth;

/// Asks before a reconnect whether the game may go on with the content that it has.
public static class IngameReconnector
{
    /// False when only a restart can help.
    public static Task<bool> CheckBwPatcher() => ClientData.DownloadServerConfig();
}
