using System.Numerics;

namespace Realm;

/// <summary>
/// The target of a troop, rally, carriage or scout, as it was at the departure. `Marches.WhyInVain` tells whether the errand can still be
/// done.
/// </summary>
internal sealed class Errand
{
    /// <summary>The city that the troop, rally, carriage or scout comes from.</summary>
    public required CityData Home;
    public required long TargetId;
    public required Vector2 Place;

    /// <summary>Whether the target belonged to the alliance of `Home` at the departure.</summary>
    public required bool IsFriendly;

    /// <summary>The name of the ruler or alliance that held the target at the departure; empty when nobody held it.</summary>
    public required string HolderName;

    /// <summary>
    /// Whether the troop has beaten the target's own soldiers while other troops defended it, too. Those of an alliance's building or a
    /// computer-played neighbour's city stay beaten as long as somebody who has done that goes on with the attack.
    /// </summary>
    public bool HasBeatenWatch;
}
