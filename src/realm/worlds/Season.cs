using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>The war of kingdoms, as this kingdom takes part in it.</summary>
[Kept]
public sealed class Season
{
    /// <summary>When the last one was announced; null before the first.</summary>
    public DateTime? Announced;
    public ESeasonState State;
    public readonly List<ServerColorData> Colors = [];

    /// <summary>The characters whose cities are on the battlefield.</summary>
    public readonly List<long> Entered = [];

    /// <summary>Where those cities stood before, and stand again afterwards.</summary>
    public readonly Dictionary<long, Vector2> Homes = [];

    /// <summary>Where the city stands, or will stand again after the war.</summary>
    public Vector2 HomeOf(CityData city) => Homes.GetValueOrDefault(city.characterId, city.position);
}
