namespace Realm;

/// <summary>A troop's stay in a friend's city or building.</summary>
internal sealed class Stay(March march, DateTime since)
{
    public March March => march;
    public DateTime Since => since;

    /// <summary>How long it has built there, up to the site's last reckoning.</summary>
    public double BuiltSeconds;

    /// <summary>What its owner has been paid for that.</summary>
    public long Credit;
}
