using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A march for which a troop is still to be formed. `Target` is null for a place on the ground, `Station` tells who stays at the target
/// already.
/// </summary>
public sealed record MarchPlan(
    Vector2 TargetPosition,
    IFieldObject? Target,
    ETargetType TargetType,
    StationData? Station,
    IReadOnlyList<Vector2> Path
);
