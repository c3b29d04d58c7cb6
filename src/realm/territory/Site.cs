using NetworkMessage;

namespace Realm;

/// <summary>The work at a fort or a flag, in the units of its row's `BuildTimeCost`.</summary>
internal sealed class Site
{
    /// <summary>Who placed it, and what the alliance paid; 0 and nothing for a neighbours' site.</summary>
    public long FounderId;
    public List<AllianceCurrencyData> Price = [];

    /// <summary>Up to `Since`.</summary>
    public double Done;
    public DateTime Since;

    /// <summary>Units a second since then.</summary>
    public double Speed;

    /// <summary>Units a second that need no troop: alliances of neighbours have masons whom nobody sees.</summary>
    public double Masons;
}
