namespace Verdanth;

/// <summary>
/// Keeps the night away for a new player's first 15 minutes, and as long as other code uses `Holds` to show something by day.
/// </summary>
public sealed class Daylight : RuntimePart
{
    private const string FirstVisitKey = "FirstVisit";

    private static readonly TimeSpan WelcomeTime = TimeSpan.FromMinutes(15);

    private DateTime _welcomeEnd;
    private bool _hasLoggedIn;

    public static Daylight Current => Runtime.Part<Daylight>();

    public Holds Holds { get; } = new("Daylight", suspiciousSeconds: 0);

    public bool IsKept => Holds.IsHeld.CurrentValue || TimeUtil.Now < _welcomeEnd;

    /// <summary>Called at each login. The account's first login on this device starts the 15 minutes without night.</summary>
    public void Greet()
    {
        if (!OrvekPlayerPrefs.HasUnique(FirstVisitKey))
            OrvekPlayerPrefs.SetLongUnique(FirstVisitKey, TimeUtil.Now.Ticks);
        _welcomeEnd = new DateTime(OrvekPlayerPrefs.GetLongUnique(FirstVisitKey)) + WelcomeTime;
        _hasLoggedIn = true;
    }

    /// <summary>
    /// Returns whether there was a login since the last call. The land's light then has to begin anew, since only the login tells the
    /// server's time.
    /// </summary>
    public bool TakeLogin()
    {
        var hasLoggedIn = _hasLoggedIn;
        _hasLoggedIn = false;
        return hasLoggedIn;
    }
}
