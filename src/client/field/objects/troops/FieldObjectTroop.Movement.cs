using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using static NetworkMessage.EBattleState;
using static Verdanth.ETroopTransformState;

namespace Verdanth;

/// <summary>The way: what the server told of it, and where the troop is shown until it tells more.</summary>
public abstract partial class FieldObjectTroop
{
    // After a pause of the program the way is made up for in steps of at most this many seconds.
    private const float LongestStep = 1;

    // By EMoveState, then for Idle, Battle and DeathMove.
    private static readonly ETroopTransformState[][] Transforms =
    [
        [Stop_LookAt_Last, Stop_LookAt_Target, Stop_LookAt_Last],
        [Stop_LookAt_Last, Stop_LookAt_Target, Stop_LookAt_Last],
        [Move_LookAt_Target, Move_LookAt_Target, Move_LookAt_Target],
        [Move_LookAt_Last, Move_LookAt_Target_w_Interp, Stop_LookAt_Last],
        [Move_LookAt_Target, Stop_LookAt_Last, Move_LookAt_Target],
        [Move_LookAt_Target, Move_LookAt_Target, Move_LookAt_Target],
    ];

    // Null leaves the state as it is.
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
        _toldPlace,
        _moveDirection,
        _troopDirection;
    private Vector2? _fixedDirection;
    private int _currentPathIndex;
    private bool _destinationReached;
    private (long Id, string Name) _moveTarget = (0, "");

    public EMoveState CurrentMoveState { get; private set; }

    /// <summary>Whether it fights, as it looks; `BattleState` is what the server says.</summary>
    public EBattleState CurrentBattleState { get; private set; }

    /// <summary>The point of the path that it goes to.</summary>
    public Vector2? WayPoint { get; private set; }

    /// <summary>The whole path, empty without one. `GetCurMovePathIndex` tells how far it had come when the server told of it.</summary>
    public IReadOnlyList<Vector2> MovePath => _moveData?.path ?? [];

    [Listed]
    public int GetCurMovePathIndex() => _moveData?.pathIndex ?? -1;

    public long MoveTargetObjectId => _moveData?.targetObjectId ?? 0;
    public Vector2 MoveTargetPosition => _moveData?.targetPosition ?? Vector2.Zero;

    // Empty for open ground, and for what nobody has told of yet.
    private string MoveTargetName
    {
        get
        {
            var summary = MyTroopContextMananger.Instance.LatestTroopTargetSummaryData.GetValueOrDefault(MoveTargetObjectId);
            if (FieldObjectContextManager.Instance.GetFieldObject(MoveTargetObjectId) is { } target)
                _moveTarget = (MoveTargetObjectId, target.GetName());
            else if (FieldObjectSummaryBase.Convert(summary) is { } known)
                _moveTarget = (MoveTargetObjectId, known.Name);
            // It may be too far away by now.
            return _moveTarget.Id == MoveTargetObjectId ? _moveTarget.Name : "";
        }
    }

    /// <summary>What it is about, and where it goes.</summary>
    public virtual string GetStateText() =>
        CurrentTroopState == TroopState.Moving && MoveTargetName is { Length: > 0 } target
            ? StringUtil.FormatUI("MapObject_MarchTo", Markup.Literal(target))
            : StringTable.GetUIString($"TroopState_{CurrentTroopState}") ?? "";

    /// <summary>Map units a second.</summary>
    public virtual float GetSpeed() => _moveData?.speed ?? 1;

    /// <summary>Where it is shown.</summary>
    public override Vector2 GetWorldPosition() => _place;

    /// <summary>Where its figures look.</summary>
    public Vector2 GetCurrentDirection() =>
        _fixedDirection
        ?? (GetTroopTransformState() is Stop_LookAt_Target or Move_LookAt_Target_w_Interp ? _troopDirection : _moveDirection);

    public Signal<Vector2> OnPositionChanged { get; } = new();
    public Signal OnDirectionChanged { get; } = new();

    /// <summary>The server told something about the way, new or not.</summary>
    public Signal OnMoveDataChanged { get; } = new();

    public Signal<long> OnMoveTargetChanged { get; } = new();

    /// <summary>Until it has arrived where it is shown.</summary>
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

    /// <summary>Makes it look there until it next turns; clockwise from up.</summary>
    public void SetDirection(int degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        _fixedDirection = new Vector2(sin, cos);
        OnDirectionChanged.Raise();
    }

    // The server's place counts, unless the figures are on a way of their own.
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
        // A newer server may know more of them.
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
        for (var left = seconds; left > 0; left -= LongestStep)
            Go(MathF.Min(left, LongestStep));
        if (!IsDefeated)
            SetTroopState(GetTroopState());
        FollowRelationship();
        if (IsComponentSpawned)
            OnTroopUpdate.Raise(seconds);
    }

    // The looks follow with the next step.
    protected override void BattleStateChanged(EBattleState old, EBattleState current) { }

    private void ResetMovement()
    {
        _moveData = null;
        WayPoint = null;
        _fixedDirection = null;
        CurrentMoveState = EMoveState.StopNormal;
        CurrentBattleState = Idle;
        _place = _toldPlace = Position;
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

        if (!Geometry.Same(_place, _toldPlace))
        {
            _toldPlace = _place;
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

    /// <summary>Where this step leads. The next point of the path counts as soon as the step reaches the last one.</summary>
    private Vector2? NextGoal(float step)
    {
        // In a formation it goes to its place there; at the end of a path it waits for the server's word.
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

    // True when it goes another way now.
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
