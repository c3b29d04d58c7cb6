namespace Realm;

/// <summary>A troop's stay in an ally's city, or in a building or conquest of its alliance.</summary>
internal sealed class Stay(March march, DateTime since)
{
    public March March => march;
    public DateTime Since => since;

    /// <summary>How many seconds the troop has built at the site, up to the site's last update.</summary>
    public double BuiltSeconds;

    /// <summary>The credit that the troop's owner has been paid for building.</summary>
    public long Credit;
}
