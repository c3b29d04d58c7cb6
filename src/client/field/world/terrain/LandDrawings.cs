namespace Verdanth;

/// <summary>Lets any thread look up the drawings of `FieldSprites`. Has to be created on the main thread.</summary>
internal sealed class LandDrawings
{
    private readonly Dictionary<string, Atlas?> _atlases = FieldSprites.Atlases.ToDictionary(static name => name, FieldSprites.GetAtlas);

    /// <summary>Whether drawings are shown at all; false when the game runs without a window.</summary>
    public bool AreSeen { get; } = Runtime.Current.Host.Draws;

    /// <summary>Null when there is no such drawing.</summary>
    public Sprite? Get(string? address) =>
        address?.Split('/') is [var atlas, var name] ? _atlases.GetValueOrDefault(atlas)?.Sprite(name) : null;
}
