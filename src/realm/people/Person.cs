using System.Numerics;

namespace Realm;

/// <summary>
/// A player or a computer-played neighbour as others see the character: on the map, in profiles, alliances, rankings and chat.
/// </summary>
public sealed record Person(
    long CharacterId,
    string Name,
    byte Image,
    ECivilizationType Civilization,
    int TempleLevel,
    long Power,
    long Kills,
    long CityId,
    Vector2 Position
);
