using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>What belongs to nobody, as it stands on the map: monsters, gather points, nests and bosses.</summary>
[Kept]
internal sealed class Wilds
{
    public readonly List<Wild> All = [];

    /// <summary>The middles of the chunks that have theirs.</summary>
    public readonly List<Vector2> Stocked = [];
}

/// <summary>One of them.</summary>
internal record struct Wild
{
    public EFieldObjectType Kind;

    /// <summary>Its row; of a gather point or a nest that of its level.</summary>
    public int TemplateId;
    public Vector2 Place;

    /// <summary>What is left in a gather point, or of a monster's soldiers; 0 for one that is whole.</summary>
    public long Amount;

    /// <summary>When it came, and for how many seconds it stays.</summary>
    public DateTime Since;
    public long Seconds;

    /// <summary>When one that was beaten is back; in the past for one that stands.</summary>
    public DateTime Back;

    /// <summary>The character who called it; 0 for nobody.</summary>
    public long CallerId;

    /// <summary>The next one of its kind comes within that reach of this place, wherever this one stands. A reach of 0 says nothing of it.</summary>
    public Vector2 Around;
    public float Reach;
}
