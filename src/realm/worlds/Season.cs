using System.Numerics;

namespace Realm;

/// <summary>The saved state of the war of kingdoms, and of this kingdom's part in it.</summary>
[Kept]
public sealed class Season
{
    /// <summary>When the latest season was announced; null before the first.</summary>
    public DateTime? Announced;
    public ESeasonState State;
    public readonly List<ServerColorData> Colors = [];

    /// <summary>The players' characters who have gone to the battlefield. Their cities are moved there at the next login.</summary>
    public readonly List<long> Entered = [];

    /// <summary>Where the cities on the battlefield stood before, and will stand after the war, by character id.</summary>
    public readonly Dictionary<long, Vector2> Homes = [];

    /// <summary>Returns where the city stands when it isn't at war.</summary>
    public Vector2 HomeOf(CityData city) => Homes.GetValueOrDefault(city.characterId, city.position);
}
