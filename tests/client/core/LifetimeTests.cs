/*
 * Tests how subscriptions, timed calls and reserved jobs end: by themselves, through their own
 * handle, or with the lifetime or owner they are tied to. Callbacks write to Events, Runtime moves
 * the clock, and Happened returns what was written since it was last asked. The counts show that
 * finished work also leaves the collection that would have ended it.
 */
using Engine;
using R3;
using Xunit;

namespace Verdanth.Tests;

public class LifetimeTests : ClientTest
{
    [Fact]
    public void A_slot_ends_what_it_held()
    {
        var lifetime = new Lifetime();
        var slot = new AutoDisposable();
        for (var i = 1; i <= 3; i++)
        {
            // The lambdas would otherwise share the loop's i and write its latest value instead of
            // their own number.
            var number = i;
            slot.Bind(Disposable.Create(() => Events.Add($"{number}"))).EndWith(lifetime);
        }
        // Binding 2 ends 1 and binding 3 ends 2. Ended items leave the lifetime, so one entry
        // remains.
        Assert.Equal(("1 2", 1, false), (Happened(), lifetime.Count, slot.IsDisposed));
        lifetime.Clear();
        slot.Dispose();
        Assert.Equal(("3", true), (Happened(), slot.IsDisposed));
    }

    [Fact]
    public void Calls_end_by_themselves_by_their_handle_or_with_the_game()
    {
        Util.DelayedCall(() => Events.Add("delayed"), 0.5f);
        Util.DelayedCall(() => Events.Add("cancelled"), 0.5f).Dispose();
        var periodic = Util.PeriodicCall(() => Events.Add("tick"), 0.4f);
        var ready = false;
        Util.ConditionalCallInTimeLimit(() => Events.Add("met"), () => ready, 10);
        Util.ConditionalCallInTimeLimit(() => Events.Add("never"), () => false, 0.1f);
        Runtime.Run(1, 0.01);
        Assert.Equal("tick delayed tick", Happened());
        // Left are the periodic call and the one waiting for ready; the wait of 0.1 s has run out
        // silently.
        Assert.Equal(2, GameStarter.DisposablesOnGameExit.Count);
        ready = true;
        periodic.Dispose();
        Runtime.Run(1, 0.01);
        Assert.Equal("met", Happened());
        Assert.Equal(0, GameStarter.DisposablesOnGameExit.Count);

        Util.PeriodicCall(() => Events.Add("late"), 0.1f);
        Util.DelayedCall(() => Events.Add("late"), 0.1f);
        GameStarter.DisposablesOnGameExit.Clear();
        Runtime.Run(1);
        Assert.Equal("", Happened());
    }

    [Fact]
    public void A_reserved_job_ends_with_its_owner_and_leaves_nothing_behind()
    {
        var owner = new SceneObject("owner");
        TimeSliceThrottler.Instance.ReserveDelayAction(50, () => Events.Add("done")).EndWith(owner.Life);
        Runtime.Run(0.2, 0.01);
        Assert.Equal(("done", 0), (Happened(), owner.Life.Count));
        TimeSliceThrottler.Instance.ReserveDelayAction(50, () => Events.Add("late")).EndWith(owner.Life);
        owner.DestroyNow();
        Runtime.Run(0.2, 0.01);
        Assert.Equal("", Happened());
    }
}
