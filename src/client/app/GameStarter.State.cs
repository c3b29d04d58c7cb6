using Engine;

namespace Verdanth;

/// Boots the game and holds what every feature asks about the running one.
public partial class GameStarter
{
    public enum EGameState { None, Loading, Ingame, WillQuit, WillRestart }

    public enum EFlushMode { Restart, Reconnect, Quit }

    private static GameRun Game => Runtime.Part<GameRun>();

    public static EGameState GameState
    {
        get => Game.State;
        internal set => Game.State = value;
    }

    /// True while the game is being torn down: managers answer null and views skip their release work.
    public static bool GameWillExit => GameState is EGameState.WillQuit or EGameState.WillRestart;

    /// What must end with the current game, whatever ends it. Entries that end by themselves leave it.
    public static Lifetime DisposablesOnGameExit => Game.Exit;

    /// For all awaited work of the current game.
    public static CancellationToken CancellationTokenOnGameExit => Game.ExitSource.Token;

    /// The game's state within one run of the engine, so that a second run starts afresh.
    private sealed class GameRun : RuntimePart
    {
        public EGameState State;
        public readonly Lifetime Exit = new();
        public CancellationTokenSource ExitSource = new();

        protected override void End()
        {
            ExitSource.Cancel();
            Exit.Dispose();
        }
    }
}
