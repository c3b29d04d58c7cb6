namespace Verdanth;

/// <summary>Delayed and repeated calls. All of them end with the running game.</summary>
public static partial class Util
{
    public static IDisposable DelayedCall(Action func, float delay) => new Call(func, delay, Timeout.InfiniteTimeSpan);

    /// <summary>Calls `func` every `periodSec` seconds. The first call comes after one period.</summary>
    public static IDisposable PeriodicCall(Action func, float periodSec) => new Call(func, periodSec, TimeSpan.FromSeconds(periodSec));

    /// <summary>Calls `func` once, as soon as `cond` returns true, but not if that takes longer than `timeLimit` seconds.</summary>
    [Listed]
    public static IDisposable ConditionalCallInTimeLimit(Action func, Func<bool> cond, float timeLimit) =>
        CoreGame.Current.Exit.Run(async token =>
        {
            var end = GameClock.RealTime + timeLimit;
            var isMet = false;
            await Wait.Until(() => (isMet = cond()) || GameClock.RealTime >= end, token);
            if (isMet)
                func();
        });

    private sealed class Call : IDisposable
    {
        private readonly Lifetime _game = CoreGame.Current.Exit;
        private readonly ITimer _timer;

        public Call(Action func, float delay, TimeSpan period)
        {
            _timer = GameClock.Provider.CreateTimer(
                _ =>
                {
                    if (period < TimeSpan.Zero)
                        Dispose();
                    func();
                },
                null,
                TimeSpan.FromSeconds(Math.Max(0, delay)),
                period
            );
            _game.Add(this);
        }

        public void Dispose()
        {
            _timer.Dispose();
            _game.Remove(this);
        }
    }
}
