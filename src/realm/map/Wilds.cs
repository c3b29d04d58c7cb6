using System.Numerics;

namespace Realm;

/// <summary>
/// The saved monsters, gather points, nests and bosses in a chunk of the map. Files of former versions have all of them in one part of the
/// world.
/// </summary>
[Kept]
internal sealed class Wilds
{
    public readonly List<Wild> All = [];

    /// <summary>The middles of the chunks that have been given their monsters and gather points.</summary>
    public readonly List<Vector2> Stocked = [];
}

/// <summary>A saved monster, gather point, nest or boss.</summary>
internal record struct Wild
{
    public EFieldObjectType Kind;

    /// <summary>The template id of the object's row; for a gather point or a nest, of its level's row.</summary>
    public int TemplateId;
    public Vector2 Place;

    /// <summary>The resources left in a gather point, or the soldiers left in a monster; 0 also means that nothing is missing.</summary>
    public long Amount;

    /// <summary>When the object was placed.</summary>
    public DateTime Since;

    /// <summary>For how many seconds it stays.</summary>
    public long Seconds;

    /// <summary>When a beaten monster or an empty gather point comes back. For one that stands on the map, this time is past.</summary>
    public DateTime Back;

    /// <summary>The character who called the monster; 0 for none.</summary>
    public long CallerId;

    /// <summary>
    /// Where the next object of this kind is placed when this one is gone: around this position, within `Reach` map units. A reach of 0
    /// means that nothing was saved about it.
    /// </summary>
    public Vector2 Around;
    public float Reach;
}
