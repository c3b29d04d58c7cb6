using System.Numerics;

namespace Engine;

/// <summary>The sprites of one content folder, on few textures.</summary>
public sealed class Atlas : IAsset
{
    private readonly Dictionary<string, Sprite> _sprites = [];

    internal Atlas(string name) => Name = name;

    public string Name { get; }

    internal Texture[] Pages = [];

    /// <summary>Null when the atlas has none of that name; a null sprite draws nothing.</summary>
    public Sprite? Sprite(string? name) => name is null ? null : _sprites.GetValueOrDefault(name);

    /// <summary>What its pages take, without their smaller copies and those that rest.</summary>
    public long Bytes =>
        Pages
            .Where(static page => page.Rest is null || page.Handle != 0)
            .Sum(static page => (long)page.Width * page.Height * page.PixelBytes);

    public IReadOnlyCollection<string> Names => _sprites.Keys;

    /// <summary>Sprites that are there already change in place, so that whoever shows them shows the new drawing.</summary>
    internal void Fill(AtlasFile file, Texture[] pages, (Vector4 Air, Color? Middle)[] savings)
    {
        Pages = pages;
        foreach (var (index, stored) in file.Sprites.Index())
        {
            var sprite = ToSprite(stored, pages[stored.Page]);
            (sprite.Air, sprite.Middle) = savings.ElementAtOrDefault(index);
            if (!_sprites.TryAdd(stored.Name, sprite))
                _sprites[stored.Name].Become(sprite);
        }
    }

    // A file counts from the upper left corner, the engine from the lower left one.
    private static Sprite ToSprite(AtlasSprite stored, Texture page)
    {
        var drawn = new Vector2(stored.Width, stored.Height) / stored.Scale;
        return new Sprite
        {
            Name = stored.Name,
            Texture = page,
            Pixels = new Area(stored.X, stored.Y, stored.Width, stored.Height),
            Size = stored.Size,
            Drawn = new Area(stored.Offset.X, stored.Size.Y - stored.Offset.Y - drawn.Y, drawn.X, drawn.Y),
            Pivot = new Vector2(stored.Pivot.X / stored.Size.X, 1 - stored.Pivot.Y / stored.Size.Y),
            Border = stored.Border,
        };
    }
}
