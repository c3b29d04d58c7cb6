using Engine;
using R3;

namespace Verdanth;

/// <summary>What every feature asks about the running game. It survives each teardown; only the boot object is replaced.</summary>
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

    /// <summary>The living boot object.</summary>
    public static GameStarter? Instance => Game.Starter.OrNull();

    public static EGameState GameState
    {
        get => Game.State;
        internal set => Game.State = value;
    }

    /// <summary>
    /// True while the game is being torn down: managers end, and whoever asks for one that has ended gets an exception; views skip their release
    /// work.
    /// </summary>
    public static bool GameWillExit => GameState is EGameState.WillQuit or EGameState.WillRestart;

    public static bool IsInGame => GameState == EGameState.Ingame && !Game.IsFlushProcessing;

    /// <summary>A boot object runs, or has run, since the last teardown.</summary>
    [Listed]
    public static bool GameRan => Game.HasRun;

    /// <summary>The program stands still: the computer sleeps, or somebody holds the window.</summary>
    [Listed]
    public static bool GamePaused => Game.IsPaused;

    /// <summary>Null before the first step and after the last.</summary>
    public static ReadOnlyReactiveProperty<IGameStartStep?> CurrentStep => Game.CurrentStep;

    /// <summary>What stopped the start steps; null while nothing has.</summary>
    public static ReadOnlyReactiveProperty<Exception?> ThrewException => Game.ThrewException;

    /// <summary>What must end with the current game, whatever ends it. Entries that end by themselves leave it.</summary>
    public static Lifetime DisposablesOnGameExit => Game.Exit;

    /// <summary>For all awaited work of the current game.</summary>
    public static CancellationToken CancellationTokenOnGameExit => Game.ExitSource.Token;

    /// <summary>What the log tells beside an error.</summary>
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
