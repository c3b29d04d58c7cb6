namespace Realm;

/// <summary>The work at a fort or a flag that is being built. Units of work are those of `BuildTimeCost` in the building's row.</summary>
internal sealed class Site
{
    /// <summary>The character who placed the site; 0 when computer-played neighbours placed it.</summary>
    public long FounderId;

    /// <summary>What the alliance paid for the site; empty when computer-played neighbours placed it.</summary>
    public List<AllianceCurrencyData> Price = [];

    /// <summary>Units of work that were done up to `Since`.</summary>
    public double Done;
    public DateTime Since;

    /// <summary>Units of work a second since `Since`.</summary>
    public double Speed;

    /// <summary>
    /// Units of work a second that are done without any troop, before research adds to them. Only sites that computer-played neighbours
    /// placed have them.
    /// </summary>
    public double Masons;
}
