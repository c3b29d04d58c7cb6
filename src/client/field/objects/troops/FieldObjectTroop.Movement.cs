using System.Numerics;
using DataCenter;
using static NetworkMessage.EBattleState;
using static Verdanth.ETroopTransformState;

namespace Verdanth;

/// <summary>The troop's movement: the path that the server sent, and the position where the troop is shown between two messages.</summary>
public abstract partial class FieldObjectTroop
{
    // The longest time, in seconds, by which a troop is moved at once. If the program has paused for longer, the troop is moved several
    // times.
    private const float MaxStepSeconds = 1;

    // Whether the troop's figures stand or move, and where they look. There is a row for each `EMoveState`, and a column for each of the
    // battle states Idle, Battle and DeathMove.
    private static readonly ETroopTransformState[][] Transforms =
    [
        [Stop_LookAt_Last, Stop_LookAt_Target, Stop_LookAt_Last],
        [Stop_LookAt_Last, Stop_LookAt_Target, Stop_LookAt_Last],
        [Move_LookAt_Target, Move_LookAt_Target, Move_LookAt_Target],
        [Move_LookAt_Last, Move_LookAt_Target_w_Interp, Stop_LookAt_Last],
        [Move_LookAt_Target, Stop_LookAt_Last, Move_LookAt_Target],
        [Move_LookAt_Target, Move_LookAt_Target, Move_LookAt_Target],
    ];

    // What the troop does. There is a row for each `EMoveState`, and a column for each of the battle states Idle, Battle and DeathMove. If
    // an entry is null, the troop's state doesn't change.
    private static readonly TroopState?[][] States =
    [
        [TroopState.Holding, TroopState.Attacking, TroopState.Defeating],
        [TroopState.Holding, TroopState.Attacking, TroopState.Defeating],
        [TroopState.Moving, TroopState.Attacking, TroopState.Defeating],
        [null, TroopState.Attacking, null],
        [TroopState.Defeating, TroopState.Defeating, TroopState.Defeating],
        [null, null, null],
    ];

    private FieldObjectMoveData? _moveData;
    private Vector2 _place,
        _raisedPlace,
        _moveDirection,
        _troopDirection;
    private Vector2? _fixedDirection;
    private int _currentPathIndex;
    private bool _destinationReached;
    private (long Id, string Name) _moveTarget = (0, "");

    public EMoveState CurrentMoveState { get; private set; }

    /// <summary>
    /// The battle state that the player sees. It is set when the troop is next updated, so it may be a little older than the server's,
    /// `BattleState`.
    /// </summary>
    public EBattleState CurrentBattleState { get; private set; }

    /// <summary>The point of the path that the troop is going to; null when it stands or has arrived.</summary>
    public Vector2? WayPoint { get; private set; }

    /// <summary>All points of the path; empty if the troop has no path.</summary>
    public IReadOnlyList<Vector2> MovePath => _moveData?.path ?? [];

    [Listed]
    public int GetCurMovePathIndex() => _moveData?.pathIndex ?? -1;

    public long MoveTargetObjectId => _moveData?.targetObjectId ?? 0;
    public Vector2 MoveTargetPosition => _moveData?.targetPosition ?? Vector2.Zero;

    // The name of the march's target. Empty when the troop goes to a position, or when the name is not known yet.
    private string MoveTargetName
    {
        get
        {
            var summary = MyTroopContextMananger.Instance.LatestTroopTargetSummaryData.GetValueOrDefault(MoveTargetObjectId);
            if (FieldObjectContextManager.Instance.GetFieldObject(MoveTargetObjectId) is { } target)
                _moveTarget = (MoveTargetObjectId, target.GetName());
            else if (FieldObjectSummaryBase.Convert(summary) is { } known)
                _moveTarget = (MoveTargetObjectId, known.Name);
            // Uses the name that was found earlier, since the target may be too far away by now to be loaded.
            return _moveTarget.Id == MoveTargetObjectId ? _moveTarget.Name : "";
        }
    }

    /// <summary>Returns a text for what the troop does, with the target's name while it marches.</summary>
    public virtual string GetStateText() =>
        CurrentTroopState == TroopState.Moving && MoveTargetName is { Length: > 0 } target
            ? StringUtil.FormatUI("MapObject_MarchTo", Markup.Literal(target))
            : StringTable.GetUIString($"TroopState_{CurrentTroopState}") ?? "";

    /// <summary>Map units a second.</summary>
    public virtual float GetSpeed() => _moveData?.speed ?? 1;

    /// <summary>The position where the troop is shown.</summary>
    public override Vector2 GetWorldPosition() => _place;

    /// <summary>The direction in which the troop's figures look.</summary>
    public Vector2 GetCurrentDirection() =>
        _fixedDirection
        ?? (GetTroopTransformState() is Stop_LookAt_Target or Move_LookAt_Target_w_Interp ? _troopDirection : _moveDirection);

    public Signal<Vector2> OnPositionChanged { get; } = new();
    public Signal OnDirectionChanged { get; } = new();

    /// <summary>Raised after each message about the path, even if nothing has changed.</summary>
    public Signal OnMoveDataChanged { get; } = new();

    public Signal<long> OnMoveTargetChanged { get; } = new();

    /// <summary>Returns the time until the troop, from where it is shown now, reaches the end of its path.</summary>
    public TimeSpan GetEstimatedArrivalTime() =>
        _moveData is { state: not (EMoveState.StopNormal or EMoveState.StopBattle) } move
            ? FieldObjectTimeUtil.GetEstimatedArrivalTime(move, _currentPathIndex, _place)
            : default;

    public EMoveState GetCurrentMoveStateForTrooper() =>
        CurrentMoveState == EMoveState.Move && _destinationReached ? EMoveState.StopNormal : CurrentMoveState;

    public EBattleState GetCurrentBattleStateForTrooper()
    {
        if (IsStay)
            return StayingInfo.StayAtBattleState;
        return BattleState == Battle && BattleTargetObjectId == 0 ? Idle : BattleState;
    }

    public ETroopTransformState GetTroopTransformState() =>
        CurrentMoveState is EMoveState.StopNormal or EMoveState.StopBattle && BattleTargetObjectId == 0
            ? Stop_LookAt_Last
            : Transforms[(int)CurrentMoveState][(int)CurrentBattleState];

    /// <summary>
    /// Makes the troop's figures look in a direction until the troop changes its direction by itself. `degrees` count clockwise from up.
    /// </summary>
    public void SetDirection(int degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        _fixedDirection = new Vector2(sin, cos);
        OnDirectionChanged.Raise();
    }

    // Stores the position that the server has sent for the troop. The troop is also drawn there at once, unless it moves in a formation,
    // approaches an enemy or retreats after a defeat.
    public override void UpdatePosition(Vector2 position)
    {
        base.UpdatePosition(position);
        if (_moveData is null or { state: EMoveState.StopNormal or EMoveState.StopBattle or EMoveState.Move })
            _place = position;
    }

    protected void UpdateMoveData(FieldObjectMoveData move)
    {
        var isOtherTarget = MoveTargetObjectId != move.targetObjectId;
        _moveData = move;
        // A newer server may send states that this client doesn't know.
        CurrentMoveState = Enum.IsDefined(move.state) ? move.state : EMoveState.StopNormal;
        WayPoint = null;
        _destinationReached = false;
        if (move.path.Count > 1 && move.pathIndex >= 0 && move.pathIndex < move.path.Count)
        {
            _currentPathIndex = move.pathIndex;
            WayPoint = move.path[move.pathIndex];
        }
        DrawPath(move);
        if (isOtherTarget)
            OnMoveTargetChanged.Raise(move.targetObjectId);
        OnMoveDataChanged.Raise();
    }

    protected override void HandleUpdateAsync(float seconds)
    {
        for (var left = seconds; left > 0; left -= MaxStepSeconds)
            Go(MathF.Min(left, MaxStepSeconds));
        if (!IsDefeated)
            SetTroopState(GetTroopState());
        UpdateShownRelationship();
        if (IsComponentSpawned)
            OnTroopUpdate.Raise(seconds);
    }

    // Does nothing here, since `Go` raises `OnBattleStateChanged` at the troop's next update.
    protected override void BattleStateChanged(EBattleState old, EBattleState current) { }

    private void ResetMovement()
    {
        _moveData = null;
        WayPoint = null;
        _fixedDirection = null;
        CurrentMoveState = EMoveState.StopNormal;
        CurrentBattleState = Idle;
        _place = _raisedPlace = Position;
        _moveDirection = _troopDirection = -Vector2.UnitY;
    }

    private void Go(float seconds)
    {
        var step = GetSpeed() * seconds;
        var goal = NextGoal(step);
        var oldBattleState = CurrentBattleState;
        var told = GetCurrentBattleStateForTrooper();
        CurrentBattleState = Enum.IsDefined(told) ? told : Idle;
        var hasTurned = Turn(goal);

        if (goal is { } point && GetTroopTransformState() >= Move_LookAt_Last)
            _place = Vector2.DistanceSquared(_place, point) <= step * step ? point : _place + Geometry.Direction(point - _place) * step;

        if (!Geometry.Same(_place, _raisedPlace))
        {
            _raisedPlace = _place;
            OnPositionChanged.Raise(_place);
        }
        if (hasTurned)
        {
            _fixedDirection = null;
            OnDirectionChanged.Raise();
        }
        if (oldBattleState != CurrentBattleState)
            OnBattleStateChanged.Raise((oldBattleState, CurrentBattleState));
    }

    // Returns the point to which the troop moves now; null if the troop stands. `step` is how far the troop moves, in map units. If that
    // is enough to reach the path's current point, the next point is returned.
    private Vector2? NextGoal(float step)
    {
        // Without a path, a troop that moves in a formation goes to the position that the server sent. Any other troop stays where it is.
        if (WayPoint is not { } point)
            return CurrentMoveState == EMoveState.MoveFormation ? Position : null;
        if (Vector2.DistanceSquared(_place, point) > step * step)
            return point;
        if (_currentPathIndex >= MovePath.Count - 1)
        {
            WayPoint = null;
            _destinationReached = true;
            return point;
        }
        WayPoint = MovePath[++_currentPathIndex];
        return WayPoint;
    }

    protected void UpdateDirection()
    {
        if (Turn(CurrentMoveState == EMoveState.MoveFormation ? WayPoint ?? Position : WayPoint))
            _fixedDirection = null;
        OnDirectionChanged.Raise();
    }

    // Updates the directions of the march and of the figures. Returns true when the march's direction has changed.
    private bool Turn(Vector2? goal)
    {
        var enemy = CurrentBattleState == Battle ? FieldObjectContextManager.Instance.GetFieldObject(BattleTargetObjectId) : null;
        var isStanding = CurrentMoveState is EMoveState.StopNormal or EMoveState.StopBattle;
        var old = _moveDirection;
        var ahead = isStanding ? enemy?.GetWorldPosition() : goal;
        var direction = ahead is null ? Vector2.Zero : Geometry.Direction(ahead.Value - _place);
        if (direction != Vector2.Zero)
            _moveDirection = direction;
        var look = enemy is null ? Vector2.Zero : Geometry.Direction(enemy.GetWorldPosition() - _place);
        _troopDirection = look != Vector2.Zero ? look : _moveDirection;
        return !Geometry.Same(old, _moveDirection);
    }

    private static bool IsGatherPoint(long id) =>
        FieldObjectContextManager.Instance.GetFieldObject(id) is FieldObjectGatherable
        || MyTroopContextMananger.Instance.LatestTroopTargetSummaryData.GetValueOrDefault(id) is GatherObjectSummaryData;

    private TroopState GetTroopState()
    {
        if (IsWandering)
            return TroopState.Moving;
        if (IsStay)
        {
            if (CurrentBattleState == Battle)
                return TroopState.Attacking;
            if (IsGatherPoint(StayingInfo.StayAt))
                return TroopState.Gathering;
        }
        var state = States[(int)CurrentMoveState][(int)CurrentBattleState] ?? CurrentTroopState;
        return state switch
        {
            TroopState.Holding when IsStay => TroopState.Staying,
            TroopState.Moving when MyCharacterContextManager.Instance.IsMyCity(MoveTargetObjectId) => TroopState.ReturningHome,
            _ => state,
        };
    }
}
