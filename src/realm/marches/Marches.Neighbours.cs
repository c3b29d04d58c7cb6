using System.Numerics;

namespace Realm;

/// <summary>Sends computer-played neighbours' troops out and home again, so that players see life on the map.</summary>
internal sealed partial class Marches
{
    // A computer-played neighbour's troop picks its target at random among this many of the nearest cities, gather points and camps.
    private const int CityChoice = 8;
    private const int GatherPointChoice = 3;
    private const int CampChoice = 6;

    /// <summary>Computer-played neighbours attack a player's gathering troop only from this level of the player's temple on.</summary>
    public const int WarTemple = 6;

    // The least time between two attacks of computer-played neighbours on players' gathering troops.
    private static readonly TimeSpan LeastTimeBetweenRaids = TimeSpan.FromMinutes(20);

    // Map units from a computer-played neighbour's city within which its troops attack gathering troops.
    private const float RaidReach = 300;

    // Map units from a player's city within which computer-played neighbours leave targets of level 1 to the player.
    private const float TutorialReach = 200;
    private DateTimeOffset _lastRaid = realm.Now;

    // The least distance between a computer-played neighbour's troop and the middle of a city or camp that it passes, in map units.
    private const float CityClearance = 25;
    private const float CampClearance = 14;

    private static readonly TimeSpan RestTime = TimeSpan.FromSeconds(20);

    /// <summary>
    /// Sends a computer-played neighbour's troop to visit another neighbour, gather or fight, again and again. `walked` is the fraction of
    /// the first way that it has behind it already (0 to 1). No troop sets out while the realm catches up with time in which it was closed.
    /// </summary>
    public void Wander(CityData home, float walked = 0)
    {
        // Cities of other kingdoms are removed after the war. Their rulers send no more troops.
        if (map.Find(home.objectId) != home)
            return;
        if (realm.Missed > TimeSpan.Zero)
        {
            realm.After(realm.Missed, () => Wander(home, realm.Random.NextSingle()));
            return;
        }
        if (realm.Feature<BattleFeature>().IsSacked(home.objectId))
        {
            realm.After(Rest(), () => Wander(home));
            return;
        }
        FieldObjectData[] goals =
        [
            .. Nearest<CityData>(CityChoice, city => city != home && realm.People.PlayerOf(city.characterId) is null),
            .. Nearest<GatherObjectData>(GatherPointChoice, point => point.troopObjectId == 0 && IsLeftToNeighbours(point)),
            .. Nearest<NPCData>(
                CampChoice,
                monster => monster.battleData.targetObjectId == 0 && monster.npcLevel <= home.templeLevel && IsLeftToNeighbours(monster)
            ),
            .. Nearest<GatherObjectData>(1, point => IsPrey(point, home)),
        ];
        if (goals.Length == 0)
            return;
        var target = goals[realm.Random.Next(goals.Length)];
        if (MakeForNeighbour(home, target.position, CapacityOf(home)) is not { } march)
            return;
        if (target is GatherObjectData held && Find(held.troopObjectId)?.Owner is not null)
            _lastRaid = realm.Now;
        if (walked > 0 && realm.Ground.FindWay(march.Troop.position, target.position) is { } way)
            march.Troop.position = Along(way, walked * 0.8f * Vector2.Distance(march.Troop.position, target.position)).Place;
        Go(march, target.position, target.objectId);

        // Returns the nearest objects that suit, the nearest first. Of thousands of objects, `suits` is only asked about those that are nearer
        // than what was found so far.
        IEnumerable<T> Nearest<T>(int count, Func<T, bool> suits)
            where T : FieldObjectData
        {
            var found = new PriorityQueue<T, float>();
            foreach (var one in map.Objects.OfType<T>())
            {
                var nearness = -Vector2.DistanceSquared(one.position, home.position);
                var isFull = found.Count == count;
                if (isFull && found.TryPeek(out _, out var least) && nearness <= least || !suits(one))
                    continue;
                if (isFull)
                    found.Dequeue();
                found.Enqueue(one, nearness);
            }
            return found.UnorderedItems.OrderByDescending(static one => one.Priority).Select(static one => one.Element);
        }
    }

    /// <summary>Returns how many soldiers a troop from this city may have, as for a player with the same temple level.</summary>
    public long CapacityOf(CityData home) => realm.Stats.OfBuilding(EBuildingType.Temple, home.templeLevel, "Troops");

    /// <summary>
    /// Makes a troop of a part of a computer-played neighbour's soldiers, under one or two of its commanders. Returns null when the city is
    /// no neighbour's, or was beaten a short while ago. With `wasOut`, the troop had left the city before that.
    /// </summary>
    public March? MakeForNeighbour(CityData home, Vector2 goal, long mostSoldiers = long.MaxValue, bool wasOut = false)
    {
        var isSacked = !wasOut && realm.Feature<BattleFeature>().IsSacked(home.objectId);
        if (isSacked || realm.People.NeighbourOf(home.characterId) is not { Commanders.Count: > 0 } neighbour)
            return null;
        var main = neighbour.Commanders[realm.Random.Next(neighbour.Commanders.Count)];
        var sub = main.grade > 1 ? neighbour.Commanders.Find(one => one != main) : null;
        var share = Math.Min(
            0.2 + 0.3 * realm.Random.NextDouble(),
            (double)mostSoldiers / neighbour.Soldiers.Sum(static group => group.amount)
        );
        var soldiers = neighbour.Soldiers.Select(group => SoldierData.Of(group.templateId, (long)Math.Ceiling(group.amount * share)));
        return Make(home, goal, main, sub, soldiers);
    }

    // Whether a computer-played neighbour's troop may attack the troop that gathers at the point: an enemy's, near, and not from a much
    // weaker city.
    private bool IsPrey(GatherObjectData point, CityData home) =>
        !home.usingPeaceShield
        && Find(point.troopObjectId) is { } gatherer
        && BattleFeature.AreEnemies(gatherer.Troop, home.characterId, home.allianceId)
        && !realm.Feature<RivalFeature>().HasPeace(gatherer.Owner, home.characterId)
        && Vector2.Distance(point.position, home.position) < RaidReach
        && home.templeLevel <= gatherer.Home.templeLevel + 2
        && (gatherer.Owner is null || gatherer.Home.templeLevel >= WarTemple && realm.Now - _lastRaid > LeastTimeBetweenRaids);

    /// <summary>
    /// Whether computer-played neighbours may go for the target. They leave alone what a player has called, what a player's troop or any
    /// rally is going for, and the tutorial's targets. This is checked when they set out and again when they arrive.
    /// </summary>
    public bool IsLeftToNeighbours(FieldObjectData target) =>
        target is not NPCData { ownerName.Length: > 0 } && !IsKeptForStory(target) && !IsWanted(target.objectId);

    /// <summary>Whether a player's troop marches to the object or is busy there, or a rally has it as its target.</summary>
    public bool IsWanted(long id) =>
        All.Any(march => march.Owner is not null && march.Move.targetObjectId == id)
        || realm.Feature<RallyFeature>().All.Any(rally => rally.Target.objectId == id);

    // The tutorial's first marches go to targets of level 1 near the player's city, so computer-played neighbours leave these alone.
    private bool IsKeptForStory(FieldObjectData target)
    {
        var level = target is GatherObjectData point
            ? realm.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(point.gatherObjectLevelTemplateId)?.Level
            : (target as NPCData)?.npcLevel;
        return level == 1
            && realm.Players.Any(player => Vector2.Distance(player.Part<Character>().Position, target.position) < TutorialReach);
    }

    /// <summary>Sends computer-played neighbours' troops around a city that has just been placed in their way.</summary>
    public void LeadAround()
    {
        foreach (var march in All.Where(march => march is { Owner: null, Rally: null, Move.state: EMoveState.Move }).ToArray())
            if (Around(march.Move.path).Count > march.Move.path.Count)
                Go(march, march.Move.targetPosition, march.Move.targetObjectId);
    }

    // Leads a path around the cities and camps on it, since computer-played neighbours' troops shouldn't walk through them.
    private List<Vector2> Around(List<Vector2> path)
    {
        List<Vector2> way = [path[0]];
        foreach (var next in path.Skip(1))
        {
            var from = way[^1];
            var along = Vector2.Normalize(next - from);
            var aside = new Vector2(-along.Y, along.X);
            var length = Vector2.Distance(from, next);
            var corners = new List<(float Far, float Off, float Clearance)>();
            foreach (var one in map.Objects)
            {
                if (one is not (CityData or NPCData))
                    continue;
                var clearance = one is CityData ? CityClearance : CampClearance;
                var place = one.position - from;
                var (far, off) = (Vector2.Dot(place, along), Vector2.Dot(place, aside));
                if (far > clearance && far < length - clearance && MathF.Abs(off) < clearance)
                    corners.Add((far, off, clearance));
            }
            foreach (var (far, off, clearance) in corners.OrderBy(static one => one.Far))
                way.Add(from + along * far + aside * (off - MathF.CopySign(clearance, off)));
            way.Add(next);
        }
        return way;
    }

    private TimeSpan Rest() => RestTime * (0.5 + realm.Random.NextDouble());
}
