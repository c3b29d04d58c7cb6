/*
 * Tests how work is spread over frames. It is reserved with the general, net or interval
 * throttler, or enqueued in a CancelableThrottler, and runs when Runtime steps a frame. When time
 * runs out, reserved work waits for a later frame, while a CancelableThrottler drops its entries.
 * Work uses up time by reading the test's clock, which keeps the budgets repeatable. Delays are in
 * milliseconds, but Runtime.Run takes seconds.
 */
using Engine;
using R3;
using Xunit;

namespace Verdanth.Tests;

public class SlicingTests : ClientTest
{
    private static TimeSliceThrottler General => TimeSliceThrottler.Instance;

    // Uses up this much time of the frame. On the test's clock, each reading of the time takes 0.01 ms.
    private static void Work(double milliseconds)
    {
        for (var i = 0; i < milliseconds * 100; i++)
            _ = GameClock.WorkTime;
    }

    [Fact]
    public void Actions_run_in_order_and_not_before_their_time()
    {
        General.ReserveDelayAction(700, () => Events.Add("700"));
        General.ReserveDelayAction(50, () => Events.Add("50"));
        General.ReserveDelayAction(5000, seconds => Events.Add($"{seconds:0}s"));
        // A negative delay is due at once, and the job keeps its place before the action reserved
        // next.
        General.ReserveDelayAction(-1, () => Events.Add("now"));
        General.ReserveAction(() => Events.Add("then"));
        Runtime.Step();
        Assert.Equal("now then", Happened());
        Runtime.Run(0.6, 0.01);
        Assert.Equal("50", Happened());
        // With this, 5.6 s have passed in total, enough for both the 700 ms and the 5000 ms job.
        Runtime.Run(5, 0.01);
        Assert.Equal("700 5s", Happened());
    }

    [Fact]
    public void A_full_slice_leaves_the_rest_to_the_next_frame()
    {
        var times = 0;
        // Returning true asks for another call. Three calls of 2 ms fill this throttler's slice,
        // so the fourth falls into the next frame.
        TimeSliceThrottler.NetInstance.ReserveFunc(() =>
        {
            Work(2);
            return ++times < 4;
        });
        // Waits until the function above returns false in the second frame. Its 20 ms then use up
        // that frame, which pushes the second general action into the third.
        TimeSliceThrottler.NetInstance.ReserveAction(() =>
        {
            Events.Add("net");
            Work(20);
        });
        General.ReserveAction(() => Events.Add("general"));
        TimeSliceThrottler.IntervalInstance.ReserveAction(() => Events.Add("interval"));
        Runtime.Step();
        Assert.Equal(("general interval", 3), (Happened(), times));
        General.ReserveAction(() => Events.Add("general"));
        Runtime.Step();
        Assert.Equal("net", Happened());
        Runtime.Step();
        Assert.Equal("general", Happened());
    }

    [Fact]
    public void A_cancelled_use_does_not_run_and_a_later_one_does()
    {
        var first = General.ReserveDelayAction(0, () => Events.Add("cancelled"));
        var cancel = new CancelDispose(first);
        cancel.Dispose();
        Runtime.Step();
        // Job objects are reused, so the old handle and the new reservation refer to the same
        // instance.
        Assert.Same(first, General.ReserveDelayAction(0, () => Events.Add("later")));
        // The handle has to be bound to one use of the job; otherwise this second Dispose would
        // cancel "later".
        cancel.Dispose();
        Runtime.Step();
        Assert.Equal("later", Happened());
    }

    [Fact]
    public void A_failing_action_stops_nobody_else()
    {
        General.ReserveFunc(() => throw new InvalidOperationException("meant"));
        General.ReserveAction(() => Events.Add("next"));
        // The exception neither leaves the step nor keeps the next action out of the same frame.
        Runtime.Step();
        Assert.Equal("next", Happened());
    }

    [Fact]
    public void A_clear_spares_recurring_work_that_is_due()
    {
        // Clear is called here from inside a running action. What was waiting in the general queue
        // goes, but "new", reserved after the clear, still runs.
        General.ReserveAction(() =>
        {
            TimeSliceThrottler.IntervalInstance.ReserveDelayAction(50, () => Events.Add("soon"));
            // Of the two interval jobs, the one 50 ms away survives the clear and this one does
            // not, so the limit lies somewhere between.
            TimeSliceThrottler.IntervalInstance.ReserveDelayAction(200, () => Events.Add("late"));
            General.ReserveAction(() => Events.Add("dropped"));
            TimeSliceController.Instance.Clear();
            General.ReserveAction(() => Events.Add("new"));
        });
        Runtime.Run(1, 0.01);
        Assert.Equal("new soon", Happened());
    }

    [Fact]
    public void Other_threads_may_reserve_and_clear()
    {
        // Both are fetched on the test's thread, so the other threads do not run the Instance
        // getters.
        var general = General;
        var controller = TimeSliceController.Instance;
        OnAnotherThread(() => general.ReserveAction(() => Events.Add("posted")));
        // A plain action may come from another thread, but a repeating function is refused.
        OnAnotherThread(() => Assert.Throws<InvalidOperationException>(() => general.ReserveFunc(() => true)));
        Runtime.Step();
        Assert.Equal("posted", Happened());
        general.ReserveAction(() => Events.Add("dropped"));
        OnAnotherThread(controller.Clear);
        Runtime.Step();
        Assert.Equal("", Happened());

        static void OnAnotherThread(Action action)
        {
            var thread = new Thread(() => action());
            thread.Start();
            // Waiting here completes the call before the next step, so the outcome does not depend
            // on timing.
            thread.Join();
        }
    }

    [Fact]
    public void Cosmetic_jobs_are_dropped_when_the_game_falls_behind()
    {
        // The last argument is called for entries that are dropped. The lenient queue below has
        // none, so its drops leave no trace.
        var strict = new CancelableThrottler<string>(
            Events.Add,
            ECancelTolerance.GlobalVisualEffect,
            name => Events.Add(name + "-dropped")
        );
        var lenient = new CancelableThrottler<string, double>(
            (name, cost) =>
            {
                Events.Add(name);
                Work(cost);
            },
            ECancelTolerance.TroopShowBattleEffect
        );
        _ = TimeSliceController.Instance;
        Runtime.Step();

        lenient.Enqueue("a", 1);
        strict.Enqueue("b");
        new CancelDispose(strict.Enqueue("cancelled")).Dispose();
        Runtime.Step();
        // A cancelled entry is neither run nor reported as dropped.
        Assert.Equal("a b", Happened());

        // After 40 ms of work, the stricter queue has no time left in this frame.
        lenient.Enqueue("c", 40);
        strict.Enqueue("d");
        Runtime.Step();
        Assert.Equal("c d-dropped", Happened());

        // After these 60 ms even the lenient queue has no time left, so f does not run.
        lenient.Enqueue("e", 60);
        lenient.Enqueue("f", 0);
        Runtime.Run(0.04, 0.04);
        Assert.Equal("e", Happened());

        strict.Enqueue("g");
        lenient.Enqueue("h", 0);
        // One frame of 100 ms is enough to put the game behind: g and h are both dropped, and g is
        // the one that reports it.
        Runtime.Run(0.1, 0.1);
        Assert.Equal("g-dropped", Happened());
    }

    [Fact]
    public void Reserving_and_running_allocates_nothing_once_warm()
    {
        var count = 0;
        // Kept in a variable so that one delegate serves all reservations; a new one per call
        // would count as an allocation.
        Action action = () => count++;
        void Frame()
        {
            for (var i = 0; i < 100; i++)
                General.ReserveDelayAction(i % 3 * 10, action);
            Runtime.Step();
        }
        // These frames let pools and buffers grow to the size they need before the measurement
        // starts.
        for (var i = 0; i < 50; i++)
            Frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++)
            Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Proves that the work really ran. Of 10,000 reservations, some with delays of 10 or 20 ms
        // may still be waiting.
        Assert.True(count > 9_000);
    }

    [Fact]
    public void A_throttling_subject_tells_later_and_only_who_was_there()
    {
        using var subject = new ThrottlingSubject<int>();
        // Nobody has subscribed yet, so this value is lost.
        subject.OnNext(0);
        var first = subject.Subscribe(value => Events.Add($"a{value}"));
        subject.OnNext(1);
        subject.Subscribe(value => Events.Add($"b{value}"), _ => Events.Add("end"));
        subject.OnNext(2);
        Assert.Equal("", Happened());
        Runtime.Step();
        Assert.Equal("a1 a2 b2", Happened());
        subject.OnNext(3);
        // Unsubscribing between a value and its delivery withdraws it, so a does not hear 3.
        first.Dispose();
        Runtime.Step();
        Assert.Equal("b3", Happened());
        subject.OnNext(4);
        subject.OnCompleted();
        // Completion is told at once, without a step, and the waiting 4 is discarded.
        Assert.Equal("end", Happened());
        Runtime.Step();
        Assert.Equal("", Happened());
    }
}
