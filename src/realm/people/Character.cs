using System.Numerics;

namespace Realm;

/// <summary>A character's civilization, portrait and city.</summary>
[Kept(typeof(CharacterFeature))]
public sealed class Character
{
    public ECivilizationType Civilization;

    /// <summary>The civilization that the player began with; null until it is changed.</summary>
    public ECivilizationType? FirstCivilization;

    public byte Image = 1;
    public EAge Age;
    public ObjectIdType CityId;
    public Vector2 Position;

    /// <summary>When the player was last online; `default` for a player who has never been.</summary>
    public DateTime LastSeen;

    /// <summary>How many soldiers of other characters this character's troops have killed.</summary>
    public long Kills;
}
