using System.Numerics;

namespace Engine;

/// <summary>A piece of a texture, with its size in units.</summary>
public sealed class Sprite : IAsset
{
    private Texture _texture = null!;
    private Area _pixels,
        _drawn;
    private Vector2 _size,
        _pivot = new(0.5f, 0.5f);
    private Vector4 _border;

    public required string Name { get; init; }
    public required Texture Texture
    {
        get => _texture;
        init => _texture = value;
    }

    /// <summary>The drawn part within the texture, in pixels from its upper left corner.</summary>
    public required Area Pixels
    {
        get => _pixels;
        init => _pixels = value;
    }

    /// <summary>The drawn part within the texture, as fractions of the texture's size.</summary>
    internal Area Uv =>
        new(_pixels.X / _texture.Width, _pixels.Y / _texture.Height, _pixels.Width / _texture.Width, _pixels.Height / _texture.Height);

    /// <summary>Size of the whole sprite in units, with the transparent edge that was cut off.</summary>
    public required Vector2 Size
    {
        get => _size;
        init => _size = value;
    }

    /// <summary>The drawn part within the sprite, in units from its lower left corner.</summary>
    public required Area Drawn
    {
        get => _drawn;
        init => _drawn = value;
    }

    /// <summary>The point by which the sprite is placed, from 0 to 1, from the lower left corner.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        init => _pivot = value;
    }

    /// <summary>Borders of a nine-patch that are not stretched, in units: left, top, right, bottom.</summary>
    public Vector4 Border
    {
        get => _border;
        init => _border = value;
    }

    /// <summary>
    /// Whether the sprite can be drawn at once. If not, its texture is loaded within the next frames when something asks for it.
    /// </summary>
    public bool IsThere => _texture.Source is null or { IsThere: true };

    /// <summary>
    /// How far each empty corner of the drawn part can be cut off, as fractions of the sides, up to a half: lower left, upper left, upper
    /// right, lower right.
    /// </summary>
    internal Vector4 Air { get; set; }

    /// <summary>The one colour of a nine-patch's middle; null when it has several.</summary>
    internal Color? Middle { get; set; }

    /// <summary>Takes over everything but the name from the same drawing after its file has changed while the game runs.</summary>
    internal void Become(Sprite other) =>
        (_texture, _pixels, _size, _drawn, _pivot, _border, Air, Middle) = (
            other._texture,
            other._pixels,
            other._size,
            other._drawn,
            other._pivot,
            other._border,
            other.Air,
            other.Middle
        );

    public override string ToString() => Name;
}
