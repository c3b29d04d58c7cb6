using R3;

namespace Verdanth;

/// <summary>
/// Timers for the count-downs of one screen or record. They tick every `cycle` seconds. `Reset` ends all of them, and new ones can be
/// started afterwards.
/// </summary>
public sealed class TimeUpdater(float cycle) : IDisposable
{
    private readonly Lifetime _disposables = new();

    /// <summary>Sends the server's time in the next frame, and then every `cycle` seconds.</summary>
    public Observable<DateTime> AsObservable() => Observable.Create<DateTime>(Start);

    /// <summary>Sends the server's time once, at the first tick after `targetDate`.</summary>
    public Observable<DateTime> AsReachedObservable(DateTime targetDate) => AsObservable().Where(now => now > targetDate).Take(1);

    /// <summary>Sends the server's time once, at the first tick that is on another day than `targetDate`.</summary>
    public Observable<DateTime> AsDayChangedObservable(DateTime targetDate) =>
        AsObservable().Where(now => TimeHelper.IsDifferentDay(now, targetDate)).Take(1);

    public void Reset() => _disposables.Clear();

    public void Dispose() => Reset();

    private IDisposable Start(Observer<DateTime> observer)
    {
        var timer = GameClock.Provider.CreateTimer(
            static observer => ((Observer<DateTime>)observer!).OnNext(TimeUtil.Now),
            observer,
            TimeSpan.Zero,
            TimeSpan.FromSeconds(cycle)
        );
        _disposables.Add(timer);
        return Disposable.Create(() =>
        {
            _disposables.Remove(timer);
            timer.Dispose();
        });
    }
}

public static class TimeHelper
{
    /// <summary>Compares the dates alone, without converting zones.</summary>
    public static bool IsDifferentDay(DateTime d1, DateTime d2) => d1.Date != d2.Date;

    /// <summary>Returns when the file was last written, in UTC; the year 1601 for a missing file.</summary>
    [Listed]
    public static DateTime GetFileWriteTime(string filename) => File.GetLastWriteTimeUtc(filename);
}
