using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>Neighbours' troops come and go, so that the map lives.</summary>
internal sealed partial class Marches
{
    // Whither a neighbour's troops go: so many of the nearest of each kind.
    private const int Acquaintances = 8,
        Adventures = 3;

    private static readonly TimeSpan RestTime = TimeSpan.FromSeconds(20);

    /// <summary>
    /// A neighbour's troop visits another neighbour, gathers or fights, and comes home, over and over. Part of the way may lie behind it
    /// already.
    /// </summary>
    public void Wander(CityData home, float walked = 0)
    {
        FieldObjectData[] goals =
        [
            .. Nearest<CityData>(Acquaintances, city => city != home && realm.People.PlayerOf(city.characterId) is null),
            .. Nearest<GatherObjectData>(Adventures, point => point.troopObjectId == 0 && IsLeftToNeighbours(point)),
            .. Nearest<NPCData>(
                Adventures,
                monster => IsIdle(monster) && monster.npcLevel <= home.templeLevel && IsLeftToNeighbours(monster)
            ),
        ];
        if (goals.Length == 0 || realm.People.NeighbourOf(home.characterId) is not { Commanders.Count: > 0 } neighbour)
            return;
        var target = goals[realm.Random.Next(goals.Length)];
        var main = neighbour.Commanders[realm.Random.Next(neighbour.Commanders.Count)];
        var sub = main.grade > 1 ? neighbour.Commanders.Find(one => one != main) : null;
        var share = 0.2 + 0.3 * realm.Random.NextDouble();
        var soldiers = neighbour.Soldiers.Select(group => new SoldierData
        {
            templateId = group.templateId,
            amount = (long)Math.Ceiling(group.amount * share),
        });
        var march = Make(home, target.position, main, sub, soldiers);
        if (walked > 0 && realm.Ground.FindWay(march.Troop.position, target.position) is { } way)
            march.Troop.position = Along(way, walked * 0.8f * Vector2.Distance(march.Troop.position, target.position)).Place;
        Go(march, target.position, target.objectId);

        IEnumerable<T> Nearest<T>(int count, Func<T, bool> suits)
            where T : FieldObjectData =>
            map.Objects.OfType<T>().OrderBy(one => Vector2.DistanceSquared(one.position, home.position)).Where(suits).Take(count);
    }

    // Nobody snatches what a player's troop is on its way to.
    private bool IsLeftToNeighbours(FieldObjectData target) =>
        !All.Any(march => march.Owner is not null && march.Move.targetObjectId == target.objectId);

    private TimeSpan Rest() => RestTime * (0.5 + realm.Random.NextDouble());
}
