using System.Numerics;

namespace Engine;

/// <summary>Finds how much of a sprite's corners is air. What stands on a diamond of ground leaves a third of its rectangle empty.</summary>
internal static class EmptyCorners
{
    // Pixels that stay, for the soft edge of the smaller copies.
    private const float Margin = 5;

    /// <summary>See `Sprite.Air`.</summary>
    public static Vector4 Of(AtlasSprite sprite, ReadOnlySpan<byte> page, int pageWidth)
    {
        var margin = Margin / Math.Min(sprite.Width, sprite.Height);
        var air = new Vector4(0.5f + margin);
        for (var y = 0; y < sprite.Height; y++)
        {
            var row = page.Slice(((sprite.Y + y) * pageWidth + sprite.X) * 4, sprite.Width * 4);
            var first = row.IndexOfAnyExcept((byte)0);
            if (first < 0)
                continue;
            var left = first / 4 / (float)sprite.Width;
            var right = (sprite.Width - 1 - row.LastIndexOfAnyExcept((byte)0) / 4) / (float)sprite.Width;
            var above = y / (float)sprite.Height;
            var below = (sprite.Height - 1 - y) / (float)sprite.Height;
            air = Vector4.Min(air, new Vector4(left + below, left + above, right + above, right + below));
        }
        return Vector4.Max(air - new Vector4(margin), Vector4.Zero);
    }
}
