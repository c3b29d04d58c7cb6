using NetworkMessage;

namespace Realm;

/// <summary>An alliance of neighbours, with the buildings that hold its land.</summary>
public sealed class LandHolder
{
    public long Id;
    public string Name = "";
    public string Initial = "";
    public AllianceSymbol Symbol = new();

    /// <summary>Character ids, the leader first.</summary>
    public readonly List<long> Members = [];

    /// <summary>The very records that stand on the map: the fort, then the flags in the order of their planting.</summary>
    public readonly List<AllianceBuildingData> Buildings = [];
}
