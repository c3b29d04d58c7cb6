/*
 * Turns `.atlas` files into atlases, and names such as `icons/food` into single sprites. Read
 * takes only the list from the file; Finish builds the atlas from it, and Fill, if the store
 * draws, gives each page a source that opens the file again for the pixels. The first full read of
 * a page also examines its rows for empty corners and flat middles, which Save hands to the
 * sprites. SpriteLoader requires the atlas, then takes the sprite out of it.
 */
using System.Numerics;

namespace Engine;

/// <summary>Loads atlases: their lists at once, the pixels of their pages when something needs them.</summary>
internal sealed class AtlasLoader(AssetStore store) : AssetLoader
{
    internal const string Sprites = "sprites/";

    /// <summary>
    /// Filled by NamesIn; it also spares Find a look at the disk. Refresh drops the entry of a
    /// changed atlas, whose file may list other sprites.
    /// </summary>
    private readonly Dictionary<string, HashSet<string>> _names = [];

    public override Type Type => typeof(Atlas);

    protected internal override string? Find(string address)
    {
        if (address.StartsWith(Sprites, StringComparison.Ordinal))
            address = address[Sprites.Length..];
        // A name with a slash is refused before the disk is asked: `icons/food` is for
        // SpriteLoader.
        return _names.ContainsKey(address) || !address.Contains('/') && File.Exists(FileOf(address)) ? address : null;
    }

    /// <summary>Returns the names of an atlas's sprites without loading the atlas.</summary>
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
        return AtlasFile.Read(stream);
    }

    protected internal override bool Finish(AssetEntry entry)
    {
        var atlas = new Atlas(entry.Name);
        Fill(atlas, (AtlasFile)entry.Source!);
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
        Fill(atlas, (AtlasFile)Read(entry.Name));
        // The old pages go last, when Fill has already moved the sprites that the file still lists
        // to the new ones.
        foreach (var page in old)
            Free(page);
    }

    protected internal override void Free(AssetEntry entry)
    {
        foreach (var page in (entry.Value as Atlas)?.Pages ?? [])
            Free(page);
    }

    private void Fill(Atlas atlas, AtlasFile file)
    {
        atlas.Fill(file);
        if (!store.Draws)
            return;
        var onPages = file.Sprites.ToLookup(static sprite => sprite.Page);
        for (var page = 0; page < atlas.Pages.Length; page++)
            PictureRoom.Current.Add(atlas.Pages[page].Source = SourceOf(atlas, file, page, [.. onPages[page]]));
    }

    /// <summary>
    /// Read and Save share `savings`: null until one read has run to its end, then a pair for each
    /// sprite, in the order of `onPage`.
    /// </summary>
    private PageSource SourceOf(Atlas atlas, AtlasFile file, int index, AtlasSprite[] onPage)
    {
        var stored = file.Pages[index];
        (Vector4 Air, Color? Middle)[]? savings = null;
        return new PageSource(atlas, index, atlas.Pages[index], Read, Save);

        IEnumerable<PixelRows> Read()
        {
            using var stream = Open(atlas.Name);
            // Records compare by value, so a page that is gone (null), or has another width,
            // height or packed length, stops here.
            if (AtlasFile.ReadPages(stream).ElementAtOrDefault(index) != stored)
                throw new InvalidDataException($"The atlas '{atlas.Name}' has changed since it was loaded.");
            var looks = savings is null
                ? Array.ConvertAll(onPage, static sprite => (new EmptyCorners(sprite), new FlatMiddle(sprite)))
                : [];
            foreach (var rows in file.ReadRows(stream, index))
            {
                foreach (var (corners, middle) in looks)
                {
                    // Must come before the swap below, as the colours are still RGBA here, and
                    // before the rows are yielded, as the caller disposes them.
                    corners.Add(rows);
                    middle.Add(rows);
                }
                if (atlas.Pages[index].BlueFirst)
                    Pixels.SwapRedAndBlue(rows.Bytes);
                yield return rows;
            }
            // Reached only when the caller takes all strips; after a read that was broken off, the
            // next one examines the page again.
            savings ??= Array.ConvertAll(looks, static look => (look.Item1.Air, look.Item2.Colour));
        }

        void Save()
        {
            foreach (var (place, sprite) in onPage.Index())
                if (atlas.Sprite(sprite.Name) is { } drawn)
                    (drawn.Air, drawn.Middle) = savings![place];
            if (savings!.Any(static one => one.Middle is not null))
                Canvases.Current.RedrawAll();
        }
    }

    private static void Free(Texture page)
    {
        // Pages have no source when the store doesn't draw; PictureRoom was never given them.
        if (page.Source is { } source)
            PictureRoom.Current.Remove(source);
        else
            page.Dispose();
    }

    private FileStream Open(string name) => new(FileOf(name), FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);

    private string FileOf(string name) => Path.Combine(store.Folder, "atlas", name + ".atlas");
}

/// <summary>
/// Loads single sprites: `icons/food` is the sprite `food` of the atlas `icons`, which stays loaded as long as the sprite.
/// </summary>
internal sealed class SpriteLoader(AtlasLoader atlases) : AssetLoader
{
    public override Type Type => typeof(Sprite);

    protected internal override bool Reads => false;

    protected internal override string? Find(string address)
    {
        if (address.StartsWith(AtlasLoader.Sprites, StringComparison.Ordinal))
            address = address[AtlasLoader.Sprites.Length..];
        var slash = address.IndexOf('/');
        // `sprites/icons/food` has become `icons/food`: the slash at 5 parts atlas `icons` from
        // sprite `food`. No slash (-1) or a leading one (0) finds nothing.
        return slash > 0 && atlases.Find(address[..slash]) is { } atlas && atlases.NamesIn(atlas).Contains(address[(slash + 1)..])
            ? address
            : null;
    }

    protected internal override void Require(AssetEntry entry) => entry.Require(typeof(Atlas), entry.Name[..entry.Name.IndexOf('/')]);

    protected internal override bool Finish(AssetEntry entry)
    {
        // Relies on Require having put the atlas first. The value is null if the atlas lacks the
        // sprite.
        entry.Value = (entry.Required[0].Entry.Value as Atlas)?.Sprite(entry.Name[(entry.Name.IndexOf('/') + 1)..]);
        return true;
    }
}
