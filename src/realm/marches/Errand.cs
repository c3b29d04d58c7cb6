using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>What somebody has set out for, as it was then. `Marches.WhyInVain` tells whether that still holds.</summary>
internal sealed class Errand
{
    /// <summary>The city of whoever is on the way.</summary>
    public required CityData Home;
    public required long TargetId;
    public required Vector2 Place;

    /// <summary>The target belonged to the traveller's alliance.</summary>
    public required bool IsFriendly;

    /// <summary>Whose the target was, a ruler or an alliance; empty for nobody's.</summary>
    public required string HolderName;
}
