using System.Numerics;

namespace Engine;

/// A piece of a texture with its measures in units.
public sealed record Sprite
{
    public required string Name { get; init; }
    public required Texture Texture { get; init; }

    /// The drawn part within the texture, in pixels from its upper left corner.
    public required Area Pixels { get; init; }

    /// The whole sprite in units, with the transparent rim that was cut off.
    public required Vector2 Size { get; init; }

    /// The drawn part within the sprite, in units from its lower left corner.
    public required Area Drawn { get; init; }

    /// From 0 to 1, from the lower left corner.
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// Units that a nine-patch keeps unstretched: left, top, right, bottom.
    public Vector4 Border { get; init; }
}
