using R3;

namespace Verdanth;

/// <summary>The running game's state, for all features. It outlives each teardown; only the `GameStarter` object is replaced.</summary>
public sealed partial class GameStarter
{
    public enum EGameState
    {
        None,
        Loading,
        Ingame,
        WillQuit,
        WillRestart,
    }

    public enum EEnginePlaySceneType
    {
        GameMain,
        TroopEffectTest,
    }

    private static GameRun Game => Runtime.Part<GameRun>();

    /// <summary>The present `GameStarter`; null between a teardown and the next start.</summary>
    public static GameStarter? Instance => Game.Starter.OrNull();

    public static EGameState GameState
    {
        get => Game.State;
        internal set => Game.State = value;
    }

    /// <summary>
    /// True while the game is being torn down. Asking for a manager that has ended then throws, and views skip their clean-up.
    /// </summary>
    public static bool GameWillExit => GameState is EGameState.WillQuit or EGameState.WillRestart;

    public static bool IsInGame => GameState == EGameState.Ingame && !Game.IsFlushProcessing;

    /// <summary>Whether a `GameStarter` has been created since the last teardown.</summary>
    [Listed]
    public static bool GameRan => Game.HasRun;

    /// <summary>Whether the game was torn down and started again since the program began.</summary>
    public static bool HasRestarted => Game.Flushes > 0;

    /// <summary>
    /// True only for a moment after the program stood still, because the computer slept or somebody dragged the window: until
    /// `Runtime.Resumed` is raised.
    /// </summary>
    [Listed]
    public static bool GamePaused => Game.IsPaused;

    /// <summary>The start step that runs now; null before the first and after the last.</summary>
    public static ReadOnlyReactiveProperty<IGameStartStep?> CurrentStep => Game.CurrentStep;

    /// <summary>The exception that stopped the start; null while there is none.</summary>
    public static ReadOnlyReactiveProperty<Exception?> ThrewException => Game.ThrewException;

    /// <summary>Holds whatever must end with the current game. Entries that end earlier are removed.</summary>
    public static Lifetime DisposablesOnGameExit => Game.Exit;

    /// <summary>Cancelled when the current game ends.</summary>
    public static CancellationToken CancellationTokenOnGameExit => Game.ExitSource.Token;

    /// <summary>What the player did last, for the reports of errors.</summary>
    public static ErrorReportContext ExtraContextData => Game.Context;

    [Listed]
    public static EEnginePlaySceneType GetEngineSceneType => Instance?._enginePlaySceneType ?? EEnginePlaySceneType.GameMain;

    /// <summary>The game's state within one run of the engine, so that a second run starts afresh.</summary>
    private sealed class GameRun : RuntimePart
    {
        public readonly Lifetime Exit = new();
        public readonly ErrorReportContext Context = new();
        public readonly List<IGameStartStep> Steps = [];
        public readonly ReactiveProperty<IGameStartStep?> CurrentStep = new(null);
        public readonly ReactiveProperty<Exception?> ThrewException = new(null);
        public FlushGameStateParam FlushParam = FlushGameStateParam.Restart();
        public readonly Lifetime Maintenance = new();
        public int Flushes;
        public GameStarter? Starter;
        public EGameState State;
        public CancellationTokenSource ExitSource = new();
        public bool HasRun,
            IsPaused,
            IsFlushProcessing;

        protected override void End()
        {
            ExitSource.Cancel();
            Exit.Dispose();
        }
    }
}
