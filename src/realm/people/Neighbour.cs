using System.Numerics;
using System.Text.Json.Serialization;

namespace Realm;

/// <summary>A character that the realm plays by itself.</summary>
public sealed class Neighbour
{
    // The character id of the first neighbour. Players' ids begin above 1,000.
    private const int FirstId = 100;

    /// <summary>The neighbour's number, from 0 in the order in which neighbours settled.</summary>
    public int Number;
    public string Name = "";
    public byte Image;
    public ECivilizationType Civilization;
    public int TempleLevel;

    /// <summary>How many soldiers this neighbour is said to have killed. It depends on `Number` and the temple's level.</summary>
    public long Kills;
    public long CityId;
    public Vector2 Position;

    /// <summary>When the neighbour's city was last beaten.</summary>
    public DateTime BurntAt;

    /// <summary>The kingdom that a neighbour came from for the war; 0 for one of this kingdom.</summary>
    public int Kingdom;

    /// <summary>The player near whose new city the neighbour settled; 0 for none.</summary>
    public long SettledFor;

    /// <summary>
    /// The neighbour's commanders, the strongest first. They depend on `Number` and the temple's level, so they are the same in every run.
    /// </summary>
    [JsonIgnore]
    public List<CommanderData> Commanders = [];

    /// <summary>
    /// The neighbour's soldiers. They depend on `Number` and the temple's level, so they are the same in every run. Copy them for a troop.
    /// </summary>
    [JsonIgnore]
    public List<SoldierData> Soldiers = [];

    [JsonIgnore]
    public long Power;

    public long CharacterId => FirstId + Number;
}
