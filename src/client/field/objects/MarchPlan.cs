using System.Numerics;

namespace Verdanth;

/// <summary>
/// A march for which the player chooses or forms a troop. Before the troop is sent, the target may get another owner or be too far away to
/// be loaded, so its id and its relationship to the player are stored here. `Station` lists the troops that already stay in the target, and
/// `Path` leads from the player's city to the target.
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

    /// <summary>Whether the proposed troop is sent as it is. Otherwise the player puts the troop together.</summary>
    public bool IsAsProposed { get; init; }

    /// <summary>The target's id; 0 when the march goes to a position.</summary>
    public long TargetObjectId { get; } = Target?.GetObjectId() ?? 0;

    /// <summary>Action points that an attack on the target costs, before any bonus lowers the cost.</summary>
    public int NeedActionPoint { get; } = (Target as INeedActionPoint)?.NeedActionPoint ?? 0;

    /// <summary>
    /// The target; null when the march goes to a position. An object of the map is looked up by its id, since its instance may be used for
    /// another object by now, and is null while it is not loaded. A summary is returned even then.
    /// </summary>
    public IFieldObject? Target
    {
        get => _target is FieldObjectCommon ? FieldObjectContextManager.Instance.GetFieldObject(TargetObjectId) : _target;
        init => _target = value;
    }

    /// <summary>
    /// The rally against the target that the troop will join; null when there is none, or when the troop doesn't set out to join a rally.
    /// </summary>
    public RallyInfoData? RallyToJoin =>
        TargetType == ETargetType.RallyJoin ? RallyManager.Instance.GetRallyInfoFromTargetObjectId(TargetObjectId) : null;

    public bool HasLostTarget => TargetObjectId != 0 && Target is null;

    /// <summary>Where the troop goes: to the rally that it joins, or to the target's current position.</summary>
    public Vector2 Destination => RallyToJoin?.GetWorldPosition() ?? Target?.GetWorldPosition() ?? TargetPosition;

    /// <summary>
    /// The toast that refuses the march, because the target's owner has changed since the player chose to attack it or to gather from it;
    /// null while the march is possible.
    /// </summary>
    [RowOf("UIToast")]
    public string? ChangeRefusal
    {
        get
        {
            if (TargetType != ETargetType.Action || Target is not { } target)
                return null;
            // If an opponent has begun to fight the player or an ally, it now counts as an enemy. The march is still allowed.
            var now = target.GetRelationship();
            var isStillHostile = now >= ERelationship.Opponent && _relationship >= ERelationship.Opponent;
            if (now == ERelationship.None || isStillHostile || now != ERelationship.Ally && now == _relationship)
                return null;
            return OccupiedBuildingExtentions.IsOccupiedBuildingType(target.GetObjectType())
                ? "FailedAttackAndRallyTargetAlly"
                : "Fail_AllianceAttack";
        }
    }

    /// <summary>Whether the march ends the player's peace shield.</summary>
    public bool IsActOfWar => Target?.IsWarFrenzyBuffRequired() ?? _wasActOfWar;

    /// <summary>Runs the order. If the march ends the player's peace shield, the player is asked first.</summary>
    public void AskWarFrenzy(Action order)
    {
        if (IsActOfWar)
            BuffManager.Instance.ActiveWarFrenzy(order);
        else
            order();
    }
}
