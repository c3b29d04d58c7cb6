using System.Globalization;
using R3;

namespace Engine;

/// <summary>The options with which the engine starts.</summary>
public sealed record RuntimeOptions
{
    /// <summary>Null: no window, no sound, and no call into the drawing library.</summary>
    public Host? Host { get; init; }

    /// <summary>Whether the clock moves only by `Step`, `Run` and `RunUntil`, as in tests.</summary>
    public bool HeldClock { get; init; }

    /// <summary>
    /// Called before a held clock moves, to finish everything that belongs to this moment, so that every run is the same.
    /// </summary>
    public Action? BeforeStep { get; init; }

    /// <summary>The time in UTC at which the clock starts. Null: the system's, or a fixed one when the clock is held.</summary>
    public DateTime? Start { get; init; }

    /// <summary>The folder of the cooked content.</summary>
    public string ContentFolder { get; init; } = "content";

    /// <summary>Whether files that are cooked while the game runs are reloaded.</summary>
    public bool WatchContent { get; init; }

    /// <summary>The folder that the game may write to.</summary>
    public string DataFolder { get; init; } = Path.Combine(Path.GetTempPath(), "verdanth");

    /// <summary>
    /// The file that lists what the game has loaded between its start and `Assets.EndStart`. The next start loads that while the window
    /// opens. Null: nothing is loaded ahead.
    /// </summary>
    public string? StartList { get; init; }
}

/// <summary>One run of the engine, from start to quit. `Dispose` ends all that belongs to it, so that a test can start the next.</summary>
public sealed class Runtime : IDisposable
{
    private const double StandstillSeconds = 1;

    private static readonly FrameStep[] Steps = Enum.GetValues<FrameStep>();
    private static Runtime? _current;

    private readonly List<Action>[] _hooks = [.. Steps.Select(_ => new List<Action>())];
    private readonly List<RuntimePart> _parts = [];
    private readonly List<Action> _forgetParts = [];
    private readonly SynchronizationContext? _outerContext = SynchronizationContext.Current;
    private readonly bool _held;
    private TimeSpan _lastFrame;
    private bool _quitting,
        _disposed;

    private Runtime(RuntimeOptions options)
    {
        Options = options;
        Host = options.Host ?? new Host();
        _held = options.HeldClock;
        Clock = new ClockSource(_held, options.Start);
        Loop = new LoopState(Clock);
        Background = new BackgroundWork(Loop.News);
        Scenes = new SceneList();
    }

    public static Runtime Current => _current ?? throw new InvalidOperationException("The engine is not running");
    public static Runtime? CurrentOrNull => _current;

    public RuntimeOptions Options { get; }
    public Host Host { get; }
    public ClockSource Clock { get; }
    public SceneList Scenes { get; }

    internal LoopState Loop { get; }
    internal ScreenState Screen { get; } = new();
    internal BackgroundWork Background { get; }
    internal Queue<SceneObject> Dying { get; } = new();

    /// <summary>
    /// Raised when the program stood still for more than a second, because the machine slept or the window's title bar was held. `Resumed`
    /// follows with the missed seconds.
    /// </summary>
    public Signal Suspended { get; } = new();
    public Signal<double> Resumed { get; } = new();

    /// <summary>Raised once when the game is about to end, before anything is torn down.</summary>
    public Signal Quitting { get; } = new();

    /// <summary>The game's own teardown. It has some seconds to finish before scenes, assets, sound and window are closed.</summary>
    public Func<Task>? Teardown { get; set; }

    /// <summary>True when this frame is the last one, and afterwards.</summary>
    public bool IsQuitting => _quitting;

    /// <summary>Whether `Dispose` was called.</summary>
    public bool IsEnding => _disposed;

    /// <summary>
    /// Raised with an object that was switched on or off, or whose children or components changed; with null when a scene's list of root
    /// objects changed.
    /// </summary>
    public event Action<SceneObject?>? TreeHasChanged;

    internal void TreeChanged(SceneObject? below) => TreeHasChanged?.Invoke(below);

    public static Runtime Start(RuntimeOptions? options = null)
    {
        if (_current is not null)
            throw new InvalidOperationException("The engine is running already");
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo("en-US");
        var runtime = new Runtime(options ?? new RuntimeOptions());
        if (runtime._held)
            Chance.Seed(0);
        _current = runtime;
        SynchronizationContext.SetSynchronizationContext(runtime.Loop.Context);
        ObservableSystem.DefaultTimeProvider = runtime.Clock;
        ObservableSystem.DefaultFrameProvider = runtime.Loop.Observables;
        ObservableSystem.RegisterUnhandledExceptionHandler(static e => Log.Exception(e));
        AppDomain.CurrentDomain.UnhandledException += Log.Unhandled;
        TaskScheduler.UnobservedTaskException += Log.Unobserved;
        runtime.HookSteps();
        if (runtime.Options.StartList is { } list)
            AssetStore.Current.BeginStart(list);
        try
        {
            runtime.Host.Open(runtime);
        }
        catch
        {
            runtime.Dispose();
            throw;
        }
        return runtime;
    }

    /// <summary>Runs the action in that step of every frame.</summary>
    public void At(FrameStep step, Action action) => _hooks[(int)step].Add(action);

    /// <summary>Returns this run's only instance of that class, and makes it at the first call.</summary>
    public static T Part<T>()
        where T : RuntimePart, new()
    {
        var current = Current;
        if (PartSlot<T>.Run == current && PartSlot<T>.Part is { } part)
            return part;
        part = new T();
        PartSlot<T>.Run = current;
        PartSlot<T>.Part = part;
        current._parts.Add(part);
        current._forgetParts.Add(static () => (PartSlot<T>.Run, PartSlot<T>.Part) = (null, null));
        part.Begin(current);
        return part;
    }

    private static class PartSlot<T>
    {
        public static Runtime? Run;
        public static T? Part;
    }

    /// <summary>Runs frames until the game ends, then tears the run down.</summary>
    public void RunUntilQuit()
    {
        _lastFrame = MachineTime.Now;
        while (!_quitting)
            LiveFrame();
        Dispose();
    }

    /// <summary>Ends the game after this frame.</summary>
    public void Quit() => _quitting = true;

    /// <summary>Moves a held clock on by whole frames.</summary>
    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            HeldFrame(ClockSource.OrdinaryFrameTicks);
    }

    /// <summary>Moves a held clock on until the condition holds; false when it does not within `limitSeconds` of that clock.</summary>
    public bool RunUntil(Func<bool> condition, double limitSeconds = 60)
    {
        var end = Clock.RealTime + limitSeconds;
        while (!condition())
        {
            if (Clock.RealTime >= end)
                return false;
            Step();
        }
        return true;
    }

    /// <summary>Moves a held clock on by `seconds`, in steps of up to a second.</summary>
    public void Run(double seconds, double step = 0.25)
    {
        var end = Clock.RealTime + seconds;
        while (Clock.RealTime < end)
            HeldFrame((long)(Math.Min(Math.Clamp(step, 0.001, 1), end - Clock.RealTime) * TimeSpan.TicksPerSecond) + 1);
    }

    // Test runners set a synchronization context of their own between two calls; awaits would then go on outside the main thread.
    internal void KeepContext()
    {
        if (_held && SynchronizationContext.Current != Loop.Context)
            SynchronizationContext.SetSynchronizationContext(Loop.Context);
    }

    private void HeldFrame(long ticks)
    {
        KeepContext();
        if (!_held)
            throw new InvalidOperationException("The clock runs by itself");
        Background.Wait();
        Options.BeforeStep?.Invoke();
        Clock.Advance(ticks, ticks);
        RunSteps();
    }

    private void LiveFrame()
    {
        var now = MachineTime.Now;
        var passed = (now - _lastFrame).Ticks;
        _lastFrame = now;
        if (_held)
        {
            HeldFrame(ClockSource.OrdinaryFrameTicks);
            return;
        }
        if (passed <= StandstillSeconds * TimeSpan.TicksPerSecond)
            Clock.Advance(passed, passed);
        else
        {
            Clock.Advance(passed, ClockSource.OrdinaryFrameTicks);
            Suspended.Raise();
            Resumed.Raise((double)(passed - ClockSource.OrdinaryFrameTicks) / TimeSpan.TicksPerSecond);
        }
        RunSteps();
    }

    private void RunSteps()
    {
        foreach (var step in Steps)
        {
            var hooks = _hooks[(int)step];
            for (var i = 0; i < hooks.Count; i++)
            {
                try
                {
                    hooks[i]();
                }
                catch (Exception e)
                {
                    Log.Exception(e, step.ToString());
                }
            }
            // Code that awaits a result of this step goes on when the step's other work is done.
            if (
                step
                is FrameStep.Input
                    or FrameStep.Early
                    or FrameStep.Tasks
                    or FrameStep.Contacts
                    or FrameStep.LateTasks
                    or FrameStep.End
                    or FrameStep.Destroy
            )
                Loop.Context.Drain();
        }
    }

    private void HookSteps()
    {
        At(FrameStep.Poll, () => Host.Poll(this));
        At(FrameStep.Posted, Loop.RunPosted);
        At(FrameStep.Early, () => Loop.Waits.Resume(FramePoint.Early));
        At(
            FrameStep.Timers,
            () =>
            {
                Loop.RunFirstFrames();
                Clock.Timers.Run();
                Clock.Scaled.Timers.Run();
            }
        );
        At(FrameStep.Observables, Loop.Observables.Run);
        At(FrameStep.Tasks, () => Loop.Waits.Resume(FramePoint.Update));
        At(FrameStep.Frames, Loop.RunFrames);
        At(FrameStep.LateFrames, Loop.RunLateFrames);
        At(FrameStep.LateTasks, () => Loop.Waits.Resume(FramePoint.Late));
        At(
            FrameStep.End,
            () =>
            {
                Loop.RunAtEnd();
                Loop.Waits.Resume(FramePoint.End);
            }
        );
        At(
            FrameStep.Destroy,
            () =>
            {
                for (var left = Dying.Count; left > 0; left--)
                    Dying.Dequeue().DestroyNow();
            }
        );
        At(
            FrameStep.Draw,
            () =>
            {
                if (Host.Draws)
                    Host.Draw(this);
            }
        );
    }

    /// <summary>
    /// Tears the run down: raises `Quitting`, awaits the game's own teardown, and ends the scenes, the parts in the opposite order of their
    /// making, and the window.
    /// </summary>
    public void Dispose()
    {
        if (_disposed)
            return;
        _disposed = true;
        _quitting = true;
        Quitting.Raise();
        if (Teardown is { } teardown)
        {
            var ended = teardown();
            Loop.Context.Drain();
            for (var frame = 0; frame < 300 && !ended.IsCompleted; frame++)
            {
                Clock.Advance(ClockSource.OrdinaryFrameTicks, ClockSource.OrdinaryFrameTicks);
                RunSteps();
                if (!_held)
                    Thread.Sleep(5);
            }
        }
        Scenes.DestroyAll();
        for (var i = _parts.Count - 1; i >= 0; i--)
        {
            try
            {
                _parts[i].End();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        Loop.Context.Drain();
        Host.Close();
        AppDomain.CurrentDomain.UnhandledException -= Log.Unhandled;
        TaskScheduler.UnobservedTaskException -= Log.Unobserved;
        SynchronizationContext.SetSynchronizationContext(_outerContext);
        ObservableSystem.DefaultTimeProvider = TimeProvider.System;
        Clock.Timers.End();
        Clock.Scaled.Timers.End();
        foreach (var forget in _forgetParts)
            forget();
        _current = null;
    }
}

/// <summary>
/// A part of the engine that lives as long as one run. It adds its work to the frame in `Begin`, and frees everything in `End`.
/// </summary>
public abstract class RuntimePart
{
    protected internal virtual void Begin(Runtime runtime) { }

    protected internal virtual void End() { }
}
