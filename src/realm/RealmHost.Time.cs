namespace Realm;

/// <summary>
/// The world's time, and what is to happen in it. What was due while the realm or the machine rested happens before anything else, in its
/// order and each at its own moment.
/// </summary>
public sealed partial class RealmHost
{
    // Midnight is seen to come.
    private static readonly TimeSpan LeftBeforeMidnight = TimeSpan.FromSeconds(3);

    // The machine's timers stand still while it sleeps, so the realm looks at its clock at least so often.
    private static readonly TimeSpan LongestNap = TimeSpan.FromSeconds(1);

    // Whoever is so late has not just been busy.
    private static readonly TimeSpan LongestDelay = TimeSpan.FromSeconds(10);

    private readonly List<ITimer> _timers = [];
    private readonly ITimer _alarm;

    // The earliest first; of the same moment what was asked for first.
    private readonly PriorityQueue<RealmTimer, (DateTimeOffset End, long Number)> _due = new();
    private long _asked;

    // How far the worlds' time is ahead of their clock's.
    private TimeSpan _ahead;

    // What this world lives through at the time; the present while it is not behind.
    private DateTimeOffset _moment;
    private bool _isBehind;

    public DateTimeOffset Now => _isBehind ? _moment : Present;

    /// <summary>The world has just been started, and does not go on yet.</summary>
    internal bool IsBehind => _isBehind;

    /// <summary>How much of the time that it missed the world has still to live through; nothing in ordinary times.</summary>
    internal TimeSpan Missed => Present - Now is var late && late > LongestDelay ? late : TimeSpan.Zero;

    private DateTimeOffset Present => Options.Clock.GetUtcNow() + FirstWorld._ahead;

    /// <summary>Runs the action again and again until the realm ends. It rests in the time that the realm missed.</summary>
    public void Every(TimeSpan period, Action action) => _timers.Add(Options.Clock.CreateTimer(_ => Ring(action), null, period, period));

    /// <summary>Runs the action once, when that time has passed, with the clock at that moment. Dispose the timer to call it off.</summary>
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

    /// <summary>The worlds' clock goes on from that moment.</summary>
    internal void SetPresent(DateTimeOffset moment) => _ahead = moment - Options.Clock.GetUtcNow();

    /// <summary>The world was last alive at that moment, and goes on from there.</summary>
    internal void GoBackTo(DateTimeOffset moment) => (_moment, _isBehind) = (moment, true);

    /// <summary>All worlds go on so much later, and what would have happened until then has happened.</summary>
    internal void Skip(TimeSpan time)
    {
        _moment = Now;
        FirstWorld._ahead += time;
        LiveOn();
    }

    /// <summary>Skips the rest of the day but for its last moment, in all later runs too.</summary>
    internal void SkipToMidnight()
    {
        var now = Now.UtcDateTime;
        var left = now.Date.AddDays(1) - LeftBeforeMidnight - now;
        if (left <= TimeSpan.Zero)
            return;
        FirstWorld.Part<Calendar>().SecondsAhead += left.TotalSeconds;
        Skip(left);
    }

    /// <summary>The world is about to be written: its next run goes on from here.</summary>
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
        var left = _due.TryPeek(out var timer, out _) ? timer.End - Present : LongestNap;
        _alarm.Change(TimeSpan.FromTicks(Math.Clamp(left.Ticks, 0, LongestNap.Ticks)), Timeout.InfiniteTimeSpan);
    }

    /// <summary>Does it, and goes on without it if it fails.</summary>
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

    // A test that steps the clock hears everything in the same order each time.
    private void Ring(Action action)
    {
        Meter?.WaitForQuiet();
        Post(action);
        Meter?.WaitForQuiet();
    }
}
