namespace Verdanth;

/// <summary>Runs the steps of the start-up scene or the reconnect scene one after another until the game is in play.</summary>
public sealed partial class GameStarter : Component
{
    // When a frame has worked longer than this, the next step waits for another frame, so that the start-up picture keeps moving.
    private const double LongestFrameWorkSeconds = 0.008;

    private EEnginePlaySceneType _enginePlaySceneType;

    public List<IGameStartStep> Steps { get; private set; } = [];

    protected override void OnCreated()
    {
        var game = Game;
        if (game.HasRun)
        {
            Owner.Destroy();
            return;
        }
        game.ExitSource = new CancellationTokenSource();
        game.Steps.Clear();
        game.Steps.AddRange(Steps);
        game.State = EGameState.None;
        game.HasRun = true;
        ManagerRun.IsOver = false;
        game.Starter = this;
        game.CurrentStep.Value = game.Steps.FirstOrDefault();
        Run();
        Owner.MakePersistent();

        Runtime.Current.Suspended.Listen(Life, () => game.IsPaused = true);
        Runtime.Current.Resumed.Listen(Life, _ => game.IsPaused = false);
        Log.Written.Listen(Life, OnLogMessageReceived);
        AppDomain.CurrentDomain.UnhandledException += OnUnhandledException;
    }

    protected override void OnDestroyed()
    {
        if (Game.Starter == this)
            AppDomain.CurrentDomain.UnhandledException -= OnUnhandledException;
    }

    public static void Run() => RunSteps().Forget();

    /// <summary>Tries the failed step again and goes on from there.</summary>
    public static void ResumeOnError()
    {
        if (ThrewException.CurrentValue is not null)
            Run();
    }

    /// <summary>Returns the position of the step that runs now, or -1 when none does.</summary>
    public static int GetCurrentStepIndex() => CurrentStep.CurrentValue is { } step ? Game.Steps.IndexOf(step) : -1;

    public static int GetMaxStepCount() => Game.Steps.Count;

    /// <summary>Returns a line for the log about a step, with colour tags.</summary>
    [Listed]
    public static string StepLog(IGameStartStep step, string log) => $"<color=green>{NameOf(step)}</color> : <color=magenta>{log}</color>";

    /// <summary>Returns the part of a step's name that differs from the others: "Logo" for `GameStartStep_Logo`.</summary>
    internal static string NameOf(IGameStartStep step)
    {
        var name = step.GetType().Name;
        return name[(name.IndexOf('_') + 1)..] is { Length: > 0 } short_ ? short_ : name;
    }

    private static async Task RunSteps()
    {
        var game = Game;
        var exit = CancellationTokenOnGameExit;
        GameState = EGameState.Loading;
        // Lets loading take most of each frame until the first scene after the login is open.
        Assets.IsHurried = true;
        if (!BuiltInResource.IsCreated)
            Assets.BuiltIn<BuiltInResource>(nameof(BuiltInResource))?.Initialize();
        while (game.CurrentStep.Value is { } step)
        {
            // The program is quitting, so the managers that a step needs are gone.
            if (Runtime.Current.IsQuitting)
                return;
            game.ThrewException.Value = null;
            try
            {
                if (!await step.RunStep().WaitAsync(exit))
                    throw new InvalidOperationException($"{step.GetType().Name} : Return False");
            }
            catch (Exception error) when (!exit.IsCancellationRequested)
            {
                Log.Error($"{NameOf(step)} stopped the start: {error}");
                game.ThrewException.Value = error;
                return;
            }
            if (GameClock.WorkTime > LongestFrameWorkSeconds)
                await Wait.NextFrame(exit);
            game.CurrentStep.Value = game.Steps.ElementAtOrDefault(game.Steps.IndexOf(step) + 1);
        }
        GameState = EGameState.Ingame;
    }

    private static void OnUnhandledException(object sender, UnhandledExceptionEventArgs raised)
    {
        if (raised.ExceptionObject is Exception && BWKelvarManager.IsCreated)
            ThirdPartyUtil.SendEventAbnormalTermination();
    }

    private static void OnLogMessageReceived(LogLine line)
    {
        if (line.Level == LogLevel.Exception && BWKelvarManager.IsCreated)
            BWKelvarManager.Instance.Kelvar.Report(line.Text, ExtraContextData.ToString());
    }
}
