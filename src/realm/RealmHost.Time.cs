using System.Runtime.CompilerServices;

namespace Realm;

/// <summary>The world's time, and what is to happen in it.</summary>
public sealed partial class RealmHost
{
    private readonly List<ITimer> _timers = [];

    // A clock that outlives the realm would keep the whole world alive through these. Those that have fired leave by themselves.
    private readonly ConditionalWeakTable<RealmTimer, object?> _pending = [];

    // Midnight is seen to come.
    private static readonly TimeSpan LeftBeforeMidnight = TimeSpan.FromSeconds(3);

    // How far the world's time is ahead of its clock's.
    private TimeSpan _ahead;

    public DateTimeOffset Now => Options.Clock.GetUtcNow() + FirstWorld._ahead;

    /// <summary>Runs the action again and again until the realm ends.</summary>
    public void Every(TimeSpan period, Action action) => _timers.Add(Options.Clock.CreateTimer(_ => Ring(action), null, period, period));

    /// <summary>Runs the action once, later. Dispose the timer to call it off.</summary>
    public RealmTimer After(TimeSpan time, Action action)
    {
        var timer = new RealmTimer(Options.Clock, time, Ring, action);
        _pending.Add(timer, null);
        return timer;
    }

    /// <summary>All worlds go on at a later time, and what would have happened until then follows at once, in its order.</summary>
    internal void Skip(TimeSpan time)
    {
        FirstWorld._ahead += time;
        foreach (var world in RunningWorlds.ToList())
        foreach (var timer in world._pending.Select(static one => one.Key).OrderBy(static one => one.End).ToList())
            if (timer.Hasten(time))
                world.Post(timer.Run);
    }

    /// <summary>Skips the rest of the day but for its last moment.</summary>
    internal void SkipToMidnight()
    {
        var now = Now.UtcDateTime;
        var left = now.Date.AddDays(1) - LeftBeforeMidnight - now;
        if (left > TimeSpan.Zero)
            SkipForGood(left);
    }

    /// <summary>The worlds are so much further ahead in all later runs, too.</summary>
    internal void SkipForGood(TimeSpan time)
    {
        FirstWorld.Part<Calendar>().SecondsAhead += time.TotalSeconds;
        Skip(time);
    }

    // A test that steps the clock hears everything in the same order each time.
    private void Ring(Action action)
    {
        Meter?.WaitForQuiet();
        Post(action);
        Meter?.WaitForQuiet();
    }
}
