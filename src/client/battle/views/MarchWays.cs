using System.Numerics;
using DataCenter;
using static Verdanth.Surroundings;

namespace Verdanth;

/// <summary>
/// Leads all marches around cities, camps, woods, fights and one another. Armies that would meet make room in time, but the player's own
/// never make room for others'. This changes only where armies are drawn, not where the server has them.
/// </summary>
public sealed class MarchWays : ComponentSingleton<MarchWays>
{
    private const double SecondsBetweenLooks = 0.9;

    // An army may move to the side at once if a zoom has changed the size of troops by more than this fraction since its way was last
    // searched.
    private const float NextLook = 0.05f;

    // For this many seconds after an army has come into view, it may jump to another way. The server tells a little later which objects
    // stand there, and the way must lead around them.
    private const double ArrivalSeconds = 1.5;

    // A march that has just come into view searches its way more often: `SecondsBetweenLooks` is shorter by this.
    private const double ArrivalLead = 0.7;

    // Trees within this distance of a march's goal are no obstacles, in map units. Otherwise the march might end beside its goal.
    private const float TreesAtGoal = 25;

    // Ponds, orchards and memorials within this distance of a march's goal are no obstacles, in map units.
    private const float SightsAtGoal = 15;

    private const int Attempts = 4;

    // The most steps in the search for room for a waiting army. It takes many where several places are close together.
    private const int RoomAttempts = 24;

    // An army that comes out of a gate waits only for others within this distance, in map units. A march that is nearer than this to a camp
    // is led to its stand there, and others keep away from the ground before a nest once its attackers are nearer than this.
    private const float SightDistance = 90;

    // Armies may overlap a little: each counts as only this part of its width and length.
    private const float FreeGroundPart = 0.85f;

    // Seconds that an army waits in a gate at most.
    private const float MostWaitInGate = 3;

    // An army waits in a gate for at most this part of the time that its whole way takes.
    private const float MostPartInGate = 0.25f;

    // Waiting times in a gate are tried in steps of this many seconds.
    private const float WaitStep = 0.5f;

    // An army should meet no others for this many seconds after it has left a gate.
    private const float SecondsFromGate = 4;

    // An army that would march into a fight of others within this many seconds counts as in that fight already.
    private const float SecondsAhead = 1.2f;

    // Seconds for which one call of `Hold` keeps an army where it is.
    private const double HoldSeconds = 0.1;

    // Half the size that is assumed for an army without figures, in formation units.
    private const float AssumedHalfSize = 8;

    // Free ground between a camp's tents and an army that comes to attack the camp, in formation units.
    private const float BeforeTents = 4.5f;

    // Free ground between two armies, in formation units.
    private const float Berth = 2;

    // Free ground around a fight, in formation units.
    private const float FightsBerth = 5;

    // A nest's monsters fight this far to the side of their nest, and this far down the map from it, in formation units.
    private const float NestFightOffset = 11;

    private readonly Dictionary<FieldObjectTroop, March> _marches = [];
    private readonly List<FieldObjectTroop> _ended = [];
    private readonly List<Passer> _passers = [];
    private readonly List<Waters.Crossing> _crossings = [];

    // Another army on its way. `Along` is how far it has come on its path, in map units. `Half` is half the width and length of its ground.
    private readonly record struct Passer(MarchWay Way, float Along, float Speed, Vector2 Half, bool IsNear);

    private sealed class March
    {
        public readonly MarchWay Way = new();

        /// <summary>The game time at which a way was last searched. Below 0 when a search is due at once.</summary>
        public double LookedAt = double.NegativeInfinity;

        // How large troops were drawn when a way was last searched.
        public float Zoom = 1;

        /// <summary>The game time at which the march was last out of sight.</summary>
        public double HiddenAt;

        /// <summary>The game time until which the army stays where it is, even if the server moves it on.</summary>
        public double DepartsAt;

        public bool Arrives => GameClock.Time - HiddenAt < ArrivalSeconds;

        public double FindNextLook(bool isInSight) => LookedAt + SecondsBetweenLooks - (Arrives && isInSight ? ArrivalLead : 0);
    }

    /// <summary>
    /// Begins the way of a troop that has got a new path from the server. Does nothing on an adventure's field, where troops march along
    /// the server's path.
    /// </summary>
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
        // An army that gets a new path while it marches begins its new way where it is drawn, and not at its position on the server.
        if (turns && FindView(troop) is { TroopAppearance: not null } view)
            SetOut(troop, MathUtil.SwizzleXY(view.Centre.Position), march.DepartsAt);
    }

    private static Troop? FindView(FieldObjectTroop troop) => FieldObjectManager.Instance.GetFieldObject<Troop>(troop.ViewId);

    /// <summary>Returns the way of a troop on the march; null for a troop that stands, and on an adventure's field.</summary>
    public MarchWay? Find(FieldObjectTroop troop)
    {
        if (FindMarch(troop) is not { } march)
            return null;
        if (march.LookedAt < 0)
            Look(troop, march);
        return march.Way;
    }

    /// <summary>
    /// Lets the troop's army set out from `place` at the game time `time`, and wait there until then. With `comesOut`, the army comes out
    /// of a city or a rally.
    /// </summary>
    public void SetOut(FieldObjectTroop troop, Vector2 place, double time, bool comesOut = false)
    {
        if (Find(troop) is not { } way)
            return;
        var march = _marches[troop];
        // From now on the army's way changes only gradually, as if the army had been in view for long.
        (march.DepartsAt, march.HiddenAt) = (time, double.NegativeInfinity);
        way.SetOut(way.Measure(troop.GetWorldPosition()), place, comesOut);
        Look(troop, march);
        way.Settle();
        troop.LeadPath(way);
    }

    /// <summary>Keeps the army where it is for a moment, while the server moves it on.</summary>
    public void Hold(FieldObjectTroop troop) => FindMarch(troop)?.DepartsAt = GameClock.Time + HoldSeconds;

    /// <summary>
    /// Marks a troop that has been sent out in the camera's view. Its way changes only gradually, while that of a troop that comes into
    /// view may jump.
    /// </summary>
    public void KeepInSight(FieldObjectTroop troop) => FindMarch(troop)?.HiddenAt = double.NegativeInfinity;

    /// <summary>Returns how much of its path the server has moved the troop over, from 0 to 1.</summary>
    public float MeasurePart(FieldObjectTroop troop) =>
        FindMarch(troop) is { Way: { Length: > 0 } way } ? way.Measure(troop.GetWorldPosition()) / way.Length : 0;

    /// <summary>Searches a new way for a troop that has come into view, since objects around it may have come into view, too.</summary>
    public void LookAgain(FieldObjectTroop troop)
    {
        if (FindMarch(troop) is not { } march)
            return;
        (march.LookedAt, march.DepartsAt) = (double.NegativeInfinity, 0);
        march.Way.ForgetStart();
    }

    // Whether the troop marches through a fight in which it has no part.
    private bool IsAmidFight(FieldObjectTroop troop)
    {
        if (FindMarch(troop) is not { Way: var way })
            return false;
        var along = way.Measure(troop.GetWorldPosition());
        // Where the army is now, and where it will be soon.
        var (here, soon) = (way.PlaceAt(along), way.PlaceAt(along + troop.GetSpeed() * SecondsAhead));
        foreach (var army in Surroundings.Now.Armies)
            if (army.IsInBattle() && army.TroopObjectData is { } other && other != troop && !Concerns(troop, other))
            {
                var reach = ReachOfFight(army);
                if (Vector2.Distance(here, army.DecoPlace) < reach || Vector2.Distance(soon, army.DecoPlace) < reach)
                    return true;
            }
        return false;
    }

    // Returns the middle of an army's fight. After the fight this is where the army is drawn, since the server may already move it home
    // while it celebrates.
    private static Vector2 PlaceOfFight(BattleTroop army) => army.IsInBattle() ? army.DecoPlace : MathUtil.SwizzleXY(army.Centre.Position);

    // Returns how far an army's fight reaches from its middle. Its line of battle is wider than deep.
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
            // Skips a march on a short way, which does not change any more.
            if (march.Way.IsShort)
                continue;
            var nextLook = march.FindNextLook(CameraManager.Instance.ViewBox2D.Contains(troop.GetWorldPosition()));
            if (nextLook < due)
                (next, due) = (troop, nextLook);
        }
        foreach (var troop in _ended)
            _marches.Remove(troop);
        // In each frame only one march searches a new way, besides those that have just set out.
        if (next is not null)
            Look(next, _marches[next]);
    }

    private void Look(FieldObjectTroop troop, March march)
    {
        var (way, zoom) = (march.Way, Troop.ZoomFactor);
        var along = way.Measure(troop.GetWorldPosition());
        var view = FindView(troop);
        var half = view is { TroopAppearance: not null } ? view.HalfSize : new Vector2(AssumedHalfSize * zoom);
        // Notes when the army was last out of view. While any of its figures may be in view, it must not jump to another way.
        var sight = CameraManager.Instance.ViewBox2D.Grown(half.Length());
        var hasBeenSeen = march.LookedAt >= 0;
        if (!hasBeenSeen || !sight.Contains(way.PlaceAt(along)))
            march.HiddenAt = GameClock.Time;
        // An army in view jumps to another way only if it would otherwise be drawn on an object or amid a fight.
        var arrives = march.Arrives && (march.HiddenAt == GameClock.Time || StandsOnPlace(troop, way, half));
        var shifts = arrives || MathF.Abs(zoom / march.Zoom - 1) > NextLook;
        (march.LookedAt, march.Zoom) = (GameClock.Time, zoom);
        FindPassers(troop, MakesRoom);
        // If the army will fight soon, its way ends where it will stand in the fight. So the trees there disappear one after another, and
        // not all at once when the fight begins.
        var stand =
            way.Length - along < SightDistance && view is BattleTroop { TroopAppearance: not null } army ? army.FindStandAhead() : null;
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
                && place.FindWayOut(here, half * FreeGroundPart) != Vector2.Zero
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
                var isNear = Vector2.Distance(troop.GetWorldPosition(), place) <= SightDistance;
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

    // Whether the column will touch the other army after `seconds`.
    private static bool Meets(in MarchColumn column, in Passer other, float seconds)
    {
        var theirs = other.Along + other.Speed * seconds;
        return other.IsNear
            && column.Touches(new MarchColumn(other.Way.PlaceAt(theirs), other.Way.AheadAt(theirs), other.Half * FreeGroundPart));
    }

    /// <summary>Returns the seconds that an army which comes out of a gate waits there, so that others can pass by or come in.</summary>
    public float FindWaitInGate(FieldObjectTroop troop)
    {
        if (Find(troop) is not { } way || FindView(troop) is not { } view)
            return 0;
        FindPassers(troop, static (_, _) => true);
        var (along, speed) = (way.Measure(troop.GetWorldPosition()), troop.GetSpeed());
        // The wait is shorter on a short way, where a long one would make the army late.
        var most = MathF.Min(MostWaitInGate, MostPartInGate * way.Length / MathF.Max(speed, 1));
        var (best, least) = (0f, int.MaxValue);
        for (var wait = 0f; wait <= most && least > 0; wait += WaitStep)
        {
            var met = 0;
            for (var seconds = 0f; seconds <= SecondsFromGate; seconds += WaitStep)
            {
                var mine = along + speed * seconds;
                var column = new MarchColumn(way.PlaceAt(mine), way.AheadAt(mine), view.HalfSize * FreeGroundPart);
                foreach (var other in _passers)
                    // Another army that has arrived by then does not count, as it is in nobody's way.
                    if (other.Along + other.Speed * (wait + seconds) < other.Way.Length && Meets(column, other, wait + seconds))
                        met++;
            }
            if (met < least)
                (best, least) = (wait, met);
        }
        return best;
    }

    // Whether one of the two troops marches to the other one or fights it. If so, they do not avoid each other.
    private static bool Concerns(FieldObjectTroop troop, FieldObjectTroop other) =>
        other.ObjectId == troop.MoveTargetObjectId || other.MoveTargetObjectId == troop.ObjectId;

    // Whether the troop marches to this place. If the troop joins a rally, or if the client does not know its target, this is the place
    // where its path ends.
    private static bool IsGoal(Place place, FieldObjectTroop troop) =>
        place.Id == troop.MoveTargetObjectId
        || troop.MoveTargetObjectId != 0
            && place.Contains(troop.MovePath[^1])
            && FieldObjectContextManager.Instance.GetFieldObject(troop.MoveTargetObjectId)
                is null
                    or FieldObjectRallyTroop { IsStay: true };

    // Whether the way begins at this place and leads away from it. A way that leads across the place has to go around it.
    private static bool ComesFrom(Place place, MarchWay way) =>
        place.Contains(way.Start) && Vector2.Dot(way.Start - place.Middle, way.Heading) >= 0;

    // Keeps the whole army clear of the place from which it comes, and of the one to which it marches.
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

    /// <summary>
    /// Returns a position near `from` where a waiting army stands on no city, camp or other place. Between two cities that are close
    /// together this is the middle. `half` is half the width and length of the army's ground.
    /// </summary>
    public Vector2 FindRoom(Vector2 from, Vector2 half)
    {
        var middle = from;
        for (var attempt = 0; attempt < RoomAttempts; attempt++)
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

    // Leads the way around an army that fights or waits, or that will soon fight beside a nest.
    private void Avoid(FieldObjectTroop troop, MarchWay way, BattleTroop army, FieldObjectTroop other)
    {
        if (army.IsInFight)
            way.Avoid(PlaceOfFight(army), new Vector2(ReachOfFight(army) + FightsBerth * Troop.ZoomFactor), OnFight);
        // The other army waits. Monsters at home are left out here, since their camps and lairs are avoided already.
        else if (FindMarch(other) is null && (!army.DoesOccludeDeco || other.IsWandering))
            way.Avoid(MathUtil.SwizzleXY(army.Centre.Position), army.HalfSize + new Vector2(Berth * Troop.ZoomFactor), OnArmy);
        // The other army will attack a nest, and will fight before the nest. The way avoids that ground already now, since a march that is
        // there when the fight begins has no time to turn.
        else if (
            other.MoveTargetObjectId != troop.MoveTargetObjectId
            && FieldObjectContextManager.Instance.GetFieldObject(other.MoveTargetObjectId) is FieldObjectMonsterNest nest
            && Vector2.Distance(other.GetWorldPosition(), nest.Position) < SightDistance
        )
        {
            var (side, aside) = (MathF.Sign(other.GetWorldPosition().X - nest.Position.X), NestFightOffset * Troop.ZoomFactor);
            way.Avoid(nest.Position + new Vector2(side, -1) * aside, new Vector2(2 * aside), OnFight);
        }
    }

    // Whether `troop` must march around `other`. The player's own troops make room only for one another.
    private static bool MakesRoom(FieldObjectTroop troop, FieldObjectTroop other) => !troop.CheckMine(true) || other.CheckMine(true);
}
