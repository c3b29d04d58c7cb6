using System.Numerics;

namespace Engine;

/// <summary>The sprites of one content folder, on few textures.</summary>
public sealed class Atlas : IAsset
{
    private readonly Dictionary<string, Sprite> _sprites = [];

    internal Atlas(string name) => Name = name;

    public string Name { get; }

    internal Texture[] Pages = [];

    /// <summary>What is loaded brings the pictures along that it shows; not those of such an atlas, of which little is seen at once.</summary>
    public bool ComesLate { get; set; }

    /// <summary>The camera only flies past what it shows, so that smaller copies of its pages do, even where they are drawn large.</summary>
    public bool IsPassed { get; set; }

    /// <summary>Null when the atlas has none of that name; a null sprite draws nothing.</summary>
    public Sprite? Sprite(string? name) => name is null ? null : _sprites.GetValueOrDefault(name);

    /// <summary>What those of its pages take that are there.</summary>
    public long Bytes => Pages.Sum(static page => page.Source is { IsThere: true } source ? source.Bytes : 0);

    public IReadOnlyCollection<string> Names => _sprites.Keys;

    /// <summary>Sprites that are there already change in place, so that whoever shows them shows the new drawing.</summary>
    internal void Fill(AtlasFile file)
    {
        Pages =
        [
            .. file.Pages.Select(page => new Texture(page.Width, page.Height, filter: file.Filter)
            {
                Repeats = file.Repeats,
                BlueFirst = !file.Repeats,
            }),
        ];
        foreach (var stored in file.Sprites)
        {
            var sprite = ToSprite(stored, Pages[stored.Page]);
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
