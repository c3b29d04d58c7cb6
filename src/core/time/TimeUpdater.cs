using Engine;
using R3;

namespace Verdanth;

/// <summary>Ticks for the count-downs of one screen or record. Reset ends all of them and leaves the updater usable.</summary>
public sealed class TimeUpdater(float cycle) : IDisposable
{
    private readonly Lifetime _disposables = new();

    /// <summary>The server's time, first in the next frame and then once a cycle.</summary>
    public Observable<DateTime> AsObservable() => Observable.Create<DateTime>(Start);

    /// <summary>Tells the server's time once, at the first tick after the date.</summary>
    public Observable<DateTime> AsReachedObservable(DateTime targetDate) => AsObservable().Where(now => now > targetDate).Take(1);

    /// <summary>Tells the server's time once, at the first tick of another day than the date's.</summary>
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

    /// <summary>In UTC; the year 1601 for a missing file.</summary>
    [Listed]
    public static DateTime GetFileWriteTime(string filename) => File.GetLastWriteTimeUtc(filename);
}
