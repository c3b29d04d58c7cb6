namespace Realm;

/// <summary>A player's attendance book.</summary>
[Kept]
public sealed class Attendance
{
    /// <summary>When the player checked in for the first time; the default before that.</summary>
    public DateTime Opened;
    public DateTime LastDay;
    public int Stamps;
}
