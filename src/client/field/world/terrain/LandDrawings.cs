using Engine;

namespace Verdanth;

/// <summary>The drawings that `FieldSprites` gives, for any thread. To be made on the main one.</summary>
internal sealed class LandDrawings
{
    private readonly Dictionary<string, Atlas?> _atlases = FieldSprites.Atlases.ToDictionary(static name => name, FieldSprites.GetAtlas);

    /// <summary>False without a window.</summary>
    public bool AreSeen { get; } = Runtime.Current.Host.Draws;

    /// <summary>Null when there is no such drawing.</summary>
    public Sprite? Get(string? address) =>
        address?.Split('/') is [var atlas, var name] ? _atlases.GetValueOrDefault(atlas)?.Sprite(name) : null;
}
