using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>What other features need of the map: room for a new object, and the move of a city.</summary>
internal sealed partial class MapFeature
{
    /// <summary>Takes open ground near a place, for an object that is then put there. All cities are `fromCities` away.</summary>
    public Vector2 TakeRoom(Vector2 around, float reach, float fromCities)
    {
        Vector2[] cities = [.. _objects.Values.OfType<CityData>().Select(static city => city.position)];
        while (true)
        {
            var place = FreePlace(reach, Realm.Random, around);
            if (!cities.Any(city => Vector2.Distance(city, place) < fromCities))
                return place;
            _places.Remove(place);
            reach += Widening;
        }
    }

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
            if (Find(neighbour.CityId) is CityData city)
                MoveCity(city, FreePlace(CompanyReach, Realm.Random, home), ETeleportType.Random);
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
