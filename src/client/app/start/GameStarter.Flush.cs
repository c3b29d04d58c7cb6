namespace Verdanth;

/// <summary>Tears the whole game down and starts it anew, also after a severe failure: no code repairs a running game.</summary>
public sealed partial class GameStarter
{
    private const string StartupScene = "GameStartup";
    private const string ReconnectScene = "GameReconnect";

    // The loading scene is shown after this time even if some of its images are still missing.
    private const double LongestPictureSeconds = 1;

    // How long the old game's last frame takes to fade out over the loading scene.
    private const double PictureFadeSeconds = 0.2;

    // The clouds of a reconnect open after this time even if the world is not ready.
    private const double LongestCloudSeconds = 20;

    /// <summary>The parameters of the last teardown; before the first one, those of a restart.</summary>
    public static FlushGameStateParam FlushGameStateParam => Game.FlushParam;

    /// <summary>Tears the game down and starts it again. Does nothing while another teardown runs.</summary>
    public static async Task FlushGameState(FlushGameStateParam param)
    {
        var game = Game;
        if (game.IsFlushProcessing)
            return;
        game.IsFlushProcessing = true;
        var flush = ++game.Flushes;
        var mode = param.FlushMode;
        game.FlushParam = param;
        try
        {
            if (mode == EFlushMode.Reconnect && !await IngameReconnector.CheckBwPatcher())
            {
                mode = EFlushMode.Restart;
                game.FlushParam = param.AsRestart();
            }
            // The loading scene may still be open from an earlier reconnect.
            if (param.LoadingSceneName is { } loading && Runtime.Current.Scenes.All.All(scene => scene.Name != loading))
                await FadeInto(loading);
            if (FindClouds(param) is { } clouds)
                await clouds.Close(default);
            // The picture fades before the game is torn down: few frames are shown meanwhile.
            else
                await Wait.RealSeconds(PictureFadeSeconds);
            if (Runtime.Current.IsEnding)
                return;
            await TearDown(mode, param.LoadingSceneName);
            await LoadStartupScene(param, mode);
        }
        finally
        {
            game.IsFlushProcessing = false;
        }

        switch (mode)
        {
            case EFlushMode.Restart:
                ExtraContextData.LastRestartUtc = GameClock.UtcNow;
                break;
            case EFlushMode.Reconnect:
                ExtraContextData.LastReconnectUtc = GameClock.UtcNow;
                await LogInAgain(() => flush == game.Flushes);
                break;
        }
    }

    /// <summary>Whether the clouds of a reconnect hide the whole screen.</summary>
    public static bool IsClouded => FindClouds(FlushGameStateParam) is { Cover: 1 };

    private static CloudCurtain? FindClouds(FlushGameStateParam param) =>
        Runtime
            .Current.Scenes.All.FirstOrDefault(scene => scene.Name == param.LoadingSceneName)
            ?.Roots.Select(static root => root.FindBelow<CloudCurtain>())
            .FirstOrDefault();

    // Opens the loading scene. The old game's last frame stays on the screen until all images of the loading scene are loaded.
    private static async Task FadeInto(string loadingScene)
    {
        Screen.KeepsPicture = true;
        try
        {
            await Runtime.Current.Scenes.LoadScene(loadingScene, additive: true);
            await Wait.NextFrame();
            await Wait.AtMost(Wait.Until(static () => !Assets.ArePicturesMissing), LongestPictureSeconds);
        }
        finally
        {
            Screen.KeepsPicture = false;
        }
    }

    /// <summary>Tears the game down when the program quits. A restart that is under way stops.</summary>
    internal static async Task EndAtQuit()
    {
        GameState = EGameState.WillQuit;
        Game.FlushParam = FlushGameStateParam.Quit();
        await TearDown(EFlushMode.Quit, null);
        StaticNetworkInfo.Reset();
    }

    // Ends first all work that could still call a manager, and then the managers: those that are no components, then the others, in each
    // group the newest first. An exception in one of them does not stop the rest.
    private static async Task TearDown(EFlushMode mode, string? loadingScene)
    {
        var game = Game;
        if (mode != EFlushMode.Quit)
            GameState = EGameState.WillRestart;
        Options.Simplification = Options.IsShowSimplificationUI = false;
        TimeSliceController.Instance.Clear();
        Guard(game.ExitSource.Cancel);
        if (loadingScene is not null)
            Tweens.KillAllBut(loadingScene);
        if (UIManager.IsCreated)
            Guard(UIManager.Instance.CloseAllAtExit);
        foreach (var manager in SingletonProperties.GetAllSingletons())
            Guard(manager.OnWillExit);
        game.Exit.Clear();
        SingletonProperties.EndSubscriptions(mode);
        VanillaSingletonBase.EndSubscriptions(mode);
        var scenes = Runtime.Current.Scenes;
        scenes.UnloadAllBut(loadingScene);
        BaseManagerObject.Clear();
        ObjectPool.Clear();
        Assets.CancelAwaited();
        // Lets cancelled work finish while the managers still exist. That work may load something new, so this is repeated until nothing is
        // left.
        do await Wait.Settled();
        while (scenes.UnloadAllBut(loadingScene) | Assets.CancelAwaited());
        // Drops the messages of the session that has just ended.
        TimeSliceController.Instance.Clear();
        ManagerRun.IsOver = true;
        VanillaSingletonBase.RestartVanillaSingletons(mode);
        GameController.DestroyAll(mode);
        game.HasRun = false;
        Instance?.Owner.DestroyNow();

        static void Guard(Action end)
        {
            try
            {
                end();
            }
            catch (Exception e)
            {
                Log.Exception(e, end.Target?.ToString());
            }
        }
    }

    private static async Task LoadStartupScene(FlushGameStateParam param, EFlushMode mode)
    {
        var scenes = Runtime.Current.Scenes;
        // The old game's objects are freed at the end of this frame, before the new game loads its own.
        await Wait.NextFrame();
        GC.Collect();
        await scenes.LoadScene(mode == EFlushMode.Reconnect ? ReconnectScene : StartupScene, additive: true);
        if (mode == EFlushMode.Restart && param.LoadingSceneName is { } loading)
            scenes.Unload(loading);
    }

    // Logs in again after a reconnect. The loading scene covers the screen until the world can be seen. If the login fails, the game
    // restarts.
    private static async Task LogInAgain(Func<bool> isLatest)
    {
        await Wait.Until(() => GameState == EGameState.Ingame || ThrewException.CurrentValue is not null || !isLatest());
        var isIn = isLatest() && GameState == EGameState.Ingame && await Login.LogIn(isReconnect: true, default) is { Success: true };
        if (!isLatest())
            return;
        Runtime.Current.Scenes.Unload(ReconnectScene);
        if (isIn && FindClouds(FlushGameStateParam) is { } clouds)
        {
            await Wait.AtMost(Wait.Until(() => !isLatest() || IsAnythingToSee()), LongestCloudSeconds);
            await clouds.Open(CancellationTokenOnGameExit);
        }
        if (!isLatest())
            return;
        Runtime.Current.Scenes.Unload(FlushGameStateParam.LoadingSceneName!);
        if (!isIn)
            FlushGameState(FlushGameStateParam.Restart()).Forget();
    }

    // Whether the world can be seen, or a popup that tells the player what is wrong.
    private static bool IsAnythingToSee() =>
        UISceneManager.Instance is { IsSceneChanging: false } scenes && scenes.IsCurrentSceneReady()
        || UIManager.Instance.GetLastOpenedPopup() is not null;
}
