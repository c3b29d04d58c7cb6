namespace Realm;

/// <summary>A player's attendance book.</summary>
[Kept]
public sealed class Attendance
{
    /// <summary>The moment of the first check; the default before it.</summary>
    public DateTime Opened;
    public DateTime LastDay;
    public int Stamps;
}
