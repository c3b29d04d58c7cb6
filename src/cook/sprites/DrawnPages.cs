using System.Numerics;
using Cook.Sprites.Iso;
using Engine;
using SkiaSharp;

namespace Cook.Sprites;

/// Arranges isometric drawings on pages that the game draws when it loads them.
public static class DrawnPages
{
    public static (AtlasFile, List<(int, int, byte[])>) Arrange(IsoPicture[] pictures, float scale, TextureFilter filter, int padding)
    {
        var sizes = Array.ConvertAll(pictures, picture => (
            Width: (int)MathF.Ceiling(picture.Bounds.Width * scale), Height: (int)MathF.Ceiling(picture.Bounds.Height * scale)));
        var (places, pages) = AtlasPacker.Pack([.. sizes.Select(size => (size.Width + 2 * padding, size.Height + 2 * padding))]);
        var sprites = new AtlasSprite[pictures.Length];
        var parts = pages.Select(_ => new List<AtlasDrawing.Part>()).ToArray();
        for (var i = 0; i < pictures.Length; i++)
        {
            var (page, x, y) = places[i];
            var ((width, height), (size, pivot), bounds) = (sizes[i], pictures[i].Frame, pictures[i].Bounds);
            var place = SKRectI.Create(x + padding, y + padding, width, height);
            sprites[i] = new(pictures[i].Name, page, place.Left, place.Top, width, height, scale, size, Vector2.Zero, pivot, Vector4.Zero);
            parts[page].Add(new(place, scale, bounds.Location, pictures[i].Drawing));
        }
        return (new() { Filter = filter, IsDrawn = true, Sprites = sprites }, [.. pages.Select((page, i) => (page.Width, page.Height, AtlasDrawing.Store(parts[i])))]);
    }
}
