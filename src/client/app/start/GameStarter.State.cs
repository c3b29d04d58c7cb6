using Engine;
using R3;

namespace Verdanth;

/// What every feature asks about the running game. It survives each teardown; only the boot object is replaced.
public sealed partial class GameStarter
{
    public enum EGameState { None, Loading, Ingame, WillQuit, WillRestart }

    public enum EFlushMode { Restart, Reconnect, Quit }

    public enum EEnginePlaySceneType { GameMain, TroopEffectTest }

    private static GameRun Game => Runtime.Part<GameRun>();

    /// The living boot object.
    public static GameStarter? Instance => Game.Starter.OrNull();

    public static EGameState GameState
    {
        get => Game.State;
        internal set => Game.State = value;
    }

    /// True while the game is being torn down: managers answer null and views skip their release work.
    public static bool GameWillExit => GameState is EGameState.WillQuit or EGameState.WillRestart;

    public static bool IsInGame => GameState == EGameState.Ingame && !Game.IsFlushProcessing;

    /// A boot object runs, or has run, since the last teardown.
    public static bool GameRan => Game.HasRun;

    /// The program stands still: the computer sleeps, or somebody holds the window.
    public static bool GamePaused => Game.IsPaused;

    /// Null before the first step and after the last.
    public static ReadOnlyReactiveProperty<IGameStartStep?> CurrentStep => Game.CurrentStep;

    /// What stopped the start steps; null while nothing has.
    public static ReadOnlyReactiveProperty<Exception?> ThrewException => Game.ThrewException;

    /// What must end with the current game, whatever ends it. Entries that end by themselves leave it.
    public static Lifetime DisposablesOnGameExit => Game.Exit;

    /// For all awaited work of the current game.
    public static CancellationToken CancellationTokenOnGameExit => Game.ExitSource.Token;

    /// What the log tells beside an error.
    public static ErrorReportContext ExtraContextData => Game.Context;

    public static EEnginePlaySceneType GetEngineSceneType => Instance?._enginePlaySceneType ?? EEnginePlaySceneType.GameMain;

    /// The game's state within one run of the engine, so that a second run starts afresh.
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
        public bool HasRun, IsPaused, IsFlushProcessing;

        protected override void End()
        {
            ExitSource.Cancel();
            Exit.Dispose();
        }
    }
}
