namespace Engine;

/// <summary>Atlases: their list is enough without a window, else their pages go to the graphics card in strips.</summary>
internal sealed class AtlasLoader(AssetStore store) : AssetLoader
{
    internal const string Sprites = "sprites/";

    private const int StripRows = 64;

    private readonly Dictionary<string, HashSet<string>> _names = [];

    public override Type Type => typeof(Atlas);

    private sealed class Source(AtlasFile file)
    {
        public readonly AtlasFile File = file;
        public PixelBuffer[] Pixels = [];
        public Texture[] Pages = [];
        public (System.Numerics.Vector4 Air, Color? Middle)[] Savings = [];
        public int Page,
            Row;
    }

    protected internal override string? Find(string address)
    {
        if (address.StartsWith(Sprites))
            address = address[Sprites.Length..];
        return !address.Contains('/') && File.Exists(FileOf(address)) ? address : null;
    }

    /// <summary>The names of an atlas's sprites, without loading it.</summary>
    public HashSet<string> NamesIn(string atlas)
    {
        if (_names.TryGetValue(atlas, out var names))
            return names;
        using var stream = File.OpenRead(FileOf(atlas));
        _names[atlas] = [.. AtlasFile.Read(stream).Sprites.Select(sprite => sprite.Name)];
        return _names[atlas];
    }

    protected internal override object Read(string name)
    {
        using var stream = Open(name);
        var source = new Source(AtlasFile.Read(stream));
        if (!store.Draws)
            return source;
        source.Pixels = [.. source.File.Pages.Select(page => new PixelBuffer(page.Width * page.Height * 4))];
        for (var page = 0; page < source.Pixels.Length; page++)
            source.File.ReadPixels(stream, page, source.Pixels[page].Bytes);
        source.Savings =
        [
            .. source.File.Sprites.Select(sprite =>
            {
                var pixels = source.Pixels[sprite.Page].Bytes;
                var width = source.File.Pages[sprite.Page].Width;
                return (EmptyCorners.Of(sprite, pixels, width), FlatMiddle.Of(sprite, pixels, width));
            }),
        ];
        return source;
    }

    protected internal override bool Finish(AssetEntry entry)
    {
        var source = (Source)entry.Source!;
        if (!Upload(source))
            return false;
        var atlas = new Atlas(entry.Name);
        atlas.Fill(source.File, source.Pages, source.Savings);
        AddRests(entry.Name, source);
        entry.Value = atlas;
        return true;
    }

    protected internal override void Refresh(AssetEntry entry, IReadOnlySet<string> changed)
    {
        if (!changed.Contains(FileOf(entry.Name)))
            return;
        _names.Remove(entry.Name);
        var atlas = (Atlas)entry.Value!;
        var old = atlas.Pages;
        var source = (Source)Read(entry.Name);
        while (!Upload(source)) { }
        atlas.Fill(source.File, source.Pages, source.Savings);
        AddRests(entry.Name, source);
        foreach (var page in old)
            Free(page);
    }

    private void AddRests(string name, Source source)
    {
        if (!store.Draws)
            return;
        foreach (var (index, stored) in source.File.Pages.Index())
            source.Pages[index].Rest = new PageRest(source.Pages[index], () => ReadAgain(name, index, stored));
    }

    private PixelBuffer ReadAgain(string name, int index, AtlasPage page)
    {
        using var stream = Open(name);
        var file = AtlasFile.Read(stream);
        if (file.Pages.ElementAtOrDefault(index) != page)
            throw new InvalidDataException($"The atlas '{name}' has changed since it was loaded.");
        var pixels = new PixelBuffer(page.Width * page.Height * 4);
        file.ReadPixels(stream, index, pixels.Bytes);
        return pixels;
    }

    /// <summary>Uploads the strip that begins at that row, and answers the row after it.</summary>
    internal static int UploadStrip(Texture page, PixelBuffer pixels, int row)
    {
        var rows = Math.Min(StripRows, page.Height - row);
        page.Set(0, row, page.Width, rows, pixels.Bytes.Slice(row * page.Width * 4, rows * page.Width * 4));
        return row + rows;
    }

    // One strip a call; true when all pages are there.
    private static bool Upload(Source source)
    {
        if (source.Pages.Length == 0)
            source.Pages =
            [
                .. source.File.Pages.Select(page => new Texture(page.Width, page.Height, filter: source.File.Filter)
                {
                    Repeats = source.File.Repeats,
                }),
            ];
        if (source.Page == source.Pixels.Length)
            return true;
        var (page, pixels) = (source.Pages[source.Page], source.Pixels[source.Page]);
        source.Row = UploadStrip(page, pixels, source.Row);
        if (source.Row < page.Height)
            return false;
        pixels.Dispose();
        (source.Page, source.Row) = (source.Page + 1, 0);
        return false;
    }

    protected internal override void Free(AssetEntry entry)
    {
        // A load that was given up has uploaded some pages already.
        foreach (var page in (entry.Value as Atlas)?.Pages ?? (entry.Source as Source)?.Pages ?? [])
            Free(page);
    }

    private static void Free(Texture page)
    {
        page.Rest = null;
        page.Dispose();
    }

    private FileStream Open(string name) =>
        new(FileOf(name), FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, 1 << 16);

    private string FileOf(string name) => Path.Combine(store.Folder, "atlas", name + ".atlas");
}

/// <summary>
/// A sprite by itself: `icons/food` is the sprite `food` of the atlas `icons`, which stays as long as the sprite is used.
/// </summary>
internal sealed class SpriteLoader(AtlasLoader atlases) : AssetLoader
{
    public override Type Type => typeof(Sprite);

    protected internal override string? Find(string address)
    {
        if (address.StartsWith(AtlasLoader.Sprites))
            address = address[AtlasLoader.Sprites.Length..];
        var slash = address.IndexOf('/');
        return slash > 0 && atlases.Find(address[..slash]) is { } atlas && atlases.NamesIn(atlas).Contains(address[(slash + 1)..])
            ? address
            : null;
    }

    protected internal override void Require(AssetEntry entry) => entry.Require(typeof(Atlas), entry.Name[..entry.Name.IndexOf('/')]);

    protected internal override bool Finish(AssetEntry entry)
    {
        entry.Value = (entry.Required[0].Entry.Value as Atlas)?.Sprite(entry.Name[(entry.Name.IndexOf('/') + 1)..]);
        return true;
    }
}
