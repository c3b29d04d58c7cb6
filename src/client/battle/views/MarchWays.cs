using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using static Verdanth.Surroundings;

namespace Verdanth;

/// <summary>
/// Leads all marches around cities with their fields, camps and all else that stands there, around fights, and around one another: those who
/// would meet make room in time, but the player's own never does for others. Their records know nothing of it.
/// </summary>
public sealed class MarchWays : ComponentSingleton<MarchWays>
{
    private const double SecondsBetweenLooks = 0.9;

    // While the camera comes near or leaves, so much of its size.
    private const float NextLook = 0.05f;

    // Seconds after a march has come into view in which it may still be led elsewhere at once, and is looked at so much more often: what stands there
    // is told of a little later.
    private const double Arrival = 1.5;
    private const double ArrivalsHurry = 0.7;

    // Units of the map around a march's goal, within which he goes through trees: else his way might end beside it.
    private const float TreesAtGoal = 25;
    private const float SightsAtGoal = 15;

    private const int Attempts = 4;

    // Units of the map within which somebody looks for others, and how much of both armies' ground must be free.
    private const float Foresight = 90;
    private const float Elbows = 0.85f;

    // Seconds that an army waits in a gate at most, also as a part of its whole way, in such steps, and for which it looks ahead from then on.
    private const float MostWaitInGate = 3;
    private const float MostPartInGate = 0.25f;
    private const float WaitStep = 0.5f;
    private const float SecondsFromGate = 4;

    private const float MomentsAhead = 1.2f;

    private const double Moment = 0.1;

    // Units of the formation: half of an army that nobody sees, what stays free between a camp's tents and who comes to attack it, between armies and
    // around a fight, and how far to the side of a nest and below it its fight will be.
    private const float UnseenArmy = 8;
    private const float BeforeTents = 4.5f;
    private const float Berth = 2;
    private const float FightsBerth = 5;
    private const float BeforeNest = 11;

    private readonly Dictionary<FieldObjectTroop, March> _marches = [];
    private readonly List<FieldObjectTroop> _ended = [];
    private readonly List<Passer> _passers = [];
    private readonly List<Waters.Crossing> _crossings = [];

    // Somebody on his way, and how far along it he is. Half of his ground.
    private readonly record struct Passer(MarchWay Way, float Along, float Speed, Vector2 Half, bool IsNear);

    private sealed class March
    {
        public readonly MarchWay Way = new();

        /// <summary>When somebody last looked ahead on it, and how large troops were drawn then.</summary>
        public double LookedAt = double.NegativeInfinity;
        public float Zoom = 1;

        /// <summary>When it was last out of sight.</summary>
        public double HiddenAt;

        /// <summary>Until then its army forms up, whatever its record does.</summary>
        public double DepartsAt;

        public bool Arrives => GameClock.Time - HiddenAt < Arrival;

        public double FindNextLook(bool isInSight) => LookedAt + SecondsBetweenLooks - (Arrives && isInSight ? ArrivalsHurry : 0);
    }

    /// <summary>The troop sets out on this path, or gets another one. On an adventure's field it walks as its record does.</summary>
    public void Begin(FieldObjectTroop troop, IReadOnlyList<Vector2> path)
    {
        if (AdventureFieldStateMachine.Current is not null)
            return;
        var turns = _marches.TryGetValue(troop, out var march);
        march ??= _marches[troop] = new March();
        if (march.Way.Leads(path))
        {
            troop.LeadPath(march.Way);
            return;
        }
        march.Way.Begin(path, TerrainManager.Instance.Bridges);
        _crossings.Clear();
        for (var i = 1; i < path.Count; i++)
            Waters.FindCrossings(path[i - 1], path[i], _crossings);
        foreach (var crossing in _crossings)
            march.Way.AddFord(crossing.Place);
        foreach (var road in TerrainManager.Instance.RoadWays)
            march.Way.AddRoad(road);
        march.LookedAt = double.NegativeInfinity;
        // Who is sent elsewhere on his way turns where one sees him.
        if (turns && FindView(troop) is { TroopAppearance: not null } view)
            SetOut(troop, MathUtil.SwizzleXY(view.Centre.Position), march.DepartsAt);
    }

    private static Troop? FindView(FieldObjectTroop troop) => FieldObjectManager.Instance.GetFieldObject<Troop>(troop.ViewId);

    /// <summary>Null for who stands.</summary>
    public MarchWay? Find(FieldObjectTroop troop)
    {
        if (FindMarch(troop) is not { } march)
            return null;
        if (march.LookedAt < 0)
            Look(troop, march);
        return march.Way;
    }

    /// <summary>
    /// Its army sets out from there at that time, and so does the line of its way. Before, it waits. One that `comesOut` has been in a city or a rally.
    /// </summary>
    public void SetOut(FieldObjectTroop troop, Vector2 place, double time, bool comesOut = false)
    {
        if (Find(troop) is not { } way)
            return;
        var march = _marches[troop];
        // From now on it turns by and by alone.
        (march.DepartsAt, march.HiddenAt) = (time, double.NegativeInfinity);
        way.SetOut(way.Measure(troop.GetWorldPosition()), place, comesOut);
        Look(troop, march);
        way.Settle();
        troop.LeadPath(way);
    }

    /// <summary>For the moment it stays where it is, and its record goes on.</summary>
    public void Hold(FieldObjectTroop troop) => FindMarch(troop)?.DepartsAt = GameClock.Time + Moment;

    /// <summary>It has come into being before the player's eyes: it is not led elsewhere at once, as one that only comes into view.</summary>
    public void KeepInSight(FieldObjectTroop troop) => FindMarch(troop)?.HiddenAt = double.NegativeInfinity;

    /// <summary>From 0 to 1: how much of its way its record has behind it.</summary>
    public float MeasurePart(FieldObjectTroop troop) =>
        FindMarch(troop) is { Way: { Length: > 0 } way } ? way.Measure(troop.GetWorldPosition()) / way.Length : 0;

    /// <summary>It has come into view: what stands there may have done so, too.</summary>
    public void LookAgain(FieldObjectTroop troop)
    {
        if (FindMarch(troop) is not { } march)
            return;
        (march.LookedAt, march.DepartsAt) = (double.NegativeInfinity, 0);
        march.Way.ForgetStart();
    }

    // Others fight where it marches, and it has no part in that.
    private bool IsAmidFight(FieldObjectTroop troop)
    {
        if (FindMarch(troop) is not { Way: var way })
            return false;
        var along = way.Measure(troop.GetWorldPosition());
        // He is there in a moment.
        var (here, soon) = (way.PlaceAt(along), way.PlaceAt(along + troop.GetSpeed() * MomentsAhead));
        foreach (var army in Surroundings.Now.Armies)
            if (army.IsInBattle() && army.TroopObjectData is { } other && other != troop && !Concerns(troop, other))
            {
                var reach = ReachOfFight(army);
                if (Vector2.Distance(here, army.DecoPlace) < reach || Vector2.Distance(soon, army.DecoPlace) < reach)
                    return true;
            }
        return false;
    }

    // Who celebrates does so where he has fought, and his record may be on its way home.
    private static Vector2 PlaceOfFight(BattleTroop army) => army.IsInBattle() ? army.DecoPlace : MathUtil.SwizzleXY(army.Centre.Position);

    // Its line of battle is wider than deep.
    private static float ReachOfFight(BattleTroop army) => MathF.Max(army.DecoRadius, MathF.Max(army.HalfSize.X, army.HalfSize.Y));

    private March? FindMarch(FieldObjectTroop troop) => IsMarching(troop) ? _marches.GetValueOrDefault(troop) : null;

    private static bool IsMarching(FieldObjectTroop troop) =>
        troop is { IsAlive: true, IsStay: false, MovePath.Count: > 1 }
        && troop.CurrentMoveState is EMoveState.Move or EMoveState.MoveApproach or EMoveState.DeathMove;

    protected override void OnFrame()
    {
        var seconds = (float)GameClock.Delta;
        FieldObjectTroop? next = null;
        var due = GameClock.Time;
        _ended.Clear();
        foreach (var (troop, march) in _marches)
        {
            if (!IsMarching(troop))
            {
                _ended.Add(troop);
                continue;
            }
            if (GameClock.Time < march.DepartsAt)
                march.Way.Wait(troop.GetSpeed() * seconds);
            else
                march.Way.GoOn(troop.GetSpeed() * seconds, march.Way.Length - march.Way.Measure(troop.GetWorldPosition()));
            if (march.LookedAt < 0)
                Look(troop, march);
            else if (march.Way.Move(seconds))
                troop.LeadPath(march.Way);
            // A short way stays as it was found.
            if (march.Way.IsShort)
                continue;
            var nextLook = march.FindNextLook(CameraManager.Instance.ViewBox2D.Contains(troop.GetWorldPosition()));
            if (nextLook < due)
                (next, due) = (troop, nextLook);
        }
        foreach (var troop in _ended)
            _marches.Remove(troop);
        // One in a frame, but for those who have just set out.
        if (next is not null)
            Look(next, _marches[next]);
    }

    private void Look(FieldObjectTroop troop, March march)
    {
        var (way, zoom) = (march.Way, Troop.ZoomFactor);
        var along = way.Measure(troop.GetWorldPosition());
        var view = FindView(troop);
        var half = view is { TroopAppearance: not null } ? view.HalfSize : new Vector2(UnseenArmy * zoom);
        // As long as any of his men may be seen he is not led elsewhere at once.
        var sight = CameraManager.Instance.ViewBox2D.Grown(half.Length());
        var hasBeenSeen = march.LookedAt >= 0;
        if (!hasBeenSeen || !sight.Contains(way.PlaceAt(along)))
            march.HiddenAt = GameClock.Time;
        // Once it is seen it is led elsewhere at once only off what it stands on.
        var arrives = march.Arrives && (march.HiddenAt == GameClock.Time || StandsOnPlace(troop, way, half));
        var shifts = arrives || MathF.Abs(zoom / march.Zoom - 1) > NextLook;
        (march.LookedAt, march.Zoom) = (GameClock.Time, zoom);
        FindPassers(troop, MakesRoom);
        // His way ends there, so that he opens a wood step by step, and not in the moment in which the fight begins.
        var stand = way.Length - along < Foresight && view is BattleTroop { TroopAppearance: not null } army ? army.FindStandAhead() : null;
        way.HaltAt(stand?.Place, stand?.IsBeforeTents ?? false);
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            way.Look(along, half, shifts);
            AvoidAll(troop, way, along);
            way.Find();
            if (way.IsOpen(IsOpen))
                break;
        }
        KeepOutside(troop, way, view as BattleTroop);
        if (!arrives)
            return;
        var isLaid = way.IsSettled;
        way.Settle(hasBeenSeen);
        if (!isLaid)
            troop.LeadPath(way);
    }

    private bool StandsOnPlace(FieldObjectTroop troop, MarchWay way, Vector2 half)
    {
        var here = way.PlaceAt(way.Measure(troop.GetWorldPosition()));
        foreach (var place in Surroundings.Now.Places)
            if (
                place.Cost != OnField
                && place.FindWayOut(here, half * Elbows) != Vector2.Zero
                && !IsGoal(place, troop)
                && !ComesFrom(place, way)
            )
                return true;
        return IsAmidFight(troop);
    }

    private void FindPassers(FieldObjectTroop troop, Func<FieldObjectTroop, FieldObjectTroop, bool> counts)
    {
        _passers.Clear();
        foreach (var army in Surroundings.Now.Armies)
            if (
                army is { IsInFight: false, TroopObjectData: { } other }
                && other != troop
                && !Concerns(troop, other)
                && counts(troop, other)
                && FindMarch(other) is { Way: var way }
            )
            {
                var place = other.GetWorldPosition();
                var isNear = Vector2.Distance(troop.GetWorldPosition(), place) <= Foresight;
                _passers.Add(new(way, way.Measure(place), other.GetSpeed(), army.HalfSize, isNear));
            }
    }

    private void AvoidAll(FieldObjectTroop troop, MarchWay way, float along)
    {
        foreach (var place in Surroundings.Now.Places)
            if (place.Cost == OnField || !IsGoal(place, troop) && !ComesFrom(place, way))
                way.Avoid(place.Middle, place.Reach, place.Cost);
        foreach (var wood in Surroundings.Now.Woods)
            if (Vector2.Distance(wood.Middle, troop.MovePath[^1]) > (wood.Cost == OnSight ? SightsAtGoal : TreesAtGoal))
                way.Avoid(wood.Middle, wood.Reach, wood.Cost);
        foreach (var army in Surroundings.Now.Armies)
            if (army.TroopObjectData is { } other && other != troop && !Concerns(troop, other))
                Avoid(troop, way, army, other);
        var berth = Berth * Troop.ZoomFactor;
        foreach (var other in _passers)
        {
            var (pace, reach) = (other.Speed / MathF.Max(troop.GetSpeed(), 1), MathF.Max(other.Half.X, other.Half.Y) + berth);
            way.Avoid(along, other.Way, other.Along, pace, new Vector2(reach), OnArmy);
        }
    }

    // In so many seconds.
    private static bool Meets(in MarchColumn column, in Passer other, float seconds)
    {
        var theirs = other.Along + other.Speed * seconds;
        return other.IsNear && column.Touches(new MarchColumn(other.Way.PlaceAt(theirs), other.Way.AheadAt(theirs), other.Half * Elbows));
    }

    /// <summary>Seconds that an army which comes out of a gate waits there, while others pass by or come in.</summary>
    public float FindWaitInGate(FieldObjectTroop troop)
    {
        if (Find(troop) is not { } way || FindView(troop) is not { } view)
            return 0;
        FindPassers(troop, static (_, _) => true);
        var (along, speed) = (way.Measure(troop.GetWorldPosition()), troop.GetSpeed());
        // On a short way it would be late.
        var most = MathF.Min(MostWaitInGate, MostPartInGate * way.Length / MathF.Max(speed, 1));
        var (best, least) = (0f, int.MaxValue);
        for (var wait = 0f; wait <= most && least > 0; wait += WaitStep)
        {
            var met = 0;
            for (var seconds = 0f; seconds <= SecondsFromGate; seconds += WaitStep)
            {
                var mine = along + speed * seconds;
                var column = new MarchColumn(way.PlaceAt(mine), way.AheadAt(mine), view.HalfSize * Elbows);
                foreach (var other in _passers)
                    // Who has arrived by then is in nobody's way.
                    if (other.Along + other.Speed * (wait + seconds) < other.Way.Length && Meets(column, other, wait + seconds))
                        met++;
            }
            if (met < least)
                (best, least) = (wait, met);
        }
        return best;
    }

    // Whoever goes to another one, or fights him, does not avoid him.
    private static bool Concerns(FieldObjectTroop troop, FieldObjectTroop other) =>
        other.ObjectId == troop.MoveTargetObjectId || other.MoveTargetObjectId == troop.ObjectId;

    // Who joins a rally goes to the city in which it gathers.
    private static bool IsGoal(Place place, FieldObjectTroop troop) =>
        place.Id == troop.MoveTargetObjectId
        || troop.MoveTargetObjectId != 0
            && place.Contains(troop.MovePath[^1])
            && FieldObjectContextManager.Instance.GetFieldObject(troop.MoveTargetObjectId)
                is null
                    or FieldObjectRallyTroop { IsStay: true };

    // A way that leads from there across the place itself goes around it.
    private static bool ComesFrom(Place place, MarchWay way) =>
        place.Contains(way.Start) && Vector2.Dot(way.Start - place.Middle, way.Heading) >= 0;

    // The whole army is outside of where it comes from, and of where it goes.
    private void KeepOutside(FieldObjectTroop troop, MarchWay way, BattleTroop? view)
    {
        var (start, end) = (0f, way.Rest ?? view?.FindRoomToTarget(troop.MovePath[^1]) ?? 0);
        var beforeTents = new Vector2(way.Rest is null ? 0 : BeforeTents * Troop.ZoomFactor);
        foreach (var place in Surroundings.Now.Places)
            if (place.Cost == OnField)
                continue;
            else if (IsGoal(place, troop))
                end = MathF.Max(end, way.FindWayOut(place.Middle, place.Reach + beforeTents, isEnd: true));
            else if (place.Contains(troop.MovePath[0]))
                start = way.FindWayOut(place.Middle, place.Reach, isEnd: false);
        way.KeepOutside(start, end);
    }

    /// <summary>From a place to where an army that waits stands on nothing. Between two cities that are close together that is the middle.</summary>
    public Vector2 FindRoom(Vector2 from, Vector2 half)
    {
        var middle = from;
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            var way = Vector2.Zero;
            foreach (var place in Surroundings.Now.Places)
                if (place.Cost != OnField)
                    way += place.FindWayOut(middle, half);
            if (way == Vector2.Zero)
                break;
            middle += way;
        }
        return middle;
    }

    // Who fights or waits there, or is about to fight.
    private void Avoid(FieldObjectTroop troop, MarchWay way, BattleTroop army, FieldObjectTroop other)
    {
        if (army.IsInFight)
            way.Avoid(PlaceOfFight(army), new Vector2(ReachOfFight(army) + FightsBerth * Troop.ZoomFactor), OnFight);
        // Monsters at home are among the places.
        else if (FindMarch(other) is null && (!army.DoesOccludeDeco || other.IsWandering))
            way.Avoid(MathUtil.SwizzleXY(army.Centre.Position), army.HalfSize + new Vector2(Berth * Troop.ZoomFactor), OnArmy);
        // Who lives in a nest will fight before it, and whoever is beside it by then has no time to turn.
        else if (
            other.MoveTargetObjectId != troop.MoveTargetObjectId
            && FieldObjectContextManager.Instance.GetFieldObject(other.MoveTargetObjectId) is FieldObjectMonsterNest nest
            && Vector2.Distance(other.GetWorldPosition(), nest.Position) < Foresight
        )
        {
            var (side, aside) = (MathF.Sign(other.GetWorldPosition().X - nest.Position.X), BeforeNest * Troop.ZoomFactor);
            way.Avoid(nest.Position + new Vector2(side, -1) * aside, new Vector2(2 * aside), OnFight);
        }
    }

    private static bool MakesRoom(FieldObjectTroop troop, FieldObjectTroop other) => !troop.CheckMine(true) || other.CheckMine(true);
}
