using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Where armies march, and where they wait: around cities, camps and one another, on ground in their side's colour.
public partial class BattleTroop
{
    // Units of the formation that stay free between a column and what it goes around, and by how much its figures are taller than their ground.
    private const float FromWalls = 1;
    private const float Tallness = 1.1f;

    // Units of the map: from the ground of a city, which is round in its record, to where the ways of those begin who have been its guests.
    private const float BeforeWalls = 5;

    // Units of the map: who has just come out of a gate is at most so far on his way, and who has arrived so far from its end.
    private const float MostSinceGate = 30;
    private const float AtGoal = 1;

    // Units of the formation that stay free between two armies that wait.
    private const float Berth = 2.4f;

    // Units of the formation that it keeps from an enemy whom it is about to attack.
    private const float BeforeEnemy = 4.5f;

    // Units of the formation a second.
    private const float StepAsideSpeed = 5;

    // Seconds by which trees go before a march comes: none is to be seen below its men.
    private const float TreesGoBefore = 0.35f;

    // Of the way aside, in a second: a long one is not walked at leisure.
    private const float Hurry = 1.5f;
    private const float ChargeHurry = 0.8f;

    private const float SecondsBetweenLooks = 0.4f;

    // Of its way home: while its record goes so much of that an army may celebrate and form up.
    private const float MostWait = 0.2f;

    // While the camera comes near or leaves, so much of its size.
    private const float NextLook = 0.05f;

    // What lies close together is gone around in so many steps.
    private const int Steps = 4;

    // Of the colour of its side, how much paler the ring around it is, and in how many seconds that fades.
    private const float RingPaleness = 0.15f;
    private const float RingSeconds = 0.5f;

    // Of the ground's colour, how much paler dust is.
    private const float DustPaleness = 0.45f;
    private const float DustSpread = 0.6f;
    private const float DustBehind = 0.35f;
    private static readonly Vector2 DustSize = new(2.2f, 3.8f);

    private readonly TweenSlot _ringFade = new();

    /// <summary>Around those who march or camp, in the colour of their side.</summary>
    [Required]
    private TroopRing _ring = null!;

    /// <summary>Around the feet of who marches; it stays behind.</summary>
    [Required]
    private Emitter _dust = null!;

    private bool _raisesDust;
    private float _shownRing;
    private float _untilLook;

    // From its place on the map to where it is drawn: on its way past all others, or beside those who wait there too.
    private Vector2 _detour;

    private bool _isOnItsWay;

    // Where the path ends that it follows.
    private Vector2 _goal;

    // It has not been seen yet, and its men will come out of a gate or of a rally's midst there.
    private Vector2? _comesFrom;

    // After a fight it forms up until then; 0 when it does not.
    private double _departsAt;

    // As it was when it last looked.
    private MarchColumn _column;

    // How large troops are drawn.
    private float _zoom,
        _lookedFrom;

    private bool FormsUp => _departsAt > 0;

    // Its record would be home long before it.
    private bool IsLate => TroopObjectData is { } troop && IsTroopMove() && MarchWays.Instance.MeasurePart(troop) > MostWait;

    /// <summary>Whoever celebrates or forms up is not, though his record is on its way.</summary>
    public override bool IsMarching() => IsTroopMove() && !Lingers && !FormsUp;

    protected bool IsFighting => TroopObjectData is { CurrentBattleState: not EBattleState.Idle } && !IsTroopMove();

    /// <summary>An army on the map shows by its own ring that it is selected. In a fight it wears none.</summary>
    public bool WearsRing => !DoesOccludeDeco && !IsInStage && TroopAppearance is not null;

    // From 0 to 1. A fight has its own ground, and in file an army would not fill it.
    private float WantedRing =>
        DoesOccludeDeco
        || TroopObjectData is not { CurrentBattleState: EBattleState.Idle }
        || Lingers
        || HasJustWon
        || FormsUp
        || Gathers
        || _bridge is not null
        || IsAboutToGoIn
        || FieldObjectData is not { IsDefeated: false }
        || AdventureFieldStateMachine.Current is not null
        || !RelationshipHelper.IsMarkedNow(FieldObjectData)
            ? 0
            : 1;

    // Its march is over within the next looks, and the men go in at a gate one by one, without it.
    private bool IsAboutToGoIn =>
        TroopObjectData is { } troop
        && IsTroopMove()
        && troop.GetEstimatedArrivalTime().TotalSeconds < RingSeconds + SecondsBetweenLooks
        && FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId) is FieldObjectStayable;

    // With new figures.
    private void StartMarch()
    {
        _zoom = ZoomFactor;
        _detour = _goal = _facing = Vector2.Zero;
        (_isOnItsWay, _departsAt, _comesFrom) = (IsTroopMove(), 0, null);
        ForgetRally();
        MarchWays.Instance.LookAgain(TroopObjectData!);
        Look();
        FollowWay();
        if (IsNew && IsInView)
            MarchWays.Instance.KeepInSight(TroopObjectData!);
        SpreadRing();
        // Men who are there at once have it around them at once.
        if (!IsNew)
        {
            _ringFade.Kill();
            ShowRing(_shownRing);
        }
        _raisesDust = false;
        _dust.Stop(clear: true);
        _rings.Stop(clear: true);
        _drops.Stop(clear: true);
        RaiseDust();
    }

    // From near armies take less of the map, and go less far around one another: at once, or they would stand beside their way for a while.
    protected override void ApplySize()
    {
        var part = _zoom > 0 ? ZoomFactor / _zoom : 1;
        _zoom = ZoomFactor;
        if (part != 1 && EnemyId == 0)
        {
            _detour *= part;
            MoveModel(MathUtil.SwizzleXY(Model.LocalPosition) * part);
            if (MathF.Abs(_zoom / _lookedFrom - 1) > NextLook)
            {
                var late = MathUtil.SwizzleXY(Model.LocalPosition) - _detour;
                Look();
                MoveModel(_detour + late);
            }
        }
        base.ApplySize();
    }

    // However far its record has come, its way begins where it stands. After a fight it draws up in its ranks first, and who is beaten rides off at once.
    private void SetOut()
    {
        var isOnItsWay = IsTroopMove();
        if (FormsUp && (GameClock.Time >= _departsAt || !isOnItsWay))
            Depart();
        if (_isOnItsWay == isOnItsWay || IsInStage)
            return;
        _isOnItsWay = isOnItsWay;
        if (TroopObjectData is not { } troop)
            return;
        if (!isOnItsWay)
        {
            // Who has set out beside his path comes to the end of a short one before he is on it. Who is halted stays where he is.
            if (troop.CurrentMoveState == EMoveState.StopNormal && Vector2.Distance(GetWorldPosition(), _goal) < AtGoal)
                (_detour, _untilLook) = (Vector2.Zero, 0);
            return;
        }
        var appearance = TroopAppearance as TroopAppearanceBattle;
        // Whose men come from two sides of a city needs the time.
        var time =
            Lingers ? double.PositiveInfinity
            : IsBroken || IsLate && appearance is not { HasStormedBothWalls: true } ? 0
            : appearance?.FormedUpAt ?? 0;
        if (!Lingers && time > GameClock.Time)
        {
            _departsAt = time;
            TroopAppearance?.SetAnimInterpolated(AnimationType.Idle);
        }
        MarchWays.Instance.SetOut(troop, MathUtil.SwizzleXY(Model.Position), time);
        _detour = MathUtil.SwizzleXY(Model.LocalPosition);
    }

    private void Depart()
    {
        _departsAt = 0;
        base.MoveDataChanged();
        if (IsTroopMove() && WantedRing > 0)
            SpreadRing();
    }

    private void RaiseDust()
    {
        var raises = IsMarching() && !IsBroken && !Options.Simplification && TroopAppearance is not null;
        if (raises && TroopAppearance is { } appearance)
        {
            var (back, radius) = (-Geometry.Direction(Facing), appearance.Ground.Half.X);
            var place = appearance.Ground.Middle + back * (radius * DustBehind);
            raises = !IsWet(place) && !IsWet(place + back * (radius * DustSpread));
            _dust.Color = Color.Mix(GetGroundColor(GetWorldPosition()), Color.White, DustPaleness);
            _dust.Size = DustSize * Size;
            _dust.Spread = appearance.Ground.Half * DustSpread;
            _dust.Owner.LocalPosition = new Vector3(place, 0);
        }
        if (_raisesDust == raises)
            return;
        _raisesDust = raises;
        if (raises)
            _dust.Play();
        else
            _dust.Stop();
    }

    private void March(float seconds)
    {
        _untilLook -= seconds;
        if (_untilLook <= 0)
        {
            // A camp takes less room than a column.
            KeepCamp();
            Look();
            LeaveField();
            KeepSize();
            RaiseDust();
            FadeRing(WantedRing);
        }
        FollowWay();
        // One that fades stays as it is: they run to their stands for a fight.
        if (_shownRing == 0 || TroopAppearance is not { } appearance)
            return;
        var isSelected = SpatialUIManager.Instance.HasSelectorUI(GetObjectId());
        if (_ring.IsSelected != isSelected)
        {
            _ring.IsSelected = isSelected;
            ColorRing();
        }
        _ring.Follow(appearance, seconds);
    }

    protected override Vector2 FindNextStep() =>
        IsFighting ? ShortenStep((GetWorldPosition() + _detour - MathUtil.SwizzleXY(Model.Position)) / Size) * Size
        : IsMarching() ? Geometry.Direction(Facing) * (GetSpeed() * TreesGoBefore)
        : Vector2.Zero;

    private void FadeRing(float wanted)
    {
        if (_shownRing == wanted)
            return;
        _shownRing = wanted;
        if (wanted > 0)
            _ring.CloseIn(TroopAppearance!, spreads: false);
        StartFade();
    }

    // With the men who appear, come out of a gate or have formed up.
    private void SpreadRing()
    {
        _shownRing = WantedRing;
        _ring.CloseIn(TroopAppearance!, spreads: true);
        ShowRing(0);
        StartFade();
    }

    private void StartFade() => _ringFade.Start(() => Tween.Float(Use, () => _ring.Alpha, ShowRing, _shownRing, RingSeconds));

    protected override void Recolor()
    {
        // Nobody knows whose a rally was once it is over, and its men are still there.
        if (FindComing(_heir) is not null)
            return;
        base.Recolor();
        ColorRing();
        _ring.IsStrong = this.IsMine();
        _bivouac?.Banner = CampColor;
        _standard.Banner = CampColor;
    }

    private void ColorRing()
    {
        var color =
            _ring.IsSelected ? TroopRing.SelectedColor
            : this.IsMine() ? TroopResource.Instance.OwnGroundColor
            : Color.Mix(CampColor, Color.White, RingPaleness);
        _ring.Color = color.WithAlpha(_ring.Alpha);
    }

    private void ShowRing(float alpha)
    {
        _ring.Alpha = alpha;
        _ring.Owner.Active = alpha > 0;
    }

    private void Look()
    {
        _untilLook = SecondsBetweenLooks * Chance.Between(0.8f, 1.2f);
        _lookedFrom = ZoomFactor;
        FindDetour();
        FindWater();
    }

    // Whatever brought it off its way, it walks back from there.
    private void FollowWay()
    {
        var way = EnemyId == 0 && !IsInStage && TroopObjectData is { } troop ? MarchWays.Instance.Find(troop) : null;
        _bridge = null;
        if (way is null)
        {
            Head(Vector2.Zero);
            return;
        }
        _goal = TroopObjectData!.MovePath[^1];
        var late = MathUtil.SwizzleXY(Model.LocalPosition) - _detour;
        var place = GetWorldPosition();
        var along = way.Measure(place);
        _detour = way.PlaceAt(along) - place;
        MoveModel(_detour + late);
        Head(way.AheadAt(along));
        if (way.HasBridges)
            _bridge = way.FindBridge(along, HalfSize.Y + ClosesUp);
    }

    private bool KeepsPlace => IsRooted || DoesOccludeDeco && !IsFighting && !IsInStage;

    // Who marches follows his way. Who waits does so beside all that stands there, and beside other armies.
    private void FindDetour()
    {
        if (TroopObjectData is null || TroopAppearance is not { } appearance || KeepsPlace)
        {
            _detour = Vector2.Zero;
            return;
        }
        var (place, ahead) = (GetWorldPosition(), Geometry.Direction(Facing));
        var half = appearance.HalfSize + Tallness * new Vector2(MathF.Abs(ahead.X), MathF.Abs(ahead.Y));
        _column = new MarchColumn(place + _detour, ahead, half * Size);
        if (EnemyId != 0)
            TakeStand();
        // An adventure's troops keep their line.
        else if (IsInStage)
            _detour = WaitsInLine ? _detour : PassWaiting(place) - place;
        else if (!IsTroopMove())
        {
            _column = _column with
            {
                Middle = MarchWays.Instance.FindRoom(_column.Middle, _column.Cover(_column.Half + new Vector2(FromWalls * Size))),
            };
            _column = _column with { Middle = GoAroundArmies(_column) };
            // Nobody waits in a river.
            if (_river is not null)
                _column = _column with { Middle = _column.Middle + Ground.FindShift(_column, []) };
            _detour = _column.Middle - place;
        }
    }

    // In a stage nobody goes through those of his side who wait until it is their turn.
    private Vector2 PassWaiting(Vector2 place)
    {
        if (!IsInStage || EnemyId == 0 && !IsTroopMove())
            return place;
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (
                view is not BattleTroop { EnemyId: 0, TroopAppearance: not null } other
                || other.IsFriend != IsFriend
                || other.IsTroopMove()
                || other == this
            )
                continue;
            var (there, half) = (MathUtil.SwizzleXY(other.Model.Position), HalfSize + other.HalfSize);
            // Both look to the side.
            if (MathF.Abs(place.X - there.X) < half.Y && MathF.Abs(place.Y - there.Y) < half.X)
                place.Y = there.Y + MathF.CopySign(half.X, Model.Position.Y - there.Y);
        }
        return place;
    }

    // Of the city before which its way begins, or of the place that it leaves; null for none, and for who is far from there.
    protected virtual Gateway? FindGate(FieldObjectTroop troop)
    {
        if (troop.MovePath is not [var start, ..] || Vector2.Distance(start, troop.GetWorldPosition()) > MostSinceGate)
            return null;
        foreach (var view in FieldObjectManager.Instance.Views)
            if (
                view is FieldObjectStayable place
                && Vector2.Distance(start, place.GetWorldPosition()) < place.CollisionRadius + BeforeWalls
            )
            {
                var middle = place.GetWorldPosition();
                var (gate, lane) = place.FindGate(start - middle);
                // The last of the crowd there stands in the gate, and not on the houses behind it.
                var room = Geometry.Direction(gate - middle) * (HalfSize.Y * TroopAppearance.Throng);
                return new Gateway(gate + room, lane + room);
            }
        return null;
    }

    // The player's own armies have a view wherever they are. What stands around one that nobody sees may not have been told of yet.
    private bool IsInView => CameraManager.Instance.isInCullingOptimazionVPRect(new Vector3(GetWorldPosition(), 0));

    // A new army comes out of a gate, or of the ranks of the rally in which it was. Out of view it is on its way at once, and can still be led
    // around all that is told of later.
    private void ComeOut(FieldObjectTroop troop)
    {
        var rally = FindRally(troop);
        var middle = MathUtil.SwizzleXY((rally ?? this).Model.Position);
        Gateway? from =
            rally is not null ? new Gateway(middle, middle)
            : IsInView ? FindGate(troop)
            : null;
        if (from is not { } way)
        {
            MoveModel(_detour);
            return;
        }
        SetOutFrom(way.Lane);
        _comesFrom = way.Gate;
        if (rally is null)
            WaitUntil(GameClock.Time + MarchWays.Instance.FindWaitInGate(troop));
        else
            Leave(rally);
    }

    private void SetOutFrom(Vector2 place)
    {
        MoveModel(place - GetWorldPosition());
        MarchWays.Instance.SetOut(TroopObjectData!, place, 0, comesOut: true);
        _detour = MathUtil.SwizzleXY(Model.LocalPosition);
    }

    // Of two always the same one makes room.
    private Vector2 GoAroundArmies(in MarchColumn column)
    {
        var own = column with { Half = column.Half + new Vector2(Berth * Size) };
        for (var step = 0; step < Steps; step++)
        {
            var before = own.Middle;
            foreach (var view in FieldObjectManager.Instance.Views)
                if (
                    view is BattleTroop { DoesOccludeDeco: false, TroopAppearance: not null } other
                    && GetObjectId() > other.GetObjectId()
                    && !other.IsTroopMove()
                )
                    own = own with { Middle = own.Middle + own.StepAside(other._column) };
            if (own.Middle == before)
                break;
        }
        return own.Middle;
    }

    /// <summary>Its front waits before the enemy's camp until the fight begins: so far from a place near there.</summary>
    public float FindRoomToTarget(Vector2 place)
    {
        if (FieldObjectManager.Instance.GetFieldObject(TroopObjectData?.MoveTargetObjectId ?? 0) is not BattleTroop target)
            return 0;
        var room = target.BattleReach + (BattleLine + (AdventureFieldStateMachine.Current is null ? BeforeEnemy : 0)) * Size;
        return MathF.Max(0, room - Vector2.Distance(place, target.GetWorldPosition()));
    }
}
