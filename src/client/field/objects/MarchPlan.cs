using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A march for which the player chooses a troop, or forms one. Its target may change hands meanwhile or leave the loaded map, so the plan
/// remembers how it was. `Station` tells who stays there already, and `Path` leads there from the player's city.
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
    private readonly ERelationship _relationship = RelationshipHelper.GetRelationship(Target);
    private readonly bool _wasActOfWar = Target?.IsWarFrenzyBuffRequired() ?? false;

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

    /// <summary>Where the troops go: those who join a rally, to where it gathers. A target that marches is followed.</summary>
    public Vector2 Destination => RallyToJoin?.GetWorldPosition() ?? Target?.GetWorldPosition() ?? TargetPosition;

    /// <summary>The toast that says that the target is not any more what the player wanted to attack or to gather from; null while it is.</summary>
    [RowOf("UIToast")]
    public string? ChangeRefusal
    {
        get
        {
            if (TargetType != ETargetType.Action || Target is not { } target)
                return null;
            // A stranger who begins to fight the player's side meanwhile is the same target as before.
            var now = target.GetRelationship();
            var isStillHostile = now >= ERelationship.Opponent && _relationship >= ERelationship.Opponent;
            if (now == ERelationship.None || isStillHostile || now != ERelationship.Ally && now == _relationship)
                return null;
            return OccupiedBuildingExtentions.IsOccupiedBuildingType(target.GetObjectType())
                ? "FailedAttackAndRallyTargetAlly"
                : "Fail_AllianceAttack";
        }
    }

    /// <summary>The march costs the player the peace shield.</summary>
    public bool IsActOfWar => Target?.IsWarFrenzyBuffRequired() ?? _wasActOfWar;

    /// <summary>Runs the order, after the player has agreed to an act of war.</summary>
    public void AskWarFrenzy(Action order)
    {
        if (IsActOfWar)
            BuffManager.Instance.ActiveWarFrenzy(order);
        else
            order();
    }
}
