using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Room on the map: for a new object, and for a city that moves.</summary>
internal sealed partial class MapFeature
{
    // So much farther away each further try looks for a free place.
    private const float Widening = 4;

    /// <summary>Around a place, unless it is a larger one.</summary>
    public const float Room = 34;

    // A player's fields lie so far around the city: no road runs through them.
    private const float Fields = 32;

    // From a player's city to the next one at least: armies pass between both, and none that besieges it stands on its neighbour's roofs.
    private const float FromNeighbours = 56;

    /// <summary>A place near the middle of the map with room around it.</summary>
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

    /// <summary>Takes open ground near a place, for an object that is then put there. All cities are `fromCities` away.</summary>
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

    /// <summary>Whether something that stays stands on this ground already. A camp, which takes the least room, may be right beside it.</summary>
    public bool IsSettled(Vector2 place, float radius) => _places.Exists(other => Vector2.Distance(other, place) < radius + TroopRadius);

    /// <summary>Nothing new comes there.</summary>
    public Vector2 Take(Vector2 place)
    {
        if (!_places.Contains(place))
            _places.Add(place);
        return place;
    }

    // A player's, where no road runs through its fields.
    private Vector2 FindHome() =>
        StepAside(
            TakeRoom(new Vector2(Ground.WorldSize / 2), Realm.Options.HomeReach, FromNeighbours),
            2 * FromNeighbours,
            Room,
            beside => !Realm.Ground.IsAtRoad(beside, Fields) && !IsBesideCity(beside)
        );

    // Of somebody who lives near a player.
    private Vector2 FindPlaceBeside(Vector2 home) => TakeRoom(home, CompanyReach, FromNeighbours);

    /// <summary>The last free place moves to the nearest one that is so far from all cities, if there is any.</summary>
    public Vector2 LeaveCities(Vector2 place, float distance, float room) =>
        StepAside(place, 2 * distance, room, beside => !IsBesideCity(beside, distance));

    /// <summary>A city is nearer than that, or comes home there from the war.</summary>
    public bool IsBesideCity(Vector2 place, float distance = FromNeighbours)
    {
        var season = Realm.Part<Season>();
        return _objects
            .Values.OfType<CityData>()
            .Any(city => Vector2.Distance(city.position, place) < distance || Vector2.Distance(season.HomeOf(city), place) < distance);
    }

    // To the nearest place that suits, if there is any.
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
    /// Whether a circle touches the ground that a memorial, or any object but one, keeps free around itself. A city at war keeps its place at home
    /// too.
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

    // The radius in a record says how near others come to act. Only that of cities and alliance buildings is their ground too.
    private float GroundOf(FieldObjectData one) =>
        one is CityData or AllianceBuildingData
            ? one.radius
            : PlaceFeature.RadiusOf(Realm.Tables, one.type, (one as NPCData)?.npcType.ToString());

    // Neither a city nor a building can be placed on its ground. Who stays inside a place takes none.
    private static bool KeepsGround(FieldObjectData one) =>
        GroundRules.KeepsGround(one.type)
        && one is not (UserTroopData { stayAt: not 0 } or RallyObjectData { state: ERallyStateType.Ready });

    /// <summary>
    /// What stood near a player's city can follow it to another place: it may leave, and no other player lives nearer to it.
    /// </summary>
    public bool MayFollow(FieldObjectData one, Vector2 from, Player player) =>
        !MustStay(one)
        && !Realm.Players.Any(other =>
            other != player && Vector2.Distance(other.Part<Character>().Position, one.position) < Vector2.Distance(from, one.position)
        );

    /// <summary>
    /// The player's city has been carried off: those who settled with it come along, and the land around it suits it again. As much as is laid
    /// out there goes where it stood.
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
        for (var temple = FirstChallenge; temple <= CityOf(player).templeLevel; temple++)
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
