using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Finds out whether a nine-patch's middle has a single colour, while its rows are read. The middle is most of a panel, and a plain colour
/// is drawn in a fifth of the time.
/// </summary>
internal sealed class FlatMiddle
{
    private readonly AtlasSprite _sprite;

    // The middle's edges in pixels, from the sprite's upper left corner.
    private readonly int _left,
        _top,
        _right,
        _bottom;
    private uint? _pixel;
    private bool _isFlat;

    public FlatMiddle(AtlasSprite sprite)
    {
        _sprite = sprite;
        var (left, top) = ((sprite.Border.X - sprite.Offset.X) * sprite.Scale, (sprite.Border.Y - sprite.Offset.Y) * sprite.Scale);
        var right = (sprite.Size.X - sprite.Border.Z - sprite.Offset.X) * sprite.Scale;
        var bottom = (sprite.Size.Y - sprite.Border.W - sprite.Offset.Y) * sprite.Scale;
        var isWithin = left >= 0 && top >= 0 && right <= sprite.Width && bottom <= sprite.Height;
        _isFlat = sprite.Border != default && isWithin && right - left >= 1 && bottom - top >= 1;
        (_left, _top, _right, _bottom) = ((int)left, (int)top, (int)left + (int)(right - left), (int)MathF.Ceiling(bottom));
    }

    /// <summary>See `Sprite.Middle`. Valid once all rows were added.</summary>
    public Color? Colour
    {
        get
        {
            if (!_isFlat || _pixel is not { } pixel)
                return null;
            // The page's colours are multiplied by their alpha, `Color` is not.
            float alpha = Math.Max(pixel >> 24, 1);
            return new Color((pixel & 255) / alpha, (pixel >> 8 & 255) / alpha, (pixel >> 16 & 255) / alpha, (pixel >> 24) / 255f);
        }
    }

    public void Add(PixelRows rows)
    {
        var end = Math.Min(_sprite.Y + _bottom, rows.Top + rows.Count);
        for (var y = Math.Max(_sprite.Y + _top, rows.Top); y < end && _isFlat; y++)
        {
            var middle = MemoryMarshal.Cast<byte, uint>(rows.RowOf(_sprite, y))[_left.._right];
            _pixel ??= middle[0];
            _isFlat = !middle.ContainsAnyExcept(_pixel.Value);
        }
    }
}
