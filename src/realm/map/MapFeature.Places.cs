using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>Finds free ground on the map for new objects and for cities that move.</summary>
internal sealed partial class MapFeature
{
    // Map units by which the search for a free place reaches farther with each try.
    private const float Widening = 4;

    /// <summary>Map units that are kept free around an object, unless it needs more.</summary>
    public const float Room = 34;

    // Map units around a player's city that its fields take up. No road may run through them.
    private const float Fields = 32;

    // The least distance between a player's city and the next one, in map units. It leaves room for armies to pass between the two cities,
    // and for besiegers to stand beside one without standing on the other.
    private const float LeastCityDistance = 56;

    /// <summary>Finds and reserves a free place near `around`, or near the middle of the map.</summary>
    public Vector2 FreePlace(
        float spread,
        Random chance,
        Vector2? around = null,
        float widening = Widening,
        float room = Room,
        Predicate<Vector2>? suits = null
    )
    {
        var centre = around ?? new Vector2(Ground.WorldSize / 2);
        for (var tries = 0; ; tries++)
        {
            var reach = spread + tries * widening;
            var place = centre + new Vector2(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f) * 2 * reach;
            place = Vector2.Clamp(place, new Vector2(100), new Vector2(Ground.WorldSize - 100));
            if (_places.Exists(other => Vector2.DistanceSquared(other, place) < room * room) || !Realm.Ground.IsOpen(place, Room / 2))
                continue;
            if (IsBesideCity(place, room))
                continue;
            if (suits?.Invoke(place) == false)
                continue;
            _places.Add(place);
            return place;
        }
    }

    /// <summary>Finds and reserves open ground near a place, at least `fromCities` away from all cities.</summary>
    public Vector2 TakeRoom(Vector2 around, float reach, float fromCities)
    {
        while (true)
        {
            var place = FreePlace(reach, Realm.Random, around);
            if (!IsBesideCity(place, fromCities))
                return place;
            _places.Remove(place);
            reach += Widening;
        }
    }

    /// <summary>Whether an object that doesn't move touches this circle. Each object counts as small as a camp.</summary>
    public bool IsSettled(Vector2 place, float radius) => _places.Exists(other => Vector2.Distance(other, place) < radius + TroopRadius);

    /// <summary>Reserves a place, so that nothing new is put there.</summary>
    public Vector2 Take(Vector2 place)
    {
        if (!_places.Contains(place))
            _places.Add(place);
        return place;
    }

    // Finds a place for a new player's city, with no road through its fields.
    private Vector2 FindHome() =>
        StepAside(
            TakeRoom(new Vector2(Ground.WorldSize / 2), Realm.Options.HomeReach, LeastCityDistance),
            2 * LeastCityDistance,
            Room,
            beside => !Realm.Ground.IsAtRoad(beside, Fields) && !IsBesideCity(beside)
        );

    // Finds a place for a computer-played neighbour's city near a player's.
    private Vector2 FindPlaceBeside(Vector2 home) => TakeRoom(home, CompanyReach, LeastCityDistance);

    /// <summary>
    /// Exchanges a place that was just reserved for the nearest one that is `distance` away from all cities. Returns the same place when
    /// there is none.
    /// </summary>
    public Vector2 LeaveCities(Vector2 place, float distance, float room) =>
        StepAside(place, 2 * distance, room, beside => !IsBesideCity(beside, distance));

    /// <summary>Whether a city is nearer than `distance`, or will return to such a place after the war.</summary>
    public bool IsBesideCity(Vector2 place, float distance = LeastCityDistance)
    {
        var season = Realm.Part<Season>();
        return _objects
            .Values.OfType<CityData>()
            .Any(city => Vector2.Distance(city.position, place) < distance || Vector2.Distance(season.HomeOf(city), place) < distance);
    }

    // Exchanges a reserved place for the nearest free one that suits. Returns the same place when there is none.
    private Vector2 StepAside(Vector2 place, float farthest, float room, Predicate<Vector2> suits)
    {
        _places.Remove(place);
        for (var away = 0f; away <= farthest; away += 4)
        for (var turn = 0f; turn < MathF.Tau; turn += MathF.Tau / 12)
        {
            var beside = place + new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * away;
            var isFree = Realm.Ground.IsOpen(beside, Room / 2) && suits(beside);
            if (!isFree || _places.Exists(other => Vector2.Distance(other, beside) < room))
                continue;
            _places.Add(beside);
            return beside;
        }
        _places.Add(place);
        return place;
    }

    /// <summary>
    /// Whether a circle touches ground that belongs to a memorial or to any object but `except`. The place that a city at war will return
    /// to counts, too.
    /// </summary>
    public bool IsTaken(Vector2 place, float radius, FieldObjectData? except = null)
    {
        var memorial = PlaceFeature.RadiusOf(Realm.Tables, EFieldObjectType.Memorial);
        var season = Realm.Part<Season>();
        return _objects.Values.Any(one => one != except && KeepsGround(one) && Touches(one.position, GroundOf(one)))
            || _objects.Values.OfType<CityData>().Any(city => city != except && Touches(season.HomeOf(city), city.radius))
            || Realm.Ground.Spots(EFieldObjectType.Memorial).Any(spot => Touches(Ground.PlaceOf(spot), memorial));

        bool Touches(Vector2 other, float ground) => Vector2.Distance(other, place) < radius + ground;
    }

    // The radius in an object's record tells how near troops come to act on it. Only for cities and alliances' buildings is it also the
    // ground that they cover.
    private float GroundOf(FieldObjectData one) =>
        one is CityData or AllianceBuildingData
            ? one.radius
            : PlaceFeature.RadiusOf(Realm.Tables, one.type, (one as NPCData)?.npcType.ToString());

    // Whether cities and buildings must not be placed on the object. A troop inside a place covers no ground.
    private static bool KeepsGround(FieldObjectData one) =>
        GroundRules.KeepsGround(one.type)
        && one is not (UserTroopData { stayAt: not 0 } or RallyObjectData { state: ERallyStateType.Ready });

    /// <summary>
    /// Whether an object near a player's city may be moved along with that city: nobody fights it or marches to it, and no other player
    /// lives nearer to it.
    /// </summary>
    public bool MayFollow(FieldObjectData one, Vector2 from, Player player) =>
        !MustStay(one)
        && !Realm.Players.Any(other =>
            other != player && Vector2.Distance(other.Part<Character>().Position, one.position) < Vector2.Distance(from, one.position)
        );

    /// <summary>
    /// Rearranges the map after a player's city was moved in its player's absence: the computer-played neighbours who settled with it move,
    /// too, and monsters and gather points are placed around it. As many as are new there are removed around the old place.
    /// </summary>
    public void SettleAnew(Player player, Vector2 from)
    {
        var home = player.Part<Character>().Position;
        var count = FreeTargetsNear(from).Count;
        ClearAround(home);
        var old = FreeTargetsNear(from);
        foreach (var neighbour in Realm.People.Neighbours.Where(one => one.SettledFor == player.CharacterId))
            if (Find(neighbour.CityId) is CityData city && !MustStay(city))
                MoveCity(city, FindPlaceBeside(home), ETeleportType.Random);
        PlaceEasyTargets(home);
        for (var temple = FirstChallengeTemple; temple <= CityOf(player).templeLevel; temple++)
            Challenge(player, temple);
        foreach (var one in old.Take(FreeTargetsNear(from).Count - count))
            Remove(one.objectId);
    }

    public event Action<CityData>? CityMoved;

    public void MoveCity(CityData city, Vector2 to, ETeleportType type)
    {
        var from = city.position;
        _places.Remove(from);
        city.position = Take(to);
        var owner = Realm.People.PlayerOf(city.characterId);
        if (owner is not null)
            owner.Part<Character>().Position = to;
        else if (Realm.People.NeighbourOf(city.characterId) is { } neighbour)
            neighbour.Position = to;
        Sight.TellMove(
            new SC_TELEPORT_FIELD_OBJECT
            {
                from = from,
                to = to,
                data = city,
                type = type,
            },
            owner
        );
        CityMoved?.Invoke(city);
    }
}
