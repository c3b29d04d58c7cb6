using Engine;

namespace Verdanth;

/// <summary>
/// Keeps the night away for a new player's first 15 minutes, and as long as other code uses `Holds` to show something by day.
/// </summary>
public sealed class Daylight : RuntimePart
{
    private const string FirstVisitKey = "FirstVisit";

    private static readonly TimeSpan WelcomeTime = TimeSpan.FromMinutes(15);

    private DateTime _welcomeEnd;

    public static Daylight Current => Runtime.Part<Daylight>();

    public Holds Holds { get; } = new("Daylight", suspiciousSeconds: 0);

    public bool IsKept => Holds.IsHeld.CurrentValue || TimeUtil.Now < _welcomeEnd;

    /// <summary>Called at each login. The account's first login on this device starts the 15 minutes without night.</summary>
    public void Greet()
    {
        if (!OrvekPlayerPrefs.HasUnique(FirstVisitKey))
            OrvekPlayerPrefs.SetLongUnique(FirstVisitKey, TimeUtil.Now.Ticks);
        _welcomeEnd = new DateTime(OrvekPlayerPrefs.GetLongUnique(FirstVisitKey)) + WelcomeTime;
    }
}
