/*
 * Drives the engine's clock by hand and checks what falls due in which frame: timers, waits,
 * results, time limits and background work, along with holds and signals. Runtime.Step(n) runs n
 * frames at sixty to the second, so Step(30) is half a second. Callbacks write words into Events;
 * Happened() returns them joined by spaces and empties the list, so a check sees what came since
 * the one before.
 */
using Engine;
using R3;
using Xunit;

namespace Tests.Engine;

public class TimeTests : EngineTest
{
    [Fact]
    public void Timers_keep_their_rhythm_and_drop_missed_beats()
    {
        var beats = 0;
        Observable.Interval(TimeSpan.FromSeconds(1)).Subscribe(_ => beats++);
        Runtime.Step(59);
        Assert.Equal(0, beats);
        Runtime.Step(1);
        Assert.Equal(1, beats);
        // The clock goes from 1.0 to 1.9 and then to 2.9, so the beat due at 2.0 comes late. The
        // next stays due at 3.0 and not at 3.9, which is why another 0.1 is enough for the third.
        Runtime.Run(0.9, 0.9);
        Runtime.Run(1, 1);
        Assert.Equal(2, beats);
        Runtime.Run(0.1, 0.1);
        Assert.Equal(3, beats);
    }

    /// <summary>One that fires, is due again in the same frame and is ended before the next stays silent.</summary>
    [Fact]
    public void An_ended_timer_never_fires()
    {
        // Declared before it is assigned because the callback has to name its own timer.
        ITimer? first = null;
        first = GameClock.Provider.CreateTimer(
            _ =>
            {
                Events.Add("first");
                first!.Change(TimeSpan.Zero, Timeout.InfiniteTimeSpan);
            },
            null,
            TimeSpan.Zero,
            Timeout.InfiniteTimeSpan
        );
        // Due a millisecond in, well within the first frame, so it runs between the first firing
        // of the other timer and its second.
        GameClock.Provider.CreateTimer(_ => first.Dispose(), null, TimeSpan.FromSeconds(0.001), Timeout.InfiniteTimeSpan);
        Runtime.Step(3);
        Assert.Equal("first", Happened());
    }

    [Fact]
    public void Ended_timers_let_go_of_their_owners()
    {
        var owners = Enumerable.Range(0, 200).Select(_ => Begin()).ToArray();
        GC.Collect();
        Assert.InRange(owners.Count(static owner => owner.IsAlive), 0, 70);

        // The owner lives in a method of its own, so no local of the test keeps it alive. The
        // static callback captures nothing, which leaves the timer's state as the path by which it
        // could be held for the hour. Up to 70 of 200 may still be alive.
        static WeakReference Begin()
        {
            var owner = new object();
            GameClock.Provider.CreateTimer(static _ => { }, owner, TimeSpan.FromHours(1), Timeout.InfiniteTimeSpan).Dispose();
            return new WeakReference(owner);
        }
    }

    [Fact]
    public void Waits_resume_in_the_frame_loop_and_results_never_inside_their_giver()
    {
        var owner = new SceneObject("owner");
        var result = new Completion<int>();
        owner.Run(async token =>
        {
            Events.Add("start");
            await Wait.NextFrame(token);
            Events.Add("frame");
            Events.Add($"result{await result.Task}");
            await Wait.RealSeconds(0.5, token);
            Events.Add("half a second");
            await Wait.NextFrame(token);
            Events.Add("never");
        });
        Assert.Equal("start", Happened());
        Runtime.Step();
        Assert.Equal("frame", Happened());
        // Completing only makes the waiter due: nothing is logged inside this call, and "result7"
        // comes with the next step.
        result.Complete(7);
        Assert.Equal("", Happened());
        Runtime.Step();
        Assert.Equal("result7", Happened());
        Runtime.Step(30);
        Assert.Equal("half a second", Happened());
        // Ends the token given to Run, so the last wait does not resume.
        owner.DestroyNow();
        Runtime.Step(3);
        Assert.Equal("", Happened());
    }

    /// <summary>Both waits end in the same frame, and the first ends the other's work.</summary>
    [Fact]
    public void What_is_cancelled_before_it_resumes_does_not_go_on()
    {
        using var work = new CancellationTokenSource();
        // Started first so that its wait also resumes first and can cancel the other, which is due
        // in the same frame.
        End().Forget();
        GoOn().Forget();
        Runtime.Step(2);
        Assert.Equal(["ended"], Events);

        async Task End()
        {
            await Wait.NextFrame();
            Events.Add("ended");
            work.Cancel();
        }

        async Task GoOn()
        {
            await Wait.NextFrame(work.Token);
            Events.Add("went on");
        }
    }

    [Fact]
    public void A_time_limit_gives_null()
    {
        var never = new Completion<string>();
        var answer = Wait.AtMost(never.Task, 1);
        Runtime.Run(1.1);
        Assert.True(answer.IsCompletedSuccessfully);
        Assert.Null(answer.Result);
    }

    [Fact]
    public void A_hold_lasts_until_every_owner_let_go()
    {
        var holds = new Holds("input");
        var window = new SceneObject("window");
        var token = holds.Take(window.Life, "opening");
        holds.Take(window.Use, "loading");
        token.Dispose();
        // A second Dispose must not release the hold of another owner: "loading" still stands.
        token.Dispose();
        Assert.True(holds.IsHeld.CurrentValue);
        Assert.Equal(["loading"], holds.Reasons);
        window.DestroyNow();
        Assert.False(holds.IsHeld.CurrentValue);
    }

    [Fact]
    public void A_signal_reaches_those_who_listened_when_it_began()
    {
        var signal = new Signal<int>();
        IDisposable? second = null;
        signal.Listen(value =>
        {
            Events.Add($"a{value}");
            // Ended before its turn in the running Raise, so "gone" is not logged. The listener
            // added next must wait for a later Raise.
            second!.Dispose();
            signal.Listen(_ => Events.Add("late"));
        });
        second = signal.Listen(_ => Events.Add("gone"));
        signal.Raise(1);
        Assert.Equal("a1", Happened());
    }

    [Fact]
    public void A_quiet_frame_allocates_nothing()
    {
        for (var i = 0; i < 1000; i++)
            new SceneObject("quiet").Add<Quiet>();
        // Warm-up frames, so that what is allocated once at the start is not counted. The counter
        // covers the current thread alone.
        Runtime.Step(5);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Runtime.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private sealed class Quiet : Component
    {
        protected override void OnActivated() { }
    }

    [Fact]
    public void Background_work_is_awaited_by_a_stepped_frame()
    {
        var token = FrameLoop.Background("test");
        var done = false;
        ThreadPool.QueueUserWorkItem(_ =>
        {
            Thread.Sleep(30);
            // Posted before the token is given back; the other way round, the frame could end
            // without the action.
            FrameLoop.Post(() => done = true);
            token.Dispose();
        });
        Runtime.Step();
        Assert.True(done);
    }
}
