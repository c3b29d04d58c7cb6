using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>What the realm remembers of a character itself.</summary>
[Kept(typeof(CharacterFeature))]
public sealed class Character
{
    public ECivilizationType Civilization;
    public byte Image = 1;
    public EAge Age;
    public ObjectIdType CityId;
    public Vector2 Position;

    /// <summary>When its player was last there; the beginning of time for one who never was.</summary>
    public DateTime LastSeen;

    /// <summary>How many soldiers of other characters its troops have killed.</summary>
    public long Kills;
}
