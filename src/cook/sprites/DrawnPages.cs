/*
 * Turns isometric pictures into an atlas whose pages hold drawings instead of pixels. Drawings are
 * serialized, reduced to distinct ones, packed with padding and stored page by page. `sizes` and
 * `places` share the index of `distinct`, and `placeOf` leads from each picture to that index.
 */
using System.Numerics;
using System.Security.Cryptography;
using Cook.Sprites.Iso;
using Engine;
using SkiaSharp;

namespace Cook.Sprites;

/// <summary>Arranges isometric drawings on pages that the game draws when it loads them.</summary>
public static class DrawnPages
{
    public static (AtlasFile, List<(int, int, byte[])>) Arrange(
        IsoPicture[] pictures,
        float scale,
        TextureFilter filter,
        int padding,
        PageGroups groups
    )
    {
        // Drawings that look the same, such as a building at two levels, are stored once.
        var stored = Array.ConvertAll(pictures, picture => picture.Drawing.Serialize().ToArray());
        var known = new Dictionary<UInt128, int>();
        var placeOf = new int[pictures.Length];
        var distinct = new List<int>();
        for (var i = 0; i < pictures.Length; i++)
        {
            // The first 16 bytes of the hash serve as the key, so only drawings that serialize to
            // the same bytes are merged.
            var key = BitConverter.ToUInt128(SHA256.HashData(stored[i]));
            if (!known.TryGetValue(key, out placeOf[i]))
            {
                // The count is read before the drawing is added, so it is the new drawing's index.
                // Drawings A, B, A give `placeOf` 0, 1, 0 and `distinct` 0, 1.
                known[key] = placeOf[i] = distinct.Count;
                distinct.Add(i);
            }
        }

        var sizes = distinct.ConvertAll(i =>
            (Width: (int)MathF.Ceiling(pictures[i].Bounds.Width * scale), Height: (int)MathF.Ceiling(pictures[i].Bounds.Height * scale))
        );
        // Each place includes padding on all four sides: a drawing 20 pixels wide with padding 2
        // reserves 24 and begins 2 pixels inside, which is why `padding` is added to the positions
        // below.
        var (places, pages) = AtlasPacker.Pack(
            sizes.ConvertAll(size => (size.Width + 2 * padding, size.Height + 2 * padding)),
            distinct.ConvertAll(i => groups.Of(pictures[i].Name))
        );
        var parts = pages.Select(_ => new List<AtlasDrawing.Part>()).ToArray();
        for (var i = 0; i < distinct.Count; i++)
        {
            var place = SKRectI.Create(places[i].X + padding, places[i].Y + padding, sizes[i].Width, sizes[i].Height);
            parts[places[i].Page].Add(new(place, scale, pictures[distinct[i]].Bounds.Location, stored[distinct[i]]));
        }
        // Every picture gets its own entry, in the order given, with its own name and frame even
        // where it shares a place.
        var sprites = pictures.Select(
            (picture, i) =>
            {
                var ((page, x, y), (width, height), (size, pivot)) = (places[placeOf[i]], sizes[placeOf[i]], picture.Frame);
                return new AtlasSprite(
                    picture.Name,
                    page,
                    x + padding,
                    y + padding,
                    width,
                    height,
                    scale,
                    size,
                    Vector2.Zero,
                    pivot,
                    Vector4.Zero
                );
            }
        );
        return (
            new()
            {
                Filter = filter,
                IsDrawn = true,
                Sprites = [.. sprites],
            },
            [.. pages.Select((page, i) => (page.Width, page.Height, AtlasDrawing.Store(parts[i])))]
        );
    }
}
