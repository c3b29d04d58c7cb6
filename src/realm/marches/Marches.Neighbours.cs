using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>Neighbours' troops come and go, so that the map lives.</summary>
internal sealed partial class Marches
{
    // Whither a neighbour's troops go: so many of the nearest of each kind.
    private const int Acquaintances = 8;
    private const int Adventures = 3;
    private const int Hunts = 6;

    /// <summary>From this level of the temple a player's gatherer is attacked.</summary>
    public const int WarTemple = 6;

    // That happens at most once in so much time.
    private static readonly TimeSpan Truce = TimeSpan.FromMinutes(20);
    private const float RaidReach = 300;
    private const float StoryReach = 200;
    private DateTimeOffset _lastRaid = realm.Now;

    // From the middle of a city, or of a monster's camp, to those who pass it.
    private const float CityBerth = 25;
    private const float CampBerth = 14;

    private static readonly TimeSpan RestTime = TimeSpan.FromSeconds(20);

    /// <summary>
    /// A neighbour's troop visits another neighbour, gathers or fights, and comes home, over and over. Part of the way may lie behind it
    /// already. Nobody sets out in the time that the realm missed.
    /// </summary>
    public void Wander(CityData home, float walked = 0)
    {
        // Rulers of other kingdoms leave after the war.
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
            .. Nearest<CityData>(Acquaintances, city => city != home && realm.People.PlayerOf(city.characterId) is null),
            .. Nearest<GatherObjectData>(Adventures, point => point.troopObjectId == 0 && IsLeftToNeighbours(point)),
            .. Nearest<NPCData>(
                Hunts,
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

        // Few are wanted of thousands, so they are not all sorted.
        IEnumerable<T> Nearest<T>(int count, Func<T, bool> suits)
            where T : FieldObjectData
        {
            var left = new PriorityQueue<T, float>(
                map.Objects.OfType<T>().Select(one => (one, Vector2.DistanceSquared(one.position, home.position)))
            );
            while (count > 0 && left.TryDequeue(out var one, out _))
            {
                if (!suits(one))
                    continue;
                count--;
                yield return one;
            }
        }
    }

    /// <summary>How many soldiers a player's temple of that level lets march in one troop.</summary>
    public long CapacityOf(CityData home) => realm.Stats.OfBuilding(EBuildingType.Temple, home.templeLevel, "Troops");

    /// <summary>
    /// A part of a neighbour's soldiers under one or two of its commanders. Null for a city that is no neighbour's, and for one that burns.
    /// </summary>
    public March? MakeForNeighbour(CityData home, Vector2 goal, long mostSoldiers = long.MaxValue)
    {
        var isSacked = realm.Feature<BattleFeature>().IsSacked(home.objectId);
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

    // A gatherer nearby that is no ally and not of a much weaker city.
    private bool IsPrey(GatherObjectData point, CityData home) =>
        !home.usingPeaceShield
        && Find(point.troopObjectId) is { } gatherer
        && BattleFeature.AreEnemies(gatherer.Troop, home.characterId, home.allianceId)
        && !realm.Feature<RivalFeature>().HasPeace(gatherer.Owner, home.characterId)
        && Vector2.Distance(point.position, home.position) < RaidReach
        && home.templeLevel <= gatherer.Home.templeLevel + 2
        && (gatherer.Owner is null || gatherer.Home.templeLevel >= WarTemple && realm.Now - _lastRaid > Truce);

    /// <summary>
    /// Nobody snatches what a player has called, or what his troop is on its way to. Neighbours ask before they set out, and when they are there.
    /// </summary>
    public bool IsLeftToNeighbours(FieldObjectData target) =>
        target is not NPCData { ownerName.Length: > 0 } && !IsKeptForStory(target) && !IsWanted(target.objectId);

    /// <summary>A player's troop is on its way there or at work there, or a rally has been called against it.</summary>
    public bool IsWanted(long id) =>
        All.Any(march => march.Owner is not null && march.Move.targetObjectId == id)
        || realm.Feature<RallyFeature>().All.Any(rally => rally.Target.objectId == id);

    // The story's marches lead to what is of level 1 before the player's gates.
    private bool IsKeptForStory(FieldObjectData target)
    {
        var level = target is GatherObjectData point
            ? realm.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(point.gatherObjectLevelTemplateId)?.Level
            : (target as NPCData)?.npcLevel;
        return level == 1 && realm.Players.Any(player => Vector2.Distance(player.Part<Character>().Position, target.position) < StoryReach);
    }

    /// <summary>A city has come into the way of neighbours' troops.</summary>
    public void LeadAround()
    {
        foreach (var march in All.Where(march => march is { Owner: null, Rally: null, Move.state: EMoveState.Move }).ToArray())
            if (Around(march.Move.path).Count > march.Move.path.Count)
                Go(march, march.Move.targetPosition, march.Move.targetObjectId);
    }

    // Neighbours' troops walk around the cities and camps on their way, not through them.
    private List<Vector2> Around(List<Vector2> path)
    {
        List<Vector2> way = [path[0]];
        foreach (var next in path.Skip(1))
        {
            var from = way[^1];
            var along = Vector2.Normalize(next - from);
            var aside = new Vector2(-along.Y, along.X);
            var length = Vector2.Distance(from, next);
            var corners = new List<(float Far, float Off, float Berth)>();
            foreach (var one in map.Objects)
            {
                if (one is not (CityData or NPCData))
                    continue;
                var berth = one is CityData ? CityBerth : CampBerth;
                var place = one.position - from;
                var (far, off) = (Vector2.Dot(place, along), Vector2.Dot(place, aside));
                if (far > berth && far < length - berth && MathF.Abs(off) < berth)
                    corners.Add((far, off, berth));
            }
            foreach (var (far, off, berth) in corners.OrderBy(static one => one.Far))
                way.Add(from + along * far + aside * (off - MathF.CopySign(berth, off)));
            way.Add(next);
        }
        return way;
    }

    private TimeSpan Rest() => RestTime * (0.5 + realm.Random.NextDouble());
}
