namespace Realm;

/// <summary>The work at a fort or a flag, in the units of its row's `BuildTimeCost`.</summary>
internal sealed class Site
{
    /// <summary>Up to `Since`.</summary>
    public double Done;
    public DateTime Since;

    /// <summary>Units a second since then.</summary>
    public double Speed;

    /// <summary>Units a second that need no troop: alliances of neighbours have masons whom nobody sees.</summary>
    public double Masons;
}
