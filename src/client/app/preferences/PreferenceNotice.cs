using Engine;

namespace Verdanth;

/// <summary>
/// Tells the player what is wrong with the files of this device: each thing once, as soon as there is somebody in the game to read it.
/// </summary>
internal static class PreferenceNotice
{
    public static void Show([RowOf("UIPopup")] string popup)
    {
        if (Runtime.Part<Notices>().Told.Add(popup))
            ShowInGame(popup).Forget();
    }

    private static async Task ShowInGame(string popup)
    {
        await Wait.Until(static () =>
            GameStarter.IsInGame
            && GameManager.IsCreated
            && GameManager.Instance.IsEndLogin
            && UISceneManager.Instance.IsCurrentUISceneOfType<UIHUD>()
        );
        await UIManager.Instance.AskAsync(popup, Device.DataFolder);
    }

    private sealed class Notices : RuntimePart
    {
        public readonly HashSet<string> Told = [];
    }
}
