/*
 * Checks the game's idea of the server's time, the report of midnight and the count-downs built on
 * both. The tests set a server time close to the moment of interest, let the simulated clock run
 * on with Runtime.Run, and compare what the listeners wrote into Events. Happened returns these
 * notes and empties them, so a later check sees only what came since.
 */
using Engine;
using R3;
using Xunit;

namespace Verdanth.Tests;

public class TimeTests : ClientTest
{
    private static DateTime Utc(int day, int hour, int minute = 0, int second = 0) =>
        new(2030, 5, day, hour, minute, second, DateTimeKind.Utc);

    [Fact]
    public void The_servers_time_goes_on_by_real_time()
    {
        Assert.Equal(GameClock.UtcNow, TimeUtil.Now);
        Runtime.Run(3);
        TimeUtil.UpdateServerTime(Utc(1, 12));
        // With a scale of 0 the game's own time stands still, yet the 90 s still reach the
        // server's time.
        GameClock.Scale = 0;
        Runtime.Run(90);
        Assert.Equal(Utc(1, 12, 1, 30), TimeUtil.Now, TimeSpan.FromMilliseconds(1));
        Assert.Equal(90, TimeUtil.ServerTime, 0.01);
        // An earlier time is accepted too: the clock follows the server backwards.
        TimeUtil.UpdateServerTime(Utc(1, 11));
        Assert.Equal(Utc(1, 11), TimeUtil.Now);
    }

    [Fact]
    public void Midnight_is_told_once()
    {
        // When the listener is called, `NextDayResetDateTime` is still the midnight that has just passed.
        TimeUtil.OnDayHasPassed.Subscribe(reset => Events.Add($"{reset:dd}/{TimeUtil.NextDayResetDateTime:dd}"));
        TimeUtil.UpdateServerTime(Utc(1, 23, 59, 58));
        Assert.Equal(Utc(2, 0), TimeUtil.NextDayResetDateTime);
        Runtime.Run(1.5);
        Assert.Equal("", Happened());
        Runtime.Run(2);
        Assert.Equal("02/02", Happened());
        Assert.Equal((Utc(3, 0), Utc(2, 0)), (TimeUtil.NextDayResetDateTime, TimeUtil.TodayResetDateTime));

        // A time of exactly midnight counts as a midnight still to be reported. Days 3 and 4 were
        // jumped over and get no report of their own.
        TimeUtil.UpdateServerTime(Utc(5, 0));
        Assert.Equal(Utc(5, 0), TimeUtil.NextDayResetDateTime);
        Runtime.Run(1.5);
        Assert.Equal("05/05", Happened());
    }

    [Fact]
    public void Each_game_has_its_own_days()
    {
        for (var game = 1; game <= 3; game++)
        {
            TimeUtil.OnDayHasPassed.Subscribe(_ => Events.Add($"game{game}"));
            TimeUtil.UpdateServerTime(Utc(1, 23, 59, 59));
            Runtime.Run(3);
            Assert.Equal($"game{game}", Happened());
            // Clearing ends the listener of this round. If it lived on, the second round would
            // note game1 as well.
            GameStarter.DisposablesOnGameExit.Clear();
            Assert.Equal(0, GameStarter.DisposablesOnGameExit.Count);
        }
    }

    [Fact]
    public void Count_downs_tick_until_their_updater_is_reset()
    {
        TimeUtil.UpdateServerTime(Utc(1, 23, 59, 50));
        using var updater = new TimeUpdater(1);
        var ticks = 0;
        updater.AsObservable().Subscribe(_ => ticks++);
        updater.AsReachedObservable(Utc(1, 23, 59, 54)).Subscribe(now => Events.Add($"reached{now:ss}"), _ => Events.Add("over"));
        updater.AsDayChangedObservable(Utc(1, 1)).Subscribe(now => Events.Add($"day{now:dd}"));
        Runtime.Step();
        Assert.Equal(1, ticks);
        Runtime.Run(5.5);
        // The first tick comes with the first step and five more within 5.5 s. It is then still
        // before midnight, so no day is noted.
        Assert.Equal(("reached54 over", 6), (Happened(), ticks));
        updater.Reset();
        // These 10 s cross midnight, which the reset updater must no longer report.
        Runtime.Run(10);
        Assert.Equal(("", 6), (Happened(), ticks));
    }
}
