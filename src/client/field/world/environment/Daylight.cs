using Engine;

namespace Verdanth;

/// <summary>Keeps the night away: for a new player's first quarter of an hour, and while something is shown that deserves the sun.</summary>
public sealed class Daylight : RuntimePart
{
    private const string FirstVisitKey = "FirstVisit";

    private static readonly TimeSpan Welcome = TimeSpan.FromMinutes(15);

    private DateTime _until;

    public static Daylight Current => Runtime.Part<Daylight>();

    public Holds Holds { get; } = new("Daylight", suspiciousSeconds: 0);

    public bool IsKept => Holds.IsHeld.CurrentValue || TimeUtil.Now < _until;

    /// <summary>At each login. The account's first one on this device starts the quarter of an hour.</summary>
    public void Greet()
    {
        if (!OrvekPlayerPrefs.HasUnique(FirstVisitKey))
            OrvekPlayerPrefs.SetLongUnique(FirstVisitKey, TimeUtil.Now.Ticks);
        _until = new DateTime(OrvekPlayerPrefs.GetLongUnique(FirstVisitKey)) + Welcome;
    }
}
