using Engine;

namespace Verdanth;

/// <summary>Tears the whole game down and builds it anew. Nothing is ever patched back together after a severe break.</summary>
public sealed partial class GameStarter
{
    private const string StartupScene = "GameStartup";
    private const string ReconnectScene = "GameReconnect";

    // Seconds for which the loading scene's pictures are waited for, and the world behind its clouds.
    private const double LongestFade = 1;
    private const double LongestCover = 20;

    /// <summary>Of the last teardown; a restart's at first.</summary>
    public static FlushGameStateParam FlushGameStateParam => Game.FlushParam;

    /// <summary>Does nothing while another one runs.</summary>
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
            // The login of an earlier reconnect may have left it there.
            if (param.LoadingSceneName is { } loading && Runtime.Current.Scenes.All.All(scene => scene.Name != loading))
                await FadeInto(loading);
            if (FindClouds(param) is { } clouds)
                await clouds.Close(default);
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

    /// <summary>Nothing is seen of the world but the clouds of a reconnect.</summary>
    public static bool IsClouded => FindClouds(FlushGameStateParam) is { Cover: 1 };

    private static CloudCurtain? FindClouds(FlushGameStateParam param) =>
        Runtime
            .Current.Scenes.All.FirstOrDefault(scene => scene.Name == param.LoadingSceneName)
            ?.Roots.Select(static root => root.FindBelow<CloudCurtain>())
            .FirstOrDefault();

    // The old game is seen until the scene that covers it is whole.
    private static async Task FadeInto(string loadingScene)
    {
        Screen.KeepsPicture = true;
        try
        {
            await Runtime.Current.Scenes.LoadScene(loadingScene, additive: true);
            await Wait.NextFrame();
            await Wait.AtMost(Wait.Until(static () => !Assets.ArePicturesMissing), LongestFade);
        }
        finally
        {
            Screen.KeepsPicture = false;
        }
    }

    /// <summary>The end of the program. A restart that is under way does not go on.</summary>
    internal static async Task EndAtQuit()
    {
        GameState = EGameState.WillQuit;
        Game.FlushParam = FlushGameStateParam.Quit();
        await TearDown(EFlushMode.Quit, null);
        StaticNetworkInfo.Reset();
    }

    /// <summary>
    /// Ends first all that could ask a manager for something, and then the managers: those without frame hooks, then the others, of each
    /// kind the youngest first. What fails keeps none of the others from ending.
    /// </summary>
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
        // What was cancelled comes to its end while there still is everything that it may ask for. What went on for a last time may have begun
        // something new.
        do await Wait.Settled();
        while (scenes.UnloadAllBut(loadingScene) | Assets.CancelAwaited());
        // Messages of the session that has just ended.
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
        // What the old game held is freed at the end of this frame, before the new one asks for its own.
        await Wait.NextFrame();
        GC.Collect();
        await scenes.LoadScene(mode == EFlushMode.Reconnect ? ReconnectScene : StartupScene, additive: true);
        if (mode == EFlushMode.Restart && param.LoadingSceneName is { } loading)
            scenes.Unload(loading);
    }

    // The loading scene covers the screen until the game is there again.
    private static async Task LogInAgain(Func<bool> isLatest)
    {
        await Wait.Until(() => GameState == EGameState.Ingame || ThrewException.CurrentValue is not null || !isLatest());
        var isIn = isLatest() && GameState == EGameState.Ingame && await Login.LogIn(isReconnect: true, default) is { Success: true };
        if (!isLatest())
            return;
        Runtime.Current.Scenes.Unload(ReconnectScene);
        if (isIn && FindClouds(FlushGameStateParam) is { } clouds)
        {
            await Wait.AtMost(Wait.Until(() => !isLatest() || IsAnythingToSee()), LongestCover);
            await clouds.Open(CancellationTokenOnGameExit);
        }
        if (!isLatest())
            return;
        Runtime.Current.Scenes.Unload(FlushGameStateParam.LoadingSceneName!);
        if (!isIn)
            FlushGameState(FlushGameStateParam.Restart()).Forget();
    }

    // The world, or what keeps the player out of it.
    private static bool IsAnythingToSee() =>
        UISceneManager.Instance is { IsSceneChanging: false } scenes && scenes.IsCurrentSceneReady()
        || UIManager.Instance.GetLastOpenedPopup() is not null;
}
