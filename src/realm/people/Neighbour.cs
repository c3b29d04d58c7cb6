using System.Numerics;
using System.Text.Json.Serialization;
using NetworkMessage;

namespace Realm;

/// <summary>A character that nobody plays.</summary>
public sealed class Neighbour
{
    /// <summary>The first neighbour's character id. Those of players begin above 1,000.</summary>
    private const int FirstId = 100;

    /// <summary>Counts from 0 in the order of settling.</summary>
    public int Number;
    public string Name = "";
    public byte Image;
    public ECivilizationType Civilization;
    public int TempleLevel;

    /// <summary>Players' soldiers that he is said to have felled. Follows from the number and the temple.</summary>
    public long Kills;
    public long CityId;
    public Vector2 Position;

    /// <summary>When his city was last beaten.</summary>
    public DateTime BurntAt;

    /// <summary>The kingdom from which it has come to the war; 0 for those who live here.</summary>
    public int Kingdom;

    /// <summary>The player beside whose new city it settled; 0 for the others.</summary>
    public long SettledFor;

    /// <summary>Follows from the number and the temple, so it is the same in every run. The strongest comes first.</summary>
    [JsonIgnore]
    public List<CommanderData> Commanders = [];

    /// <summary>Follows from the number and the temple, so it is the same in every run. Copy them for a troop.</summary>
    [JsonIgnore]
    public List<SoldierData> Soldiers = [];

    [JsonIgnore]
    public long Power;

    public long CharacterId => FirstId + Number;
}
