namespace Realm;

/// <summary>
/// The world's clock and timers. Timers that were due while the realm was closed or the machine slept run before anything else, in their
/// order, and each sees the clock at its own time.
/// </summary>
public sealed partial class RealmHost
{
    // How long before midnight `SkipToMidnight` ends, so that the player sees the new day begin.
    private static readonly TimeSpan LeftBeforeMidnight = TimeSpan.FromSeconds(3);

    // The longest time between two looks at the clock. Needed because the machine's own timers stand still while it sleeps.
    private static readonly TimeSpan LongestSleep = TimeSpan.FromSeconds(1);

    // When the world is behind by more than this, it was not just busy: the realm was closed, or the machine slept.
    private static readonly TimeSpan MostBusyTime = TimeSpan.FromSeconds(10);

    private readonly List<ITimer> _timers = [];
    private readonly ITimer _alarm;

    // The timers by their time; timers of the same moment run in the order in which they were made.
    private readonly PriorityQueue<RealmTimer, (DateTimeOffset End, long Number)> _due = new();
    private long _asked;

    // How far the time of all worlds is ahead of `Options.Clock`. Only the first world's value is used.
    private TimeSpan _ahead;

    // The world's time while it catches up with what it missed.
    private DateTimeOffset _moment;
    private bool _isBehind;

    public DateTimeOffset Now => _isBehind ? _moment : Present;

    /// <summary>Whether the world is still catching up with time that it missed.</summary>
    internal bool IsBehind => _isBehind;

    /// <summary>How much missed time the world still has to catch up with; zero in normal play.</summary>
    internal TimeSpan Missed => Present - Now is var late && late > MostBusyTime ? late : TimeSpan.Zero;

    private DateTimeOffset Present => Options.Clock.GetUtcNow() + FirstWorld._ahead;

    /// <summary>Runs the action again and again until the realm ends, but not for the time that the realm missed.</summary>
    public void Every(TimeSpan period, Action action) => _timers.Add(Options.Clock.CreateTimer(_ => Ring(action), null, period, period));

    /// <summary>Runs the action once, after this time; the clock then shows that very moment. Dispose the timer to cancel it.</summary>
    public RealmTimer After(TimeSpan time, Action action)
    {
        var timer = new RealmTimer(Now + time, action);
        lock (_due)
        {
            _due.Enqueue(timer, (timer.End, ++_asked));
            if (_due.Peek() == timer)
                SetAlarm();
        }
        return timer;
    }

    /// <summary>Sets the present time of all worlds.</summary>
    internal void SetPresent(DateTimeOffset moment) => _ahead = moment - Options.Clock.GetUtcNow();

    /// <summary>Sets the world's clock back to when it last ran, so that it catches up from there.</summary>
    internal void GoBackTo(DateTimeOffset moment) => (_moment, _isBehind) = (moment, true);

    /// <summary>Moves the clock of all worlds forward, and runs all timers that are due by then.</summary>
    internal void Skip(TimeSpan time)
    {
        _moment = Now;
        FirstWorld._ahead += time;
        LiveOn();
    }

    /// <summary>Moves the clock to a few seconds before midnight. It stays ahead by as much in later runs.</summary>
    internal void SkipToMidnight()
    {
        var now = Now.UtcDateTime;
        var left = now.Date.AddDays(1) - LeftBeforeMidnight - now;
        if (left <= TimeSpan.Zero)
            return;
        FirstWorld.Part<Calendar>().SecondsAhead += left.TotalSeconds;
        Skip(left);
    }

    /// <summary>Notes the time before the world is saved. Its next run goes on from there.</summary>
    internal void NoteTime()
    {
        var calendar = Part<Calendar>();
        (calendar.Latest, calendar.LatestOfMachine) = (Now.UtcDateTime, Options.Clock.GetUtcNow().UtcDateTime);
    }

    private void LiveOn()
    {
        _isBehind = true;
        while (NextDue() is { } timer)
        {
            if (timer.End > _moment)
                _moment = timer.End;
            Guard("What was due", timer.Run);
        }
        (_moment, _isBehind) = (Present, false);
        lock (_due)
            SetAlarm();
    }

    private RealmTimer? NextDue()
    {
        lock (_due)
            return _due.TryPeek(out var timer, out _) && timer.End <= Present ? _due.Dequeue() : null;
    }

    private void SetAlarm()
    {
        var left = _due.TryPeek(out var timer, out _) ? timer.End - Present : LongestSleep;
        _alarm.Change(TimeSpan.FromTicks(Math.Clamp(left.Ticks, 0, LongestSleep.Ticks)), Timeout.InfiniteTimeSpan);
    }

    /// <summary>Runs the action. When it throws, the fault is logged and the realm goes on.</summary>
    internal void Guard(string what, Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            LogFault(what, e);
        }
    }

    // Waits until the realm has nothing left to do, so that in a test with a clock of its own everything happens in the same order each
    // time.
    private void Ring(Action action)
    {
        Meter?.WaitForQuiet();
        Post(action);
        Meter?.WaitForQuiet();
    }
}
