using System.Numerics;

namespace Verdanth;

// How an army marches and waits: clear of cities, camps and other armies, and with a ring on the ground in its side's colour.
public partial class BattleTroop
{
    // Free ground between a waiting army and cities, camps or other places, in formation units.
    private const float FromWalls = 1;

    // How much farther up and down the map an army's ground reaches because its figures are tall, in formation units.
    private const float RoomForHeight = 1.1f;

    // An army comes out of a city or another place if its path starts at most this far outside the place's round ground, in map units.
    private const float BeforeWalls = 5;

    // An army that is farther than this from the start of its path is not shown coming out of a gate, in map units.
    private const float MostSinceGate = 30;

    // An army that is nearer than this to the end of its path has arrived, in map units.
    private const float AtGoal = 1;

    // Free ground between two armies that wait, in formation units.
    private const float Berth = 2.4f;

    // Free ground between an army and the enemy that it is about to attack, in formation units.
    private const float BeforeEnemy = 4.5f;

    // How fast an army without an enemy moves to where it should be drawn, in formation units a second.
    private const float StepAsideSpeed = 5;

    // Seconds before an army's arrival at which trees disappear, so that none is seen below its figures.
    private const float TreesGoBefore = 0.35f;

    // An army that is not where it should be drawn moves there at a speed of at least this many map units a second for each map unit that
    // is left. So it hurries if it is far away.
    private const float Hurry = 1.5f;

    // An army on the way to its stand in a fight goes at least this many map units a second for each map unit that is left.
    private const float ChargeHurry = 0.8f;

    private const float SecondsBetweenLooks = 0.4f;

    // An army that has won cuts its celebration short and does not form up if the server has already moved it over more than this part of
    // its way home.
    private const float MostPartMissed = 0.2f;

    // The army looks for obstacles around it again when the camera's distance has changed the army's size by this fraction.
    private const float NextLook = 0.05f;

    // How many times an army steps aside at most to be clear of others that stand close together.
    private const int Steps = 4;

    // How much white is mixed into the side's colour for the ring around an army, from 0 to 1.
    private const float RingPaleness = 0.15f;

    // Seconds in which the ring around an army appears or fades out.
    private const float RingSeconds = 0.5f;

    // How much white is mixed into the ground's colour for dust, from 0 to 1.
    private const float DustPaleness = 0.45f;

    // The size of the ground from which dust rises, as a fraction of the ground that the army covers.
    private const float DustSpread = 0.6f;

    // How far behind the army's middle the dust rises, as a fraction of half the army's width.
    private const float DustBehind = 0.35f;

    // The sizes of the smallest and the largest cloud of dust, in formation units.
    private static readonly Vector2 DustSize = new(2.2f, 3.8f);

    private readonly TweenSlot _ringFade = new();

    // The ring on the ground around an army that marches or camps, in its side's colour.
    [Required]
    private TroopRing _ring;

    // The dust around the feet of a marching army. It stays behind when the army goes on.
    [Required]
    private Emitter _dust;

    private bool _raisesDust;
    private float _shownRing;
    private float _untilLook;

    // The way from the troop's position on the server to where the troop should be drawn. It is drawn elsewhere to go around obstacles, to
    // stand beside other troops that wait, or to fight.
    private Vector2 _wantedOffset;

    private bool _isOnItsWay;

    // The end of the path that the army follows.
    private Vector2 _goal;

    // The gate, or the middle of a rally, that the army's figures will come out of; null once they are visible.
    private Vector2? _comesFrom;

    // The game time until which the army forms up after a fight; 0 when it does not form up.
    private double _departsAt;

    // The ground that the army covered when it last looked for obstacles.
    private MarchColumn _column;

    // The factor `Troop.ZoomFactor` when the army's size was last set.
    private float _zoom;

    // The factor `Troop.ZoomFactor` when the army last looked for obstacles around it.
    private float _lookedFrom;

    private bool FormsUp => _departsAt > 0;

    // Whether the server has already moved the army over so much of its way that the army must set out at once.
    private bool IsLate => TroopObjectData is { } troop && IsTroopMove() && MarchWays.Instance.MeasurePart(troop) > MostPartMissed;

    /// <summary>False for an army that still celebrates or forms up, though the server already moves it on.</summary>
    public override bool IsMarching() => IsTroopMove() && !Lingers && !FormsUp;

    protected bool IsFighting => TroopObjectData is { CurrentBattleState: not EBattleState.Idle } && !IsTroopMove();

    /// <summary>
    /// Whether the ring on the ground shows that the army is selected, so that no other mark is needed. In a fight the army has neither.
    /// </summary>
    public bool WearsRing => !DoesOccludeDeco && !IsInStage && TroopAppearance is not null;

    // The opacity that the ring around the army should have, 0 or 1. It is 0 in a fight, where bare ground is shown instead, and for an
    // army in file, which is too narrow to fill the ring.
    private float WantedRing =>
        DoesOccludeDeco
        || TroopObjectData is not { CurrentBattleState: EBattleState.Idle }
        || Lingers
        || HasJustWon
        || FormsUp
        || Gathers
        || _bridge is not null
        || GoesIn
        || IsAboutToGoIn
        || FieldObjectData is not { IsDefeated: false }
        || AdventureFieldStateMachine.Current is not null
        || !RelationshipHelper.IsMarkedNow(FieldObjectData)
            ? 0
            : 1;

    // Whether the march is about to end at a gate. The figures go in one by one there, so the ring on the ground around the army fades out
    // before.
    private bool IsAboutToGoIn =>
        TroopObjectData is { } troop
        && IsTroopMove()
        && troop.GetEstimatedArrivalTime().TotalSeconds < RingSeconds + SecondsBetweenLooks
        && FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId) is FieldObjectStayable;

    // Prepares the march of an army whose figures have just been made.
    private void StartMarch()
    {
        _zoom = ZoomFactor;
        _wantedOffset = _goal = _facing = Vector2.Zero;
        (_isOnItsWay, _departsAt, _comesFrom) = (IsTroopMove(), 0, null);
        ForgetRally();
        MarchWays.Instance.LookAgain(TroopObjectData!);
        Look();
        FollowWay();
        if (IsNew && IsInView)
            MarchWays.Instance.KeepInSight(TroopObjectData!);
        SpreadRing();
        // An army that only comes into view appears at once, and so does the ring around it.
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

    // Adapts the army's position to its new size. When the camera comes nearer, armies take less of the map and go less far around one
    // another. The position changes at once, or armies would stand beside their way for a while.
    protected override void ApplySize()
    {
        var part = _zoom > 0 ? ZoomFactor / _zoom : 1;
        _zoom = ZoomFactor;
        if (part != 1 && EnemyId == 0)
        {
            TroopAppearance?.KeepWays(part);
            _wantedOffset *= part;
            MoveModel(MathUtil.SwizzleXY(Model.LocalPosition) * part);
            if (MathF.Abs(_zoom / _lookedFrom - 1) > NextLook)
            {
                var late = MathUtil.SwizzleXY(Model.LocalPosition) - _wantedOffset;
                Look();
                MoveModel(_wantedOffset + late);
            }
        }
        base.ApplySize();
    }

    // Starts or ends the army's march when the server does. The way begins where the army is drawn, however far the server has moved it.
    // After a fight the winner forms up first, while a beaten army leaves at once.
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
            // A short path may end before the army has come onto it from the side. So an army that has arrived goes to the path's end now.
            // An army that was halted stays where it is.
            if (troop.CurrentMoveState == EMoveState.StopNormal && Vector2.Distance(GetWorldPosition(), _goal) < AtGoal)
                (_wantedOffset, _untilLook) = (Vector2.Zero, 0);
            return;
        }
        var appearance = TroopAppearance as TroopAppearanceBattle;
        // An army that has stormed two sides of a city needs the time to form up, even if it is late.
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
        _wantedOffset = MathUtil.SwizzleXY(Model.LocalPosition);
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
            if (!Rests)
                ChangeCamp(camps: false);
            Look();
            // An army camps only where it can stay, or its tents would glide over the ground.
            if (Rests && IsInPlace)
                ChangeCamp(camps: true);
            LeaveField();
            KeepSize();
            RaiseDust();
            FadeRing(WantedRing);
        }
        FollowWay();
        if (IsBroken)
            ApplySize();
        // A ring that fades out keeps its shape, or it would follow the figures that already run to their stands for a fight.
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
        IsFighting ? ShortenStep((GetWorldPosition() + _wantedOffset - MathUtil.SwizzleXY(Model.Position)) / Size) * Size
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

    // Spreads the ring on the ground together with figures that appear, come out of a gate or have formed up.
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
        // A rally that is over belongs to nobody. But its figures are still shown, so they keep their colour.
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
        FindOffset();
        FindWater();
    }

    // Moves the army along its way. An army that was drawn beside the way walks back to it.
    private void FollowWay()
    {
        var way = EnemyId == 0 && !IsInStage && TroopObjectData is { } troop ? MarchWays.Instance.Find(troop) : null;
        _bridge = null;
        if (way is null)
        {
            WalkToCamp();
            // An army that is about to camp keeps looking the way it has walked. Otherwise it would turn round first.
            if (_camps || !Rests)
                Head(Vector2.Zero);
            return;
        }
        _walksToCamp = false;
        _goal = TroopObjectData!.MovePath[^1];
        var late = MathUtil.SwizzleXY(Model.LocalPosition) - _wantedOffset;
        var place = GetWorldPosition();
        var along = way.Measure(place);
        _wantedOffset = way.PlaceAt(along) - place;
        MoveModel(_wantedOffset + late);
        Head(way.AheadAt(along));
        if (way.HasBridges)
            _bridge = way.FindBridge(along, HalfSize.Y + CloseUpLength);
    }

    private bool KeepsPlace => IsRooted || DoesOccludeDeco && !IsFighting && !IsInStage;

    // Finds where the army should be drawn: in a fight at its stand, and while it waits clear of cities, camps, other places and other
    // armies. On a march, `FollowWay` does this.
    private void FindOffset()
    {
        if (TroopObjectData is null || TroopAppearance is not { } appearance || KeepsPlace)
        {
            _wantedOffset = Vector2.Zero;
            return;
        }
        var (place, ahead) = (GetWorldPosition(), Geometry.Direction(Facing));
        var half = appearance.HalfSize + RoomForHeight * new Vector2(MathF.Abs(ahead.X), MathF.Abs(ahead.Y));
        _column = new MarchColumn(place + _wantedOffset, ahead, half * Size);
        if (EnemyId != 0)
            TakeStand();
        // On a stage an army that waits in its line of battle stays there. Others only keep clear of waiting armies.
        else if (IsInStage)
            _wantedOffset = WaitsInLine ? _wantedOffset : PassWaiting(place) - place;
        else if (!IsTroopMove())
        {
            _column = _column with
            {
                Middle = MarchWays.Instance.FindRoom(_column.Middle, _column.Cover(_column.Half + new Vector2(FromWalls * Size))),
            };
            _column = _column with { Middle = StepAsideFromArmies(_column) };
            // Moves a waiting army out of the water if a river is near.
            if (_river is not null)
                _column = _column with { Middle = _column.Middle + Ground.FindShift(_column, []) };
            var offset = _column.Middle - place;
            if (!_camps || Vector2.Distance(offset, _wantedOffset) > LeastWayOfCamp * Size)
                _wantedOffset = offset;
        }
    }

    // On a stage, moves `place` up or down so that the army does not go through others of its side that wait for their turn.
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
            // Both armies look to the left or right, so their lengths count along x and their widths along y.
            if (MathF.Abs(place.X - there.X) < half.Y && MathF.Abs(place.Y - there.Y) < half.X)
                place.Y = there.Y + MathF.CopySign(half.X, Model.Position.Y - there.Y);
        }
        return place;
    }

    // Returns the gate of the city or place that the army leaves. Null without such a place, and for an army that is already far from it.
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
                // The gate's position is moved outwards, so that the last figures of the crowd stand in the gate, and not on the houses
                // behind it.
                var room = Geometry.Direction(gate - middle) * (HalfSize.Y * TroopAppearance.Throng);
                return new Gateway(gate + room, lane + room);
            }
        return null;
    }

    // Whether the army is on the screen. The player's own armies also have views off the screen, but there the client may not know yet
    // which objects stand around them.
    private bool IsInView => CameraManager.Instance.isInCullingOptimazionVPRect(new Vector3(GetWorldPosition(), 0));

    // Lets a new army come out of the rally that it was in, or of a gate. Off the screen it skips the gate, so that its way can still
    // change when the server tells of more objects there.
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
            MoveModel(_wantedOffset);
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
        _wantedOffset = MathUtil.SwizzleXY(Model.LocalPosition);
    }

    // Returns the position where a waiting army is clear of other waiting armies. Of two armies always the one with the higher id makes
    // room.
    private Vector2 StepAsideFromArmies(in MarchColumn column)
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

    /// <summary>
    /// Returns how far before `place`, the end of its path, the army must stop to keep free ground before the troop that it will attack. 0
    /// when it attacks no troop.
    /// </summary>
    public float FindRoomToTarget(Vector2 place)
    {
        if (FieldObjectManager.Instance.GetFieldObject(TroopObjectData?.MoveTargetObjectId ?? 0) is not BattleTroop target)
            return 0;
        var room = target.BattleReach + (BattleLine + (AdventureFieldStateMachine.Current is null ? BeforeEnemy : 0)) * Size;
        return MathF.Max(0, room - Vector2.Distance(place, target.GetWorldPosition()));
    }
}
