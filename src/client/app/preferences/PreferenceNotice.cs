using Engine;

namespace Verdanth;

/// <summary>
/// Tells the player what is wrong with the files of this device: each thing once, as soon as there is somebody in the game to read it.
/// </summary>
internal static class PreferenceNotice
{
    /// <param name="isOver">Whether it has been put right before there was anybody to read of it.</param>
    public static void Show([RowOf("UIPopup")] string popup, Func<bool>? isOver = null)
    {
        if (Runtime.Part<Notices>().Told.Add(popup))
            ShowInGame(popup, isOver).Forget();
    }

    private static async Task ShowInGame(string popup, Func<bool>? isOver)
    {
        await Wait.Until(static () =>
            GameStarter.IsInGame
            && GameManager.IsCreated
            && GameManager.Instance.IsEndLogin
            && UISceneManager.Instance.IsCurrentUISceneOfType<UIHUD>()
        );
        if (isOver?.Invoke() == true)
            Runtime.Part<Notices>().Told.Remove(popup);
        else
            await UIManager.Instance.AskAsync(popup, Device.DataFolder);
    }

    private sealed class Notices : RuntimePart
    {
        public readonly HashSet<string> Told = [];
    }
}
