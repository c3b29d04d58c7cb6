using System.Numerics;

namespace Engine;

/// <summary>
/// Measures a sprite's empty corners while its rows are read, so that they need not be drawn. A building on its diamond of ground leaves a
/// third of the rectangle empty.
/// </summary>
internal sealed class EmptyCorners(AtlasSprite sprite)
{
    // Pixels of an empty corner that are still drawn, next to the drawing: at smaller mip levels, its soft edges reach into them.
    private const float Margin = 5;

    private readonly float _margin = Margin / Math.Min(sprite.Width, sprite.Height);
    private Vector4 _air = Vector4.One;

    /// <summary>See `Sprite.Air`. Valid once all rows were added.</summary>
    public Vector4 Air => Vector4.Max(Vector4.Min(_air, new Vector4(0.5f + _margin)) - new Vector4(_margin), Vector4.Zero);

    public void Add(PixelRows rows)
    {
        var end = Math.Min(sprite.Y + sprite.Height, rows.Top + rows.Count);
        for (var y = Math.Max(sprite.Y, rows.Top); y < end; y++)
        {
            var row = rows.RowOf(sprite, y);
            var first = row.IndexOfAnyExcept((byte)0);
            if (first < 0)
                continue;
            var left = first / 4 / (float)sprite.Width;
            var right = (sprite.Width - 1 - row.LastIndexOfAnyExcept((byte)0) / 4) / (float)sprite.Width;
            var above = (y - sprite.Y) / (float)sprite.Height;
            var below = (sprite.Y + sprite.Height - 1 - y) / (float)sprite.Height;
            _air = Vector4.Min(_air, new Vector4(left + below, left + above, right + above, right + below));
        }
    }
}
