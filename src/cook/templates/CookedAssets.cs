/*
 * Answers whether a name in a content file leads to anything, by looking in the content index for
 * files and in the output folder for sprites, table rows and sounds. `TemplateStep` opens each
 * entry through `Open`, and `Find` uses the same method for templates that others refer to, so
 * both share one parse. Parsed files, sprite names and row keys are read on first use and then
 * kept, so an instance does not see what is written later.
 */
using Engine;

namespace Cook.Templates;

/// <summary>Finds what content files refer to: other content files, and what the earlier steps have written.</summary>
public sealed class CookedAssets(Cooking cooking, ContentIndex index) : TemplateSources
{
    /// <summary>
    /// Keyed by the entry's path. A null value marks a file that could not be read, so asking again
    /// neither reads nor reports it again.
    /// </summary>
    private readonly Dictionary<string, TemplateSource?> _parsed = [];
    /// <summary>
    /// Sprite names by atlas name; a null value remembers that the atlas has no file.
    /// </summary>
    private readonly Dictionary<string, HashSet<string>?> _sprites = [];
    /// <summary>
    /// Put off until the first question about a row, because it loads the tables and the sound ids.
    /// </summary>
    private readonly Lazy<RowKeys> _rows = new(() => new RowKeys(cooking));

    /// <summary>
    /// A file in "templates" hides one of the same name in "builtin".
    /// </summary>
    public override TemplateSource? Find(string name) =>
        (index.Find("templates", name) ?? index.Find("builtin", name)) is { } entry ? Open(entry) : null;

    /// <summary>Returns a parsed content file; null if it cannot be read, which is reported once.</summary>
    public TemplateSource? Open(ContentIndex.Entry entry)
    {
        if (_parsed.TryGetValue(entry.Path, out var source))
            return source;
        try
        {
            source = TemplateSource.Load(Path.GetFileNameWithoutExtension(entry.Path), Path.Combine(cooking.Content, entry.Path));
        }
        catch (ContentException e)
        {
            cooking.Report(e.Fault.File, e.Fault.Line, e.Fault.Column, e.Fault.Cause);
        }
        // After a failure `source` is still null, and storing that is what keeps the fault from
        // being reported twice.
        _parsed[entry.Path] = source;
        return source;
    }

    public override bool HasAsset(Type type, string address)
    {
        if (type == typeof(Template))
            return index.Find("templates", address) is not null || index.Find("builtin", address) is not null;
        if (type == typeof(SceneFile))
            return index.Find("scenes", address) is not null;
        if (type.IsAssignableTo(typeof(Settings)))
            return index.Find("settings", address) is not null;
        if (type == typeof(Atlas))
            return SpritesOf(WithoutFolder(address)) is not null;
        // Kinds that cannot be checked here are accepted, so true does not prove that such an
        // asset exists.
        if (type != typeof(Sprite))
            return true;
        var path = WithoutFolder(address);
        var slash = path.IndexOf('/');
        // The part before the first slash is the atlas: "sprites/ui/icons/close" looks for
        // "icons/close" in the atlas "ui". An address without a slash, or with nothing before it,
        // is no sprite.
        return slash > 0 && SpritesOf(path[..slash])?.Contains(path[(slash + 1)..]) == true;
    }

    /// <summary>True when an asset of any kind has this address.</summary>
    public bool HasAny(string address) =>
        HasRow(RowKeys.Sounds, address)
        || HasAsset(typeof(Sprite), address)
        || HasAsset(typeof(Atlas), address)
        || ContentIndex.Folders.Any(folder => index.Find(folder, address) is not null)
        || Directory.GetDirectories(cooking.Output).Any(folder => HasFile(Path.Combine(folder, address)));

    /// <summary>
    /// Addresses have no extension, so a file with any extension counts. The folder is tested first
    /// because listing a missing one throws.
    /// </summary>
    private static bool HasFile(string path) =>
        Directory.Exists(Path.GetDirectoryName(path))
        && Directory.EnumerateFiles(Path.GetDirectoryName(path)!, Path.GetFileName(path) + ".*").Any();

    public override bool HasRow(string table, string key) => _rows.Value.Has(table, key);

    private static string WithoutFolder(string address) =>
        address.StartsWith("sprites/", StringComparison.Ordinal) ? address["sprites/".Length..] : address;

    /// <summary>
    /// Returns null if there is no atlas file, but an empty set for an atlas without sprites, which
    /// therefore still counts as existing.
    /// </summary>
    private HashSet<string>? SpritesOf(string atlas)
    {
        if (_sprites.TryGetValue(atlas, out var names))
            return names;
        var file = Path.Combine(cooking.Output, "atlas", atlas + ".atlas");
        if (File.Exists(file))
        {
            using var stream = File.OpenRead(file);
            names = [.. AtlasFile.Read(stream).Sprites.Select(sprite => sprite.Name)];
        }
        _sprites[atlas] = names;
        return names;
    }
}
