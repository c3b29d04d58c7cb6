using R3;

namespace Verdanth;

/// <summary>The server's time. It is the time that the server sent last plus the real seconds since then.</summary>
internal sealed class ServerClock : RuntimePart
{
    private static readonly TimeSpan DayCheckInterval = TimeSpan.FromSeconds(1);

    private DateTime _serverTime;
    private double _receivedAt;
    private bool _isReceived;
    private Subject<DateTime>? _dayHasPassed;
    private ITimer? _dayTimer;
    private bool _endsDaysWithGame;

    public double SecondsSinceTold => GameClock.RealTime - _receivedAt;

    public DateTime Now =>
        _isReceived
            ? _serverTime + TimeSpan.FromMilliseconds(Math.Round(SecondsSinceTold * 1000, MidpointRounding.AwayFromZero))
            : GameClock.UtcNow;

    public DateTime NextDayReset { get; private set; }

    public Subject<DateTime> DayHasPassed
    {
        get
        {
            EndDaysWithGame();
            return _dayHasPassed ??= new();
        }
    }

    public void Take(DateTime now)
    {
        _serverTime = now;
        _receivedAt = GameClock.RealTime;
        _isReceived = true;
        EndDaysWithGame();
        FindNextDay();
        _dayTimer?.Dispose();
        _dayTimer = GameClock.Provider.CreateTimer(
            static clock => ((ServerClock)clock!).CheckDay(),
            this,
            DayCheckInterval,
            DayCheckInterval
        );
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
        // `NextDayReset` changes only after the listeners were called, so they still find the midnight that has just passed there.
        _dayHasPassed?.OnNext(NextDayReset);
        FindNextDay();
    }

    // Subscribes to the game's end once per game; `EndDays` resets the flag.
    private void EndDaysWithGame()
    {
        if (_endsDaysWithGame)
            return;
        _endsDaysWithGame = true;
        CoreGame.Current.Exit.OnEnd(EndDays);
    }

    private void EndDays()
    {
        _endsDaysWithGame = false;
        _dayTimer?.Dispose();
        _dayTimer = null;
        _dayHasPassed?.Dispose(false);
        _dayHasPassed = null;
    }
}
