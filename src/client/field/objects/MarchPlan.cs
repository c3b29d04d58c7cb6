using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A march for which a troop is still to be formed. `Station` tells who stays at the target already.
/// </summary>
public sealed record MarchPlan(
    Vector2 TargetPosition,
    IFieldObject? Target,
    ETargetType TargetType,
    StationData? Station,
    IReadOnlyList<Vector2> Path
)
{
    private readonly IFieldObject? _target = Target;

    /// <summary>The troop goes as it is proposed; otherwise the player puts it together.</summary>
    public bool IsAsProposed { get; init; }

    /// <summary>As it was when the plan was made; 0 for a place on the ground.</summary>
    public long TargetObjectId { get; } = Target?.GetObjectId() ?? 0;

    /// <summary>What an attack on it costs before all savings.</summary>
    public int NeedActionPoint { get; } = (Target as INeedActionPoint)?.NeedActionPoint ?? 0;

    /// <summary>Null for a place on the ground, and while the target is not on the loaded map: its object may be another's by now.</summary>
    public IFieldObject? Target
    {
        get => _target is FieldObjectCommon ? FieldObjectContextManager.Instance.GetFieldObject(TargetObjectId) : _target;
        init => _target = value;
    }

    /// <summary>Null when there is none against the target, and for other kinds of marches.</summary>
    public RallyInfoData? RallyToJoin =>
        TargetType == ETargetType.RallyJoin ? RallyManager.Instance.GetRallyInfoFromTargetObjectId(TargetObjectId) : null;

    public bool HasLostTarget => TargetObjectId != 0 && Target is null;
}
