using Engine;
using R3;

namespace Verdanth;

/// <summary>Keeps the time that the server told last and goes on from there with the engine's real time.</summary>
internal sealed class ServerClock : RuntimePart
{
    private static readonly TimeSpan DayCheck = TimeSpan.FromSeconds(1);

    private DateTime _serverTime;
    private double _toldAt;
    private bool _isTold;
    private Subject<DateTime>? _dayHasPassed;
    private ITimer? _dayTimer;
    private bool _endsWithGame;

    public double SecondsSinceTold => GameClock.RealTime - _toldAt;

    public DateTime Now =>
        _isTold
            ? _serverTime + TimeSpan.FromMilliseconds(Math.Round(SecondsSinceTold * 1000, MidpointRounding.AwayFromZero))
            : GameClock.UtcNow;

    public DateTime NextDayReset { get; private set; }

    public Subject<DateTime> DayHasPassed
    {
        get
        {
            EndWithGame();
            return _dayHasPassed ??= new();
        }
    }

    public void Take(DateTime now)
    {
        _serverTime = now;
        _toldAt = GameClock.RealTime;
        _isTold = true;
        EndWithGame();
        FindNextDay();
        _dayTimer?.Dispose();
        _dayTimer = GameClock.Provider.CreateTimer(static clock => ((ServerClock)clock!).CheckDay(), this, DayCheck, DayCheck);
    }

    protected override void End() => EndDays();

    private void FindNextDay()
    {
        var utc = Now.ToUniversalTime();
        NextDayReset = utc.Date < utc ? utc.Date.AddDays(1) : utc.Date;
    }

    private void CheckDay()
    {
        if (Now.ToUniversalTime() <= NextDayReset)
            return;
        // Listeners still find the moment that just passed.
        _dayHasPassed?.OnNext(NextDayReset);
        FindNextDay();
    }

    // Asked for anew by each game, since the end of one forgets it.
    private void EndWithGame()
    {
        if (_endsWithGame)
            return;
        _endsWithGame = true;
        CoreGame.Current.Exit.OnEnd(EndDays);
    }

    private void EndDays()
    {
        _endsWithGame = false;
        _dayTimer?.Dispose();
        _dayTimer = null;
        _dayHasPassed?.Dispose(false);
        _dayHasPassed = null;
    }
}
