using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Finds the nine-patches whose middle is of one colour. It is most of a panel, and a plain colour is drawn in a fifth of the time.</summary>
internal static class FlatMiddle
{
    /// <summary>See `Sprite.Middle`.</summary>
    public static Color? Of(AtlasSprite sprite, ReadOnlySpan<byte> page, int pageWidth)
    {
        if (sprite.Border == default)
            return null;
        var (left, top) = ((sprite.Border.X - sprite.Offset.X) * sprite.Scale, (sprite.Border.Y - sprite.Offset.Y) * sprite.Scale);
        var right = (sprite.Size.X - sprite.Border.Z - sprite.Offset.X) * sprite.Scale;
        var bottom = (sprite.Size.Y - sprite.Border.W - sprite.Offset.Y) * sprite.Scale;
        if (left < 0 || top < 0 || right > sprite.Width || bottom > sprite.Height || right - left < 1 || bottom - top < 1)
            return null;
        var pixels = MemoryMarshal.Cast<byte, uint>(page)[(sprite.Y * pageWidth + sprite.X + (int)left)..];
        var first = pixels[(int)top * pageWidth];
        for (var y = (int)top; y < bottom; y++)
            if (pixels.Slice(y * pageWidth, (int)(right - left)).ContainsAnyExcept(first))
                return null;
        // The page's colours are multiplied by their alpha.
        float alpha = Math.Max(first >> 24, 1);
        return new Color((first & 255) / alpha, (first >> 8 & 255) / alpha, (first >> 16 & 255) / alpha, (first >> 24) / 255f);
    }
}
