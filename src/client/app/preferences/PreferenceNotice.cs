using Engine;

namespace Verdanth;

/// <summary>
/// Tells the player what is wrong with the files of this device: each thing once, as soon as there is somebody in the game to read it.
/// </summary>
internal static class PreferenceNotice
{
    public static void Show([RowOf("UIToast")] string toast)
    {
        if (Runtime.Part<Notices>().Told.Add(toast))
            ShowInGame(toast).Forget();
    }

    private static async Task ShowInGame(string toast)
    {
        await Wait.Until(static () =>
            GameStarter.IsInGame
            && GameManager.IsCreated
            && GameManager.Instance.IsEndLogin
            && UISceneManager.Instance.IsCurrentUISceneOfType<UIHUD>()
        );
        UIToastManager.Instance.ShowToast(toast);
    }

    private sealed class Notices : RuntimePart
    {
        public readonly HashSet<string> Told = [];
    }
}
