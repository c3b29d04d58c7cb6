namespace Verdanth;

/// <summary>Tells the player of faults in the files of preferences: of each fault once, as soon as the player is in the game.</summary>
internal static class PreferenceNotice
{
    /// <param name="isOver">Checked before the notice is shown: true when the fault has been repaired meanwhile, so that no notice is needed.</param>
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
