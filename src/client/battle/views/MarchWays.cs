using System.Numerics;
using System.Runtime.InteropServices;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Leads all marches around cities with their fields, camps and all else that stands there, around fights, and around one another: those who
/// would meet make room in time, but the player's own never does for others. Their records know nothing of it.
/// </summary>
public sealed class MarchWays : ComponentSingleton<MarchWays>
{
    private const double SecondsBetweenLooks = 0.9,
        PlacesAge = 0.2;

    // While the camera comes near or leaves, so much of its size.
    private const float NextLook = 0.05f;

    // Seconds after a march has come into view in which it may still be led elsewhere at once, and is looked at so much more often: what stands there
    // is told of a little later.
    private const double Arrival = 1.5,
        ArrivalsHurry = 0.7;

    // What a step costs in the middle of it. A long way through woods and camps still costs less than a short one over roofs. Woods lie over one
    // another, and a way through several at once costs less than one over a camp or a pond.
    private const float OnCity = 4000,
        OnPlace = 2000,
        OnFight = 2000,
        OnArmy = 1500,
        OnSight = 1500,
        OnField = 300,
        OnTrees = 250;

    // Of half a place's width: how deep its drawing is, and how far its middle lies up the map.
    private const float Depth = 0.65f,
        Rise = 0.15f;

    // Of a city's ground, how far its own groves reach.
    private const float Outskirts = 1.7f;

    // Units of the map: around a place from which a way begins there, and from rocks and the shore.
    private const float Gates = 4,
        FromRocks = 8;

    // The same around a march's goal, within which he goes through trees: else his way might end beside it.
    private const float TreesAtGoal = 25,
        SightsAtGoal = 15;

    private const int Attempts = 4;

    // Units of the map: how far somebody falls behind at most, in such steps, and within which he looks for others. So many seconds he looks ahead, and
    // so much of both armies' ground must be free.
    private const float MostLag = 63,
        LagStep = 7,
        Foresight = 90,
        Elbows = 0.85f;
    private const int SecondsAhead = 9;

    // Seconds that an army waits in a gate at most, also as a part of its whole way, in such steps, and for which it looks ahead from then on.
    private const float MostWaitInGate = 3,
        MostPartInGate = 0.25f,
        WaitStep = 0.5f,
        SecondsFromGate = 4;

    private const float MomentsAhead = 1.2f;

    private const double Moment = 0.1;

    // Units of the formation: half of an army that nobody sees, how far a camp's middle lies behind its fire, what stays free between its tents and who
    // comes to attack it, between armies and around a fight, and how far to the side of a nest and below it its fight will be.
    private const float UnseenArmy = 8,
        BehindFire = 1.6f,
        BeforeTents = 4.5f,
        Berth = 2,
        FightsBerth = 5,
        BeforeNest = 11;

    // The same of a boss on the ground where it lives, whose body would hide an army behind it: half as wide and as high, and how far up the map its
    // middle is.
    private static readonly Vector2 LairsHalf = new(16, 11);
    private const float LairsRise = 2.5f;

    // A fight's ground moves at most so many units of the map, in such steps, and is looked at in so many places. What a unit costs, how much more it
    // does for who fights for his home and is so far from there, and what ground costs if all of it is taken.
    private const float FarthestGround = 20,
        FarthestFromHome = 8,
        GroundsStep = 4,
        GroundsWay = 0.012f,
        FartherWay = 0.05f,
        Built = 20,
        Fought = 4,
        Wet = 2,
        Tilled = 1,
        Wooded = 1.25f;

    // Of the ground that a fight takes, on how much of its width and its length its men stand: woods around that may stay.
    private const float MensGround = 0.75f;
    private const int GroundsColumns = 13,
        GroundsRows = 9;

    private readonly Dictionary<FieldObjectTroop, March> _marches = [];
    private readonly List<FieldObjectTroop> _ended = [];

    // What stands on the map, as it is drawn, and who is there. An orchard or a pond is among the woods.
    private readonly List<Place> _places = [],
        _woods = [],
        _outskirts = [];
    private readonly List<BattleTroop> _armies = [];
    private readonly List<Passer> _passers = [];
    private readonly List<Waters.Crossing> _crossings = [];

    // The camp whose fight has not begun yet, while its ground is looked for.
    private static long? _attacked;
    private double _placesFoundAt = double.NegativeInfinity;
    private float _placesZoom;

    private readonly record struct Place(long Id, Vector2 Middle, Vector2 Reach, float Cost)
    {
        public bool Contains(Vector2 place) => FindWayOut(place, new Vector2(Gates)) != Vector2.Zero;

        public bool Covers(Vector2 place) => ((place - Middle) / Reach).LengthSquared() < 1;

        /// <summary>Some of it may lie in an area that is half as wide and as high as `half`.</summary>
        public bool IsWithin(Vector2 middle, Vector2 half)
        {
            var (way, most) = (Vector2.Abs(Middle - middle), Reach + half);
            return way.X < most.X && way.Y < most.Y;
        }

        /// <summary>Straight out to where there is so much room; nothing for a place outside.</summary>
        public Vector2 FindWayOut(Vector2 place, Vector2 room)
        {
            var rim = Reach + room;
            var from = (place - Middle) / rim;
            var part = from.Length();
            if (part >= 1)
                return Vector2.Zero;
            return part < 0.05f ? new Vector2(0, -rim.Y) : rim * from * (1 / part - 1);
        }
    }

    // Somebody on his way, and how far along it he is. Half of his ground. Where there is no room beside each other he may go first.
    private readonly record struct Passer(MarchWay Way, float Along, float Speed, Vector2 Half, bool IsNear, bool GoesFirst);

    private readonly record struct Land(Waters.Stretch? River, Bridge? Bridge, List<Place> Places, List<MarchColumn> Fights, bool IsAtCamp);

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
        FindPlaces();
        var along = way.Measure(troop.GetWorldPosition());
        // He is there in a moment.
        var (here, soon) = (way.PlaceAt(along), way.PlaceAt(along + troop.GetSpeed() * MomentsAhead));
        foreach (var army in _armies)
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
        FindPlaces();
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
        var stand = way.Length - along < Foresight ? FindStand(troop, view as BattleTroop) : null;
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
        way.FallBehind(FindLag(troop, way, along, half));
        if (!arrives)
            return;
        var isLaid = way.IsSettled;
        way.Settle(hasBeenSeen);
        if (!isLaid)
            troop.LeadPath(way);
    }

    // Its way ends there, so that it opens a wood step by step, and not in the moment in which the fight begins.
    private static (Vector2 Place, bool IsBeforeTents)? FindStand(FieldObjectTroop troop, BattleTroop? army)
    {
        _attacked = troop.MoveTargetObjectId;
        var stand = army is { TroopAppearance: not null } ? army.FindStandAhead() : null;
        _attacked = null;
        return stand;
    }

    private bool StandsOnPlace(FieldObjectTroop troop, MarchWay way, Vector2 half)
    {
        var here = way.PlaceAt(way.Measure(troop.GetWorldPosition()));
        foreach (var place in _places)
            if (
                place.Cost != OnField
                && place.FindWayOut(here, half * Elbows) != Vector2.Zero
                && !IsGoal(place, troop)
                && !ComesFrom(place, way)
            )
                return true;
        return IsAmidFight(troop);
    }

    private static bool IsOpen(Vector2 place)
    {
        var land = TerrainManager.Instance;
        return !land.IsRocky(place, FromRocks) && land.MapInfo?.Coast.IsLand(place, FromRocks) != false;
    }

    private void FindPassers(FieldObjectTroop troop, Func<FieldObjectTroop, FieldObjectTroop, bool> counts)
    {
        _passers.Clear();
        foreach (var army in _armies)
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
                _passers.Add(new(way, way.Measure(place), other.GetSpeed(), army.HalfSize, isNear, GivesWay(troop, other)));
            }
    }

    private void AvoidAll(FieldObjectTroop troop, MarchWay way, float along)
    {
        foreach (var place in _places)
            if (place.Cost == OnField || !IsGoal(place, troop) && !ComesFrom(place, way))
                way.Avoid(place.Middle, place.Reach, place.Cost);
        foreach (var wood in _woods)
            if (Vector2.Distance(wood.Middle, troop.MovePath[^1]) > (wood.Cost == OnSight ? SightsAtGoal : TreesAtGoal))
                way.Avoid(wood.Middle, wood.Reach, wood.Cost);
        foreach (var army in _armies)
            if (army.TroopObjectData is { } other && other != troop && !Concerns(troop, other))
                Avoid(troop, way, army, other);
        var berth = Berth * Troop.ZoomFactor;
        foreach (var other in _passers)
        {
            var (pace, reach) = (other.Speed / MathF.Max(troop.GetSpeed(), 1), MathF.Max(other.Half.X, other.Half.Y) + berth);
            way.Avoid(along, other.Way, other.Along, pace, new Vector2(reach), OnArmy);
        }
    }

    // Who has no room beside another one lets him go first. How far he falls behind for that; 0 where it is no use.
    private float FindLag(FieldObjectTroop troop, MarchWay way, float along, Vector2 half)
    {
        var most = MathF.Min(MostLag, (way.Length - along) / 2);
        for (var lag = 0f; lag <= most; lag += LagStep)
            if (!Meets(troop.GetSpeed(), way, along, lag, half))
                return lag;
        return 0;
    }

    private bool Meets(float speed, MarchWay way, float along, float lag, Vector2 half)
    {
        for (var seconds = 0; seconds <= SecondsAhead; seconds++)
        {
            var mine = along + speed * seconds;
            var column = new MarchColumn(way.PlaceAt(mine, lag), way.AheadAt(mine), half * Elbows);
            foreach (var other in _passers)
                if (other.GoesFirst && Meets(column, other, seconds))
                    return true;
        }
        return false;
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
        FindPlaces();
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
        foreach (var place in _places)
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
        FindPlaces();
        var middle = from;
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            var way = Vector2.Zero;
            foreach (var place in _places)
                if (place.Cost != OnField)
                    way += place.FindWayOut(middle, half);
            if (way == Vector2.Zero)
                break;
            middle += way;
        }
        return middle;
    }

    /// <summary>
    /// How far the ground of a fight or a camp must move, so that nobody is in a river, a field or a wood, on a bridge or rocks, before
    /// somebody's door, or among others who fight. Nothing where that is no use.
    /// </summary>
    public Vector2 FindOpenGround(MarchColumn fight, List<MarchColumn> others)
    {
        var land = FindLand(fight, others);
        // Who fights for his home does so before it, unless others would stand on a city's roofs or in another camp there.
        var near = land.IsAtCamp ? FarthestFromHome : FarthestGround;
        var (best, least) = (Vector2.Zero, MeasureTakenGround(fight, land));
        for (var away = GroundsStep; away <= FarthestGround && least > CostOf(away); away += GroundsStep)
        for (var degrees = 0; degrees < 360; degrees += 30)
        {
            var way = TroopAppearance.Turned(new Vector2(0, away), degrees);
            var cost = CostOf(away) + MeasureTakenGround(fight with { Middle = fight.Middle + way }, land, least - CostOf(away));
            if (cost < least)
                (best, least) = (way, cost);
        }
        return best;

        float CostOf(float away) => away * GroundsWay + MathF.Max(0, away - near) * FartherWay;
    }

    /// <summary>How much of an army's ground is taken by all that: 0 where it is open.</summary>
    public float MeasureTakenGround(MarchColumn army, List<MarchColumn> others) => MeasureTakenGround(army, FindLand(army, others));

    // All that a fight may stand on, wherever its ground moves.
    private Land FindLand(MarchColumn fight, List<MarchColumn> others)
    {
        FindPlaces();
        var reach = fight.Half.Length() + FarthestGround;
        var room = new Vector2(reach);
        var near = _places.FindAll(place => place.IsWithin(fight.Middle, room));
        // Their own camp is in nobody's way there.
        var isAtCamp = near.RemoveAll(static place => IsCampOfFighters(place.Id)) > 0;
        near.AddRange(_woods.FindAll(wood => wood.IsWithin(fight.Middle, room)));
        near.AddRange(_outskirts.FindAll(grove => grove.IsWithin(fight.Middle, room)));
        var fights = others.FindAll(other => Vector2.Distance(other.Middle, fight.Middle) < other.Half.Length() + reach);
        var bridge = TerrainManager.Instance.Bridges.MinBy(one => Vector2.DistanceSquared(one.Middle, fight.Middle));
        return new Land(Waters.FindNear(fight.Middle, reach), bridge, near, fights, isAtCamp);
    }

    // Whoever looks for less than `most` need not know how much more it is.
    private static float MeasureTakenGround(MarchColumn fight, Land land, float most = float.PositiveInfinity)
    {
        var (taken, enough) = (0f, most * GroundsColumns * GroundsRows);
        for (var column = 0; column < GroundsColumns && taken <= enough; column++)
        for (var row = 0; row < GroundsRows; row++)
        {
            var (ahead, aside) = (2 * column / (GroundsColumns - 1f) - 1, 2 * row / (GroundsRows - 1f) - 1);
            var place = fight.Middle + fight.Ahead * (ahead * fight.Half.Y) + fight.Right * (aside * fight.Half.X);
            var isAmidst = MathF.Max(MathF.Abs(ahead), MathF.Abs(aside)) <= MensGround;
            if (land.River?.DepthAt(place) > 0 || land.Bridge?.Spans(place) == true || !IsOpen(place))
                taken += Wet;
            foreach (var other in land.Fights)
                if (other.Touches(new MarchColumn(place, other.Ahead, Vector2.Zero)))
                    taken += Fought;
            foreach (ref readonly var other in CollectionsMarshal.AsSpan(land.Places))
                if (other.Covers(place))
                    taken +=
                        other.Cost == OnTrees ? (isAmidst ? Wooded : 0)
                        : other.Cost is OnField or OnSight ? Tilled
                        : Built;
        }
        return taken / (GroundsColumns * GroundsRows);
    }

    private static bool IsCampOfFighters(long id) =>
        id == _attacked
        || FieldObjectContextManager.Instance.GetFieldObject(id) is { IsInBattle: true } and (FieldObjectTroop or FieldObjectMonsterNest);

    // By their records: a view comes only when it is in sight.
    private void FindPlaces()
    {
        var zoom = Troop.ZoomFactor;
        if (GameClock.Time - _placesFoundAt is >= 0 and < PlacesAge && _placesZoom == zoom)
            return;
        (_placesFoundAt, _placesZoom) = (GameClock.Time, zoom);
        _places.Clear();
        _woods.Clear();
        _outskirts.Clear();
        _armies.Clear();
        // Farther out all are marks, and nobody goes around those.
        if (!LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, CameraManager.Instance.CurrentLod))
            return;
        var size = FieldObjectResource.Instance.SizeByDistance.At(CameraManager.Instance.DistanceFromViewPoint);
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is BattleTroop { TroopAppearance: not null } army)
                _armies.Add(army);
            // Scouts go up to it, and no record names it by its id.
            else if (view is MemorialPlace { MemorialObjectData: { } memorial })
                _woods.Add(PlaceOf(memorial, memorial.GetSize(EFieldObjectSizeType.Collision) * size, OnSight) with { Id = 0 });
        foreach (var group in DecoUpdater.Instance.Groups)
            if (group.Grows && (group.Wood is not null || group.IsSight))
                _woods.Add(
                    new Place(
                        0,
                        MathUtil.SwizzleXY(group.Owner.Position),
                        new Vector2(1, Depth) * group.DrawnReach,
                        group.Wood is null ? OnSight : OnTrees
                    )
                );
        foreach (var one in FieldObjectUpdater.Instance.Objects)
            if (one is FieldObjectCity city)
            {
                var half = City.WidthOf(city) / 2 * size;
                Add(one, half, OnCity);
                _outskirts.Add(new Place(0, one.GetWorldPosition(), new Vector2(1, Depth) * (half * Outskirts), OnTrees));
                foreach (var field in City.FindFields(city, size))
                    _places.Add(new Place(0, field, City.FieldsReachOf(city, size), OnField));
            }
            else if (one is FieldObjectBoss or FieldObjectNpcTroop { LevelNode.AppearanceType: EAppearanceType.SingleMonster })
            {
                var unit = zoom * RaidBoss.SizeOf(one);
                _places.Add(new Place(one.ObjectId, one.GetWorldPosition() + new Vector2(0, LairsRise * unit), LairsHalf * unit, OnPlace));
            }
            else if (one is FieldObjectNpcTroop { IsWandering: false })
                _places.Add(
                    new Place(
                        one.ObjectId,
                        one.GetWorldPosition() + new Vector2(0, BehindFire * zoom),
                        new Vector2(NpcTroop.CampReach * zoom),
                        OnPlace
                    )
                );
            else if (one is FieldObjectTroop { IsMonster: true })
                Add(one, one.GetSize(EFieldObjectSizeType.Collision) * zoom);
            else if (one is not FieldObjectTroop && one.FieldObjectType != EFieldObjectType.Pass)
                Add(one, one.GetSize(EFieldObjectSizeType.Collision) * size);
    }

    private void Add(FieldObjectCommon one, float radius, float cost = OnPlace) => _places.Add(PlaceOf(one, radius, cost));

    private static Place PlaceOf(FieldObjectCommon one, float radius, float cost) =>
        new(one.ObjectId, one.GetWorldPosition() + new Vector2(0, radius * Rise), new Vector2(radius, radius * Depth), cost);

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

    // Always the same one lets the other go first, and never the player's own.
    private static bool GivesWay(FieldObjectTroop troop, FieldObjectTroop other) =>
        troop.CheckMine(true) == other.CheckMine(true) ? troop.ObjectId > other.ObjectId : other.CheckMine(true);
}
