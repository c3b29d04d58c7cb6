using System.Numerics;

namespace Engine;

/// <summary>The sprites of one content folder, on a few textures, its pages.</summary>
public sealed class Atlas : IAsset
{
    private readonly Dictionary<string, Sprite> _sprites = [];

    internal Atlas(string name) => Name = name;

    public string Name { get; }

    internal Texture[] Pages = [];

    /// <summary>
    /// True when templates that show its sprites don't wait for its pictures, as with an atlas of which little is seen at once.
    /// </summary>
    public bool ComesLate { get; set; }

    /// <summary>
    /// Set while the camera only flies past what the atlas shows: smaller mip levels of its pages are then enough, even for what is drawn
    /// large.
    /// </summary>
    public bool IsPassed { get; set; }

    /// <summary>Returns null when the atlas has no sprite of that name.</summary>
    public Sprite? Sprite(string? name) => name is null ? null : _sprites.GetValueOrDefault(name);

    /// <summary>The memory that its loaded pages take.</summary>
    public long Bytes => Pages.Sum(static page => page.Source is { IsThere: true } source ? source.Bytes : 0);

    public IReadOnlyCollection<string> Names => _sprites.Keys;

    /// <summary>
    /// Takes pages and sprites from a file. Existing sprites are changed in place, so that whatever shows them shows the new drawing.
    /// </summary>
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

    // The file measures from the upper left corner with y down, the engine from the lower left one with y up.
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
