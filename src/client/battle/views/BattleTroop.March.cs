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

    // Units of the formation: how far around it looks for others, and how far it may fall behind them.
    private const float LookAround = 30,
        MostBehind = 60;

    private const float SecondsBetweenLooks = 0.4f;

    // What lies close together is gone around in so many steps.
    private const int Steps = 4;

    // The shade below a column turns by so many of what is left a second.
    private const float ShadeStrength = 0.8f,
        ShadePaleness = 0.15f,
        ShadeSeconds = 0.5f,
        ShadeTurn = 6,
        SameAngle = 0.1f;

    // Around the troop that looks at the moment.
    private static readonly List<FieldObjectBase> Places = [];
    private static readonly List<BattleTroop> Armies = [];

    private readonly TweenSlot _shadeFade = new();

    /// <summary>The ground below a column, in the colour of its side.</summary>
    [Required]
    private WorldSprite _shade = null!;

    private bool _isShaded;
    private float _untilLook;

    // From its place on the map to where it marches: around cities and camps only, and around other armies too.
    private Vector2 _wayAround,
        _detour;

    private bool IsFighting => TroopObjectData is { CurrentBattleState: not EBattleState.Idle } && !IsTroopMove();

    private bool WantsShade =>
        !IsFighting && !DoesOccludeDeco && FieldObjectData is { IsDefeated: false } && AdventureFieldStateMachine.Current is null;

    // With new figures.
    private void StartMarch()
    {
        _wayAround = _detour = Vector2.Zero;
        Look();
        _isShaded = WantsShade;
        _shadeFade.Kill();
        ShowShade(_isShaded ? ShadeStrength : 0);
        _shade.Owner.LocalAngles = new Vector3(0, 0, -GetDirectionDegree());
    }

    private void March(float seconds)
    {
        _untilLook -= seconds;
        if (_untilLook <= 0)
            Look();
        if (_isShaded != WantsShade)
        {
            _isShaded = !_isShaded;
            _shadeFade.Start(() => Tween.Float(Use, () => _shade.Alpha, ShowShade, _isShaded ? ShadeStrength : 0, ShadeSeconds));
        }
        var left = MathF.IEEERemainder(-GetDirectionDegree() - _shade.Owner.LocalAngles.Z, 360);
        if (_shade.Owner.Active && MathF.Abs(left) > SameAngle)
            _shade.Owner.LocalAngles += new Vector3(0, 0, MathF.Abs(left) < 1 ? left : left * MathF.Min(1, ShadeTurn * seconds));
    }

    protected override void Recolor()
    {
        base.Recolor();
        _shade.Color = Color.Mix(CampColor, Color.White, ShadePaleness).WithAlpha(_shade.Alpha);
        _fallen.Banner = CampColor;
    }

    private void ShowShade(float alpha)
    {
        _shade.Alpha = alpha;
        _shade.Owner.Active = alpha > 0;
    }

    private void Look()
    {
        _untilLook = SecondsBetweenLooks * Chance.Between(0.8f, 1.2f);
        if (TroopAppearance is { } appearance)
            _shade.Size = 2 * appearance.HalfSize;
        FindDetour();
    }

    // First around what stands, and from there around other armies. A pass is gone through.
    private void FindDetour()
    {
        _wayAround = _detour = Vector2.Zero;
        if (IsFighting || DoesOccludeDeco || TroopObjectData is not { } troop)
            return;
        var (place, ahead) = (GetWorldPosition(), Geometry.Direction(troop.GetCurrentDirection()));
        var column = GetColumn(place - ahead * FindRoomToTarget(troop, place));
        // An adventure's troops keep their line.
        if (AdventureFieldStateMachine.Current is not null)
        {
            _detour = column.Middle - place;
            return;
        }
        FindNeighbours(place);
        column = column with { Middle = GoAroundPlaces(troop, column) };
        _wayAround = column.Middle - place;
        column = column with { Middle = GoAroundArmies(column) };
        _detour = column.Middle - place;
    }

    private void FindNeighbours(Vector2 place)
    {
        Places.Clear();
        Armies.Clear();
        var farthest = LookAround * Size;
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view == this || Vector2.DistanceSquared(place, view.GetWorldPosition()) > farthest * farthest)
                continue;
            if (view is City or NpcTroop { TroopAppearance: not null } || view is PlaceView && view.GetObjectType() != EFieldObjectType.Pass)
                Places.Add(view);
            else if (view is BattleTroop { DoesOccludeDeco: false, TroopAppearance: not null } other)
                Armies.Add(other);
        }
    }

    private Vector2 GoAroundPlaces(FieldObjectTroop troop, in MarchColumn column)
    {
        var middle = column.Middle;
        // Between two cities that stand close together it finds the middle.
        for (var step = 0; step < Steps; step++)
        {
            var way = Vector2.Zero;
            foreach (var view in Places)
            {
                var isTarget = view.GetObjectId() == troop.MoveTargetObjectId;
                var isEnd = isTarget || !IsTroopMove() || IsStart(troop, view);
                if (view is City || !isTarget)
                    way += view.FindWayAround(middle, column.Ahead, column.Half.X + FromWalls * Size, isEnd);
            }
            if (way == Vector2.Zero)
                break;
            middle += way;
        }
        return middle;
    }

    private static bool IsStart(FieldObjectTroop troop, FieldObjectBase view) =>
        troop.MovePath is [var start, ..] && Vector2.DistanceSquared(start, view.GetWorldPosition()) < view.GetRadius() * view.GetRadius();

    // Whoever comes towards it, or stands, is passed by; behind whoever goes the same way it waits.
    private Vector2 GoAroundArmies(in MarchColumn column)
    {
        var own = column;
        foreach (var other in Armies)
        {
            if (!other.IsTroopMove() && (IsTroopMove() || GetObjectId() > other.GetObjectId()))
                own = own with { Middle = own.Middle + own.StepAside(other.GetColumn(other.ShownPlace)) };
            else if (IsTroopMove() && other.IsTroopMove() && other.AloneColumn is var theirs && column.GoesTowards(theirs))
                own = own with { Middle = own.Middle + column.StepAside(theirs) / 2 };
        }
        var farthest = MostBehind * Size;
        for (var step = 0; step < Steps; step++)
        {
            var before = own.Middle;
            foreach (var other in Armies)
                if (IsTroopMove() && other.IsTroopMove() && GivesWay(column, other))
                    own = own with { Middle = own.Middle + own.FallBehind(other.GetColumn(other.ShownPlace)) };
            if (own.Middle == before || Vector2.DistanceSquared(own.Middle, column.Middle) > farthest * farthest)
                break;
        }
        return own.Middle;
    }

    // Of two abreast, and of two whose ways cross, always the same one.
    private bool GivesWay(in MarchColumn column, BattleTroop other)
    {
        var theirs = other.AloneColumn;
        if (column.GoesTowards(theirs))
            return false;
        if (column.IsBehind(theirs, Size))
            return true;
        return !theirs.IsBehind(column, Size) && GetObjectId() > other.GetObjectId();
    }

    // Where it would be if there were no other armies.
    private MarchColumn AloneColumn => GetColumn(GetWorldPosition() + _wayAround);

    private Vector2 ShownPlace => MathUtil.SwizzleXY(Model.Position);

    private MarchColumn GetColumn(Vector2 middle)
    {
        var ahead = Geometry.Direction(TroopObjectData?.GetCurrentDirection() ?? Vector2.UnitY);
        var half = (TroopAppearance?.HalfSize ?? Vector2.One) + Tallness * new Vector2(MathF.Abs(ahead.X), MathF.Abs(ahead.Y));
        return new MarchColumn(middle, ahead, half * Size);
    }

    // Its front waits before the enemy's figures until the fight begins.
    private float FindRoomToTarget(FieldObjectTroop troop, Vector2 place)
    {
        if (FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId) is not BattleTroop target)
            return 0;
        var room = target.BattleReach + BattleLine * Size;
        return MathF.Max(0, room - Vector2.Distance(place, target.GetWorldPosition()));
    }
}
