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
)
{
    /// <summary>As it was when the plan was made; 0 for a place on the ground.</summary>
    public long TargetObjectId { get; } = Target?.GetObjectId() ?? 0;

    /// <summary>The target has left the map since, and its object may be another's by now.</summary>
    public bool HasLostTarget =>
        Target is FieldObjectCommon && FieldObjectContextManager.Instance.GetFieldObject<FieldObjectCommon>(TargetObjectId) != Target;
}
