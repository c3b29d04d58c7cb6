using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Where armies march, and where they wait: around cities, camps and one another, on ground in their side's colour.
public partial class BattleTroop
{
    // Units of the formation that stay free between a column and what it goes around, and by how much its figures are taller than their ground.
    private const float FromWalls = 1,
        Tallness = 1.1f;

    // Units of the formation: from a city to where the ways from there begin.
    private const float BeforeWalls = 3;

    // Units of the formation that stay free between two armies that pass each other.
    private const float Berth = 2.4f;

    // Units of the formation that it keeps from an enemy whom it is about to attack.
    private const float BeforeEnemy = 4.5f;

    // Units of the formation: how far around it looks for others.
    private const float LookAround = MarchWay.Length;

    // In half columns' lengths.
    private const float MostBehind = 2.6f;

    private const double SecondsBetweenDecisions = 4;

    // Units of the formation a second.
    private const float StepAsideSpeed = 5;

    // Seconds by which trees go before a march comes: none is to be seen below its ring.
    private const float TreesGoBefore = 0.4f;

    // Of the way aside, in a second: a long one is not walked at leisure. Who marches goes aside at so much of his speed at most.
    private const float Hurry = 1.5f,
        MarchersHurry = 1;

    private const float SecondsBetweenLooks = 0.4f;

    // While the camera comes near or leaves, so much of its size.
    private const float NextLook = 0.05f;

    private const float SetOutSeconds = 1.2f;

    // What lies close together is gone around in so many steps.
    private const int Steps = 4;

    // Of the colour of its side, how much paler the ring around it is, and in how many seconds that fades.
    private const float ShadePaleness = 0.15f,
        ShadeSeconds = 0.5f;

    // Of the ground's colour, how much paler dust is.
    private const float DustPaleness = 0.45f,
        DustSpread = 0.6f,
        DustBehind = 0.35f;
    private static readonly Vector2 DustSize = new(2.2f, 3.8f);

    // Around the troop that looks at the moment, and its way past them.
    private static readonly MarchWay Way = new();
    private static readonly List<FieldObjectBase> Places = [];
    private static readonly List<BattleTroop> Armies = [];

    private readonly TweenSlot _shadeFade = new();

    /// <summary>Around those who march or camp, in the colour of their side.</summary>
    [Required]
    private TroopRing _shade = null!;

    /// <summary>Around the feet of who marches; it stays behind.</summary>
    [Required]
    private Emitter _dust = null!;

    private bool _raisesDust;
    private float _shownShade;
    private bool _fallsBehind;
    private float _untilLook;

    // To the right or to the left of others on its line.
    private int _side = 1;
    private double _decidedUntil;

    // From its place on the map to where it marches: around cities and camps only, and around other armies too.
    private Vector2 _wayAround,
        _detour;

    // Units of the map a second, to there.
    private float _haste;

    private bool _isSeen,
        _isOnItsWay;
    private double _setOutAt;
    private Vector2 _setOutFrom;

    // As it was when it last looked.
    private MarchColumn _column;

    // How large troops are drawn.
    private float _zoom,
        _lookedFrom;

    private bool IsFighting => TroopObjectData is { CurrentBattleState: not EBattleState.Idle } && !IsTroopMove();

    // From 0 to 1. A fight has its own ground.
    private float WantedShade =>
        DoesOccludeDeco
        || IsFighting
        || FieldObjectData is not { IsDefeated: false }
        || AdventureFieldStateMachine.Current is not null
        || !RelationshipHelper.IsMarkedNow(FieldObjectData)
            ? 0
            : 1;

    // With new figures.
    private void StartMarch()
    {
        _zoom = ZoomFactor;
        _wayAround = _detour = _facing = Vector2.Zero;
        (_fallsBehind, _side, _decidedUntil) = (false, 1, 0);
        (_isOnItsWay, _setOutAt) = (IsTroopMove(), double.NegativeInfinity);
        _isSeen = false;
        Look();
        _isSeen = true;
        _shownShade = WantedShade;
        _shadeFade.Kill();
        ShowShade(_shownShade);
        _shade.CloseIn(TroopAppearance!);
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
            _wayAround *= part;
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

    // An army is heavy: it gets going in a moment, however far its record has come. True while it does.
    private bool SetsOut()
    {
        var isOnItsWay = IsTroopMove();
        if (isOnItsWay && !_isOnItsWay)
            (_setOutAt, _setOutFrom) = (GameClock.Time, MathUtil.SwizzleXY(Model.Position));
        _isOnItsWay = isOnItsWay;
        var part = (float)(GameClock.Time - _setOutAt) / SetOutSeconds;
        if (!isOnItsWay || part >= 1 || EnemyId != 0 || IsInStage)
            return false;
        MoveModel(Vector2.Lerp(_setOutFrom - GetWorldPosition(), _detour, Ease.InOutSine.Apply(part)));
        return true;
    }

    private void RaiseDust()
    {
        var raises = IsTroopMove() && !IsBroken && !Options.Simplification && TroopAppearance is not null;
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
            Look();
            LeaveField();
            CheerOthersOn();
            KeepCamp();
            RaiseDust();
            FadeShade(WantedShade);
        }
        if (_shade.Owner.Active && TroopAppearance is { } appearance)
            _shade.Follow(appearance, seconds);
    }

    public override Glade? FindRing()
    {
        if (!_shade.Owner.Active || DoesOccludeDeco)
            return null;
        var ahead = EnemyId == 0 && IsTroopMove() && !IsInStage ? Geometry.Direction(Facing) * (GetSpeed() * TreesGoBefore) : Vector2.Zero;
        return _shade.FindGlade(TroopAppearance.Turned(Vector2.UnitY, GetDirectionDegree()), ahead);
    }

    private void FadeShade(float wanted)
    {
        if (_shownShade == wanted)
            return;
        _shownShade = wanted;
        StartFade();
    }

    // With the men who come out of a gate.
    private void SpreadShade()
    {
        _shade.CloseIn(TroopAppearance!);
        ShowShade(0);
        StartFade();
    }

    private void StartFade() => _shadeFade.Start(() => Tween.Float(Use, () => _shade.Alpha, ShowShade, _shownShade, ShadeSeconds));

    protected override void Recolor()
    {
        base.Recolor();
        var ground = this.IsMine() ? TroopResource.Instance.OwnGroundColor : Color.Mix(CampColor, Color.White, ShadePaleness);
        _shade.Color = ground.WithAlpha(_shade.Alpha);
        _shade.IsStrong = this.IsMine();
        _bivouac?.Banner = CampColor;
        _standard.Banner = CampColor;
        _stand.Color = _shade.Color.WithAlpha(_stand.Alpha);
    }

    private void ShowShade(float alpha)
    {
        _shade.Alpha = alpha;
        _shade.Owner.Active = alpha > 0;
    }

    private void Look()
    {
        _untilLook = SecondsBetweenLooks * Chance.Between(0.8f, 1.2f);
        _lookedFrom = ZoomFactor;
        FindDetour();
        _haste = FindHaste();
        FindWater();
    }

    private float FindHaste()
    {
        var way = Vector2.Distance(_detour, MathUtil.SwizzleXY(Model.LocalPosition));
        return EnemyId == 0 && IsTroopMove() && !IsInStage ? GetSpeed() * MathF.Min(MarchersHurry, way / (MarchWay.Stretch * Size)) : 0;
    }

    // First around what stands, and from there around other armies. A pass is gone through.
    private void FindDetour()
    {
        _wayAround = _detour = Vector2.Zero;
        if (TroopObjectData is not { } troop || TroopAppearance is not { } appearance || DoesOccludeDeco)
            return;
        var (place, ahead) = (GetWorldPosition(), Geometry.Direction(Facing));
        var half = appearance.HalfSize + Tallness * new Vector2(MathF.Abs(ahead.X), MathF.Abs(ahead.Y));
        _column = new MarchColumn(place, ahead, half * Size);
        if (EnemyId != 0)
        {
            TakeStand();
            return;
        }
        var column = _column with { Middle = place - ahead * FindRoomToTarget(troop, place) };
        // An adventure's troops keep their line.
        if (AdventureFieldStateMachine.Current is not null)
        {
            _detour = column.Middle - place;
            return;
        }
        FindNeighbours(place);
        column = column with { Middle = GoAroundPlaces(troop, column) };
        _wayAround = column.Middle - place;
        var middle = GoAroundArmies(troop, column);
        // Only where others have sent it: it would go around the same places once more.
        if (middle != column.Middle)
            middle = GoAroundPlaces(troop, column with { Middle = middle });
        _detour = middle - place;
    }

    private void FindNeighbours(Vector2 place)
    {
        Places.Clear();
        Armies.Clear();
        var farthest = LookAround * Size;
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view == this || Vector2.Distance(place, view.GetWorldPosition()) > farthest + view.BattleReach)
                continue;
            if (
                view is NpcTroop { TroopAppearance: not null }
                || view is FieldObjectStayable && view.GetObjectType() != EFieldObjectType.Pass
            )
                Places.Add(view);
            else if (view is BattleTroop { DoesOccludeDeco: false, TroopAppearance: not null } other)
                Armies.Add(other);
        }
    }

    private Vector2 GoAroundPlaces(FieldObjectTroop troop, in MarchColumn column)
    {
        var half = column.Half + new Vector2(FromWalls * Size);
        var middle = IsTroopMove() ? PassPlaces(troop, column with { Half = half }) : column.Middle;
        // Between two cities that stand close together it finds the middle.
        for (var step = 0; step < Steps; step++)
        {
            var way = Vector2.Zero;
            foreach (var view in Places)
            {
                if (IsPassed(troop, view))
                    continue;
                var isTarget = view.GetObjectId() == troop.MoveTargetObjectId;
                if (isTarget && view is not City)
                    continue;
                // It comes out of its own gates and goes in there; before all others the whole of it stays outside.
                var keepsOut = !IsTroopMove() || isTarget && !view.IsMine();
                way += view.FindWayOut(middle, column.Ahead, keepsOut ? column.Cover(half) : new Vector2(half.X));
            }
            if (way == Vector2.Zero)
                break;
            middle += way;
        }
        return middle;
    }

    private Vector2 PassPlaces(FieldObjectTroop troop, in MarchColumn column)
    {
        Way.Clear(column, Size, Vector2.Dot((troop.WayPoint ?? column.Middle) - column.Middle, column.Ahead));
        foreach (var view in Places)
            if (IsPassed(troop, view))
                Way.Add(view.GetWorldPosition(), view.Ground);
        float? seen = _isSeen ? Vector2.Dot(MathUtil.SwizzleXY(Model.Position) - column.Middle, column.Right) : null;
        return column.Middle + column.Right * Way.Find(seen);
    }

    // On its way, and neither where it comes from nor where it goes.
    private bool IsPassed(FieldObjectTroop troop, FieldObjectBase view) =>
        IsTroopMove() && view.GetObjectId() != troop.MoveTargetObjectId && !IsStart(troop, view);

    private static bool IsStart(FieldObjectTroop troop, FieldObjectBase view) =>
        troop.MovePath is [var start, ..] && view.FindWayOut(start, Vector2.UnitY, Vector2.Zero) != Vector2.Zero;

    // Of the city before which its way begins; null for none. `Places` are those around it.
    private Vector2? FindGate(FieldObjectTroop troop)
    {
        if (troop.MovePath is not [var start, ..])
            return null;
        foreach (var view in Places)
            if (view is City city && view.FindWayOut(start, Vector2.UnitY, new Vector2(BeforeWalls * Size)) != Vector2.Zero)
                return city.FindGate(start - city.GetWorldPosition());
        return null;
    }

    private Vector2 GoAroundArmies(FieldObjectTroop troop, in MarchColumn column)
    {
        var own = column with { Half = column.Half + new Vector2(Berth * Size) };
        var isAlone = true;
        // Whoever comes towards it goes aside as well.
        foreach (var other in Armies)
            if (IsTroopMove() && other.IsTroopMove() && column.GoesTowards(other.AloneColumn))
                own = own with { Middle = own.Middle + (own with { Middle = column.Middle }).StepAside(other.AloneColumn) / 2 };
        for (var step = 0; step < Steps; step++)
        {
            var before = own.Middle;
            foreach (var other in Armies)
            {
                if (!Touches(own, other) || !GivesWay(column, other))
                    continue;
                own = own with { Middle = own.Middle + FindWayPast(troop, own, other) };
                isAlone = false;
            }
            if (own.Middle == before)
                break;
        }
        if (isAlone)
            _fallsBehind = false;
        return own.Middle;
    }

    // Of two whose ways meet one lets the other go first, and so stays on its way. Beside one another armies wait, and pass who waits.
    private Vector2 FindWayPast(FieldObjectTroop troop, in MarchColumn column, BattleTroop other)
    {
        var theirs = other.NextColumn;
        if (GameClock.Time >= _decidedUntil)
            Decide(troop, column, theirs);
        return _fallsBehind && IsTroopMove() && other.IsTroopMove() ? column.FallBehind(theirs) : column.StepAside(theirs, _side);
    }

    // It keeps to that for a while, so that it does not run to and fro.
    private void Decide(FieldObjectTroop troop, in MarchColumn column, in MarchColumn other)
    {
        _decidedUntil = GameClock.Time + SecondsBetweenDecisions;
        _fallsBehind = Vector2.Distance(column.Middle + column.FallBehind(other), AloneColumn.Middle) < MostBehind * column.Half.Y;
        if (!HasRoomBeside(troop, column, other, _side) && HasRoomBeside(troop, column, other, -_side))
            _side = -_side;
    }

    private static bool HasRoomBeside(FieldObjectTroop troop, in MarchColumn column, in MarchColumn other, int side) =>
        !IsWalledIn(troop, column with { Middle = column.Middle + column.StepAside(other, side) });

    private static bool IsWalledIn(FieldObjectTroop troop, in MarchColumn column)
    {
        foreach (var view in Places)
            if (
                view.GetObjectId() != troop.MoveTargetObjectId
                && !IsStart(troop, view)
                && view.FindWayOut(column.Middle, column.Ahead, column.Cover(column.Half)) != Vector2.Zero
            )
                return true;
        return false;
    }

    private static bool Touches(in MarchColumn column, BattleTroop other)
    {
        var reach = column.Half.Length() + other._column.Half.Length();
        return Vector2.DistanceSquared(column.Middle, other.NextColumn.Middle) < reach * reach;
    }

    // Of two abreast, and of two whose ways cross, always the same one.
    private bool GivesWay(in MarchColumn column, BattleTroop other)
    {
        if (!other.IsTroopMove())
            return IsTroopMove() || GetObjectId() > other.GetObjectId();
        if (!IsTroopMove())
            return false;
        var theirs = other.AloneColumn;
        if (column.GoesTowards(theirs))
            return false;
        if (column.IsBehind(theirs, Size))
            return true;
        return !theirs.IsBehind(column, Size) && GetObjectId() > other.GetObjectId();
    }

    // Where it would be if there were no other armies, and where it is about to be.
    private MarchColumn AloneColumn => _column with { Middle = GetWorldPosition() + _wayAround };
    private MarchColumn NextColumn => _column with { Middle = GetWorldPosition() + _detour };

    // Its front waits before the enemy's camp until the fight begins.
    private float FindRoomToTarget(FieldObjectTroop troop, Vector2 place)
    {
        if (FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId) is not BattleTroop target)
            return 0;
        var room = target.BattleReach + (BattleLine + (AdventureFieldStateMachine.Current is null ? BeforeEnemy : 0)) * Size;
        return MathF.Max(0, room - Vector2.Distance(place, target.GetWorldPosition()));
    }
}
